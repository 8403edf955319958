import common from './common.wgsl?raw';
import { ShaderModule } from './ShaderModule.ts';

/** The WGSL library that every program includes. */
export const commonModule = new ShaderModule({ name: 'common', code: common });
