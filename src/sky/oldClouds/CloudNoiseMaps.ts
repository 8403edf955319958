import { commonModule } from '../../gpu/commonModule.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { type BindingSpecs, ShaderModule } from '../../gpu/ShaderModule.ts';
import { createCloudKernel, createCloudTexture, fillTexture } from '../clouds/cloudPasses.ts';
import coverCode from './noise/cirrusCover.wgsl?raw';
import detailCode from './noise/detailNoise.wgsl?raw';
import flowCode from './noise/fibreFlow.wgsl?raw';
import fibresCode from './noise/fibres.wgsl?raw';
import shapeCode from './noise/shapeNoise.wgsl?raw';
import noiseCode from './noise/tilingNoise.wgsl?raw';
import weatherCode from './noise/weather.wgsl?raw';

/** The WGSL module `cloudsNoise`: noises that repeat without a seam. */
export const cloudsNoiseModule = new ShaderModule({
  name: 'cloudsNoise',
  deps: [commonModule],
  code: noiseCode,
});

/** What the clouds are shaped by. No file holds it: the GPU makes it, the same at every start. */
export class CloudNoiseMaps {
  /** Billows in r, and two smooth fields. */
  readonly shape = createCube('shape', 128);
  /** Three octaves of cells. */
  readonly detail = createCube('detail', 64);
  /** Small cells, their tops, turrets, and big cells. */
  readonly weather = createCloudTexture('weather', 512, 'rgba8unorm');
  /** Cover of the cirrus: broad, in streets, in patches. */
  readonly cirrus = createCloudTexture('cirrus cover', 256, 'rgba8unorm');
  /** Fibres and veil of the cirrus. */
  readonly fibres = createCloudTexture('fibres', 1024, 'rgba8unorm', 1024, {
    mips: true,
    usage: ['sample', 'storage', 'render', 'copySrc'],
  });

  /** Fills the maps, once. */
  generate() {
    const flow = createCloudTexture('fibre flow', 1024);
    paint('Cloud Cirrus Cover', coverCode, this.cirrus);
    paint('Cloud Fibre Flow', flowCode, flow);
    paint('Cloud Fibres', fibresCode, this.fibres, { flowTex: { texture: flow } });
    generateMipmaps(this.fibres);
    paint('Cloud Shape Noise', shapeCode, this.shape);
    paint('Cloud Detail Noise', detailCode, this.detail);
    paint('Cloud Weather', weatherCode, this.weather);
    GPU.onSubmit(null, () => flow.destroy());
  }
}

function createCube(name: string, size: number): GpuTexture {
  return createCloudTexture(name, size, 'rgba8unorm', size, { depth: size, dimension: '3d' });
}

function paint(label: string, code: string, texture: GpuTexture, bindings?: BindingSpecs) {
  const target = { outTex: { storageTexture: texture } };
  fillTexture(createCloudKernel(label, cloudsNoiseModule, code, { ...bindings, ...target }), texture);
}
