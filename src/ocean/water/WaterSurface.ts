import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { preprocess } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import type { OceanFFT } from '../waves/OceanFFT.ts';
import waterAttenuationCode from './waterAttenuation.wgsl?raw';
import waterSurfaceCode from './waterSurface.wgsl?raw';

/** A component whose WGSL the sea can call. */
export interface ShaderPartner {
  readonly module: ShaderModule;
}

type FoamShading = ShaderPartner | ((options: object) => ShaderModule | ShaderPartner | undefined);

export interface WaterSurfaceOptions {
  fft: OceanFFT;
  /** The sea's grid. */
  cdlod: CdlodGrid;
  foamTexture: GpuTexture;
}

/**
 * The visible sea as two WGSL modules: the displaced vertices and the surface of each pixel, and the fade of
 * the waves over shallow water. Partners are set before the first read of `module`, which then calls only
 * those present.
 */
export class WaterSurface {
  readonly fft: OceanFFT;
  readonly cdlod: CdlodGrid;
  readonly foamTexture: GpuTexture;
  /** Share of each cascade's foam that shows; the longest waves' foam is spread widest. */
  readonly foamWeights: readonly number[] = [0.35, 0.45, 0.5, 0.25];

  readonly params = new UniformBlock(
    'WaterSurfaceParams',
    {
      /** Scale of the open sea's waves. */
      amplitude: ['f32', 1],
      /** Scale of the roughness of waves too small to see. */
      slopeScale: ['f32', 1],
      foamCoverage: ['f32', 1],
      /** Tiles of the foam pattern per metre. */
      foamScale: ['f32', 0.09],
    },
    { label: 'waterSurface' },
  );
  readonly amplitude = this.params.fields.amplitude;
  readonly slopeScale = this.params.fields.slopeScale;
  readonly foamCoverage = this.params.fields.foamCoverage;
  readonly foamScale = this.params.fields.foamScale;

  terrain: ShaderPartner | undefined;
  shore: ShaderPartner | undefined;
  shoreSim: ShaderPartner | undefined;
  foamShading: FoamShading | undefined;
  wake: ShaderPartner | undefined;
  detail: ShaderPartner | undefined;

  /** The WGSL module `waterSurfaceAttenuation`. */
  readonly attenuationModule: ShaderModule;
  private _module: ShaderModule | undefined;

  constructor({ fft, cdlod, foamTexture }: WaterSurfaceOptions) {
    this.fft = fft;
    this.cdlod = cdlod;
    this.foamTexture = foamTexture;
    this.attenuationModule = createAttenuationModule(fft.sizes);
  }

  /** The WGSL module `waterSurface`, built at the first read. */
  get module(): ShaderModule {
    return (this._module ??= this._buildModule());
  }

  /** The surf foam's shading, if there is one. */
  get surfFoam(): ShaderPartner | undefined {
    const foam = typeof this.foamShading === 'function' ? this.foamShading({}) : this.foamShading;
    return foam instanceof ShaderModule ? { module: foam } : foam;
  }

  private _buildModule(): ShaderModule {
    const { fft, cdlod, terrain, shore, shoreSim, surfFoam, wake, detail } = this;
    const weights = fft.sizes.map((_, c) => wgslFloat(this.foamWeights[c] ?? 0.25));
    const code = preprocess(waterSurfaceCode, {
      TERRAIN: !!terrain,
      SHORE: !!shore,
      SHORE_SIM: !!shoreSim,
      SURF_FOAM: !!surfFoam,
      WAKE: !!wake,
      DETAIL: !!detail,
    });
    const partners = [terrain, shore, shoreSim, surfFoam, wake, detail];
    return new ShaderModule({
      name: 'waterSurface',
      deps: [
        commonModule,
        fft.module,
        cdlod.module,
        this.attenuationModule,
        ...partners.map(partner => partner?.module),
      ],
      uniforms: this.params,
      uniformName: 'waterSurface',
      bindings: { waterFoamTex: { texture: this.foamTexture } },
      code: `const WATER_FOAM_WEIGHTS = array(${weights.join(', ')});

// Rest position on the grid in xy, spacing of the vertices in z.
fn waterGridVertex(node: vec4f, grid: vec2f) -> vec3f {
  let vertex = ${cdlod.module.name}Morph(node, grid, frame.cameraPos, 0.0);
  return vec3f(vertex.worldXZ, vertex.spacing);
}
${code}`,
    });
  }
}

/** Depth at which each cascade is whole, and the share of it that reaches the shallows. */
function createAttenuationModule(sizes: readonly number[]): ShaderModule {
  const floors = [0, 0.05, 0.25, 0.5];
  const list = (values: readonly number[]) => values.map(value => value.toFixed(5)).join(', ');
  return new ShaderModule({
    name: 'waterSurfaceAttenuation',
    deps: [commonModule],
    code: `const WATER_FADE_DEPTH = array(${list(sizes.map(size => Math.min(40, 0.08 * size)))});
const WATER_FADE_FLOOR = array(${list(sizes.map((_, c) => floors[c] ?? 0.5))});
${waterAttenuationCode}`,
  });
}
