/*
 * Keeps two maps of focused light, one for each of the two last wave cascades, and offers them to
 * other shaders as one WGSL module. Each frame `update` draws both maps and then blurs them into
 * their mip levels. The module binds the same textures, so a shader that includes it reads the
 * newest light without being rebuilt.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import { GPU } from '../../gpu/GPU.ts';
import { preprocess } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { ShaderPartner } from '../water/WaterSurface.ts';
import { waterFresnelModule } from '../water/waterOptics.ts';
import type { OceanFFT } from '../waves/OceanFFT.ts';
import { CausticsMap } from './CausticsMap.ts';
import code from './caustics.wgsl?raw';

/**
 * With the margin on both sides, 256 rays become 256 × 1.4, rounded up to 359 cells along a side;
 * the broad map gets 154.
 */
const FINE = {
  name: 'causticsFine',
  res: 512,
  grid: 256,
  depths: [1.2, 4],
  slopeLevel: 1,
  margin: 0.2,
} as const;
const BROAD = {
  name: 'causticsBroad',
  res: 256,
  grid: 128,
  depths: [3, 9],
  slopeLevel: 0.5,
  margin: 0.1,
} as const;

/** The net of focused sunlight on all that lies under water, drawn anew from each frame's waves. */
export class Caustics {
  readonly params = new UniformBlock('CausticsParams', { strength: ['f32', 0.75] }, { label: 'caustics' });
  readonly strength = this.params.fields.strength;
  /** Light under the short waves, and under those some metres long. */
  readonly fine: CausticsMap;
  readonly broad: CausticsMap;
  /** Set before the first read of `module`. */
  detail: ShaderPartner | undefined;
  private _module: ShaderModule | undefined;

  constructor(fft: OceanFFT) {
    // The cascades are counted from the end, so the waves need at least two of them.
    this.fine = new CausticsMap(fft, fft.cascades - 1, FINE);
    this.broad = new CausticsMap(fft, fft.cascades - 2, BROAD);
  }

  /** Once a frame, after the waves have moved. */
  update() {
    this.fine.render();
    this.broad.render();
    // Both maps must be drawn by now, as the mips are made from them; one compute pass serves
    // both.
    GPU.computePass('Caustics Mips', this._recordMips);
  }

  /** The WGSL module `caustics`. */
  get module(): ShaderModule {
    // Built once and kept: a `detail` assigned later would reach neither the dependencies nor the
    // DETAIL switch.
    return (this._module ??= this._createModule());
  }

  private readonly _recordMips = (pass: GPUComputePassEncoder) => {
    this.fine.mips(pass);
    this.broad.mips(pass);
  };

  private _createModule(): ShaderModule {
    const { fine, broad, detail } = this;
    // Tile sizes and depths are written into the shader from the maps themselves, so that sampling
    // and drawing cannot disagree.
    const constants = Object.entries({ FINE: fine, BROAD: broad }).map(
      ([name, { tile, depths }]) => `const CAUSTICS_${name}_TILE = ${wgslFloat(tile)};
const CAUSTICS_${name}_DEPTHS = vec2f(${depths.map(wgslFloat).join(', ')});`,
    );
    return new ShaderModule({
      name: 'caustics',
      deps: [commonModule, waterFresnelModule, detail?.module],
      uniforms: this.params,
      uniformName: 'caustics',
      bindings: {
        causticsFineTex: { texture: fine.texture },
        causticsBroadTex: { texture: broad.texture },
      },
      code: [...constants, preprocess(code, { DETAIL: !!detail })].join('\n'),
    });
  }
}
