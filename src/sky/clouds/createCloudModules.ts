import { catmullRomModule } from '../../gpu/catmullRomModule.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformBlock } from '../../gpu/UniformBlock.ts';
import type { Atmosphere } from '../air/Atmosphere.ts';
import cloudMapsCode from './cloudMaps.wgsl?raw';
import cloudsCode from './clouds.wgsl?raw';
import cloudsLightCode from './cloudsLight.wgsl?raw';
import cloudsShadowCode from './cloudsShadow.wgsl?raw';

export interface CloudModuleOptions {
  params: UniformBlock;
  shadowMap: GpuTexture;
  panorama: GpuTexture;
  /** The main view's picture; which texture holds it may change. */
  view: () => GpuTexture;
  /** WGSL of `cloudsReadView(uv) -> vec4f`: radiance and, in alpha, transmittance from that picture. */
  readView: string;
}

/** The WGSL modules through which all others see the clouds, whichever renderer draws them. */
export function createCloudModules({ params, shadowMap, panorama, view, readView }: CloudModuleOptions) {
  const shadowModule = new ShaderModule({
    name: 'cloudsShadow',
    deps: [commonModule],
    uniforms: params,
    bindings: { cloudsShadowMap: { texture: shadowMap, sampleType: 'unfilterable-float' } },
    code: cloudsShadowCode,
  });
  const module = new ShaderModule({
    name: 'clouds',
    deps: [commonModule, catmullRomModule, shadowModule],
    uniforms: params,
    bindings: { cloudsPanorama: { texture: panorama }, cloudsView: { texture: view } },
    code: readView + cloudsCode,
  });
  return { module, shadowModule };
}

/** Where the texels of the panorama and of the shadow map lie. */
export const cloudMapsModule = new ShaderModule({
  name: 'cloudMaps',
  deps: [commonModule],
  code: cloudMapsCode,
});

/** The light that falls on clouds, and how they scatter it. */
export function createCloudLightModule({ module, transmittanceModule }: Atmosphere): ShaderModule {
  return new ShaderModule({
    name: 'cloudsLight',
    deps: [commonModule, module, transmittanceModule],
    code: cloudsLightCode,
  });
}
