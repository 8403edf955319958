/*
 * Checks the meshes of all species against the layout that `buildBirdMesh` produces. Vertices are
 * addressed by fixed ranges: body 0 to 121, bill to 162, tail to 204, left wing to 258, right wing
 * to 312, then the legs. A change to the number of rings or the order of parts shifts these ranges
 * and so touches most of the tests.
 */
import { describe, expect, it } from 'vitest';
import { signedVolume } from '../../../render/shapes/surfaceMath.ts';
import { BirdKind } from '../BirdKind.ts';
import { birdSpeciesTable } from '../birdSpeciesTable.ts';
import { standHeight } from '../standHeight.ts';
import { buildBirdMesh } from './buildBirdMesh.ts';

const meshes = birdSpeciesTable.map(buildBirdMesh);
const gull = meshes[BirdKind.GULL];

/** x, y and z of vertices from `from` to before `to`. */
function places(rows: Float32Array, from = 0, to = rows.length / 4) {
  return Array.from({ length: to - from }, (_, i) => [...rows.subarray(4 * (from + i), 4 * (from + i) + 3)]);
}

/** Triangles whose vertices all lie in a range. */
function facesOf(index: Uint16Array, from: number, to: number) {
  // Keeps a triangle only if all three corners are in range; the indices stay those of the whole
  // mesh.
  const faces: number[] = [];
  for (let k = 0; k < index.length; k += 3) {
    if (index.subarray(k, k + 3).every(i => i >= from && i < to)) faces.push(...index.subarray(k, k + 3));
  }
  return faces;
}

it('measures joints and legs', () => {
  const expected = { S: [0.03, 0.022, 0.0387], E: [0.14155, 0.022, 0.0457], W: [0.25795, 0.022, 0.043] };
  for (const joint of ['S', 'E', 'W'] as const) {
    gull.joints[joint].forEach((x, k) => {
      expect(x).toBeCloseTo(expected[joint][k], 9);
    });
  }
  const heights = [BirdKind.GULL, BirdKind.PELICAN, BirdKind.SANDERLING].map(kind =>
    standHeight(birdSpeciesTable[kind]).toFixed(5),
  );
  expect(heights).toEqual(['0.11370', '0.22392', '0.05783']);
});

describe.each(meshes.map((mesh, kind) => ({ name: birdSpeciesTable[kind].name, mesh })))(
  '$name',
  ({ mesh }) => {
    it('has the vertices and triangles of all birds', () => {
      // Body 122, bill 41, tail 42, wings 54 each and legs 18 each make 349. The 592 triangles are
      // 240, 72, 48, twice 96 and twice 20.
      expect([mesh.count, mesh.index.length]).toEqual([349, 1776]);
      expect(mesh.index).toEqual(gull.index);
      for (const rows of [mesh.A, mesh.B, mesh.C, mesh.D]) {
        expect(rows.length).toBe(4 * 349);
        expect(rows.every(Number.isFinite)).toBe(true);
      }
    });

    it('is closed, with its front outward', () => {
      for (const [from, to] of [
        [0, 122],
        [122, 163],
        [205, 259],
        [259, 313],
      ]) {
        // Signed volume is positive where triangles wind anticlockwise as seen from outside. The
        // tail and the legs are left out of the ranges.
        const faces = facesOf(mesh.index, from, to);
        const volume = signedVolume(places(mesh.A).flat(), faces);
        expect(volume).toBeGreaterThan(0);
      }
      const body = facesOf(mesh.index, 0, 122);
      // Moving a closed surface leaves its signed volume as it was, while a gap would make it
      // depend on the place. Only the body is tested so.
      const moved = places(mesh.A)
        .flat()
        .map(x => x + 1);
      expect(signedVolume(moved, body) / signedVolume(places(mesh.A).flat(), body)).toBeCloseTo(1, 3);
    });

    it('shows the upper side of the tail above and the lower one below', () => {
      // The tail's upper layer comes first: three rows of seven feathers, then as many below.
      // Offset 1 in `B` is the normal's y.
      const up = Array.from({ length: 42 }, (_, i) => mesh.B[4 * (163 + i) + 1]);
      expect(up.map(Math.sign)).toEqual([...Array(21).fill(1), ...Array(21).fill(-1)]);
    });

    it('moves only the wings when it folds them, alike on both sides', () => {
      expect(places(mesh.C, 0, 205)).toEqual(places(mesh.A, 0, 205));
      for (const rows of [mesh.A, mesh.C]) {
        expect(places(rows, 259, 313)).toEqual(places(rows, 205, 259).map(([x, y, z]) => [-x, y, z]));
      }
    });

    it('folds its wings with the upper side out', () => {
      // Two vertices on the upper face of each section, from shoulder to tip.
      for (let k = 1; k < 8; k++) {
        // Six vertices to a section, of which 1 and 2 are on top. The loop leaves out the sections
        // at the root and the tip. Spread, their normals must point up; folded, toward +x, away
        // from the body.
        for (const i of [205 + 6 * k + 1, 205 + 6 * k + 2]) {
          expect(mesh.B[4 * i + 1]).toBeGreaterThan(0);
          expect(mesh.D[4 * i]).toBeGreaterThan(0);
        }
      }
    });

    it('bends its wings at two joints', () => {
      const shared = Array.from({ length: 54 }, (_, i) => mesh.B[4 * (205 + i) + 3]);
      // Turns each vertex with a weight into the number of its section, so just the elbow, 2, and
      // the wrist, 4, may remain, with six vertices each.
      expect(shared.map((weight, i) => (weight ? Math.floor(i / 6) : -1)).filter(k => k >= 0)).toEqual(
        [2, 4].flatMap(station => Array(6).fill(station)),
      );
      expect(new Set(shared)).toEqual(new Set([0, 0.5]));
    });
  },
);

it('puts the top of the wing where the shoulder is', () => {
  // Vertex 206 is the second of the root section, 0.18 of the chord behind the leading edge. The
  // shoulder lies at 0.22, which with a chord of 0.165 accounts for z being 0.0453 here and 0.0387
  // there.
  expect(places(gull.A, 206, 207)[0].map(x => Number(x.toFixed(6)))).toEqual([0.03, 0.055, 0.0453]);
});

it.each([
  [BirdKind.SANDERLING, 0.22],
  [BirdKind.GULL, 0.77],
  [BirdKind.PELICAN, 0.77],
])('webs the toes of bird %i to %f of their length', (kind, share) => {
  // The left leg starts at 313 with twelve tube vertices; then come the heel, the first toe's tip
  // and, at 327, the web's edge. Its reach is 0.22 + 0.55 × `web`, hence 0.22 for free toes and
  // 0.77 for a full web. `C` is read because `A` holds side and joint here.
  const [x, , z] = places(meshes[kind].C, 327, 328)[0];
  expect(Math.hypot(x, z) / birdSpeciesTable[kind].legs.toe).toBeCloseTo(share, 6);
});
