import catmullRom from './catmullRom.wgsl?raw';
import { commonModule } from './commonModule.ts';
import { ShaderModule } from './ShaderModule.ts';

/** The WGSL function `catmullRom`, a texture lookup that keeps pictures sharp. */
export const catmullRomModule = new ShaderModule({
  name: 'catmullRom',
  deps: [commonModule],
  code: catmullRom,
});
