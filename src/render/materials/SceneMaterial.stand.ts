import { BoxGeometry, SphereGeometry } from 'three';
import type { Stand } from '../../testing/Stand.ts';
import { SceneMesh } from '../SceneMesh.ts';
import { physicalMaterial, sceneMaterial } from './SceneMaterial.ts';

const BALL = new SphereGeometry(0.25, 48, 24);
const BOX = new BoxGeometry(0.5, 0.5, 0.5);

/** From left to right; all but the colours one knows by heart shows the light, not the paint. */
const MATERIALS = [
  sceneMaterial({ name: 'white', color: [0.8, 0.8, 0.8] }),
  sceneMaterial({ name: 'grey card', color: [0.18, 0.18, 0.18] }),
  sceneMaterial({ name: 'black rubber', color: [0.02, 0.02, 0.02], roughness: 0.6 }),
  sceneMaterial({ name: 'steel', color: [0.56, 0.57, 0.58], metalness: 1, roughness: 0.25 }),
  sceneMaterial({ name: 'mirror', color: [0.95, 0.95, 0.95], metalness: 1, roughness: 0 }),
  physicalMaterial({ name: 'lacquer', color: [0.5, 0.02, 0.01], roughness: 0.5, clearcoat: 1 }),
  physicalMaterial({ name: 'cloth', color: [0.05, 0.1, 0.3], sheen: 1, sheenColor: [0.5, 0.6, 0.8] }),
];

/** Balls and boxes of known materials: what the light does wrong, it does here first. */
export default {
  place({ scene }) {
    MATERIALS.forEach((material, i) => {
      const x = (i - (MATERIALS.length - 1) / 2) * 0.7;
      const ball = new SceneMesh(BALL, material);
      ball.position.set(x, 0.25, 0.4);
      const box = new SceneMesh(BOX, material);
      box.position.set(x, 0.25, -0.4);
      for (const mesh of [ball, box]) {
        mesh.castShadow = true;
        scene.add(mesh);
      }
    });
  },
} satisfies Stand;
