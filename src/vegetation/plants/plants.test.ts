/*
 * Checks the plant builders by measuring the geometries they return. Exact vertex and triangle
 * counts pin the segments, cards and blades that make up a plant, while comparing faces with
 * normals, weighted by area, pins the winding. The last two tests read w of `aLobe`: in the tree
 * it is the index of a lobe, or negative outside the lobes, and in the merged broadleaf mesh it
 * codes the kind of plant.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { expect, it } from 'vitest';
import { buildElephantEar } from './elephantEar.ts';
import { buildFern } from './fern.ts';
import { buildHeliconia } from './heliconia.ts';
import { bakeLobeVariant, LOBES_PER_VARIANT, lobeVariantTable } from './lobeVariants.ts';
import { buildBananaGeometry, buildBroadleafGeometry } from './mergedPlants.ts';
import { buildMonstera } from './monstera.ts';
import { buildPalm, buildPalmFar, buildYoungPalm } from './palm.ts';
import { buildShrub } from './shrub.ts';
import { buildStrelitzia } from './strelitzia.ts';
import { buildTree } from './tree.ts';

it.each([
  // Vertices and triangles.
  ['palm', buildPalm, 1232, 1602],
  ['far palm', buildPalmFar, 390, 328],
  ['young palm', buildYoungPalm, 210, 180],
  ['fern', buildFern, 180, 144],
  ['bananas', buildBananaGeometry, 1184, 1040],
  ['tree', buildTree, 1658, 1214],
  ['shrub', buildShrub, 292, 152],
  ['monstera', buildMonstera, 1072, 1664],
  ['elephant ear', buildElephantEar, 896, 1344],
])('builds the whole %s', (_, build, vertices, triangles) => {
  const { geometry } = build();
  expect(geometry.attributes.position.count).toBe(vertices);
  expect((geometry.index?.count ?? 0) / 3).toBe(triangles);
});

/** How much of the surface shows its front to where its normals point; negative uv marks stalks. */
function frontShare({ attributes, index }: BufferGeometry, stalks: boolean): number {
  const { position, normal, uv } = attributes;
  const corners = [new Vector3(), new Vector3(), new Vector3()];
  let front = 0;
  let all = 0;
  for (let k = 0; k < (index?.count ?? 0); k += 3) {
    const vertices = [0, 1, 2].map(n => index?.getX(k + n) ?? 0);
    // The second corner decides for the whole triangle. Stalk vertices carry u from -1 to -0.5, so
    // the sign tells them from blades.
    if (uv.getX(vertices[1]) < 0 !== stalks) continue;
    const [a, b, c] = corners.map((corner, n) => corner.fromBufferAttribute(position, vertices[n]));
    // This overwrites b and c, which are scratch vectors. The length is twice the triangle's area,
    // and the factor cancels in the quotient.
    const face = b.sub(a).cross(c.sub(a));
    all += face.length();
    const mean = new Vector3();
    for (const vertex of vertices) mean.add(new Vector3().fromBufferAttribute(normal, vertex));
    if (face.dot(mean) > 0) front += face.length();
  }
  // Without a matching triangle this is 0 / 0, and NaN fails both comparisons below, so a plant
  // that lost its stalks can't pass.
  return front / all;
}

it('turns the front of every leaf to its upper side, and the back of stalks outward', () => {
  for (const build of [buildPalm, buildYoungPalm, buildMonstera, buildElephantEar, buildStrelitzia]) {
    expect(frontShare(build().geometry, false)).toBeGreaterThan(0.9);
  }
  for (const build of [buildMonstera, buildHeliconia]) {
    expect(frontShare(build().geometry, true)).toBeLessThan(0.03);
  }
});

it('marks the plants that share a geometry', () => {
  const { aLobe, aMat } = buildBroadleafGeometry().geometry.attributes;
  const kinds = new Map<number, Set<number>>();
  for (let k = 0; k < aLobe.count; k++) {
    // w holds -1 - kind: -13 stands for kind 12.
    const kind = -1 - aLobe.getW(k);
    kinds.set(kind, (kinds.get(kind) ?? new Set()).add(aMat.getX(k)));
  }
  expect(kinds).toEqual(
    new Map([
      [12, new Set([7])],
      [13, new Set([8, 9])],
      [14, new Set([10, 11])],
    ]),
  );
});

it('varies crowns by the size of their lobes', () => {
  const rows = [
    [0.8997, 1.0591, 0, 0.7619, 0.9546, 0.9145, 1.0375, 0.8227],
    [1.0803, 0.8162, 1.1484, 0.9881, 1.0014, 0.7511, 1.1455, 1.004],
    [0.861, 0.9584, 0.953, 1.1495, 0.7853, 1.0273, 0.9003, 1.0823],
    [1.1197, 0.9363, 0.9389, 1.0388, 0.9776, 0, 0, 0],
    [1.0413, 1.0696, 0.9428, 0.789, 0, 0, 0, 0],
  ];
  for (const [k, size] of rows.flat().entries()) expect(lobeVariantTable[k]).toBeCloseTo(size, 4);

  const { geometry } = buildTree();
  const variant = bakeLobeVariant(geometry, lobeVariantTable, LOBES_PER_VARIANT).attributes.position;
  const { position, aLobe } = geometry.attributes;
  for (let k = 0; k < position.count; k++) {
    const lobe = aLobe.getW(k);
    // Vertices outside the lobes have a negative index and must stay where they are.
    const size = lobe < 0 ? 1 : rows[1][lobe];
    // `aLobe` leads from the vertex to the centre of its lobe. At x = 2, with an offset of 0.5 and
    // a size of 0.8, the vertex moves to 2.5 - 0.4 = 2.1.
    const centreX = position.getX(k) + aLobe.getX(k);
    expect(variant.getX(k)).toBeCloseTo(centreX - aLobe.getX(k) * size, 3);
  }
});
