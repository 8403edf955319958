import { commonModule } from '../gpu/commonModule.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import lighting from './lighting.wgsl?raw';
import { sunShadowModule } from './sunShadowModule.ts';
import { surfaceModule } from './surfaceModule.ts';

/** Lights a surface. A program that includes it also needs the modules of `lightingHookModules`. */
export const lightingModule = new ShaderModule({
  name: 'lighting',
  deps: [commonModule, surfaceModule, sunShadowModule],
  code: lighting,
});
