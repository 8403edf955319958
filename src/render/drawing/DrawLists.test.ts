/*
 * Builds small scenes of named boxes, runs them through a fresh `DrawLists` and compares the names
 * in the order in which they would be drawn. `add` makes the meshes, and `collect` supplies the
 * camera and turns each list into one string, so a single comparison covers both selection and
 * sorting. The three materials are shared by all tests.
 */
import { BoxGeometry, Group, PerspectiveCamera, Scene, WebGPUCoordinateSystem } from 'three';
import { expect, test } from 'vitest';
import { Material } from '../materials/Material.ts';
import { SceneMesh } from '../SceneMesh.ts';
import { type CollectOptions, DrawLists } from './DrawLists.ts';

/**
 * The expected orders need `stone.id` to be below `wood.id`, since opaque draws sort by material
 * id before distance.
 */
const stone = new Material();
const wood = new Material();
const glass = new Material({ transparent: true });

function add(parent: Scene | Group, name: string, z: number, material: Material | Material[] = stone) {
  const mesh = new SceneMesh(new BoxGeometry(), material);
  mesh.name = name;
  mesh.position.z = z;
  parent.add(mesh);
  return mesh;
}

/**
 * The camera stays at the origin looking down -z, so a root mesh at z = -5 sorts by a squared
 * distance of 25.
 */
function collect(scene: Scene, options: CollectOptions = {}, everything = false) {
  const camera = new PerspectiveCamera(60, 1, 0.1, 100);
  // Must precede `updateProjectionMatrix`, which reads it.
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  const lists = new DrawLists();
  lists.collect(scene, { camera, ...options }, everything);
  const names = (list: typeof lists.opaque) => list.map(item => item.object.name).join(' ');
  return { lists, opaque: names(lists.opaque), transparent: names(lists.transparent) };
}

test('opaque draws go by material and front to back, transparent ones back to front', () => {
  const scene = new Scene();
  add(scene, 'wood9', -9, wood);
  add(scene, 'stone5', -5);
  add(scene, 'glass3', -3, glass);
  add(scene, 'wood4', -4, wood);
  add(scene, 'glass8', -8, glass);
  add(scene, 'stone2', -2);
  add(scene, 'first', -20, wood).renderOrder = -1;
  add(scene, 'glassFirst', -2, glass).renderOrder = -1;
  expect(collect(scene)).toMatchObject({
    opaque: 'first stone2 stone5 wood4 wood9',
    transparent: 'glassFirst glass8 glass3',
  });
});

test('a pass takes the meshes that it asks for', () => {
  const scene = new Scene();
  const hidden = new Group();
  hidden.visible = false;
  scene.add(hidden);
  add(hidden, 'hidden', -5);
  const parent = add(scene, 'otherLayer', -6);
  parent.layers.set(2);
  // Moves the child out of the scene root, to world z = -6. Its parent's layer mask, 4, fails
  // against 1, yet children are still visited. It ties with `always` at 36 and wins by scene
  // order.
  parent.add(add(scene, 'child', 0));
  add(scene, 'behind', 5);
  add(scene, 'always', 6).frustumCulled = false;
  add(scene, 'caster', -7).castShadow = true;
  // Visibility is checked again after this hook, so the mesh drops out of the very collect that
  // calls it.
  add(scene, 'shy', -8).onBeforeRender = function () {
    this.visible = false;
  };
  expect(collect(scene, { layerMask: 1 }).opaque).toBe('child always caster');
  expect(collect(scene, { layerMask: 1, cull: false }).opaque).toBe('behind child always caster');
  expect(collect(scene, { kind: 'depth' }).opaque).toBe('caster');
  expect(collect(scene, { filter: mesh => mesh.name === 'otherLayer' }).opaque).toBe('otherLayer');
  expect(collect(scene, {}, true).opaque.split(' ')).toHaveLength(7);
});

test('groups bring their materials, cut to the draw range', () => {
  const scene = new Scene();
  const mesh = add(scene, 'box', -5, [stone, wood, glass]);
  mesh.geometry.clearGroups();
  mesh.geometry.addGroup(0, 12, 0);
  mesh.geometry.addGroup(12, 12, 1);
  mesh.geometry.addGroup(24, 12, 2);
  // Covers 6 to 18: the first group keeps 6 to 12, the second 12 to 18, and the third, starting at
  // 24, drops out.
  mesh.geometry.setDrawRange(6, 12);
  const { lists } = collect(scene);
  expect(lists.opaque.map(({ material, start, count }) => [material, start, count])).toEqual([
    [stone, 6, 6],
    [wood, 12, 6],
  ]);
  expect(lists.transparent).toEqual([]);
  // Without groups, the first material of the array takes the whole draw range.
  mesh.geometry.clearGroups();
  expect(collect(scene).lists.opaque).toMatchObject([{ material: stone, start: 6, count: 12 }]);
});
