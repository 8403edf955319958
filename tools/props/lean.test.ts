import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { lean } from './lean.ts';
import type { Triangle } from './Skin.ts';
import { Texels } from './Texels.ts';

/** A face toward z whose texture grows with x, and down against y. */
function face(normal: Vector3): Triangle {
  const corners = [
    [0, 0],
    [0, 16],
    [16, 16],
  ].map(([u, v], point) => ({
    point,
    u,
    v,
    position: new Vector3(u, -v, 0),
    normal,
    place: new Vector3(),
  }));
  return { corners, normal: new Vector3(0, 0, 1), chart: { faces: [] } } as unknown as Triangle;
}

test('a flat face gets the normals of the curved one that it stands for', () => {
  const fine = new Vector3(0.4, -0.3, 1).normalize();
  const normals = new Float32Array(3 * 16 * 16).map((_, i) => Number(i % 3 === 2));
  lean(normals, new Texels([face(fine)], 16), new Texels([face(new Vector3(0, 0, 1))], 16));
  // Red points along u, and green to the top of the picture.
  const inside = 3 * (10 * 16 + 4);
  expect([...normals.subarray(inside, inside + 3)]).toEqual([...fine].map(value => expect.closeTo(value, 4)));
});
