import type { Object3D, Vector3 } from 'three';
import type { Wind } from './Wind.ts';

const OMEGA = 5.4;
const DAMPING = 2 * 0.05 * OMEGA;

/** A lantern on its chain: a pendulum that leans with the wind and trembles in its gusts. */
export class LanternSwing {
  /** Each has its own time and phase, so that no two swing alike. */
  t = Math.random() * 50;
  readonly ph = Math.random() * 6.28;
  /** Angles by which it leans along x and z (rad), and their rates. */
  x = 0;
  z = 0;
  vx = 0;
  vz = 0;

  /** `live` is the light's place now; the village's list of lights holds the same vector. */
  constructor(
    readonly obj: Object3D,
    readonly pivot: Vector3,
    readonly rest: Vector3,
    readonly live: Vector3,
  ) {}

  update(count: number, h: number, wind: Wind) {
    for (let step = 0; step < count; step++) this._step(h, wind);
    this.obj.rotation.set(-this.z, 0, this.x);
    this.live.subVectors(this.rest, this.pivot).applyEuler(this.obj.rotation).add(this.pivot);
  }

  private _step(h: number, { speed, x, z }: Wind) {
    const t = (this.t += h);
    const { ph } = this;
    const gust =
      1 +
      0.4 * Math.sin(0.73 * t + ph) * Math.sin(0.31 * t + 0.5 * ph) +
      0.25 * Math.sin(2.3 * t + 1.5 * Math.sin(0.9 * t + ph));
    const push = 0.0011 * speed * speed * gust;
    const flutter = 0.0012 * speed;
    const leanX = push * x + flutter * Math.sin(1.9 * t + ph + 2 * Math.sin(0.53 * t));
    const leanZ = push * z + flutter * Math.sin(1.6 * t + 1.7 * ph + 2 * Math.sin(0.41 * t));
    this.vx += (OMEGA * OMEGA * (leanX - this.x) - DAMPING * this.vx) * h;
    this.vz += (OMEGA * OMEGA * (leanZ - this.z) - DAMPING * this.vz) * h;
    this.x += this.vx * h;
    this.z += this.vz * h;
  }
}
