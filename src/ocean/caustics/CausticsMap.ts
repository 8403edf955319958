import type { BindingSet } from '../../gpu/BindingSet.ts';
import { blendState } from '../../gpu/blendState.ts';
import { buildShader, compileShader } from '../../gpu/buildShader.ts';
import { frameBindingSet } from '../../gpu/frameBindingSet.ts';
import { GPU, type RenderPipelineHandle } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { ComputeMips } from '../../sky/environment/ComputeMips.ts';
import { waterFresnelModule } from '../water/waterOptics.ts';
import type { OceanFFT } from '../waves/OceanFFT.ts';
import code from './causticsMap.wgsl?raw';

export interface CausticsMapOptions {
  name: string;
  /** Texels per side. */
  res: number;
  /** Rays along a side of the tile. */
  grid: number;
  /** Metres below the surface at which the light is caught, for the red and the green channel. */
  depths: readonly [number, number];
  /** Level of the waves' slopes that bend the rays. */
  slopeLevel: number;
  /** Share of the tile by which the rays begin outside of it: the waves there throw light into it. */
  margin: number;
}

/** How brightly the waves of one cascade light the water below them: 1 stands for an even sea. */
export class CausticsMap {
  /** Metres per side. */
  readonly tile: number;
  readonly depths: readonly [number, number];
  readonly texture: GpuTexture;
  private readonly _indices: StorageBuffer;
  private readonly _mips: ComputeMips;
  private readonly _pipelines: readonly { handle: RenderPipelineHandle; bindings: BindingSet }[];

  constructor(
    private readonly _fft: OceanFFT,
    private readonly _cascade: number,
    options: CausticsMapOptions,
  ) {
    const { name, res, depths, margin } = options;
    this.tile = _fft.sizes[_cascade];
    this.depths = depths;
    this.texture = new GpuTexture({
      label: name,
      width: res,
      height: res,
      format: 'rgba16float',
      mips: true,
      usage: ['sample', 'render', 'storage', 'copySrc', 'copyDst'],
      sampler: 'anisoRepeat',
    });
    const cells = Math.ceil(options.grid * (1 + 2 * margin));
    this._indices = new StorageBuffer({
      label: `${name} indices`,
      count: 6 * cells * cells,
      type: 'u32',
      usage: ['index'],
      data: gridIndices(cells),
    });
    this._mips = new ComputeMips(this.texture);
    this._pipelines = depths.map((_, channel) => this._createPipeline(channel, cells, options));
  }

  /** Draws the light of this frame's waves. */
  render() {
    const { texture, _indices: indices } = this;
    const pass = GPU.beginRenderPass({
      label: texture.label,
      colorAttachments: [
        { view: texture.targetView, clearValue: [0, 0, 0, 0], loadOp: 'clear', storeOp: 'store' },
      ],
    });
    pass.setBindGroup(0, frameBindingSet().getBindGroup());
    pass.setIndexBuffer(indices.getGPU(), 'uint32');
    for (const { handle, bindings } of this._pipelines) {
      const pipeline = GPU.ready(handle);
      if (!pipeline) continue;
      pass.setPipeline(pipeline);
      pass.setBindGroup(1, bindings.getBindGroup());
      pass.drawIndexed(indices.count);
    }
    pass.end();
  }

  /** Blurs what `render` has drawn, level by level. */
  mips(pass: GPUComputePassEncoder) {
    this._mips.dispatch(pass);
  }

  private _createPipeline(channel: number, cells: number, options: CausticsMapOptions) {
    const { name, depths, margin, slopeLevel } = options;
    const shader = buildShader({
      label: name,
      modules: [waterFresnelModule, this._fft.module],
      code: `const GRID = ${cells}u;
const MARGIN = ${wgslFloat(margin)};
const TILE = ${wgslFloat(this.tile)};
const CASCADE = ${this._cascade};
const SLOPE_LEVEL = ${wgslFloat(slopeLevel)};
const FOCAL_DEPTH = ${wgslFloat(depths[channel])};
const CHANNEL = vec2f(${channel === 0 ? '1.0, 0.0' : '0.0, 1.0'});
${code}`,
    });
    const module = compileShader(shader.code, name);
    const handle = GPU.renderPipeline({
      label: name,
      layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout]),
      vertex: { module, entryPoint: 'vs' },
      fragment: {
        module,
        entryPoint: 'fs',
        // Folded light adds up.
        targets: [{ format: this.texture.format, blend: blendState('add') }],
      },
    });
    return { handle, bindings: shader.bindings };
  }
}

/** Two triangles for each cell of a square grid. */
function gridIndices(cells: number): Uint32Array {
  const indices = new Uint32Array(6 * cells * cells);
  const side = cells + 1;
  let i = 0;
  for (let row = 0; row < cells; row++) {
    for (let column = 0; column < cells; column++) {
      const a = row * side + column;
      indices.set([a, a + 1, a + side, a + side, a + 1, a + side + 1], i);
      i += 6;
    }
  }
  return indices;
}
