import { SphereGeometry } from 'three';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';
import { ContactShadows } from './ContactShadows.ts';

/** Heights of the balls over the sand (m). */
const HEIGHTS = [0, 0.03, 0.08, 0.2];
const RADIUS = 0.04;

/** Balls as large as crabs, each with its contact shadow and none of the sun's. */
export default {
  size: 0.9,
  place({ scene, spot }) {
    const shadows = new ContactShadows();
    scene.add(shadows.mesh);
    const geometry = new SphereGeometry(RADIUS, 32, 16);
    const material = sceneMaterial({ color: 0xd8c8a8 });
    const balls = HEIGHTS.map((height, k) => {
      const ball = new SceneMesh(geometry, material);
      ball.position.set(spot.x + 0.25 * (k - 1.5), spot.y + height + RADIUS, spot.z);
      scene.add(ball);
      return ball.position;
    });
    return {
      update() {
        shadows.begin();
        for (const { x, y, z } of balls) shadows.add(x, spot.y, z, 1.2 * RADIUS, y - spot.y);
        shadows.commit();
      },
    };
  },
} satisfies Stand;
