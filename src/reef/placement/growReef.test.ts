/*
 * Pins down planting by exact numbers and by properties of a finished reef. The first tests fix
 * habitat values, candidate counts and repeatable slabs, which all shift if a formula or the order
 * of random draws changes. The next compares the floor's heights with rays cast on a placed coral.
 * The last group grows one reef on a slope and checks depth, headroom and fish anchors on it.
 */
import { Matrix4, Mesh, Quaternion, Raycaster, Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { buildReefVariants } from '../organisms/buildReefVariants.ts';
import { testSeabed } from '../testSeabed.ts';
import { growReef } from './growReef.ts';
import { emptyHabitat, frameUV, HabitatMap } from './HabitatMap.ts';
import { suits } from './kindRules.ts';
import { reefKinds } from './kinds/reefKinds.ts';
import { isNearPier } from './pierWater.ts';
import { candidatesOf, plantFramework } from './plantReef.ts';
import { ReefFloor } from './ReefFloor.ts';
import { ReefPlacer } from './ReefPlacer.ts';
import { ReefSite } from './ReefSite.ts';
import { reefLayers } from './reefLayers.ts';

const { models } = buildReefVariants();

it.each([
  { at: [-60, 50], uv: [-5.7984, 18.8249], f: 1, body: 0.9825, lee: 0.0218 },
  { at: [-100, 100], uv: [39.0796, -26.8474], f: 0.9037, body: 0.9037, lee: 0 },
] as const)('knows the habitat at $at', ({ at: [x, z], uv, f, body, lee }) => {
  const habitat = new HabitatMap(() => -5).habitat(x, z, emptyHabitat());
  const found = [...frameUV(x, z), habitat.f, habitat.weights[1], habitat.weights[2]];
  // The expected values must stand in the order of `found`: both frame coordinates, then f, then
  // the weights at index 1 and 2.
  [...uv, f, body, lee].forEach((value, k) => {
    expect(found[k]).toBeCloseTo(value, 4);
  });
});

it('tries the same number of places at every start', () => {
  const tried = reefLayers.map(layer => candidatesOf(layer.spacing));
  // Spacing 2 over 44,400 square metres gives 44,400 / 4 * 1.6 = 17,760. The last count is not
  // 444,000 because 0.4 * 0.4 comes out a little above 0.16 in floating point.
  expect(tried).toEqual([17_760, 234_842, 168_142, 126_293, 443_999]);
});

it('puts the same slabs in the same places', () => {
  const plant = () => {
    const site = new ReefSite(
      testSeabed(() => 4),
      models,
    );
    plantFramework(site);
    return site.placer.items.hard.map(({ x, y, s, c1, seed }) => [x, y, s, c1, seed]);
  };
  const slabs = plant();
  // Without this, two empty lists would pass as equal.
  expect(slabs.length).toBeGreaterThan(1000);
  expect(plant()).toEqual(slabs);
});

it('raises the floor to the surface of what stands on it', () => {
  const seabed = testSeabed(() => 9);
  const floor = new ReefFloor(seabed.heightAt);
  const placer = new ReefPlacer(seabed, models, floor);
  // A coral that is not warped, so that its mesh tells where its surface is.
  placer.place('elkhorn', -60, 40, seededRandom(4));
  const [{ model, x, y, z, q, s, sx, sy, sz }] = placer.items.hard;
  const mesh = new Mesh(model.stamp);
  const place = new Matrix4().compose(
    new Vector3(x, y, z),
    new Quaternion().copy(q),
    new Vector3(sx, sy, sz).multiplyScalar(s),
  );
  // The raycaster reads `matrixWorld`, and nothing here would update it from a position or
  // rotation.
  mesh.matrixWorld.copy(place);
  let covered = 0;
  for (let px = -61.875; px < -58; px += 0.25) {
    for (let pz = 38.125; pz < 42; pz += 0.25) {
      // Starting at the water's surface and looking down, the first hit is the topmost surface.
      const ray = new Raycaster(new Vector3(px, 0, pz), new Vector3(0, -1, 0));
      const [hit] = ray.intersectObject(mesh);
      if (hit) covered++;
      // Where the ray misses, or the coral lies below the sea bed, the bare bed at -9 counts.
      expect(floor.heightAt(px, pz)).toBeCloseTo(Math.max(-9, hit?.point.y ?? -9), 3);
    }
  }
  expect(covered).toBeGreaterThan(5);
});

describe('a whole reef on a slope', () => {
  // Depth is 0 at x = -200 and 10 at x = -50. Over half a metre it changes by about 0.033, close
  // to the tolerance used below.
  const depthAt = (x: number) => (x + 200) / 15;
  const { items, anchors } = growReef(testSeabed(depthAt), models);
  const all = [...items.hard, ...items.soft];

  it('grows every kind, each in its depth and out of the pier’s way', () => {
    expect(new Set(all.map(item => item.name))).toEqual(new Set(Object.keys(reefKinds)));
    const misplaced = all.filter(({ name, x, z }) => {
      const depth = depthAt(x);
      // The habitat is looked up for half a metre at a time.
      const fits = suits(name, depth) || suits(name, depth - 0.03) || suits(name, depth + 0.03);
      return !fits || depth < (reefKinds[name].emerge ? 0.35 : 0.9) || isNearPier(x, z);
    });
    expect(misplaced).toEqual([]);
  });

  it('stays under water', () => {
    const tops = all.map(({ name, model, y, s, sy, q }) => {
      // The height of the item's own up axis after rotation: 1 when upright, 0 when lying on its
      // side.
      const upright = 1 - 2 * (q.x * q.x + q.z * q.z);
      return reefKinds[name].emerge ? -1 : y + model.top * s * sy * upright;
    });
    expect(Math.max(...tops)).toBeLessThan(-0.55);
  });

  it('gathers fish over big heads that lie apart', () => {
    const { center } = WorldLayout.reef;
    // Joined to strings because a Set tells arrays apart by identity, not by content.
    expect(anchors).toHaveLength(new Set(anchors.map(String)).size);
    expect(anchors.length).toBeGreaterThan(10);
    expect(anchors.length).toBeLessThanOrEqual(40);
    anchors.forEach(([x, z], k) => {
      expect(Math.hypot(x - center.x, z - center.z)).toBeLessThan(42);
      for (const [ox, oz] of anchors.slice(0, k))
        expect(Math.hypot(x - ox, z - oz)).toBeGreaterThanOrEqual(7);
    });
  });
});
