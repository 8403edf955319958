import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { lightingHooks } from '../../render/lighting/lightingHooks.ts';
import { surfaceModule } from '../../render/materials/surfaceModule.ts';
import type { CloudRenderer } from './CloudRenderer.ts';
import hookCode from './hookCloudShadow.wgsl?raw';

/** Lets the clouds darken the sunlight of every material, until a fuller hook takes this one's place. */
export function castCloudShadows(clouds: CloudRenderer) {
  lightingHooks.set(
    'directModulation',
    new ShaderModule({
      name: 'hook-directModulation-clouds',
      deps: [surfaceModule, clouds.shadowModule],
      code: hookCode,
    }),
  );
}
