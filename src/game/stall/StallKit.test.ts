/*
 * Checks that loading the stall bundle fails with a message naming the culprit, and that both
 * traders survive such a failure. The first tests call `loadStallAssets` directly, which leaves
 * the promise shared by `getStallAssets` unset; the last one goes through the traders themselves.
 */
import { Scene } from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { Chandlery } from '../places/Chandlery.ts';
import { FishStand } from '../places/FishStand.ts';
import { loadStallAssets } from './StallKit.ts';
import { serveStallFiles } from './testStallFiles.ts';

// A stubbed `fetch` would otherwise last into the next test.
afterEach(() => vi.unstubAllGlobals());

test.each([
  [{ url: 'signs.png' }, 'no signs.png'],
  [{ url: 'p_wooden_lantern_01_1_a.jpg', size: 2 }, 'StallKit: stallPropA layer 3 is 2x2'],
  [{ url: 's_weathered_planks_r.jpg', size: 4 }, 'StallKit: stallSurfR layer 1 is 4x4'],
])('the bundle is whole or not there: %o', async (special, message) => {
  serveStallFiles(special);
  await expect(loadStallAssets()).rejects.toThrow(message);
});

test('a page without these files says which one it missed', async () => {
  vi.stubGlobal('fetch', async () => ({ ok: false, status: 404 }));
  await expect(loadStallAssets()).rejects.toThrow('StallKit: ./models/props/props.json 404');
});

test('one bad file, and both traders work at plain stalls', async () => {
  const asked = serveStallFiles({ url: 'props.bin' });
  const complain = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const colliders = new Colliders();
  const options = { scene: new Scene(), terrain: { heightAt: () => 2 }, colliders };
  const stand = new FishStand(options);
  const chandlery = new Chandlery({ ...options, material: stand.material });
  // Before anything has loaded the colliders are in place, but the stand has no mesh yet.
  expect([stand.group.children.length, colliders.boxes.length]).toEqual([0, 12]);
  // `ready` has to resolve even though the bundle failed; a rejection would end the test here.
  await Promise.all([stand.ready, chandlery.ready]);
  const bundle = asked.filter(url => url.startsWith('./models/props/'));
  // Each file is asked for once although two traders want it, and no image is requested after
  // props.bin fails.
  expect(bundle).toEqual(['./models/props/props.json', './models/props/props.bin']);
  const error = expect.objectContaining({ message: 'no props.bin' });
  expect(complain.mock.calls).toEqual([
    ['FishStand: stall assets failed, using the plain stall', error],
    ['Chandlery: stall assets failed, using the plain table', error],
  ]);
  // The chandlery was given the stand's material, so both plain meshes must carry that same one.
  for (const { group } of [stand, chandlery]) {
    const [mesh] = group.children as unknown as SceneMesh[];
    expect([mesh.material, mesh.castShadow]).toEqual([stand.material, true]);
  }
  expect(stand.iceFish()).toHaveLength(5);
});
