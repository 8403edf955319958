/*
 * Checks on the CPU which nodes the grid selects and which range and morph figures it derives from
 * its options. Each test builds its own grids from a sea-like setup, whose roots follow the
 * camera, or a land-like one, which can be pinned to a fixed square. After `update` the selected
 * nodes are read back from the instance attribute, the same data that the draw uses.
 */
import { expect, test } from 'vitest';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { CdlodGrid, type CdlodGridOptions } from './CdlodGrid.ts';

const sea: CdlodGridOptions = { gridSize: 32, leafSize: 8, levels: 12, minY: -25, maxY: 25 };
const land: CdlodGridOptions = { gridSize: 40, levels: 9, rangeFactor: 2, prefix: 'terrainLod' };

function cameraAt(x: number, y: number, z: number): ReversedDepthCamera {
  const camera = new ReversedDepthCamera(62, 1.6, 0.1, 60000);
  camera.position.set(x, y, z);
  return camera;
}

function nodesOf(grid: CdlodGrid) {
  const data = grid.geometry.getAttribute('nodeData').array;
  // Only the first `count` nodes belong to the last update; the attribute itself has room for
  // `maxInstances`.
  return Array.from({ length: grid.count }, (_, i) => {
    const [x, z, size, level] = data.slice(4 * i, 4 * i + 4);
    return { x, z, size, level };
  });
}

test('ranges, morphs and lattices of the sea and the island', () => {
  const morphOf = (options: CdlodGridOptions, level: number) => {
    const value = new CdlodGrid(options).params.get('morph');
    // A level takes four floats; the fourth is padding and is left out.
    return Array.isArray(value) ? value.slice(4 * level, 4 * level + 3) : [];
  };
  // A level reaches 2.5 node sides by default, so level 0 of the sea ends at 8 * 2.5 = 20 m and
  // each further level doubles that.
  expect(new CdlodGrid(sea).ranges).toEqual(Array.from({ length: 12 }, (_, l) => 20 * 2 ** l));
  expect(new CdlodGrid(land).ranges.at(-1)).toBe(4096);
  // Start, inverse length and vertex spacing. Sea level 1 runs from 20 to 40 m and morphs from 20
  // + 0.66 * 20 = 33.2 m, which leaves 6.8 m; its spacing is 16 / 32 = 0.5 m.
  const expected = [
    { morph: morphOf(sea, 0), values: [13.2, 1 / 6.8, 0.25] },
    { morph: morphOf(sea, 1), values: [33.2, 1 / 6.8, 0.5] },
    { morph: morphOf(land, 0), values: [10.56, 1 / 5.44, 0.2] },
  ];
  for (const { morph, values } of expected) {
    values.forEach((value, i) => {
      expect(morph[i]).toBeCloseTo(value, 9);
    });
  }
});

test('the nodes in view cover every point once, at the level of its distance', () => {
  const grid = new CdlodGrid(sea);
  const camera = cameraAt(3.7, 6, -2.1);
  grid.update(camera);
  const nodes = nodesOf(grid);
  expect(grid.lodCounts.reduce((a, b) => a + b, 0)).toBe(nodes.length);
  // Ahead of the camera, which looks along −z.
  for (let distance = 8; distance < 16000; distance *= 1.17) {
    for (const side of [-0.6, -0.1, 0.33]) {
      const x = 3.7 + side * distance;
      const z = -2.1 - distance;
      // Half-open squares, so that a point on a shared edge counts for one node only.
      const found = nodes.filter(n => x >= n.x && x < n.x + n.size && z >= n.z && z < n.z + n.size);
      expect(found.length, `${distance} m ahead`).toBe(1);
      const [{ level, size, ...corner }] = found;
      // Half the side is allowed too: when a child lies beyond the finer range, its parent draws
      // just that quarter at its own level.
      expect([8 * 2 ** level, 4 * 2 ** level]).toContain(size);
      // Horizontal distance from the eye to the square, 0 inside it. It equals the tree's distance
      // to the box because the eye's height of 6 lies between `minY` and `maxY`.
      const near = Math.hypot(
        Math.max(corner.x - 3.7, 0, 3.7 - corner.x - size),
        Math.max(corner.z + 2.1, 0, -2.1 - corner.z - size),
      );
      expect(near).toBeLessThanOrEqual(grid.ranges[level]);
      if (level > 0) expect(near).toBeGreaterThan(grid.ranges[level - 1] - 1e-3);
    }
  }
  const distances = nodes.map(n =>
    Math.hypot(Math.max(n.x - 3.7, 0, 3.7 - n.x - n.size), Math.max(n.z + 2.1, 0, -2.1 - n.z - n.size)),
  );
  // The tree sorts by squared distance, which gives the same order.
  expect(distances).toEqual(distances.toSorted((a, b) => a - b));
  expect(nodes.some(n => n.z > 20)).toBe(false);
});

test('a fixed area stays put, far cameras see nothing, and the list never overflows', () => {
  const island = new CdlodGrid({ ...land, center: { x: -1024, z: -1024, size: 2048 } });
  const camera = cameraAt(0, 3000, 0);
  camera.lookAt(0, 0, 0);
  island.update(camera);
  expect(island.count).toBeGreaterThan(0);
  for (const { x, z, size } of nodesOf(island)) {
    expect(Math.min(x, z)).toBeGreaterThanOrEqual(-1024);
    expect(Math.max(x, z) + size).toBeLessThanOrEqual(1024);
  }
  // The root's box tops out at 20 m, so it is 4980 m away, beyond the last range of 4096 m. The
  // root is refused and nothing coarser exists to cover it.
  island.update(cameraAt(0, 5000, 0));
  expect([island.count, island.geometry.instanceCount]).toEqual([0, 0]);

  const small = new CdlodGrid({ ...sea, maxInstances: 20 });
  small.update(cameraAt(0, 2, 0));
  // Further nodes are dropped once the list is full, so the count stops exactly at the limit.
  expect(small.count).toBe(20);
});
