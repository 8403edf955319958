import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat, wgslNumbers } from '../../gpu/wgslText.ts';
import type { Atmosphere } from '../air/Atmosphere.ts';
import { ATMO_RG } from '../air/atmosphereTables.ts';
import { cloudMapsModule, createCloudLightModule } from '../clouds/createCloudModules.ts';
import { SKY_CLOUDS_AP_DISTANCE } from '../clouds/skyCloudsConfig.ts';
import type { CloudNoiseMaps } from './CloudNoiseMaps.ts';
import cirrusCode from './cirrus.wgsl?raw';
import bodyCode from './cloudBody.wgsl?raw';
import densityCode from './cloudDensity.wgsl?raw';
import marchCode from './cloudMarch.wgsl?raw';
import shellCode from './cloudShell.wgsl?raw';
import type { CloudLayer } from './oldCloudBlocks.ts';

/** The wind high up blows from another direction (radians). */
const HIGH_WIND_TURN = 0.6;

export interface CloudFieldOptions {
  atmosphere: Atmosphere;
  layer: CloudLayer;
  noise: CloudNoiseMaps;
  distances: GpuTexture;
  /** Direction of the cloud streets, in radians from x toward z. */
  windAngle: number;
}

export const cloudShellModule = new ShaderModule({
  name: 'cloudShell',
  deps: [commonModule],
  code: wgslNumbers({ CL_EARTH_R: ATMO_RG * 1000 }) + shellCode,
});

/** The WGSL module `cloudsCore`: the clouds' density, and the cirrus. */
export function createCloudField({ atmosphere, layer, noise, distances, windAngle }: CloudFieldOptions) {
  const constants = `
const CL_TILE = 32768.0;
const CL_SHAPE_TILE = 2048.0;
const CL_AIR = ${wgslFloat(SKY_CLOUDS_AP_DISTANCE)};
const CL_WIND = ${axisWgsl(windAngle)};
const CL_HIGH_WIND = ${axisWgsl(windAngle + HIGH_WIND_TURN)};
`;
  return new ShaderModule({
    name: 'cloudsCore',
    deps: [cloudShellModule, cloudMapsModule, createCloudLightModule(atmosphere)],
    uniforms: layer,
    uniformName: 'layer',
    bindings: {
      cloudsWeatherTex: { texture: noise.weather },
      cloudsShapeTex: { texture: noise.shape },
      cloudsDetailTex: { texture: noise.detail },
      cloudsSdfTex: { texture: distances },
      cloudsSynTex: { texture: noise.cirrus },
      cloudsFibTex: { texture: noise.fibres },
    },
    code: constants + bodyCode + densityCode + cirrusCode,
  });
}

/** How finely rays look at the clouds. Lengths in metres. */
interface MarchDetail {
  steps: number;
  /** Step in the first band, and the longest one. */
  step: number;
  longestStep: number;
  /** Steps in a stride through clear air. */
  stride: number;
  /** Ends of the segments toward the light, the first of which see the eroded density. */
  light: readonly number[];
  detailedLight: number;
}

export const VIEW_MARCH: MarchDetail = {
  steps: 200,
  step: 24,
  longestStep: 120,
  stride: 4,
  light: [12, 50, 140, 350, 900, 1800],
  detailedLight: 3,
};

export const PANORAMA_MARCH: MarchDetail = {
  steps: 56,
  step: 60,
  longestStep: 320,
  stride: 2,
  light: [120, 500],
  detailedLight: 0,
};

/** The WGSL function `cloudsMarch`: a ray through the clouds. */
export function createCloudMarch(core: ShaderModule, detail: MarchDetail): ShaderModule {
  const { steps, step, longestStep, stride, light, detailedLight } = detail;
  const constants = `
const MARCH_STEPS = ${steps};
const MARCH_STEP = ${wgslFloat(step)};
const MARCH_STEP_MOST = ${wgslFloat(longestStep)};
const MARCH_STRIDE = ${wgslFloat(stride)};
const MARCH_LIGHT_STEPS = ${light.length};
const MARCH_LIGHT_DETAILED = ${detailedLight};
const MARCH_LIGHT = array<f32, ${light.length}>(${light.map(wgslFloat)});
`;
  return new ShaderModule({ name: 'cloudsMarch', deps: [core], code: constants + marchCode });
}

function axisWgsl(angle: number): string {
  return `vec2f(${wgslFloat(Math.cos(angle))}, ${wgslFloat(Math.sin(angle))})`;
}
