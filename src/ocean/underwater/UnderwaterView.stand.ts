import { CylinderGeometry, PlaneGeometry, SphereGeometry } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';

/** Metres of water over the middle of the floor, which falls away by one metre in eight. */
const DEPTH = 3;
const SLOPE = 1 / 8;

const SAND = sceneMaterial({
  name: 'sea floor',
  color: [0.62, 0.54, 0.42],
  surface: 's.albedo *= 1.0 + 0.15 * perlin2(in.P.xz * 0.7) + 0.1 * perlin2(in.P.xz * 9.0);',
});
const STONE = sceneMaterial({ name: 'stone', color: [0.3, 0.27, 0.24] });
const CORAL = sceneMaterial({ name: 'coral', color: [0.7, 0.16, 0.12] });

/** Sand that slopes into the blue, with stones, red balls and a post out of the water; by night with a flashlight. */
export default {
  water: true,
  caustics: true,
  size: 6,
  lookAt: [0, -DEPTH + 0.5, 0],
  place({ scene, need }) {
    const { flashlight } = need('localLights');
    const floor = new SceneMesh(new PlaneGeometry(200, 40), SAND);
    floor.rotation.x = -Math.PI / 2 - Math.atan(SLOPE);
    floor.position.y = -DEPTH;
    const post = new SceneMesh(new CylinderGeometry(0.15, 0.15, 8), STONE);
    post.position.set(-1.5, -1, 0.5);
    const ball = new SphereGeometry(1, 32, 16);
    const balls = Array.from({ length: 9 }, (_, i) => {
      const mesh = new SceneMesh(ball, i % 3 ? STONE : CORAL);
      const z = ((i * 3.7) % 14) - 10;
      const radius = 0.25 + 0.08 * (i % 5);
      mesh.position.set((i - 4) * 1.1, -DEPTH + SLOPE * z + 0.5 * radius, z);
      mesh.scale.setScalar(radius);
      return mesh;
    });
    for (const mesh of [floor, post, ...balls]) {
      mesh.castShadow = true;
      scene.add(mesh);
    }
    return {
      update() {
        flashlight.on = sharedUniforms.night.value > 0.5;
      },
    };
  },
} satisfies Stand;
