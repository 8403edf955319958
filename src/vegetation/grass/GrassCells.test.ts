/*
 * Checks which cells `GrassCells` puts into which level, using a flat plain, a square of grass and
 * a camera that looks straight down. The camera's view is wider than the farthest range, so
 * distance and room in the lists decide the outcome, not the frustum.
 */
import { OrthographicCamera, WebGPUCoordinateSystem } from 'three';
import { expect, test } from 'vitest';
import { type CellList, type CellLists, GrassCells } from './GrassCells.ts';

/** A plain of 512 m with grass everywhere but on its outer half. */
const size = 512;
const mask = { data: new Uint8Array(4 * 256 * 256), res: 256 };
// A texel covers 2 m, so texels 64 to 191 are the middle 256 m of the plain, from −128 to 128 on
// both axes.
for (let row = 64; row < 192; row++) mask.data.fill(255, 4 * (256 * row + 64), 4 * (256 * row + 192));
const terrain = { size, origin: -size / 2, res: size, heights: new Float32Array(size * size).fill(3) };

/** Sees everything below it. */
function cameraAt(x: number, z: number) {
  const camera = new OrthographicCamera(-200, 200, 200, -200, 0, 100);
  // This has to precede the projection update, because the matrix's depth range depends on it.
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  camera.position.set(x, 50, z);
  camera.rotation.x = -Math.PI / 2;
  return camera;
}

function createLists(nearMax = 48): CellLists {
  const list = (max: number): CellList => ({ corners: new Float32Array(4 * max), max, count: 0 });
  return { near: list(nearMax), mid: list(160), far: list(420) };
}

/**
 * Looks at the first `count` entries alone, as what lies behind them may be left from an earlier
 * listing.
 */
const holds = ({ corners, count }: CellList, x: number, z: number) =>
  Array.from({ length: count }, (_, i) => corners[4 * i] === x && corners[4 * i + 1] === z).includes(true);

test.each([
  [17.9, 'near'],
  [18, 'mid'],
  [45.9, 'mid'],
  [46, 'far'],
  [88, 'far'],
  [88.1, undefined],
])('grass %d m away is drawn as %s', (distance, level) => {
  const lists = createLists();
  // At z = 4 the camera faces the cell's side, not its corner. Distance counts to the nearest
  // edge: from 17.9 m the corner itself is 18.3 m away, which would already be `mid`.
  new GrassCells(terrain, mask).list(cameraAt(-distance, 4), lists);
  const found = (['near', 'mid', 'far'] as const).filter(name => holds(lists[name], 0, 0));
  expect(found).toEqual(level ? [level] : []);
});

test('cells are listed anew only when the camera has moved or turned', () => {
  const cells = new GrassCells(terrain, mask);
  const lists = createLists(4);
  const camera = cameraAt(0, 0);
  expect(cells.list(camera, lists)).toBe(true);
  // What the nearest level has no room for is drawn more simply.
  expect(lists.near.count).toBe(4);
  expect(holds(lists.mid, 0, 0)).toBe(true);
  // A shift of 4 cm is too small to count as a move, but a turn of 0.01 radians is enough.
  camera.position.x = 0.04;
  expect(cells.list(camera, lists)).toBe(false);
  camera.rotation.y = 0.01;
  expect(cells.list(camera, lists)).toBe(true);
  camera.position.x = 250;
  cells.list(camera, lists);
  // The grass ends at x = 128, 122 m away and so beyond the far range. The lists must be emptied,
  // not left as they were.
  expect([lists.near.count, lists.mid.count, lists.far.count]).toEqual([0, 0, 0]);
});
