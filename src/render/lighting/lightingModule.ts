import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { surfaceModule } from '../materials/surfaceModule.ts';
import { sunShadowModule } from '../shadows/sunShadowModule.ts';
import lighting from './lighting.wgsl?raw';

/** Lights a surface. A program that includes it also needs the modules of `lightingHookModules`. */
export const lightingModule = new ShaderModule({
  name: 'lighting',
  deps: [commonModule, surfaceModule, sunShadowModule],
  code: lighting,
});
