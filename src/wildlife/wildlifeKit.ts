import { ShaderModule } from '../gpu/ShaderModule.ts';
import code from './wildlifeKit.wgsl?raw';

/** What the shaders of all animals share. */
export const wildlifeKit = new ShaderModule({ name: 'wildlifeKit', code });
