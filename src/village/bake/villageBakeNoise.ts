import { ShaderModule } from '../../gpu/ShaderModule.ts';
import code from './bakeNoise.wgsl?raw';

/** The periodic noise that all baked patterns are made of. */
export const villageBakeNoise = new ShaderModule({ name: 'villageBakeNoise', code });
