/*
 * Builds a small still life that is hard on anti-aliasing and ambient occlusion. Its meshes share
 * a few geometries and two materials, and each goes through one helper that places it and lets it
 * cast a shadow.
 */
import { BoxGeometry, CylinderGeometry, SphereGeometry } from 'three';
import { sceneMaterial } from '../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import type { Stand } from '../testing/Stand.ts';

const WOOD = sceneMaterial({ name: 'wood', color: [0.3, 0.2, 0.12] });
const PAINT = sceneMaterial({ name: 'paint', color: [0.75, 0.75, 0.72] });
const BOX = new BoxGeometry(1, 1, 1);
const BALL = new SphereGeometry(0.25, 32, 16);
const ROPE = new CylinderGeometry(0.006, 0.006, 3, 8);

/** Thin rails, taut ropes, and corners for the shade to gather in. */
export default {
  size: 3.6,
  lookAt: [0, 0.6, 0],
  place({ scene }) {
    const add = (mesh: SceneMesh, x: number, y: number, z: number) => {
      mesh.position.set(x, y, z);
      mesh.castShadow = true;
      scene.add(mesh);
      return mesh;
    };
    // The cube has unit sides, so the scale is the size itself; x, y and z give the centre.
    const box = (width: number, height: number, depth: number, x: number, y: number, z: number) =>
      add(new SceneMesh(BOX, WOOD), x, y, z).scale.set(width, height, depth);
    for (let i = 0; i < 16; i++) box(0.03, 1, 0.03, (i - 7.5) * 0.2, 0.5, -1);
    box(3.2, 0.04, 0.04, 0, 0.9, -1);
    box(0.6, 0.6, 0.6, -0.9, 0.3, 0);
    box(0.4, 0.4, 0.4, -0.85, 0.8, 0);
    box(1, 0.06, 0.5, 0.8, 0.45, 0);
    for (const [x, z] of [
      [0.35, -0.2],
      [1.25, -0.2],
      [0.35, 0.2],
      [1.25, 0.2],
    ])
      box(0.06, 0.45, 0.06, x, 0.225, z);
    // Spaced 0.45 apart with a diameter of 0.5, so neighbours overlap slightly.
    for (let i = 0; i < 3; i++) add(new SceneMesh(BALL, PAINT), -0.1 - i * 0.45, 0.25, 0.7);
    // A quarter turn is about 1.571, so tilts from 1.5 to 1.68 leave the ropes almost level, each
    // at its own slope.
    for (let i = 0; i < 4; i++)
      add(new SceneMesh(ROPE, PAINT), 0, 1.2 + i * 0.12, -0.6).rotation.z = 1.5 + i * 0.06;
  },
} satisfies Stand;
