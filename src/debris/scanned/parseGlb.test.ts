/*
 * Writes a small GLB file in memory and checks what parseGlb makes of it: names, order,
 * transformed vertices and indices.
 */
import { expect, test } from 'vitest';
import { GlbWriter } from '../../render/files/GlbWriter.ts';
import { parseGlb } from './parseGlb.ts';

test('meshes come at their places in the scene, parents before children, without lines', () => {
  const writer = new GlbWriter();
  const attributes = {
    POSITION: writer.accessor(new Float32Array([1, 0, 0]), 'VEC3'),
    NORMAL: writer.accessor(new Float32Array([1, 0, 0]), 'VEC3'),
    TEXCOORD_0: writer.accessor(new Uint8Array([255, 0]), 'VEC2', { normalized: true }),
  };
  const indices = writer.accessor(new Uint8Array([0, 0, 0]), 'SCALAR');
  // Sine and cosine of 45 degrees, which as z and w of a quaternion make a quarter turn about z.
  const quarter = Math.SQRT1_2;
  const { meshes } = parseGlb(
    writer.file({
      nodes: [
        { mesh: 1 },
        { name: 'LOD0', mesh: 0, translation: [0, 5, 0], rotation: [0, 0, quarter, quarter], children: [0] },
      ],
      meshes: [
        {
          primitives: [
            { attributes, indices },
            { attributes, mode: 1 },
          ],
        },
        { primitives: [{ attributes }, { attributes }] },
      ],
    }),
  );
  // Node 0 is a child of node 1, so it comes second. Having no names, its mesh is called by its
  // number, and its second primitive gets a suffix.
  expect(meshes.map(({ name }) => name)).toEqual(['LOD0', 'mesh1', 'mesh1_1']);
  for (const { geometry } of meshes) {
    const { position, normal, uv } = geometry.attributes;
    // Rounding hides float error, and adding 0 turns -0 into 0, which toEqual tells apart.
    const values = [position, normal, uv].map(({ array }) =>
      [...array].map(value => Math.round(value * 1e6) / 1e6 + 0),
    );
    // The turn takes (1, 0, 0) to (0, 1, 0) and the move lifts it to (0, 6, 0). The normal turns
    // but does not move.
    expect(values).toEqual([
      [0, 6, 0],
      [0, 1, 0],
      [1, 0],
    ]);
  }
  expect(meshes[0].geometry.index?.array).toEqual(new Uint16Array([0, 0, 0]));
});
