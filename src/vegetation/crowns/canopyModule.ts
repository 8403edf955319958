import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { vegModule } from '../foliage/vegModule.ts';
import { canopyPalette } from './canopyPalette.ts';
import canopy from './vegCanopy.wgsl?raw';

let module: ShaderModule | undefined;

/** The species of trees and shrubs: near crowns and far ones take their colours from here. */
export function canopyModule(): ShaderModule {
  module ??= new ShaderModule({
    name: 'vegCanopy',
    deps: [vegModule()],
    code: [wgslConstBlock('CANOPY_', canopyPalette), canopy].join('\n'),
  });
  return module;
}
