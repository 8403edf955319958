import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { type SprayEmitOptions, SprayKind, type SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { WhaleBody } from './WhaleBody.ts';

/** She moves up or down so fast only when she leaps (m/s). */
const LEAP_SPEED = 2;
const RATE = 60;
/** Seconds in which most of the water has run off her. */
const RUN_OFF_TIME = 1.1;
/** Length of the stretch of her body that sheds water in a frame, and half her breadth (m). */
const STRETCH = 3.5;
const HALF_BREADTH = 1.1;
/** Half her height, and how deep she still pushes the water aside (m). */
const RADIUS = 1.3;
const DEPTH_OF_BLOW = 1;
/** Jets that fly up in a frame while she strikes the sea, and their length in joints. */
const JETS = 6;
const JET_JOINTS = 4;
const BELLY_JOINT = 13;
/** The water closes over her and shoots up: after how many seconds, for how long, and how fast at first. */
const CLOSING_TIME = 0.4;
const COLUMN_TIME = 0.9;
const COLUMN_SPEED = 14;
/** The ends of the hole that she falls into, as joints of her spine. */
const HOLE = [8, 22] as const;

const from = new Vector3();
const to = new Vector3();
const velocity = new Vector3();
const SHED_DROPS: SprayEmitOptions = { to, spread: 0.9, jitter: 0.5, life: 2 };
const SHED_WATER: SprayEmitOptions = { to, spread: 0.8, jitter: 0.5, life: 1.3, sizeJitter: 0.7 };
const CONTACT_DROPS: SprayEmitOptions = { spread: 1.8, jitter: 0.5, life: 2 };
const CONTACT_WATER: SprayEmitOptions = { spread: 1.5, jitter: 0.6, life: 1.7, sizeJitter: 0.8 };
const JET_DROPS: SprayEmitOptions = { to, spread: 2, jitter: 0.5, life: 2.6 };
const JET_WATER: SprayEmitOptions = { to, spread: 1.3, jitter: 0.4, life: 2.2, sizeJitter: 1.1 };
const JET_MIST: SprayEmitOptions = { to, spread: 1.5, jitter: 1, life: 6, sizeJitter: 0.6 };
const COLUMN_DROPS: SprayEmitOptions = { to, spread: 3, jitter: 1.2, life: 3 };
const COLUMN_MIST: SprayEmitOptions = { to, spread: 1.6, jitter: 1.5, life: 6, sizeJitter: 0.6 };
const COLUMN_WATER: SprayEmitOptions = { to, spread: 2.4, jitter: 1.2, life: 2.8, sizeJitter: 0.9 };

/** The water that a leaping whale carries up, parts as she rises and falls, and throws up behind her. */
export class LeapSpray {
  private _splashes = 0;
  private _columnAge = COLUMN_TIME;
  private readonly _hole = [new Vector3(), new Vector3()] as const;
  private _carry = 0;

  constructor(
    private readonly _whale: WhaleBody,
    private readonly _spray: Pick<SprayParticles, 'emit'>,
  ) {}

  update(dt: number) {
    const { brain } = this._whale;
    if (brain.splashes !== this._splashes) {
      this._splashes = brain.splashes;
      this._columnAge = -CLOSING_TIME;
      for (const end of [0, 1]) this._hole[end].copy(this._whale.pos[HOLE[end]]).setY(brain.water + 0.2);
    }
    const leaps = Math.abs(brain.vy) > LEAP_SPEED;
    if (!leaps && this._columnAge >= COLUMN_TIME) return;
    this._columnAge += dt;
    this._carry += RATE * dt;
    const steps = Math.floor(this._carry);
    this._carry -= steps;
    if (steps === 0) return;
    if (leaps) {
      this._shed(steps);
      if (brain.vy > 0) this._part(steps);
      else this._strike(steps);
    }
    if (this._columnAge >= 0 && this._columnAge < COLUMN_TIME) this._shoot(steps);
  }

  /** From a stretch of one flank, which is in the air. */
  private _shed(steps: number) {
    const { brain, zHead, manifest } = this._whale;
    const wet = Math.exp(-brain.wetAge / RUN_OFF_TIME);
    if (brain.wetAge === 0 || wet < 0.05) return;
    const x = Math.random() < 0.5 ? -HALF_BREADTH : HALF_BREADTH;
    const z = lerp(zHead - 1, manifest.notchZ + STRETCH, Math.random());
    // The tail is slender.
    const breadth = x * Math.min(1, (z - manifest.notchZ) / 9);
    this._whale.toWorld(from.set(breadth, -0.4, z), from);
    this._whale.toWorld(to.set(breadth, -0.4, z - STRETCH), to);
    if (Math.min(from.y, to.y) < brain.water) return;
    velocity.copy(brain.velocity).multiplyScalar(0.85);
    this._spray.emit(from, velocity, 45 * steps * wet, 0.03, SprayKind.DROPLET, SHED_DROPS);
    this._spray.emit(from, velocity, 12 * steps * wet, 0.16, SprayKind.SPRAY, SHED_WATER);
  }

  /** Where her body comes through the surface the water gives way, outward and up. */
  private _part(steps: number) {
    const { brain, pos } = this._whale;
    const { water, vy } = brain;
    const k = pos.findIndex((joint, i) => i > 0 && joint.y > water !== pos[i - 1].y > water);
    if (k < 0) return;
    for (let i = 0; i < 2; i++) {
      const angle = 2 * Math.PI * Math.random();
      const x = Math.sin(angle);
      const z = Math.cos(angle);
      from.set(pos[k].x + 1.5 * x, water + 0.1, pos[k].z + 1.5 * z);
      velocity.set(2.5 * x, 0.6 * vy * (0.6 + 0.5 * Math.random()), 2.5 * z);
      this._spray.emit(from, velocity, 7 * steps, 0.26, SprayKind.SPRAY, CONTACT_WATER);
      this._spray.emit(from, velocity, 16 * steps, 0.025, SprayKind.DROPLET, CONTACT_DROPS);
    }
  }

  /** Tons fall flat on the sea: all along her body ragged jets fly up to both sides, the highest beside her belly. */
  private _strike(steps: number) {
    const { brain, pos } = this._whale;
    const { water, vy, yaw } = brain;
    const touches = ({ y }: Vector3) => y < water + RADIUS && y > water - DEPTH_OF_BLOW;
    const first = pos.findIndex(touches);
    const last = pos.findLastIndex(touches);
    if (first < 0) return;
    for (let jet = 0; jet < JETS; jet++) {
      const side = jet % 2 === 0 ? 1 : -1;
      const x = side * Math.cos(yaw);
      const z = -side * Math.sin(yaw);
      const at = Math.round(lerp(first, last, Math.random()));
      const end = pos[Math.min(at + JET_JOINTS, last)];
      const bulk = Math.exp(-(((at - BELLY_JOINT) / 11) ** 2));
      from.set(pos[at].x + RADIUS * x, water + 0.1, pos[at].z + RADIUS * z);
      to.set(end.x + RADIUS * x, water + 0.1, end.z + RADIUS * z);
      // Most of it flies low and far, some of it straight up.
      const steep = Math.random() ** 2;
      const out = 7 - 5 * steep;
      velocity.set(out * x, -vy * (0.25 + bulk * (0.3 + 0.8 * steep)), out * z);
      const amount = steps * (0.3 + 0.7 * bulk);
      this._spray.emit(from, velocity, 13 * amount, 0.28, SprayKind.SPRAY, JET_WATER);
      this._spray.emit(from, velocity.multiplyScalar(1.1), 22 * amount, 0.03, SprayKind.DROPLET, JET_DROPS);
      if (jet > 1) continue;
      this._spray.emit(from, velocity.multiplyScalar(0.5), 3 * amount, 1, SprayKind.MIST, JET_MIST);
    }
  }

  /** The hole that she has left closes, and throws up what fills it. */
  private _shoot(steps: number) {
    const left = 1 - this._columnAge / COLUMN_TIME;
    velocity.set(0, COLUMN_SPEED * (0.4 + 0.6 * left * Math.random()), 0);
    from.copy(this._hole[0]);
    to.copy(this._hole[1]);
    this._spray.emit(from, velocity, 14 * steps, 0.36, SprayKind.SPRAY, COLUMN_WATER);
    this._spray.emit(from, velocity, 26 * steps, 0.03, SprayKind.DROPLET, COLUMN_DROPS);
    this._spray.emit(from, velocity.multiplyScalar(0.7), 3 * steps, 1, SprayKind.MIST, COLUMN_MIST);
  }
}
