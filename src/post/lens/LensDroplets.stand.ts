import { BoxGeometry, SphereGeometry } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';

const BOX = new BoxGeometry(0.3, 1, 0.3);
const BALL = new SphereGeometry(0.3, 32, 16);
const COLORS = [
  [0.7, 0.1, 0.08],
  [0.8, 0.7, 0.5],
  [0.1, 0.3, 0.5],
] as const;

/** Posts and balls seen through a lens that has just come out of the water. `--dt` lets the drops run. */
export default {
  size: 4,
  lookAt: [0, 1, 0],
  place({ scene, need }) {
    const paints = COLORS.map((color, i) => sceneMaterial({ name: `paint ${i}`, color: [...color] }));
    for (let i = 0; i < 9; i++) {
      const mesh = new SceneMesh(i % 2 ? BALL : BOX, paints[i % paints.length]);
      mesh.position.set((i - 4) * 0.7, i % 2 ? 0.3 : 0.5, i % 3);
      mesh.castShadow = true;
      scene.add(mesh);
    }
    need('post').lens.update(0, true);
    return undefined;
  },
} satisfies Stand;
