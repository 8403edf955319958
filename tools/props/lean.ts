import { Vector3 } from 'three';
import type { Triangle } from './Skin.ts';
import type { Texels } from './Texels.ts';

/** Leans normals that were made for a fine skin so that they show its shape on a coarse one. */
export function lean(normals: Float32Array, fine: Texels, coarse: Texels) {
  const frames = coarse.triangles.map(axes);
  const here = new Float64Array(9);
  const normal = new Vector3();
  const ground = new Vector3();
  const slope = new Vector3();
  for (let texel = 0; texel < fine.owner.length; texel++) {
    const owner = coarse.owner[texel];
    if (owner < 0 || coarse.chart[texel] < 0 || fine.owner[texel] < 0) continue;
    fine.read(texel, here);
    normal.fromArray(here, 3);
    coarse.read(texel, here);
    ground.fromArray(here, 3);
    const { right, up } = frames[owner];
    // The game adds both axes to its normal: find the shares that give the fine one.
    const rise = Math.max(0.25, normal.dot(ground));
    const [x, y] = solve(
      right,
      up,
      slope.copy(normal).addScaledVector(ground, -normal.dot(ground)).divideScalar(rise),
    );
    const [nx, ny, nz] = normals.subarray(3 * texel, 3 * texel + 3);
    const sum = slope.set(nx / nz + x, ny / nz + y, 1).normalize();
    normals.set([sum.x, sum.y, sum.z], 3 * texel);
  }
}

/** The ways in which u grows and v shrinks over a triangle, the faster one at length 1. */
function axes({ corners: [a, b, c], normal }: Triangle) {
  const one = new Vector3().subVectors(b.position, a.position);
  const other = new Vector3().subVectors(c.position, a.position);
  const acrossOther = new Vector3().crossVectors(other, normal);
  const acrossOne = new Vector3().crossVectors(normal, one);
  const growth = (start: number, first: number, second: number) =>
    acrossOther
      .clone()
      .multiplyScalar(first - start)
      .addScaledVector(acrossOne, second - start);
  const right = growth(a.u, b.u, c.u);
  const up = growth(a.v, b.v, c.v).negate();
  const longest = Math.max(right.length(), up.length(), 1e-12);
  return { right: right.divideScalar(longest), up: up.divideScalar(longest) };
}

/** The shares of two axes that come nearest to `sum`. */
function solve(a: Vector3, b: Vector3, sum: Vector3): [number, number] {
  const [aa, ab, bb] = [a.dot(a), a.dot(b), b.dot(b)];
  const [as, bs] = [a.dot(sum), b.dot(sum)];
  const size = aa * bb - ab * ab;
  if (size < 1e-6) return [0, 0];
  return [(as * bb - bs * ab) / size, (bs * aa - as * ab) / size];
}
