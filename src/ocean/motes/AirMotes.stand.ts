import { BoxGeometry } from 'three';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';
import { AirMotes } from './AirMotes.ts';

/** Metres above the sea: high enough for seeds and gnats. */
const GROUND = 5;

/** The air over land, before a dark hedge; look at it against the sun (`--side right --hour 16`). */
export default {
  ground: GROUND,
  size: 3,
  lookAt: [0, 1.5, 0],
  place({ scene }) {
    const terrain = new ShaderModule({
      name: 'terrain',
      code: `fn terrainHeightAt(xz: vec2f) -> f32 { return ${GROUND.toFixed(1)}; }
fn terrainSunShadowAt(P: vec3f) -> f32 { return 1.0; }`,
    });
    const hedge = new SceneMesh(
      new BoxGeometry(0.5, 4, 24),
      sceneMaterial({ name: 'hedge', color: [0.02, 0.03, 0.01] }),
    );
    hedge.position.set(-8, GROUND + 2, 0);
    scene.add(hedge);
    const motes = new AirMotes({ terrain: { module: terrain } });
    scene.add(motes.mesh);
    return { update: (dt, camera) => motes.update(dt, camera, 0) };
  },
} satisfies Stand;
