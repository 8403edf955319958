import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat, wgslNumbers } from '../../gpu/wgslText.ts';
import { vegModule } from '../foliage/vegModule.ts';
import leafClusters from './leafClusters.wgsl?raw';
import leafSample from './vegLeafSample.wgsl?raw';
import rosette from './vegRosette.wgsl?raw';

/** Pixels a side, for two by two tiles. */
export const LEAF_ATLAS_SIZE = 1024;
const LEAF_TILE_TEXEL = 2 / LEAF_ATLAS_SIZE;

/** Whorls along a tile's side, leaves to a whorl, and their width. Tiles are counted from the lower left. */
export const leafClusterTiles = [
  { grid: 4, leaves: 6, width: 0.34 },
  { grid: 4, leaves: 8, width: 0.2 },
  { grid: 3, leaves: 6, width: 0.45 },
  { grid: 3, leaves: 8, width: 0.22 },
] as const;

const tileRows = leafClusterTiles.map(
  ({ grid, leaves, width }) => `vec3f(${[grid, leaves, width].map(wgslFloat).join(', ')})`,
);

const BAKE_WGSL = [
  wgslNumbers({ LEAF_TILE_TEXEL }),
  `const LEAF_TILES = array<vec3f, 4>(${tileRows.join(', ')});`,
  rosette,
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
    const pass = new FullscreenPass({
      label: 'veg leaf atlas bake',
      modules: [vegModule()],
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
