import { commonModule } from '../gpu/commonModule.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { surfaceModule } from '../render/materials/surfaceModule.ts';
import { localLightParams } from './localLightParams.ts';
import code from './localLights.wgsl?raw';

/** Lets lamps light every material that lets light in. Others read the flashlight through it. */
export const localLightsModule = new ShaderModule({
  name: 'localLights',
  deps: [commonModule, surfaceModule],
  uniforms: localLightParams,
  uniformName: 'localLights',
  code,
});
