import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { SceneMaterialOptions } from '../../render/materials/SceneMaterial.ts';
import { surfaceModule } from '../../render/materials/surfaceModule.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { boatPalette } from '../boatPalette.ts';
import patterns from './boatPatterns.wgsl?raw';

/** What the surfaces paint beside the colours of their parts. */
const colors = {
  antifouling: boatPalette.antifouling,
  navy: 0x0f1a30,
  topsides: 0xf2efe6,
  scum: 0x8b7b57,
  algae: 0x2c3a1f,
  streaks: 0xa29579,
  scuffs: 0x5f5e59,
  darkGrain: 0x4a230f,
  lightGrain: 0x9c5b2b,
  darkTeak: 0x6b3f1d,
  lightTeak: 0xa87445,
  holly: 0xd9c9a6,
  caulk: 0x1c140e,
  flagRed: 0xde2910,
  flagYellow: 0xffde00,
};

const boatMaterials = new ShaderModule({
  name: 'boatMaterials',
  deps: [commonModule],
  code: `${wgslConstBlock('BOAT_', colors)}\n${patterns}`,
});

/** A module of functions for one of the boat's surfaces. */
export function boatModule(name: string, code: string): ShaderModule {
  return new ShaderModule({ name, deps: [boatMaterials, surfaceModule], code });
}

/** Patterns are fixed to the shape at rest. */
const boatVertexStage = `
  o.vAux = v.aux;
  o.vLocal = v.position;
`;

/** What the boat's materials have in common; `vertex` moves the parts afterwards. */
export function boatMaterialOptions({
  modules = [],
  vertex = '',
  ...options
}: SceneMaterialOptions): SceneMaterialOptions {
  return {
    ...options,
    vertexColors: true,
    underwaterLighting: 'lite',
    modules: [boatMaterials, ...modules],
    attributes: { aux: 'vec4f' },
    varyings: { vAux: 'vec4f', vLocal: 'vec3f' },
    vertex: boatVertexStage + vertex,
  };
}
