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
/** The water closes over her and shoots up: for how long, and how fast at first, as high as she is long. */
const COLUMN_TIME = 0.8;
const COLUMN_SPEED = 21;

const from = new Vector3();
const to = new Vector3();
const velocity = new Vector3();
const SHED_DROPS: SprayEmitOptions = { to, spread: 0.9, jitter: 0.5, life: 2 };
const SHED_WATER: SprayEmitOptions = { to, spread: 0.8, jitter: 0.5, life: 1.3, sizeJitter: 0.7 };
const CONTACT_DROPS: SprayEmitOptions = { spread: 1.8, jitter: 0.5, life: 2 };
const CONTACT_WATER: SprayEmitOptions = { spread: 1.5, jitter: 0.6, life: 1.7, sizeJitter: 0.8 };
const COLUMN_DROPS: SprayEmitOptions = { spread: 3.5, jitter: 1.6, life: 3.4 };
const COLUMN_MIST: SprayEmitOptions = { spread: 2, jitter: 2, life: 6, sizeJitter: 0.6 };
const COLUMN_WATER: SprayEmitOptions = { spread: 2.6, jitter: 1.6, life: 3.2, sizeJitter: 0.8 };

/** The water that a leaping whale carries up, parts as she rises and falls, and throws up behind her. */
export class LeapSpray {
  private _splashes = 0;
  private _columnAge = COLUMN_TIME;
  private readonly _column = new Vector3();
  private _carry = 0;

  constructor(
    private readonly _whale: WhaleBody,
    private readonly _spray: Pick<SprayParticles, 'emit'>,
  ) {}

  update(dt: number) {
    const { brain } = this._whale;
    if (brain.splashes !== this._splashes) {
      this._splashes = brain.splashes;
      this._columnAge = 0;
      this._column.copy(brain.position).setY(brain.water + 0.2);
    }
    const leaps = Math.abs(brain.vy) > LEAP_SPEED;
    if (!leaps && this._columnAge >= COLUMN_TIME) return;
    this._carry += RATE * dt;
    const steps = Math.floor(this._carry);
    this._carry -= steps;
    if (steps === 0) return;
    if (leaps) {
      this._shed(steps);
      this._part(steps);
    }
    if (this._columnAge < COLUMN_TIME) this._shoot(steps);
    this._columnAge += dt;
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

  /** Where her body passes the surface the water gives way, outward and up; more when she falls. */
  private _part(steps: number) {
    const { brain, pos } = this._whale;
    const { water, vy } = brain;
    const k = pos.findIndex((joint, i) => i > 0 && joint.y > water !== pos[i - 1].y > water);
    if (k < 0) return;
    const rise = vy > 0 ? 0.6 * vy : 2 - 0.75 * vy;
    for (let i = 0; i < 2; i++) {
      const angle = 2 * Math.PI * Math.random();
      const x = Math.sin(angle);
      const z = Math.cos(angle);
      from.set(pos[k].x + 1.5 * x, water + 0.1, pos[k].z + 1.5 * z);
      velocity.set(2.5 * x, rise * (0.6 + 0.5 * Math.random()), 2.5 * z);
      this._spray.emit(from, velocity, 7 * steps, 0.26, SprayKind.SPRAY, CONTACT_WATER);
      this._spray.emit(from, velocity, 16 * steps, 0.025, SprayKind.DROPLET, CONTACT_DROPS);
    }
  }

  private _shoot(steps: number) {
    const left = 1 - this._columnAge / COLUMN_TIME;
    velocity.set(0, COLUMN_SPEED * (0.35 + 0.65 * left * (0.7 + 0.3 * Math.random())), 0);
    this._spray.emit(this._column, velocity, 12 * steps, 0.34, SprayKind.SPRAY, COLUMN_WATER);
    this._spray.emit(this._column, velocity, 24 * steps, 0.03, SprayKind.DROPLET, COLUMN_DROPS);
    this._spray.emit(this._column, velocity.multiplyScalar(0.7), 3 * steps, 0.9, SprayKind.MIST, COLUMN_MIST);
  }
}
