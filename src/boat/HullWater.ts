import { Vector3 } from 'three';
import { clamp } from '../math/numbers.ts';
import type { WaterQuery } from '../ocean/query/WaterQuery.ts';

export type HullQuery = Pick<
  WaterQuery,
  'allocate' | 'setPoint' | 'cpu' | 'cpuValid' | 'version' | 'resultTime' | 'resultInputs' | 'latency'
>;

/** Seconds over which the gap closes that a new answer opens. */
const JOIN_TIME = 0.06;
/** Answers are carried forward by their speed no longer than this (s). */
const LONGEST_REACH = 0.12;
/** Vertical speed of the water above which an answer can't be right (m/s). */
const FASTEST_WATER = 3;

const world = new Vector3();

/** Turns a point of the boat into one of the world. */
export type ToWorld = (local: Vector3, out: Vector3) => Vector3;

/**
 * The sea under the hull. Answers come some frames late and for where the boat was meant to be by then; between them
 * the water goes on moving as it did.
 */
export class HullWater {
  /** Height now, per sample. */
  readonly hEff: Float32Array;
  /** Vertical speed of the water. */
  readonly waterV: Float32Array;
  /** Newest answered height. */
  readonly waterH: Float32Array;
  /** What keeps the height from leaping when an answer comes; it fades. */
  readonly waterOff: Float32Array;
  /** Where the newest answer was measured, and how steep the water stood there. */
  private readonly _qx: Float32Array;
  private readonly _qz: Float32Array;
  private readonly _gx: Float32Array;
  private readonly _gz: Float32Array;
  /** First slot of the query. */
  readonly slot: number;
  /** True once an answer has come. */
  known = false;
  private _version = -1;
  private _answeredAt = 0;
  private _age = 0;

  constructor(
    private readonly _query: HullQuery,
    private readonly _points: readonly Vector3[],
  ) {
    this.slot = _query.allocate('boatHull', _points.length);
    const perSample = () => new Float32Array(_points.length);
    this.hEff = perSample();
    this.waterV = perSample();
    this.waterH = perSample();
    this.waterOff = perSample();
    this._qx = perSample();
    this._qz = perSample();
    this._gx = perSample();
    this._gz = perSample();
  }

  /** Asks for the points where the samples will be when the answer comes. */
  ask(toWorld: ToWorld, velocity: Vector3) {
    const { _query: query, _points: points } = this;
    for (let i = 0; i < points.length; i++) {
      toWorld(points[i], world).addScaledVector(velocity, query.latency);
      query.setPoint(this.slot + i, world.x, world.z);
    }
  }

  /** Takes the newest answer, if there is one that it hasn't seen. */
  read() {
    const { _query: query } = this;
    if (!query.cpuValid || query.version === this._version) return;
    const elapsed = this.known ? query.resultTime - this._answeredAt : 0;
    for (let i = 0; i < this._points.length; i++) this._readSample(i, elapsed);
    this._version = query.version;
    this._answeredAt = query.resultTime;
    this._age = 0;
    this.known = true;
  }

  private _readSample(i: number, elapsed: number) {
    const { cpu, resultInputs } = this._query;
    const at = (this.slot + i) * 4;
    const height = Number.isFinite(cpu[at]) ? cpu[at] : this.waterH[i];
    const nx = cpu[at + 1] || 0;
    const nz = cpu[at + 2] || 0;
    const ny = Math.sqrt(Math.max(1 - nx * nx - nz * nz, 0.05));
    const gx = -nx / ny;
    const gz = -nz / ny;
    const x = resultInputs[at];
    const z = resultInputs[at + 1];

    let speed = 0;
    if (elapsed > 1e-4) {
      // What the slope explains is the boat's own way over the waves, not the water's rise.
      const climbed = ((gx + this._gx[i]) * (x - this._qx[i]) + (gz + this._gz[i]) * (z - this._qz[i])) / 2;
      speed = clamp((height - this.waterH[i] - climbed) / elapsed, -FASTEST_WATER, FASTEST_WATER);
    }
    this.waterOff[i] = this.known ? this.hEff[i] - height : 0;
    this.waterV[i] += (speed - this.waterV[i]) * 0.5;
    this.waterH[i] = height;
    this.hEff[i] = height + this.waterOff[i];
    this._qx[i] = x;
    this._qz[i] = z;
    this._gx[i] = gx;
    this._gz[i] = gz;
  }

  /** Lets the water move on. */
  advance(dt: number) {
    this._age = Math.min(this._age + dt, LONGEST_REACH);
    const fade = Math.exp(-dt / JOIN_TIME);
    for (let i = 0; i < this.hEff.length; i++) {
      this.waterOff[i] *= fade;
      this.hEff[i] = this.waterH[i] + this.waterV[i] * this._age + this.waterOff[i];
    }
  }

  /** Height at the sample that lies nearest to a point of the world. */
  heightNear({ x, z }: Vector3, toWorld: ToWorld): number {
    if (!this.known) return 0;
    let nearest = Infinity;
    let height = 0;
    for (let i = 0; i < this._points.length; i++) {
      toWorld(this._points[i], world);
      const distance = (world.x - x) ** 2 + (world.z - z) ** 2;
      if (distance >= nearest) continue;
      nearest = distance;
      height = this.hEff[i];
    }
    return height;
  }
}
