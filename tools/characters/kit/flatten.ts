import type { Point } from '../Figure.ts';
import { add, cross, dot, unit } from './Frame.ts';
import { type Mesh, pointAt } from './Mesh.ts';

const ROUNDS = 40;
const SOLVER_STEPS = 30;

/**
 * Lays a piece of skin flat, two floats a vertex in the mesh's own unit, with the grain running up. It starts as the piece's shadow; then
 * each triangle turns as it lies, and the vertices move to where the turned triangles want them.
 */
export function flatten(mesh: Mesh, grain: Point = [0, 1, 0]): Float32Array {
  const flat = shadowOf(mesh, grain);
  const cloth = new Cloth(mesh);
  for (let round = 0; round < ROUNDS; round++) cloth.relax(flat);
  return Float32Array.from(flat);
}

/** The triangles in their true shapes, each lying somewhere on the plane. */
class Cloth {
  private readonly _indices: Uint32Array;
  /** For each edge of a triangle: its vector on the plane, and its weight, the cotangent of the angle opposite. */
  private readonly _edgeX: Float64Array;
  private readonly _edgeY: Float64Array;
  private readonly _weight: Float64Array;
  /** Sum of the weights at a vertex. */
  private readonly _diagonal: Float64Array;

  constructor({ positions: p, indices }: Mesh) {
    this._indices = indices;
    this._edgeX = new Float64Array(indices.length);
    this._edgeY = new Float64Array(indices.length);
    this._weight = new Float64Array(indices.length);
    this._diagonal = new Float64Array(p.length / 3).fill(1e-6);
    for (let t = 0; t < indices.length; t += 3) this._layDown(p, t);
  }

  relax(flat: Float64Array) {
    const { _indices: indices } = this;
    const pull = new Float64Array(flat.length);
    for (let t = 0; t < indices.length; t += 3) {
      let [cos, sin] = [0, 0];
      for (let e = t; e < t + 3; e++) {
        const [a, b] = this._endsOf(e);
        const [dx, dy] = [flat[2 * b] - flat[2 * a], flat[2 * b + 1] - flat[2 * a + 1]];
        cos += this._weight[e] * (dx * this._edgeX[e] + dy * this._edgeY[e]);
        sin += this._weight[e] * (dy * this._edgeX[e] - dx * this._edgeY[e]);
      }
      const length = Math.hypot(cos, sin) || 1;
      [cos, sin] = [cos / length, sin / length];
      for (let e = t; e < t + 3; e++) {
        const [a, b] = this._endsOf(e);
        const x = this._weight[e] * (cos * this._edgeX[e] - sin * this._edgeY[e]);
        const y = this._weight[e] * (sin * this._edgeX[e] + cos * this._edgeY[e]);
        pull[2 * a] -= x;
        pull[2 * a + 1] -= y;
        pull[2 * b] += x;
        pull[2 * b + 1] += y;
      }
    }
    this._solve(flat, pull);
  }

  private _endsOf(edge: number): [from: number, to: number] {
    return [this._indices[edge], this._indices[edge % 3 === 2 ? edge - 2 : edge + 1]];
  }

  private _layDown(p: Float32Array, t: number) {
    const [a, b, c] = [0, 1, 2].map(i => 3 * this._indices[t + i]);
    const [ux, uy, uz] = [p[b] - p[a], p[b + 1] - p[a + 1], p[b + 2] - p[a + 2]];
    const [vx, vy, vz] = [p[c] - p[a], p[c + 1] - p[a + 1], p[c + 2] - p[a + 2]];
    const length = Math.max(Math.hypot(ux, uy, uz), 1e-6);
    const along = (ux * vx + uy * vy + uz * vz) / length;
    const aside = Math.max(
      Math.hypot(uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx) / length,
      1e-6,
    );
    const corners = [
      [0, 0],
      [length, 0],
      [along, aside],
    ];
    for (let e = 0; e < 3; e++) {
      const [from, to, opposite] = [corners[e], corners[(e + 1) % 3], corners[(e + 2) % 3]];
      const [fx, fy] = [from[0] - opposite[0], from[1] - opposite[1]];
      const [gx, gy] = [to[0] - opposite[0], to[1] - opposite[1]];
      const cotangent = (fx * gx + fy * gy) / (length * aside);
      this._edgeX[t + e] = to[0] - from[0];
      this._edgeY[t + e] = to[1] - from[1];
      const weight = Math.min(5, Math.max(0.1, cotangent));
      this._weight[t + e] = weight;
      for (const vertex of this._endsOf(t + e)) this._diagonal[vertex] += weight;
    }
  }

  /** Conjugate gradients on both coordinates at once, with the places so far as a first guess. */
  private _solve(flat: Float64Array, pull: Float64Array) {
    const residual = pull;
    const image = this._spread(flat);
    for (let i = 0; i < flat.length; i++) residual[i] -= image[i];
    const eased = residual.map((r, i) => r / this._diagonal[i >> 1]);
    const step = eased.slice();
    let power = product(residual, eased);
    for (let n = 0; n < SOLVER_STEPS && power > 1e-12; n++) {
      const spread = this._spread(step);
      const length = power / product(step, spread);
      for (let i = 0; i < flat.length; i++) {
        flat[i] += length * step[i];
        residual[i] -= length * spread[i];
        eased[i] = residual[i] / this._diagonal[i >> 1];
      }
      const next = product(residual, eased);
      for (let i = 0; i < flat.length; i++) step[i] = eased[i] + (next / power) * step[i];
      power = next;
    }
  }

  private _spread(at: Float64Array): Float64Array {
    const sum = at.map(v => 1e-6 * v);
    for (let e = 0; e < this._indices.length; e++) {
      const [a, b] = this._endsOf(e);
      for (const c of [0, 1]) {
        const pull = this._weight[e] * (at[2 * b + c] - at[2 * a + c]);
        sum[2 * a + c] -= pull;
        sum[2 * b + c] += pull;
      }
    }
    return sum;
  }
}

function product(a: Float64Array, b: Float64Array): number {
  let sum = 0;
  for (let i = 0; i < a.length; i++) sum += a[i] * b[i];
  return sum;
}

/** The piece seen from the side to which most of it faces, with the grain running up. */
function shadowOf({ positions, indices }: Mesh, grain: Point): Float64Array {
  let facing: Point = [0, 0, 0];
  for (let t = 0; t < indices.length; t += 3) {
    const [a, b, c] = [0, 1, 2].map(i => pointAt(positions, indices[t + i]));
    facing = add(facing, cross(add(b, a, -1), add(c, a, -1)));
  }
  facing = unit(facing);
  const upwards: Point = Math.abs(dot(facing, grain)) < 0.9 ? grain : [0, 0, -1];
  const right = unit(cross(upwards, facing));
  const up = cross(facing, right);
  const shadow = new Float64Array((2 * positions.length) / 3);
  for (let v = 0; v < positions.length / 3; v++) {
    const at = pointAt(positions, v);
    shadow.set([dot(at, right), dot(at, up)], 2 * v);
  }
  return shadow;
}
