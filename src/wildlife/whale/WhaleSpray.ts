import { Vector3 } from 'three';
import { type SprayEmitOptions, SprayKind, type SprayParticles } from '../../shore/spray/SprayParticles.ts';
import { LeapSpray } from './LeapSpray.ts';
import type { WhaleBody } from './WhaleBody.ts';

export type WhaleSprayTarget = Pick<SprayParticles, 'emit'>;

/** What streams from her is measured in steps a second. */
const RATE = 60;
const BURSTS_OF_SLAP = 4;
/** Her breath hangs over her so high (m). */
const MIST_HEIGHT = 2.6;
/** Seconds in which most of the water has run off her flukes; after that they drip. */
const RUN_OFF_TIME = 0.9;
/** Where the flukes drip: x along their trailing edge, from one to the next. */
const DRIPS = [-2.1, -1.2, -0.4, 0.4, 1.2, 2.1];

const SLAP_WATER: SprayEmitOptions = { spread: 2.4, jitter: 0.6, life: 2.2, sizeJitter: 0.8 };
const SLAP_DROPS: SprayEmitOptions = { spread: 3, jitter: 0.5, life: 2 };
const BREATH: SprayEmitOptions = { spread: 0.75, jitter: 0.2, life: 1.6, sizeJitter: 0.8 };
const BREATH_DROPS: SprayEmitOptions = { spread: 1, jitter: 0.2, life: 2.2 };
const RUN_OFF: SprayEmitOptions = { spread: 0.3, jitter: 0.2, life: 0.9, sizeJitter: 1 };
const DRIP_VELOCITY = new Vector3(0, -0.5, 0);

const point = new Vector3();
const end = new Vector3();
const DRIP: SprayEmitOptions = { to: end, spread: 0.5, jitter: 0.12, life: 1.6 };
const BREATH_MIST: SprayEmitOptions = { to: end, spread: 0.7, jitter: 0.4, life: 5.5, sizeJitter: 1.2 };
const velocity = new Vector3();
const scaled = new Vector3();

/** Her breath, the slap of a flipper, and the water that runs from her raised flukes. */
export class WhaleSpray {
  private _slaps = 0;
  private _blowCarry = 0;
  private _dripCarry = 0;
  /** Seconds since her flukes came out of the water. */
  private _runOffTime = 0;
  private readonly _leap: LeapSpray;

  constructor(
    private readonly _whale: WhaleBody,
    private readonly _spray: WhaleSprayTarget,
  ) {
    this._leap = new LeapSpray(_whale, _spray);
  }

  update(dt: number) {
    const { slaps, blow, flukeUp } = this._whale.brain;
    if (slaps !== this._slaps) {
      this._slaps = slaps;
      this._slap();
    }
    if (blow > 0) this._breathe(dt);
    if (flukeUp > 0.05) this._drip(dt);
    else this._runOffTime = 0;
    this._leap.update(dt);
  }

  private _slap() {
    const { pecRoot, brain } = this._whale;
    const side = brain.slap?.side ?? 0;
    const { x, y, z } = pecRoot[side];
    this._whale.toWorld(point.set(x + (side === 0 ? 3.2 : -3.2), y, z - 1.2), point);
    point.y = brain.water + 0.1;
    for (let burst = 0; burst < BURSTS_OF_SLAP; burst++) {
      velocity.set(3 * Math.random() - 1.5, 4.5 + 3 * Math.random(), 3 * Math.random() - 1.5);
      this._spray.emit(point, velocity, 18, 0.25, SprayKind.SPRAY, SLAP_WATER);
      this._spray.emit(point, velocity, 30, 0.022, SprayKind.DROPLET, SLAP_DROPS);
    }
  }

  private _breathe(dt: number) {
    const { blowLocal, brain } = this._whale;
    const { blow, water, yaw } = brain;
    this._whale.toWorld(blowLocal, point);
    if (point.y <= water - 0.3) return;
    point.y = Math.max(point.y, water) + 0.15;
    this._blowCarry += RATE * blow * dt;
    const steps = Math.floor(this._blowCarry);
    this._blowCarry -= steps;
    if (steps === 0) return;
    velocity.set(0.8 * Math.sin(yaw), 5 + 3.4 * blow, 0.8 * Math.cos(yaw));
    this._spray.emit(point, velocity, 5 * steps, 0.24, SprayKind.SPRAY, BREATH);
    // What hangs in the air when the drops have fallen is a column, too.
    end.copy(point).setY(point.y + MIST_HEIGHT * blow * (0.4 + 0.8 * Math.random()));
    scaled.copy(velocity).multiplyScalar(0.3);
    this._spray.emit(point, scaled, 4 * steps, 0.6, SprayKind.MIST, BREATH_MIST);
    scaled.copy(velocity).multiplyScalar(0.9);
    this._spray.emit(point, scaled, 10 * steps, 0.018, SprayKind.DROPLET, BREATH_DROPS);
  }

  private _drip(dt: number) {
    this._dripCarry += RATE * dt;
    const steps = Math.floor(this._dripCarry);
    this._dripCarry -= steps;
    if (steps === 0) return;
    const surface = this._whale.brain.water + 0.2;
    const flow = Math.exp(-this._runOffTime / RUN_OFF_TIME);
    let runs = false;
    for (let i = 1; i < DRIPS.length; i++) {
      this._edgeAt(DRIPS[i - 1], point);
      this._edgeAt(DRIPS[i], end);
      if (Math.min(point.y, end.y) < surface) continue;
      runs = true;
      const drops = steps * (0.6 + 9 * flow) + Math.random() - 0.5;
      this._spray.emit(point, DRIP_VELOCITY, drops, 0.016, SprayKind.DROPLET, DRIP);
      const strand = 0.9 * steps * flow + Math.random() - 0.5;
      this._spray.emit(point, DRIP_VELOCITY, strand, 0.06, SprayKind.SPRAY, RUN_OFF);
    }
    if (runs) this._runOffTime += steps / RATE;
  }

  /** On the trailing edge of the flukes. */
  private _edgeAt(x: number, out: Vector3) {
    const { manifest, rest } = this._whale;
    const z = manifest.notchZ - 0.1 - 0.35 * (Math.abs(x) / 2.2) ** 2;
    this._whale.toWorld(out.set(x, rest[rest.length - 1].y, z), out);
  }
}
