/*
 * Checks how a type picks the plants for its near and far lists, and when those lists are made
 * anew. Most tests build a type from a few plants on the x axis, move a camera along that axis and
 * read back the x values that the levels hold. Lists change when update() runs, directly or
 * through refreshTypes(), and stay as they were while the camera has moved less than the refresh
 * distance. The expected numbers therefore depend on that distance, 6 m by default, and on the
 * margin of 10 m set here.
 */
import { BufferGeometry, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { Material } from '../render/materials/Material.ts';
import type { PlantMesh } from './InstanceLevel.ts';
import type { PlantInstance } from './InstanceSet.ts';
import { refreshTypes } from './refreshTypes.ts';
import { VegetationType, type VegetationTypeOptions } from './VegetationType.ts';

const ORIGIN = new Vector3();

function createParts(): PlantMesh[] {
  return [{ name: 'plant', geometry: new BufferGeometry(), material: new Material() }];
}

/** Plants along x, each as many metres from the origin as its distance says. */
function createType(plants: readonly Partial<PlantInstance>[], options: VegetationTypeOptions = {}) {
  const instances = plants.map(plant => ({ x: 0, y: 0, z: 0, s: 1, yaw: 0, seed: 0, ...plant }));
  return new VegetationType('plants', instances, { near: createParts(), margin: 10, ...options });
}

/**
 * Reads the first count entries of the instance buffer, in list order, so the tests can check
 * sorting as well as membership.
 */
const listed = (type: VegetationType, level: 'near' | 'far') => {
  const { meshes, count } = type[level] ?? { meshes: [], count: 0 };
  const { iPos } = meshes[0].geometry.attributes;
  return Array.from({ length: count }, (_, i) => iPos.getX(i));
};

// Without a far form the query reaches fade end plus margin, 140 + 10 = 150 m. The plant at 151 is
// therefore left out at first, and the one at 67 because its own radius of 66 ends sooner.
test('plants are listed around the camera, each as far as its own radius reaches', () => {
  const type = createType([{ x: -139 }, { x: 65, qr: 66 }, { x: 67, qr: 66 }, { x: 151 }], {
    fade: [120, 140],
  });
  expect(listed(type, 'near')).toEqual([]);
  type.update(ORIGIN);
  expect(listed(type, 'near')).toEqual([-139, 65]);
  // A step of 8 m exceeds the refresh distance of 6, so the list is made anew. The plant at -139
  // is now 147 m away and still within 150.
  type.update(new Vector3(8, 0, 0));
  expect(listed(type, 'near')).toEqual([-139, 65, 67, 151]);
});

test('where more plants stand than can be drawn, the nearest are', () => {
  // 4801 shares no factor with 8000, so this shuffles the places 0 to 79.99 without repeating one.
  // The nearest 6000 end at 59.99.
  const crowd = Array.from({ length: 8000 }, (_, i) => ({ x: ((i * 4801) % 8000) / 100 }));
  const type = createType(crowd, { fade: [80, 100], sortNear: true });
  type.update(ORIGIN);
  const places = listed(type, 'near');
  expect(places).toHaveLength(6000);
  // Sorting may leave plants within a band of 0.25 m in any order, hence the slack here and for
  // the first place.
  expect(Math.max(...places)).toBeLessThan(60.3);
  expect(places[0]).toBeLessThan(0.3);
});

test('the far level holds what may show beyond the hand-over, or all from near to far', () => {
  const plants = [{ x: 500 }, { x: 104 }, { x: 101 }, { x: 0 }];
  const far = { parts: createParts(), fade: [2600, 2800] as const };
  const exclusive = createType(plants, { far, nearRange: 120, farExcludeNear: true });
  exclusive.update(ORIGIN);
  // Far plants start at nearRange less half the hand-over band and the margin, which falls between
  // 101 and 104 m here. They keep the order of the instances.
  expect(listed(exclusive, 'far')).toEqual([500, 104]);
  expect(listed(exclusive, 'near')).toContain(101);

  const sorted = createType(plants, { far: { ...far, parts: createParts() }, nearRange: 65, sortFar: true });
  // The constructor fills the far level unsorted, so all plants are there before the first update.
  expect(listed(sorted, 'far')).toEqual([500, 104, 101, 0]);
  sorted.update(ORIGIN);
  expect(listed(sorted, 'far')).toEqual([0, 101, 104, 500]);
});

test('a plant that one walks away from is listed in every form that it still shows', () => {
  const far = { parts: createParts(), fade: [2600, 2800] as const };
  const type = createType([{}], { far, nearRange: 120, farExcludeNear: true });
  // Between refreshes the lists are up to 6 m old. The margin of 10 m has to cover that, or the
  // plant would be missing from a form that it still shows.
  for (let x = 90.3; x < 150; x += 0.5) {
    refreshTypes([type], new Vector3(x, 0, 0));
    // The forms share the pixels of a band around the hand-over.
    if (x < 127.2) expect(listed(type, 'near'), `near form from ${x} m`).toEqual([0]);
    if (x > 112.8) expect(listed(type, 'far'), `far form from ${x} m`).toEqual([0]);
  }
});

test('a frame refreshes two types, and beside them those that can wait no longer', () => {
  const types = Array.from({ length: 6 }, () => createType([{}]));
  const camera = new Vector3();
  const refreshed = () => {
    // Asking overdue() changes nothing, so the types that were due can be noted before the refresh
    // and asked again after it.
    const due = types.filter(type => type.overdue(camera) >= 0);
    refreshTypes(types, camera);
    return due.filter(type => type.overdue(camera) < 0).length;
  };
  expect(refreshed()).toBe(6);
  camera.x = 7;
  // All six have seen 7 m, 1 m more than allowed, which can still wait, so they take turns in
  // pairs.
  expect(refreshed()).toBe(2);
  expect(refreshed()).toBe(2);
  camera.x = 11;
  // The last two have seen the camera move 11 m.
  expect(refreshed()).toBe(2);
  expect(refreshed()).toBe(0);
  camera.x = 30;
  // The camera is now 19 or 23 m from where the lists were made, too far for any of them to wait.
  expect(refreshed()).toBe(6);
});
