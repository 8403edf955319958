import { CatmullRomCurve3, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';

/** Where she swims, beyond the pier: x and z. */
export const whaleRoute = [
  [70, 300],
  [60, 200],
  [35, 120],
  [5, 88],
  [-25, 100],
  [-52, 128],
  [-75, 178],
  [-52, 262],
  [-10, 330],
] as const;

/** Pieces in which the curve is measured. */
const DIVISIONS = 4000;
/** Greatest distance between samples (m). */
const SPACING = 0.25;

const point = new Vector3();

/** A closed way through the open water, sampled evenly, so that places and headings are quick to find. */
export class WhaleRoute {
  /** Metres of a lap. */
  readonly length: number;
  /** Number of intervals between samples. */
  readonly rN: number;
  /** x and z of each sample. */
  readonly rPos: Float64Array;
  /** Heading at each sample, without jumps. */
  readonly rYaw: Float64Array;
  /** What the heading gains in a lap: a full turn. */
  readonly yawWrap: number;

  constructor() {
    const points = whaleRoute.map(([x, z]) => new Vector3(x, 0, z));
    const curve = new CatmullRomCurve3(points, true, 'centripetal');
    curve.arcLengthDivisions = DIVISIONS;
    this.length = curve.getLength();
    this.rN = Math.ceil(this.length / SPACING);
    this.rPos = new Float64Array(2 * (this.rN + 1));
    this.rYaw = new Float64Array(this.rN + 1);
    for (let i = 0; i <= this.rN; i++) {
      curve.getPointAt(i / this.rN, point);
      this.rPos[2 * i] = point.x;
      this.rPos[2 * i + 1] = point.z;
    }
    for (let i = 0; i <= this.rN; i++) this.rYaw[i] = this._headingOf(i);
    this.yawWrap = this.rYaw[this.rN] - this.rYaw[0];
  }

  /** The place after so many metres, laps and all; leaves `out.y` as it is. */
  routeAt(distance: number, out: Vector3): Vector3 {
    const at = this._sampleAt(distance);
    const i = Math.floor(at);
    const { rPos } = this;
    out.x = lerp(rPos[2 * i], rPos[2 * i + 2], at - i);
    out.z = lerp(rPos[2 * i + 1], rPos[2 * i + 3], at - i);
    return out;
  }

  /** The heading there, smoothed over four metres; it goes on rising from lap to lap. */
  routeYaw(distance: number): number {
    let sum = 0;
    for (let k = -2; k <= 2; k++) sum += this._headingAt(distance + k);
    return sum / 5;
  }

  /** From the sample before to the one after, round the end of the lap; within half a turn of the last heading. */
  private _headingOf(i: number): number {
    const { rN, rPos, rYaw } = this;
    const before = 2 * ((i + rN - 1) % rN);
    const after = 2 * ((i + 1) % rN);
    const yaw = Math.atan2(rPos[after] - rPos[before], rPos[after + 1] - rPos[before + 1]);
    return i > 0 ? yaw + 2 * Math.PI * Math.round((rYaw[i - 1] - yaw) / (2 * Math.PI)) : yaw;
  }

  private _headingAt(distance: number): number {
    const at = this._sampleAt(distance);
    const i = Math.floor(at);
    const laps = Math.floor(distance / this.length);
    return lerp(this.rYaw[i], this.rYaw[i + 1], at - i) + laps * this.yawWrap;
  }

  /** Number of the sample, with a fraction; always one before the last. */
  private _sampleAt(distance: number): number {
    const lap = distance / this.length;
    return Math.min((lap - Math.floor(lap)) * this.rN, this.rN - 1e-9);
  }
}
