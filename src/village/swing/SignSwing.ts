import type { Object3D } from 'three';
import type { Wind } from './Wind.ts';

const SWING2 = 4.9 ** 2;
const SWING_DAMPING = 0.14 * 4.9;
const TWIST2 = 10.5 ** 2;
const TWIST_DAMPING = 0.24 * 10.5;

/** The fish sign under the pier's arch: it swings across the way in, and twists a little on its rods. */
export class SignSwing {
  t = 0;
  /** Swing and twist (rad), and their rates. */
  a = 0;
  av = 0;
  b = 0;
  bv = 0;

  /** `obj` turns about the rods' upper ends, in the order YXZ. */
  constructor(readonly obj: Object3D) {}

  update(count: number, h: number, wind: Wind) {
    for (let step = 0; step < count; step++) this._step(h, wind);
    this.obj.rotation.set(this.a, this.b, 0);
  }

  private _step(h: number, { speed, x, z }: Wind) {
    const t = (this.t += h);
    const gust =
      1 +
      0.35 * Math.sin(0.73 * t + 1.3) * Math.sin(0.31 * t) +
      0.22 * Math.sin(2.1 * t + Math.sin(0.9 * t)) +
      0.1 * Math.sin(5.3 * t + 2);
    const pressure = speed * speed * gust;
    // The wind finds less of the board the further it tilts.
    const load =
      -0.0033 * pressure * z * Math.abs(z) - 0.0009 * speed * Math.sin(1.7 * t + 2 * Math.sin(0.43 * t));
    this.av += (SWING2 * (load * Math.cos(this.a) - Math.sin(this.a)) - SWING_DAMPING * this.av) * h;
    this.a += this.av * h;
    const twist = 0.004 * pressure * x * z + 0.0015 * speed * Math.sin(2.9 * t + 1.1);
    this.bv += (TWIST2 * (twist - this.b) - TWIST_DAMPING * this.bv) * h;
    this.b += this.bv * h;
  }
}
