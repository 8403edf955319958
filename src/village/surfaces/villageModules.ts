/*
 * Wraps the village's raw WGSL sources in shader modules for its materials. The dependencies form
 * a small tree: the materials module rests on the common one, and tidal, glass, cloth and net rest
 * on the materials module. Wood rests on tidal, and reaches the materials module through it.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { WOOD } from '../../render/kit/vertexData.ts';
import clothSway from './clothSway.wgsl?raw';
import netTwines from './netTwines.wgsl?raw';
import glass from './villageGlass.wgsl?raw';
import materials from './villageMaterials.wgsl?raw';
import tidal from './villageTidal.wgsl?raw';
import woodBoard from './woodBoard.wgsl?raw';
import woodLook from './woodLook.wgsl?raw';
import woodPaint from './woodPaint.wgsl?raw';
import woodSiding from './woodSiding.wgsl?raw';
import woodWeather from './woodWeather.wgsl?raw';

export const villageMaterialsModule = new ShaderModule({
  name: 'villageMaterials',
  deps: [commonModule],
  code: materials,
});

const deps = [villageMaterialsModule];

/** For materials that bind the grime texture. */
export const villageTidalModule = new ShaderModule({ name: 'villageTidal', deps, code: tidal });
export const villageGlassModule = new ShaderModule({ name: 'villageGlass', deps, code: glass });

/**
 * Gives the shader the pattern numbers that TypeScript takes from `WOOD`: the key `lap` becomes
 * `WOOD_lap`. Values must be whole numbers to fit `i32`, and keys must be valid in WGSL names.
 */
const woodPatterns = Object.entries(WOOD).map(([name, pattern]) => `const WOOD_${name}: i32 = ${pattern};`);

export const villageWoodModule = new ShaderModule({
  name: 'villageWood',
  deps: [villageTidalModule],
  code: [...woodPatterns, woodSiding, woodBoard, woodPaint, woodWeather, woodLook].join('\n'),
});

export const villageClothModule = new ShaderModule({ name: 'villageCloth', deps, code: clothSway });
export const villageNetModule = new ShaderModule({ name: 'villageNet', deps, code: netTwines });
