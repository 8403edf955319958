import { Quaternion } from 'three';
import { angleDelta, approach } from '../../math/numbers.ts';
import type { CritterKind } from '../critters/CritterKind.ts';
import type { Gradient } from '../gradientAt.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';

/** Gait phases wrap here, at a whole number of strides. */
const PHASE_WRAP = 128 * Math.PI;
/** Whoever stands so much higher or lower is no threat (m). */
const OTHER_LEVEL = 6;
const FAR = 1e9;

/** The body of a crab: where it is, where it wants to go, and how it holds itself. */
export abstract class CrabAgent {
  abstract readonly species: CritterKind;
  /** Metres per unit of its shape. */
  abstract readonly size: number;

  x: number;
  y: number;
  z: number;
  bodyYaw = 0;
  speed = 0;
  /** Where it is going. */
  tx: number;
  tz: number;
  /** Seconds left of what it is doing. */
  t = 1;

  phase: number;
  pPhase = 0;
  stride = 0;
  lift = 0.3;
  out = 1;
  eyes = 1;
  claws = 0;

  readonly q = new Quaternion();
  readonly pq = new Quaternion();
  px = 0;
  py = 0;
  pz = 0;
  /** Of the ground under it. */
  readonly slope: Gradient = { x: 0, z: 0 };
  /** It was not here in the last frame. */
  fresh = true;
  visible = true;
  /** Grows to 1 after its birth. */
  fade = 0;

  constructor(x: number, y: number, z: number, phase: number) {
    this.x = x;
    this.y = y;
    this.z = z;
    this.tx = x;
    this.tz = z;
    this.phase = phase;
  }

  /** How near whoever frightens it is; nobody at the boat's helm does. */
  threatDistance(viewer: WildlifeViewer | null): number {
    if (!viewer || viewer.mode === 'boat' || Math.abs(viewer.y - this.y) > OTHER_LEVEL) return FAR;
    return Math.hypot(viewer.x - this.x, viewer.z - this.z);
  }

  /** Walks on toward its target, and returns how far that was. */
  moveTo(dt: number, topSpeed: number, accel = 12): number {
    const dx = this.tx - this.x;
    const dz = this.tz - this.z;
    const d = Math.hypot(dx, dz);
    const wanted = d < 0.02 ? 0 : Math.min(topSpeed, 6 * d);
    this.speed =
      wanted > this.speed
        ? Math.min(wanted, this.speed + accel * dt)
        : Math.max(wanted, this.speed - 2 * accel * dt);
    if (d <= 0.0001) return d;
    const step = Math.min(this.speed * dt, d) / d;
    this.x += dx * step;
    this.z += dz * step;
    this.turnToward(Math.atan2(dx, dz), dt);
    return d;
  }

  protected abstract turnToward(heading: number, dt: number): void;

  protected turnBody(yaw: number, rate: number, dt: number) {
    this.bodyYaw += angleDelta(yaw, this.bodyYaw) * approach(rate, dt);
  }

  protected advanceGait(dt: number, stepsPerSecond: number) {
    this.phase = (this.phase + 2 * Math.PI * stepsPerSecond * dt) % PHASE_WRAP;
  }
}
