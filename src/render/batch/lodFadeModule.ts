import { ShaderModule } from '../../gpu/ShaderModule.ts';
import lodFade from './lodFade.wgsl?raw';

/** The dither with which levels of detail change over without blending. */
export const lodFadeModule = new ShaderModule({ name: 'lodFade', code: lodFade });
