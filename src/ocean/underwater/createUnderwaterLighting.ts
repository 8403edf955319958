import { type Camera, Vector2 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { preprocess } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { type LightingHook, lightingHooks } from '../../render/lighting/lightingHooks.ts';
import { surfaceModule } from '../../render/materials/surfaceModule.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import type { Caustics } from '../caustics/Caustics.ts';
import type { ShaderPartner, WaterSurface } from '../water/WaterSurface.ts';
import { waterFresnelModule } from '../water/waterOptics.ts';
import type { OceanFFT } from '../waves/OceanFFT.ts';
import { UnderwaterLightMap, UW_MAP_SIZE } from './UnderwaterLightMap.ts';
import ambientCode from './underwaterAmbient.wgsl?raw';
import causticsCode from './underwaterCaustics.wgsl?raw';
import shadowCode from './underwaterShadow.wgsl?raw';
import sunCode from './underwaterSun.wgsl?raw';
import wavesCode from './underwaterWaves.wgsl?raw';
import mapCode from './uwMap.wgsl?raw';

export interface UnderwaterLightingOptions {
  fft: Pick<OceanFFT, 'module'>;
  surface: Pick<WaterSurface, 'attenuationModule'>;
  caustics?: Pick<Caustics, 'module'>;
  clouds?: Pick<CloudRenderer, 'shadowModule'>;
  terrain?: ShaderPartner;
  shore?: ShaderPartner & { readonly amplitude: UniformHandle<number> };
  shoreSim?: ShaderPartner;
}

/** Metres that the two maps cover. */
const EXTENTS = [128, 1024];

/** The highest water above the sea level: surf of this amplitude, or the open sea's waves alone (m). */
const reachOf = (surf?: UniformHandle<number>) => (surf ? 1.5 * surf.value + 1.2 : 3);

/**
 * Lets the water dim, tint and pattern the light of every material, and clouds and hills shadow it. Comes before
 * the first pipeline of a lit mesh is built.
 */
export function createUnderwaterLighting(options: UnderwaterLightingOptions) {
  const { caustics, clouds, terrain, shore } = options;
  const params = new UniformBlock(
    'UwMapParams',
    {
      /** World x and z of the maps' corners. */
      origin0: ['vec2f', new Vector2()],
      origin1: ['vec2f', new Vector2()],
      /** Nothing above this height over the sea level is ever under water. */
      reach: ['f32', reachOf(shore?.amplitude)],
    },
    { label: 'uwMap' },
  );
  const { origin0, origin1, reach } = params.fields;
  const waves = createWavesModule(options);
  const maps = [origin0, origin1].map(
    (origin, index) =>
      new UnderwaterLightMap({ index, extent: EXTENTS[index], params, origin, waves, caustics }),
  );

  const map = new ShaderModule({
    name: 'uwMap',
    deps: [commonModule],
    uniforms: params,
    uniformName: 'uwMapParams',
    bindings: Object.fromEntries(
      maps.flatMap(({ waves, level }) => [waves, level]).map(texture => [texture.label, { texture }]),
    ),
    code: [
      `const UW_MAP_SIZE = ${wgslFloat(UW_MAP_SIZE)};`,
      ...maps.map(({ texel }, index) => `const UW_MAP_TEXEL${index} = ${wgslFloat(texel)};`),
      mapCode,
    ].join('\n'),
  });
  const hook = (name: LightingHook, code: string, ...partners: (ShaderModule | undefined)[]) => {
    const deps = [commonModule, surfaceModule, waterFresnelModule, map, ...partners];
    lightingHooks.set(name, new ShaderModule({ name: `hook-${name}-underwater`, deps, code }));
  };
  const partners = `
fn _uwCloudShadow(xz: vec2f) -> f32 { return ${clouds ? 'cloudsShadow(xz)' : '1.0'}; }
fn _uwHillShadow(P: vec3f) -> f32 { return ${terrain ? 'terrainSunShadowAt(P)' : '1.0'}; }
${caustics ? causticsCode : 'fn _uwCaustics(P: vec3f, depth: f32, water: UwMapSample) -> vec3f { return vec3f(1.0); }'}`;
  hook('directModulation', partners + sunCode, caustics?.module, clouds?.shadowModule, terrain?.module);
  hook('shadowPosition', shadowCode);
  hook('ambientModulation', ambientCode);

  return {
    maps,
    /** Once a frame, before the scene is drawn. */
    update({ position }: Camera) {
      reach.value = reachOf(shore?.amplitude);
      for (const map of maps) map.bake(position);
    },
  };
}

/** The WGSL module `underwater`: the water's surface with the partners that there are. */
function createWavesModule({ fft, surface, terrain, shore, shoreSim }: UnderwaterLightingOptions) {
  // Without a floor nobody knows where waves break.
  const surf = terrain && shore;
  return new ShaderModule({
    name: 'underwater',
    deps: [
      commonModule,
      fft.module,
      surface.attenuationModule,
      terrain?.module,
      surf?.module,
      shoreSim?.module,
    ],
    code: preprocess(wavesCode, { TERRAIN: !!terrain, SHORE: !!surf, SHORE_SIM: !!shoreSim }),
  });
}
