/*
 * Paints tufts of leaves into a texture of two by two tiles and offers a shader module that
 * samples it. On loading, the table of tufts is written out as WGSL constants ahead of the bake
 * shader. bake() then hands over the leaves in a uniform block, draws one fullscreen pass and
 * derives the smaller mips. Texture and module exist from construction on, so materials can be
 * built earlier, but there is no picture to sample until bake() has run.
 */
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat, wgslNumbers } from '../../gpu/wgslText.ts';
import { vegModule } from '../foliage/vegModule.ts';
import leafClusters from './leafClusters.wgsl?raw';
import { growLeafTufts, leafTufts } from './leafTufts.ts';
import leafSample from './vegLeafSample.wgsl?raw';

/** Pixels a side, for two by two tiles. */
export const LEAF_ATLAS_SIZE = 1024;
/**
 * One texel as a share of a tile: a tile is 512 pixels wide, so this is 1/512.
 */
const LEAF_TILE_TEXEL = 2 / LEAF_ATLAS_SIZE;

/**
 * Running start of each tuft's leaves. It assumes that growLeafTufts() packs the tufts without
 * gaps in the order of leafTufts.
 */
let first = 0;
const tuftRows = leafTufts.map(({ count, width }) => {
  const row = `LeafTuft(${first}u, ${count}u, ${wgslFloat(width)})`;
  first += count;
  return row;
});

const BAKE_WGSL = [
  wgslNumbers({ LEAF_TILE_TEXEL }),
  'struct LeafTuft { first: u32, count: u32, width: f32 }',
  `const LEAF_TUFTS = array<LeafTuft, ${leafTufts.length}>(${tuftRows.join(', ')});`,
  leafClusters,
].join('\n');

/** The leaves that the cards of near crowns are cut from, drawn once. */
export class LeafClusterAtlas {
  readonly texture = new GpuTexture({
    label: 'vegLeafClusters',
    width: LEAF_ATLAS_SIZE,
    height: LEAF_ATLAS_SIZE,
    mips: true,
    usage: ['sample', 'render', 'copySrc', 'copyDst'],
    sampler: 'anisoRepeat',
  });
  readonly module = new ShaderModule({
    name: 'vegLeafAtlas',
    deps: [vegModule()],
    bindings: { vegLeafTex: { texture: this.texture } },
    code: leafSample,
  });
  baked = false;

  bake() {
    const leaves = growLeafTufts();
    // Four numbers make one vec4f, so the length of leaves has to be a multiple of four.
    const tufts = new UniformBlock('LeafTufts', { leaves: [`vec4f[${leaves.length / 4}]`, leaves] });
    const pass = new FullscreenPass({
      label: 'veg leaf atlas bake',
      modules: [vegModule()],
      bindings: { tufts: { uniform: tufts } },
      colorFormats: ['rgba8unorm'],
      code: BAKE_WGSL,
    });
    pass.render({ colorViews: [this.texture], clear: [0, 0, 0, 0] });
    generateMipmaps(this.texture);
    this.baked = true;
  }

  dispose() {
    this.texture.destroy();
  }
}
