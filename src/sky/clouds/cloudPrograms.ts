/*
 * Wires the clouds' WGSL into a chain of modules and builds one kernel for each stage. Data passes
 * from kernel to kernel through textures: the weather map and its bounds feed the march, the trace
 * writes a source picture, and the resolve combines that with the previous picture into the next.
 * The panorama and the shadow map are marched separately. A kernel gets the module just low enough
 * in the chain that it does not bind the texture it writes, because WebGPU forbids sampling and
 * storage writes of the same texels in one dispatch.
 */
import { catmullRomModule } from '../../gpu/catmullRomModule.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { Atmosphere } from '../air/Atmosphere.ts';
import panoramaCode from './cloudPanorama.wgsl?raw';
import { createCloudKernel } from './cloudPasses.ts';
import resolveCode from './cloudResolve.wgsl?raw';
import shadowMapCode from './cloudShadowMap.wgsl?raw';
import readViewCode from './cloudsReadView.wgsl?raw';
import traceCode from './cloudTrace.wgsl?raw';
import weatherCode from './cloudWeather.wgsl?raw';
import weatherBoundsCode from './cloudWeatherBounds.wgsl?raw';
import { cloudMapsModule, createCloudLightModule, createCloudModules } from './createCloudModules.ts';
import { SKY_CLOUDS_AP_DISTANCE } from './skyCloudsConfig.ts';
import coreCode from './skyCloudsCore.wgsl?raw';
import marchCode from './skyCloudsMarch.wgsl?raw';

/**
 * Put in front of the core code, so that the march and the kernels built on core can use these
 * names too. The last distance comes from the config, which keeps both languages on one value.
 */
const CONSTANTS = `
// The planet's radius in kilometres.
const SC_EARTH = 6371.0;
// The end of every ray, and the distance of what is no cloud.
const SC_FAR = 250000.0;
const SC_AP_DIST = ${wgslFloat(SKY_CLOUDS_AP_DISTANCE)};
`;

/** What the programs bind. Textures that are replaced at run time are functions. */
export interface CloudResources {
  atmosphere: Atmosphere;
  params: UniformBlock;
  settings: UniformBlock;
  frame: UniformBlock;
  noise: () => GpuTexture;
  blue: GpuTexture;
  /**
   * Output of the weather kernel, and an input of core and all that is built on it.
   */
  weatherMap: GpuTexture;
  weatherBounds: GpuTexture;
  /**
   * The trace kernel writes this pair and the resolve kernel reads it, so the trace has to run
   * first in a frame.
   */
  source: GpuTexture;
  sourceMeta: GpuTexture;
  /**
   * The previous pair is read while the next is written, so within one dispatch these functions
   * must return different textures.
   */
  previousColor: () => GpuTexture;
  previousMeta: () => GpuTexture;
  nextColor: () => GpuTexture;
  nextMeta: () => GpuTexture;
  view: () => GpuTexture;
  panorama: GpuTexture;
  shadowMap: GpuTexture;
}

/** The modules through which others see the clouds, and the kernels that draw them. */
export function createCloudPrograms(resources: CloudResources) {
  const { atmosphere, params, settings, frame, weatherMap, shadowMap, panorama } = resources;
  const { module, shadowModule } = createCloudModules({
    params,
    shadowMap,
    panorama,
    view: resources.view,
    readView: readViewCode,
  });
  // The weather kernel stops at this module: core binds the weather map, which that kernel writes.
  const uniforms = new ShaderModule({
    name: 'skyCloudsUniforms',
    deps: [commonModule],
    bindings: { scf: { uniform: frame }, scs: { uniform: settings } },
  });
  const core = new ShaderModule({
    name: 'skyCloudsCore',
    deps: [uniforms, catmullRomModule],
    bindings: { scNoise: { texture: resources.noise }, scWeatherMap: { texture: weatherMap } },
    code: CONSTANTS + coreCode,
  });
  // The bounds are bound here and not in core, because the kernel that writes them is built on
  // core. For the same reason the march takes `cloudMapsModule`, which binds no texture, instead
  // of the finished cloud modules: its kernels write the panorama and the shadow map.
  const march = new ShaderModule({
    name: 'skyCloudsMarch',
    deps: [core, cloudMapsModule, createCloudLightModule(atmosphere)],
    bindings: { scWeatherBounds: { texture: resources.weatherBounds } },
    code: marchCode,
  });

  return {
    module,
    shadowModule,
    marchModule: march,
    weatherKernel: createCloudKernel('Cloud Weather', uniforms, weatherCode, {
      scOut: { storageTexture: weatherMap },
    }),
    boundsKernel: createCloudKernel('Cloud Weather Bounds', core, weatherBoundsCode, {
      scOut: { storageTexture: resources.weatherBounds },
    }),
    traceKernel: createCloudKernel('Clouds Trace', march, traceCode, {
      scBlue: { texture: resources.blue },
      scOutColor: { storageTexture: resources.source },
      scOutMeta: { storageTexture: resources.sourceMeta },
    }),
    temporalKernel: createCloudKernel('Clouds Resolve', core, resolveCode, {
      scCurrentColor: { texture: resources.source },
      scCurrentMeta: { texture: resources.sourceMeta },
      scPreviousColor: { texture: resources.previousColor },
      scPreviousMeta: { texture: resources.previousMeta },
      scOutputColor: { storageTexture: resources.nextColor },
      scOutputMeta: { storageTexture: resources.nextMeta },
    }),
    panoKernel: createCloudKernel('Clouds Panorama', march, panoramaCode, {
      scPano: { storageTexture: panorama },
    }),
    shadowKernel: createCloudKernel('Clouds Shadow', march, shadowMapCode, {
      scShadow: { storageTexture: shadowMap },
    }),
  };
}
