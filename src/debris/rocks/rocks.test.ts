/*
 * Checks the rocks from their shape to their drawing. The first test pins the radii of the four
 * styles, the second checks the distances that placement keeps on a flat terrain, and the third
 * moves a camera over one rock and reads back which mesh lists it and with what fade.
 */
import { type Object3D, PerspectiveCamera, Scene } from 'three';
import { expect, it } from 'vitest';
import { vegRules } from '../../placement/vegRules.ts';
import type { SceneInstancedMesh } from '../../render/SceneMesh.ts';
import { Colliders } from '../../terrain/Colliders.ts';
import { polylineDistance } from '../../terrain/shapeDistance.ts';
import { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { placeRocks } from './placeRocks.ts';
import { Rocks } from './Rocks.ts';
import { rockShape } from './rockShape.ts';
import { rockSeed, rockStyles } from './rockStyles.ts';

/** A plain of bare rock, `height` above the sea. */
function plain(height: number): TerrainData {
  const terrain = new TerrainData(undefined, { grow: false });
  // The height map is a square of res by res samples, and the rock map has to match it in length.
  terrain.heights = new Float32Array(terrain.res ** 2).fill(height);
  terrain.rock = new Float32Array(terrain.res ** 2).fill(0.9);
  return terrain;
}

// The numbers are the radii towards +x, +y, -y and +z. They follow from the seed, the hashes and
// the noise, so a change to any of these moves them.
it.each([
  ['boulder', 0.991, 0.9233, 0.7787, 0.9912],
  ['block', 0.8013, 0.875, 0.6785, 0.7756],
  ['slab', 0.9854, 0.9928, 0.7241, 0.9673],
  ['spire', 0.875, 0.9877, 0.7541, 0.9842],
])('cuts the one %s', (name, right, top, bottom, front) => {
  const index = rockStyles.findIndex(style => style.name === name);
  const shape = rockShape(rockStyles[index], rockSeed(index));
  expect(shape(1, 0, 0)).toBeCloseTo(right, 4);
  expect(shape(0, 1, 0)).toBeCloseTo(top, 4);
  expect(shape(0, -1, 0)).toBeCloseTo(bottom, 4);
  expect(shape(0, 0, 1)).toBeCloseTo(front, 4);
});

it('keeps rocks off houses, walks, the pier and the reef, and out of each other', () => {
  const { pier, reef } = WorldLayout;
  const house = { x: 250, z: -200, r: 8 };
  const terrain = plain(-1.5);
  const rocks = placeRocks(terrain, { footprints: [house] });
  expect(rocks.length).toBeGreaterThan(1000);
  // Placement has to be repeatable: the same terrain and footprints give the same rocks in the
  // same order.
  expect(placeRocks(terrain, { footprints: [house] })).toEqual(rocks);
  for (const [k, { x, z, size }] of rocks.entries()) {
    expect(Math.hypot(x - house.x, z - house.z)).toBeGreaterThanOrEqual(house.r + size + 2);
    expect(Math.hypot(x - reef.center.x, z - reef.center.z)).toBeGreaterThanOrEqual(reef.radius + size + 12);
    expect(polylineDistance(vegRules.boardwalk, x, z)[0]).toBeGreaterThanOrEqual(size + 4);
    if (z > pier.zStart && z < pier.zEnd) expect(Math.abs(x - pier.x)).toBeGreaterThanOrEqual(size + 9);
    // Each rock is compared with those before it, so a pair is tested once. The factor lets
    // circles overlap a little: sizes 1 and 2 need 2.7 between their centres, not 3.
    const overlaps = rocks.slice(0, k).some(b => Math.hypot(x - b.x, z - b.z) < 0.9 * (size + b.size));
    expect(overlaps).toBe(false);
  }
});

it('dissolves a rock from one level of detail into the other', () => {
  const colliders = new Colliders();
  const rocks = new Rocks({ scene: new Scene(), terrain: { data: plain(2) }, colliders });
  const rock = rocks.instances[0];
  // Rocks smaller than 0.9 get no collider.
  expect(colliders.cylinders.length).toBe(rocks.instances.filter(({ size }) => size >= 0.9).length);

  const camera = new PerspectiveCamera(60, 1, 0.1, 5000);
  // Looking straight down from above the rock keeps it in the middle of the view, and makes the
  // height over it the distance to it.
  camera.rotation.x = -Math.PI / 2;
  const fadesAt = (distance: number) => {
    camera.position.set(rock.x, rock.y + distance, rock.z);
    camera.updateMatrixWorld();
    rocks.update(camera);
    return rocks.group.children.flatMap((mesh: Object3D) => {
      const { instanceMatrix, geometry, count, name } = mesh as SceneInstancedMesh;
      // Element 12 of a matrix is its x translation. The rock is found by that value, rounded to
      // 32 bits because the matrices are stored so.
      const listed = Array.from({ length: count }, (_, k) => k).filter(
        k => instanceMatrix.array[16 * k + 12] === Math.fround(rock.x),
      );
      return listed.map(k => [name.endsWith('near') ? 'near' : 'far', geometry.attributes.iLod.getX(k)]);
    });
  };
  // The two factors are nearDistance and nearPerSize of ROCK_LOD, so a rock of size 2 changes at
  // 72. A band of 0.12 around that runs from 0.94 to 1.06, which leaves 0.93 and 1.07 just outside
  // it.
  const change = 60 + 6 * rock.size;
  expect(fadesAt(0.93 * change)).toEqual([['near', 0]]);
  expect(fadesAt(1.07 * change)).toEqual([['far', 1]]);
  const [[, near], [, far]] = fadesAt(change);
  expect(near).toBeCloseTo(0.5, 2);
  // Both levels carry the same fade during the change, not one fade and its complement.
  expect(far).toBe(near);
  expect(fadesAt(700 + 60 * rock.size)).toEqual([]);
});
