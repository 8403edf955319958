import type { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { createCloudKernel, createCloudTexture, fillTexture } from '../clouds/cloudPasses.ts';
import bodyCode from './cloudBody.wgsl?raw';
import distanceCode from './distanceField.wgsl?raw';
import occupancyCode from './occupancy.wgsl?raw';
import type { CloudLayer } from './oldCloudBlocks.ts';

/** Cells farther away count as out of reach. */
const REACH = 24;
const SLICES = 16;
/** The field holds for covers up to so much more than the one it was built for. */
const HEADROOM = 0.04;
/** A cover lower by this much is worth a new field. */
const SLACK = 0.1;

/** Tells rays how far they may jump through clear air: the distance to the nearest cell that may hold cloud. */
export class CloudDistances {
  readonly field = createField('distances');
  /** How often it was built. */
  builds = 0;
  readonly kernels: readonly ComputeKernel[];
  private readonly _targets: readonly GpuTexture[];

  constructor(
    private readonly _layer: CloudLayer,
    weather: GpuTexture,
  ) {
    const body = new ShaderModule({
      name: 'cloudBodyOfLayer',
      deps: [commonModule],
      uniforms: _layer,
      uniformName: 'layer',
      code: bodyCode,
    });
    const [a, b] = [createField('distances A'), createField('distances B')];
    this._targets = [a, b, a, this.field];
    this.kernels = [
      createCloudKernel('Cloud Occupancy', body, occupancyCode, {
        weatherTex: { texture: weather },
        outTex: { storageTexture: a },
      }),
      createSpread('X', a, b),
      createSpread('Y', b, a),
      createSpread('Z', a, this.field),
    ];
  }

  update() {
    const { coverage, sdfCoverage } = this._layer.values;
    if (coverage <= sdfCoverage && coverage >= sdfCoverage - SLACK) return;
    this._layer.values.sdfCoverage = Math.min(coverage + HEADROOM, 1);
    this.kernels.forEach((kernel, i) => {
      fillTexture(kernel, this._targets[i]);
    });
    this.builds++;
  }
}

function createField(name: string): GpuTexture {
  return createCloudTexture(name, 256, 'rgba8unorm', 256, { depth: SLICES, dimension: '3d' });
}

function createSpread(axis: 'X' | 'Y' | 'Z', from: GpuTexture, to: GpuTexture) {
  const constants = `
const FARTHEST = ${REACH + 1}.0;
const REACH = ${axis === 'Z' ? SLICES - 1 : REACH};
const AXIS = vec3i(${['X', 'Y', 'Z'].map(name => Number(name === axis))});
const IS_FIRST = ${axis === 'X'};
`;
  return createCloudKernel(`Cloud Distances ${axis}`, commonModule, constants + distanceCode, {
    src: { texture: from },
    outTex: { storageTexture: to },
  });
}
