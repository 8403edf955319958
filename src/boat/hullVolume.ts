/*
 * Skins the hull's cross-sections into an indexed mesh, mirrors them for the other side, and
 * closes the body with a transom at station 0 and a lid from sheer to sheer. Every point is stored
 * as a neighbouring pair, x and −x, and the two index functions rely on that order. The bow gets
 * no cap, since both sides meet at the stem.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import type { HullLines } from './HullLines.ts';

const STATIONS = 28;

type Corner = readonly [x: number, y: number, z: number];

/** The hull as a closed body up to the sheer: the sea has no place in it. */
export function createHullVolume(lines: HullLines): BufferGeometry {
  const stations = lines.stationParams(STATIONS).map(t => {
    const points = lines.station(t, 1);
    // Thins the section to every second point; the last is kept whatever its index, or the body
    // would stop short of the sheer.
    return points.filter((_, i) => i % 2 === 0 || i === points.length - 1);
  });
  const columns = stations[0].length;
  const corners: Corner[] = stations.flat().flatMap(({ x, y, z }): Corner[] => [
    [x, y, z],
    [-x, y, z],
  ]);
  const port = (i: number, j: number) => 2 * (i * columns + j);
  const starboard = (i: number, j: number) => port(i, j) + 1;
  const indices: number[] = [];
  const triangle = (a: number, b: number, c: number) => {
    // At the keel and the stem both sides are one.
    const flat = [
      [a, b],
      [b, c],
      [c, a],
    ].some(([p, q]) => distance(corners[p], corners[q]) < 1e-7);
    if (!flat) indices.push(a, b, c);
  };
  const last = columns - 1;
  for (let j = 0; j < last; j++) {
    for (let i = 0; i < STATIONS - 1; i++) {
      triangle(port(i, j), port(i, j + 1), port(i + 1, j));
      triangle(port(i, j + 1), port(i + 1, j + 1), port(i + 1, j));
      // Mirroring turns a triangle inside out, so this side lists its corners in the opposite
      // order.
      triangle(starboard(i, j), starboard(i + 1, j), starboard(i, j + 1));
      triangle(starboard(i + 1, j), starboard(i + 1, j + 1), starboard(i, j + 1));
    }
    // At the keel, j = 0, port and starboard coincide: the first triangle is dropped and the
    // second still fills the corner.
    triangle(port(0, j), starboard(0, j), port(0, j + 1));
    triangle(starboard(0, j), starboard(0, j + 1), port(0, j + 1));
  }
  for (let i = 0; i < STATIONS - 1; i++) {
    triangle(port(i, last), starboard(i, last), port(i + 1, last));
    triangle(starboard(i, last), starboard(i + 1, last), port(i + 1, last));
  }

  const volume = new BufferGeometry().setIndex(indices);
  volume.setAttribute('position', new BufferAttribute(new Float32Array(corners.flat()), 3));
  volume.computeVertexNormals();
  volume.computeBoundingBox();
  volume.computeBoundingSphere();
  return volume;
}

function distance(a: Corner, b: Corner): number {
  return Math.abs(a[0] - b[0]) + Math.abs(a[1] - b[1]) + Math.abs(a[2] - b[2]);
}
