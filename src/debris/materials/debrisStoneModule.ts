import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { stonePalette } from './debrisPalette.ts';
import code from './debrisStone.wgsl?raw';

/** How stones look, from boulders' chips to the smallest pebbles. */
export const debrisStoneModule = new ShaderModule({
  name: 'debrisStone',
  deps: [commonModule],
  code: `${wgslConstBlock('STONE_', stonePalette)}\n${code}`,
});
