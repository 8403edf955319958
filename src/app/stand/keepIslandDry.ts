import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { lightingHooks } from '../../render/lighting/lightingHooks.ts';
import { surfaceModule } from '../../render/materials/surfaceModule.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/**
 * The sea brings the hills' shadow to all that stands on the island, and knows where the sand is wet. Without it
 * things would lie in the sun on shaded sand, and the bare shore would shine like a ring of water.
 */
export function keepIslandDry({ terrain, terrainGPU, clouds }: App) {
  const hills = required(terrainGPU, 'terrain on the GPU').module;
  lightingHooks.set(
    'directModulation',
    new ShaderModule({
      name: 'hook-directModulation-hills',
      deps: [surfaceModule, hills, clouds?.shadowModule],
      code: `
fn hookDirectModulation(P: vec3f, N: vec3f) -> vec3f {
  var lit = ${clouds ? 'cloudsShadow(P.xz)' : '1.0'};
#if !HILL_SHADOW_SELF
  lit *= terrainSunShadowAt(P);
#endif
  return vec3f(lit);
}`,
    }),
  );
  const ground = required(terrain, 'terrain');
  ground.wetness = {
    modules: [],
    code: 'fn terrainWetness(xz: vec2f, h: f32, pixel: f32) -> vec2f { return vec2f(0.0); }',
  };
  ground.finalizeMaterial();
}
