import { Vector2 } from 'three';
import { approach, lerp } from '../../math/numbers.ts';
import { bendExponent, ROD_LENGTH, rodDeflection } from './rodShape.ts';

const STIFFNESS = 250;
const DAMPING = 8;
/** Longer steps would make the spring swing itself to pieces. */
const LONGEST_STEP = 1 / 60;

const wanted = new Vector2();

/** The rod's blank: a spring that bends toward its load, and rings down when it is let go. */
export class Blank {
  bend = 0;
  bendVel = 0;
  /** 0 to 1: how much of the rod's length bends. */
  load = 0;
  /** Across the rod, x and z of its frame. */
  readonly direction = new Vector2(0, -1);

  get exponent(): number {
    return bendExponent(this.load);
  }

  update(dt: number, bend: number, load: number) {
    const steps = Math.max(1, Math.ceil(dt / LONGEST_STEP));
    const step = dt / steps;
    for (let i = 0; i < steps; i++) {
      this.bendVel += ((bend - this.bend) * STIFFNESS - this.bendVel * DAMPING) * step;
      this.bend += this.bendVel * step;
    }
    this.load = lerp(this.load, load, approach(6, dt));
  }

  /** Bends toward a pull from this side of the rod; without one, toward its own weight. */
  turn(dt: number, x: number, z: number) {
    if (Math.hypot(x, z) < 1e-6) return;
    this.direction.lerp(wanted.set(x, z).normalize(), approach(10, dt)).normalize();
  }

  /** Writes the tip in the rod's frame. */
  tip(out: { set(x: number, y: number, z: number): unknown }) {
    const { aside, drop } = rodDeflection(ROD_LENGTH, this.bend, this.exponent);
    out.set(this.direction.x * aside, ROD_LENGTH - drop, this.direction.y * aside);
  }
}
