import type { Vector3Like } from 'three';
import { SprayKind } from './sprayKinds.ts';

export interface SprayEmitOptions {
  /** Random part of the velocity, to either side on each axis (m/s). */
  spread?: number;
  /** Random offset of the start, likewise (m). */
  jitter?: number;
  /** Seconds, give or take a quarter. */
  life?: number;
  /** The particles start anywhere between the first point and this one. */
  to?: Vector3Like;
  /** Share of the size by which it varies. */
  sizeJitter?: number;
}

const MAX_REQUESTS = 32;
const FLOATS = 16;
const DEFAULTS: Readonly<SprayEmitOptions> = {};

/** What the game asked the spray for since the last frame, as the GPU reads it. */
export class SprayRequests {
  readonly floats = new Float32Array(MAX_REQUESTS * FLOATS);
  count = 0;
  /** Asked for by all requests together. */
  particles = 0;

  constructor(private readonly _capacity: number) {}

  /** Ignored when there is no more room; cut to the room that is left. */
  add(
    from: Vector3Like,
    velocity: Vector3Like,
    count: number,
    size: number,
    kind: SprayKind,
    options: SprayEmitOptions = DEFAULTS,
    to: Vector3Like = options.to ?? from,
  ) {
    if (this.count >= MAX_REQUESTS) return;
    const particles = Math.min(Math.round(count), this._capacity - this.particles);
    if (!(particles > 0)) return;
    this.particles += particles;
    const {
      spread = 0.6,
      jitter = 0.05,
      life = kind === SprayKind.MIST ? 2.5 : 1.6,
      sizeJitter = 0.5,
    } = options;
    const { floats } = this;
    let at = FLOATS * this.count++;
    floats[at++] = from.x;
    floats[at++] = from.y;
    floats[at++] = from.z;
    floats[at++] = this.particles;
    floats[at++] = to.x;
    floats[at++] = to.y;
    floats[at++] = to.z;
    floats[at++] = size;
    floats[at++] = velocity.x;
    floats[at++] = velocity.y;
    floats[at++] = velocity.z;
    floats[at++] = kind;
    floats[at++] = spread;
    floats[at++] = jitter;
    floats[at++] = life;
    floats[at++] = sizeJitter;
  }

  clear() {
    this.count = 0;
    this.particles = 0;
  }
}
