/*
 * Runs a small ball through cutting, packing and baking, then checks the result. The setup bakes
 * both patches into one shared set of maps, which the tests only read. Helpers find the vertex
 * nearest a point and fetch its texel from each map, so the checks follow the same uvs that the
 * bake used.
 */
import { beforeAll, expect, test } from 'vitest';
import { bakePatch } from './bakePatch.ts';
import { cutSkin, type Patch } from './cutSkin.ts';
import { Maps } from './Maps.ts';
import type { Part } from './Part.ts';
import { packIslands } from './pack.ts';
import { growBox } from './Shape.ts';
import { Surroundings } from './Surroundings.ts';
import { ellipsoid } from './solids.ts';

const SIZE = 128;

/** A ball with one ridge round its middle; its front is painted red, its back blue. */
const ball: Part = {
  name: 'ball',
  shape: ellipsoid([0, 0, 0], 5),
  cell: 0.5,
  triangles: 600,
  detail: 1,
  side: ([, , z]) => (z > 0 ? 0 : 1),
  // Steepest at y = ±0.7, where the slope is about 0.5, and level at y = 0.
  relief: ({ at }) => 0.6 * Math.exp(-(at[1] ** 2)),
  paint: ({ at }) => ({ color: at[2] > 0 ? [1, 0, 0] : [0, 0, 1], roughness: 0.5 }),
};

let patches: Patch[];
let uvs: Float32Array[];
const maps = new Maps(SIZE);

beforeAll(async () => {
  patches = await cutSkin(ball);
  uvs = packIslands(patches);
  const room = growBox(ball.shape, 6);
  // Nothing is put into these surroundings, so every place is fully open and the paint keeps its
  // brightness. The uvs must stay in the order of the patches.
  for (const [i, patch] of patches.entries()) bakePatch(ball, patch, uvs[i], maps, new Surroundings(room));
});

/** The colours that a vertex finds in the three maps. */
function lookUp(patch: number, vertex: number) {
  const [u, v] = uvs[patch].subarray(2 * vertex, 2 * vertex + 2);
  return maps.finish().map(({ width, height, rgb }) => {
    const texel = Math.floor(v * height) * width + Math.floor(u * width);
    return [...rgb.subarray(3 * texel, 3 * texel + 3)];
  });
}

function vertexNear(patch: number, [x, y, z]: readonly number[]): number {
  const { positions } = patches[patch];
  const distances = Array.from({ length: positions.length / 3 }, (_, i) =>
    Math.hypot(positions[3 * i] - x, positions[3 * i + 1] - y, positions[3 * i + 2] - z),
  );
  return distances.indexOf(Math.min(...distances));
}

test('islands keep apart and lie within the map', () => {
  const owners = new Map<number, number>();
  let shared = 0;
  for (const [island, uv] of uvs.entries()) {
    expect(Math.min(...uv)).toBeGreaterThanOrEqual(0);
    expect(Math.max(...uv)).toBeLessThanOrEqual(1);
    const { indices } = patches[island];
    for (let t = 0; t < indices.length; t += 3) {
      // One texel at the middle stands for each triangle. Small triangles of one island may share
      // it; only a different island counts as a clash.
      const middle = (c: number) =>
        (uv[2 * indices[t] + c] + uv[2 * indices[t + 1] + c] + uv[2 * indices[t + 2] + c]) / 3;
      const texel = Math.floor(middle(1) * SIZE) * SIZE + Math.floor(middle(0) * SIZE);
      if ((owners.get(texel) ?? island) !== island) shared++;
      owners.set(texel, island);
    }
  }
  expect(uvs).toHaveLength(2);
  expect(shared).toBe(0);
});

test('each side finds its own colour, and the ridge is lit from above with green up', () => {
  const front = patches.findIndex(patch => patch.side === 0);
  // (0, 3, 4) lies on the ball, since 9 + 16 = 25, and is well away from the ridge and the seam at
  // z = 0.
  const [red] = lookUp(front, vertexNear(front, [0, 3, 4]));
  const [blue] = lookUp(1 - front, vertexNear(1 - front, [0, 3, -4]));
  expect(red[0]).toBeGreaterThan(200);
  expect(red[2]).toBeLessThan(20);
  expect(blue[2]).toBeGreaterThan(200);
  // The patch may lie turned in the map, so its own up is measured there.
  const [low, high] = [vertexNear(front, [0, -1.5, 4.8]), vertexNear(front, [0, 1.5, 4.8])];
  const uv = uvs[front];
  // The second difference is reversed because v grows downwards while green points to the top.
  const up = [uv[2 * high] - uv[2 * low], uv[2 * low + 1] - uv[2 * high + 1]];
  const tilt = (vertex: number) => {
    const [, normal] = lookUp(front, vertex);
    // 128 stands for no tilt, so the sign tells whether the normal leans along the patch's up.
    return (normal[0] - 128) * up[0] + (normal[1] - 128) * up[1];
  };
  // These two places lie on the ridge's steepest flanks, which lean opposite ways.
  expect(tilt(vertexNear(front, [0, 0.7, 4.95]))).toBeGreaterThan(0);
  expect(tilt(vertexNear(front, [0, -0.7, 4.95]))).toBeLessThan(0);
});
