/*
 * Checks the built meshes by their numbers instead of by pictures. Exact counts catch a change in
 * how finely a fish is built, signed volumes catch holes and faces turned inward, and two closer
 * looks cover the turtle's arch and the normals where the halves of a fish meet. The expected
 * numbers depend on the detail tables and fish shapes, so an intended change there means new
 * numbers here.
 */
import type { BufferGeometry } from 'three';
import { expect, it } from 'vitest';
import { signedVolume } from '../../../render/shapes/surfaceMath.ts';
import { FishPart } from '../FishPart.ts';
import { sampleProfile } from '../FishShape.ts';
import { fishShapes } from '../fishShapes.ts';
import { buildFishGeometry } from './buildFishGeometry.ts';
import { buildRayGeometry } from './buildRayGeometry.ts';
import { buildTurtleGeometry } from './buildTurtleGeometry.ts';

const { silverside, redSnapper } = fishShapes;

it('follows a profile through its places, without overshooting', () => {
  expect(sampleProfile(redSnapper.top, 0.36)).toBeCloseTo(0.1535, 4);
  // Outside its places a profile holds its end value: 1.3 gives the same as 1.
  expect([0, 1, 1.3].map(u => sampleProfile(redSnapper.top, u))).toEqual([0.004, 0.05, 0.05]);
});

// The dead pose adds the mouth's lining. On the silverside it spans five rings of six vertices,
// which makes 30; its 32 triangles and 4 at the tips replace the 2 of a closed mouth, which makes
// 34 more.
it.each([
  // Vertices and triangles.
  [silverside, 0, 'swim', 2093, 3402],
  [silverside, 1, 'swim', 627, 798],
  [silverside, 2, 'swim', 211, 226],
  [silverside, 3, 'swim', 70, 76],
  [silverside, 0, 'dead', 2123, 3436],
  [redSnapper, 0, 'swim', 2461, 3914],
  [redSnapper, 1, 'swim', 663, 830],
  [redSnapper, 2, 'swim', 231, 242],
  [redSnapper, 3, 'swim', 70, 76],
  [redSnapper, 0, 'dead', 2503, 3964],
] as const)('builds a fish whole (%#)', (shape, lod, pose, vertices, triangles) => {
  const { attributes, index } = buildFishGeometry(shape, { lod, pose });
  expect([attributes.position.count, (index?.count ?? 0) / 3]).toEqual([vertices, triangles]);
});

/** Volume inside of a mesh that stands off the origin. */
function volumeAt({ attributes, index }: BufferGeometry, offset = 0) {
  // A copy in double precision, so the geometry stays as it was and the shift costs no digits.
  const positions = Float64Array.from(attributes.position.array, value => value + offset);
  return signedVolume(positions, index?.array ?? []);
}

it.each([
  ...Object.entries(fishShapes).flatMap(([name, shape]) => {
    const cut = shape.opercle + 0.02;
    // Leaves the body's own surface to be measured, without fins or eyes.
    const bare = { fins: false, eyes: false };
    return [
      [name, buildFishGeometry(shape, bare)],
      [`head of a ${name}`, buildFishGeometry(shape, { ...bare, u1: cut })],
      [`trunk of a ${name}`, buildFishGeometry(shape, { ...bare, u0: cut })],
    ] as const;
  }),
  ['stingray', buildRayGeometry()],
  ['eagle ray', buildRayGeometry({ eagle: true })],
  ['far eagle ray', buildRayGeometry({ eagle: true, lod: 1 })],
  ['turtle', buildTurtleGeometry()],
] as const)('closes the skin of the %s, with its front outward', (_, geometry) => {
  const volume = volumeAt(geometry);
  // The sign depends on the winding: a mesh turned inside out would give a negative volume.
  expect(volume).toBeGreaterThan(0);
  // Only what is closed holds as much wherever it is.
  expect(volumeAt(geometry, 1) / volume).toBeCloseTo(1, 1);
});

it('arches the shell of a turtle over its back', () => {
  const { position, aData } = buildTurtleGeometry().attributes;
  const heightAt = (share: number) => {
    const ring = [];
    for (let k = 0; k < position.count; k++) {
      // Distance from the shell's middle as a share of its outline. The numbers repeat the
      // turtle's half width, half length and center, and must change with them.
      const away = Math.hypot(position.getX(k) / 0.28, (position.getZ(k) + 0.02) / 0.36);
      // Takes a band of 0.1 to either side. If no vertex fell into it, the mean would be NaN and
      // the expectations below would fail.
      if (Math.abs(away - share) < 0.1 && aData.getY(k) === FishPart.CARAPACE) ring.push(position.getY(k));
    }
    return ring.reduce((sum, y) => sum + y, 0) / ring.length;
  };
  const [top, middle, rim] = [0, 0.6, 1].map(heightAt);
  expect(top).toBeCloseTo(0.2, 1);
  expect(middle).toBeGreaterThan(0.7 * top);
  expect(rim).toBeLessThan(0.02);
});

it('shows no crease between back and belly', () => {
  const { position, normal, aData } = buildFishGeometry(redSnapper).attributes;
  const normals = new Map<string, number[]>();
  for (let k = 0; k < position.count; k++) {
    // The body's vertices come first, so the first higher part ends them.
    if (aData.getY(k) > 0) break;
    const place = [position.getX(k), position.getY(k), position.getZ(k)].join();
    const here = [normal.getX(k), normal.getY(k), normal.getZ(k)];
    // The first vertex at a place is compared with itself, a second one there with the first.
    expect(here).toEqual(normals.get(place) ?? here);
    normals.set(place, here);
  }
  // Each of the 35 rings has two places where the upper and lower halves meet with a vertex each,
  // so 983 vertices stand on 913 places.
  expect(normals.size).toBe(983 - 2 * 35);
});
