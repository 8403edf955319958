/*
 * Checks that a whale appears only after her files have loaded, switches between her levels of
 * detail by distance, and throws up spray at the right moments. Files come from memory through a
 * stubbed global, and the spray is a mock whose calls are counted or inspected. The longer tests
 * step her forward frame by frame until her brain reports a splash, so they depend on the seeded
 * random numbers set up before each test.
 */
import { PerspectiveCamera, Scene, Vector3 } from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { testFiles } from './testWhale.ts';
import { Whale } from './Whale.ts';

// Her spray flies at random.
beforeEach(() => {
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(1));
});
// Restoring mocks does not undo stubbed globals, so both calls are needed to keep one test's files
// out of the next.
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Creates her with these files in place of the game's, and notes which are fetched. */
function createWhale(files: Readonly<Record<string, ArrayBuffer>> = testFiles) {
  const fetched: string[] = [];
  vi.stubGlobal('__assetFile', async (url: string) => {
    fetched.push(url);
    // Cuts off the default folder, so the files are keyed by bare name; an unknown name throws,
    // which makes the load reject.
    const file = files[url.replace('./models/whale/', '')];
    if (!file) throw new Error(`no ${url}`);
    return file;
  });
  const emit = vi.fn();
  const scene = new Scene();
  return { whale: new Whale({ scene, spray: { emit } }), scene, emit, fetched };
}

test('she joins the scene once her files are there, which are fetched once', async () => {
  const { whale, scene, fetched } = createWhale();
  whale.update(1);
  expect([whale.ready, whale.brain.time, scene.children.length]).toEqual([false, 0, 0]);
  // Two overlapping loads share one promise, hence two fetches (one per file) instead of four.
  await Promise.all([whale.load(), whale.load()]);
  expect(fetched).toHaveLength(2);
  expect(scene.children).toEqual([whale.group]);
  expect(whale.meshes.map(({ name, visible }) => [name, visible])).toEqual([
    ['Whale_lod0', true],
    ['Whale_lod1', false],
    ['Whale_lod2', false],
  ]);
  const { normal, position } = whale.meshes[2].geometry.attributes;
  expect([normal.getY(1), position.getX(2)]).toEqual([1, -1]);
});

test.each([
  ['is missing', { 'humpback.json': testFiles['humpback.json'] }],
  ['ends too soon', { ...testFiles, 'humpback.bin': testFiles['humpback.bin'].slice(0, 196) }],
  ['is no JSON', { ...testFiles, 'humpback.json': new ArrayBuffer(3) }],
])('loading fails when a file %s', async (_, files) => {
  const { whale, scene } = createWhale(files);
  await expect(whale.load()).rejects.toThrow();
  // A failed load leaves her not ready, so a later update must do nothing.
  whale.update(1);
  expect([whale.ready, scene.children.length]).toEqual([false, 0]);
});

test('levels change a little beyond their limits; water and distance hide her', async () => {
  const { whale } = createWhale();
  await whale.load();
  const camera = new PerspectiveCamera();
  // Offsets the camera sideways by whatever makes the straight-line distance exact for its height.
  // No time passes, so she stays put between measurements.
  const lodAt = (distance: number, height = 0) => {
    const { x, y, z } = whale.brain.position;
    camera.position.set(x + Math.sqrt(distance ** 2 - (y - height) ** 2), height, z);
    whale.update(0, camera);
    // The order of distances matters: 50 m gives level 0 on the way out but level 1 on the way
    // back from 53.
    return whale.lod;
  };
  // She lies with 7.75 m of water over her back.
  expect([50, 53, 50, 43].map(distance => lodAt(distance, 1))).toEqual([0, 1, 1, 0]);
  expect([69, 71].map(distance => lodAt(distance, 1))).toEqual([1, -1]);
  expect([119, 121].map(distance => lodAt(distance, -1))).toEqual([1, -1]);
  whale.brain.y = 0;
  whale.brain.update(0);
  expect([180, 190, 1799, 1801].map(distance => lodAt(distance, 1))).toEqual([1, 2, 2, -1]);
});

test('she breathes out above the water only, and her flukes drip', async () => {
  const { whale, emit } = createWhale();
  await whale.load();
  const { brain } = whale;
  const highest = new Vector3(0, -Infinity, 0);
  const counts = { blow: 0, drip: 0 };
  while (brain.splashes === 0 || brain.state === 'surface') {
    // Cleared every frame, so that the calls are matched with the state of her brain in that same
    // frame.
    emit.mockClear();
    whale.update(1 / 30);
    for (const [from, velocity] of emit.mock.calls) {
      if (brain.blow > 0 && velocity.y > 5) counts.blow++;
      if (brain.flukeUp > 0.05 && velocity.y === -0.5) counts.drip++;
      highest.y = Math.max(highest.y, from.y);
    }
  }
  expect(counts.blow).toBeGreaterThan(100);
  expect(counts.drip).toBeGreaterThan(50);
  expect(highest.y).toBeGreaterThan(1);
});

test('when she falls back, water flies up all along her body', async () => {
  const { whale, emit } = createWhale();
  await whale.load();
  const { brain } = whale;
  // Starting from the infinities makes the test fail if no spray qualifies.
  let [rear, front] = [Infinity, -Infinity];
  emit.mockImplementation((from: Vector3, velocity: Vector3) => {
    if (brain.vy > -5 || velocity.y < 3) return;
    // Projects the offset onto her heading, so positive values lie towards her head and height is
    // ignored.
    const ahead = new Vector3()
      .subVectors(from, brain.position)
      .dot({ x: Math.sin(brain.yaw), y: 0, z: Math.cos(brain.yaw) });
    rear = Math.min(rear, ahead);
    front = Math.max(front, ahead);
  });
  while (brain.splashes === 0) whale.update(1 / 30);
  expect(rear).toBeLessThan(-5);
  expect(front).toBeGreaterThan(3);
});
