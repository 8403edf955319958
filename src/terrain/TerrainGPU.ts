import { Vector3 } from 'three';
import { ComputeKernel } from '../gpu/ComputeKernel.ts';
import { commonModule } from '../gpu/commonModule.ts';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { type GpuData, GpuTexture } from '../gpu/GpuTexture.ts';
import { generateMipmaps } from '../gpu/generateMipmaps.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { UniformBlock } from '../gpu/UniformBlock.ts';
import { wgslNumbers } from '../gpu/wgslText.ts';
import { bakeTerrainMaps } from './bakeTerrainMaps.ts';
import { buildShadowHeights } from './buildShadowHeights.ts';
import type { ShoreField } from './ShoreField.ts';
import type { TerrainData } from './TerrainData.ts';
import library from './terrain.wgsl?raw';
import { terrainDetailBinding, terrainDetailTexture } from './terrainDetailTexture.ts';
import { terrainHeightTexture } from './terrainHeightTexture.ts';
import march from './terrainSunShadow.wgsl?raw';

/** The march towards the sun, in metres: near shadows come from the shadow cascades. */
const SUN_SHADOW_SIZE = 512;
const SUN_SHADOW_START = 24;
const SUN_SHADOW_STEP = 6;
const SUN_SHADOW_GROWTH = 1.22;
const SUN_SHADOW_STEPS = 24;
/** The sun's way, in radians, after which the hills' shadow is traced anew. */
const REBAKE_ANGLE = 0.0015;

/** Far shadows are too coarse for stones on a slope that turns away from the sun: their tops would glint. */
const SUN_MODULATION_WGSL = `
fn materialSunModulation(P: vec3f, N: vec3f) -> vec3f {
  let slopeLit = smoothstep(0.0, 0.1, dot(terrainNormalAt(P.xz), frame.sunDir));
  let far = smoothstep(30.0, 80.0, distance(P, frame.cameraPos));
  return vec3f(terrainSunShadowAt(P) * mix(1.0, slopeLit, far));
}`;

function createTerrainParams({ origin, size, res }: TerrainData) {
  return new UniformBlock(
    'TerrainParams',
    {
      origin: ['f32', origin],
      size: ['f32', size],
      res: ['f32', res],
      shoreRes: ['f32', 1],
      sunBake: ['vec3f', new Vector3(0, 1, 0)],
      sunBaked: ['f32', 0],
    },
    { label: 'terrainParams' },
  );
}

/** The island on the graphics card: its textures, the hills' shadow, and the module through which shaders read both. */
export class TerrainGPU {
  readonly terrain: TerrainData;
  readonly size: number;
  readonly origin: number;
  readonly res: number;
  readonly uniforms: ReturnType<typeof createTerrainParams>;

  readonly heightTexture: GpuTexture;
  readonly normalTexture: GpuTexture;
  readonly splatTexture: GpuTexture;
  readonly detailTexture: GpuTexture;
  readonly shadowHeightTexture: GpuTexture;
  /** Metres per texel of the finest shadow heights. */
  readonly shadowTexel: number;
  readonly sunShadowTexture: GpuTexture;
  readonly sunShadowKernel: ComputeKernel;
  readonly shoreTexture: GpuTexture;
  shoreRes = 1;
  /** Kept for the surf, which reads it on the CPU too. */
  shoreField: Pick<ShoreField, 'res' | 'data'> | undefined;

  /** The island for any shader. */
  readonly module: ShaderModule;
  /** Lets a material's key light fall in the hills' shadow. */
  readonly sunModulationModule: ShaderModule;
  /** Milliseconds. */
  readonly timings: Readonly<Record<'ao' | 'maps' | 'detail' | 'total', number>>;

  /** Called whenever the hills' shadow has been traced, in the same frame. False asks for it again in the next one. */
  onSunShadow: (() => boolean) | undefined;

  private _sunBaked = false;

  constructor(terrain: TerrainData, shoreField?: ShoreField) {
    const start = performance.now();
    const { res } = terrain;
    this.terrain = terrain;
    this.heightTexture = terrainHeightTexture(terrain);
    const { normal, splat, ms } = bakeTerrainMaps(terrain);
    this.normalTexture = createTerrainTexture(normal, res, res, 'rgba8unorm', 'terrainNormalRockAO', true);
    this.splatTexture = createTerrainTexture(splat, res, res, 'rgba8unorm', 'terrainSplat', true);
    const detail = terrainDetailTexture();
    this.detailTexture = detail;

    const shadow = buildShadowHeights(terrain, 4);
    this.shadowHeightTexture = new GpuTexture({
      label: 'terrainShadowHeights',
      width: shadow.levels[0].width,
      height: shadow.levels[0].height,
      format: 'r16float',
      mips: shadow.levels.length,
    });
    shadow.levels.forEach(({ data }, mip) => {
      this.shadowHeightTexture.upload(data, { mip });
    });
    this.shadowTexel = shadow.texel;

    this.size = terrain.size;
    this.origin = terrain.origin;
    this.res = res;
    this.uniforms = createTerrainParams(terrain);

    const farShore = new Float32Array([10000, 0, 0, 0]);
    this.shoreTexture = createTerrainTexture(farShore, 1, 1, 'rgba32float', 'terrainShoreField');
    if (shoreField) this.setShoreField(shoreField);

    this.sunShadowTexture = new GpuTexture({
      label: 'terrainSunShadow',
      width: SUN_SHADOW_SIZE,
      height: SUN_SHADOW_SIZE,
      format: 'rgba16float',
      usage: ['sample', 'storage'],
    });
    this.sunShadowKernel = this._createSunShadowKernel();
    this.module = this._createModule();
    this.sunModulationModule = new ShaderModule({
      name: 'terrainSunModulation',
      deps: [this.module],
      code: SUN_MODULATION_WGSL,
    });
    this.timings = { ...ms, detail: detail.userData.ms, total: performance.now() - start };
  }

  setShoreField(shoreField: Pick<ShoreField, 'res' | 'data'>): void {
    const { res, data } = shoreField;
    this.shoreField = shoreField;
    this.shoreTexture.resize(res, res);
    this.shoreTexture.upload(data);
    this.shoreRes = res;
    this.uniforms.set('shoreRes', res);
  }

  /** Traces the hills' shadow when the sun has moved; true when it did. */
  updateSunShadow(force = false): boolean {
    const sun = sharedUniforms.sunDir.value;
    const baked = this.uniforms.fields.sunBake.value;
    if (!force && this._sunBaked && sun.angleTo(baked) < REBAKE_ANGLE) return false;
    // It may still compile: until then all lies in the sun.
    if (!this.sunShadowKernel.pipeline) return false;
    baked.copy(sun);
    this.sunShadowKernel.dispatch(this.sunShadowKernel.groups(SUN_SHADOW_SIZE, SUN_SHADOW_SIZE));
    this.uniforms.set('sunBaked', 1);
    this._sunBaked = this.onSunShadow?.() ?? true;
    return true;
  }

  private _createSunShadowKernel(): ComputeKernel {
    const constants = [
      `const SIZE: u32 = ${SUN_SHADOW_SIZE};`,
      wgslNumbers({ START: SUN_SHADOW_START, STEP: SUN_SHADOW_STEP, GROWTH: SUN_SHADOW_GROWTH }),
      `const STEPS: i32 = ${SUN_SHADOW_STEPS};`,
      `const PER_TEXEL: f32 = ${(1 / this.shadowTexel).toFixed(8)};`,
    ];
    return new ComputeKernel({
      label: 'Terrain Sun Shadow',
      modules: [commonModule],
      bindings: {
        terrainParams: { uniform: this.uniforms },
        terrainShadowHeights: { texture: this.shadowHeightTexture },
        terrainSunShadowOut: { storageTexture: this.sunShadowTexture, access: 'write' },
      },
      workgroupSize: [8, 8],
      code: [...constants, march].join('\n'),
    });
  }

  private _createModule(): ShaderModule {
    return new ShaderModule({
      name: 'terrain',
      deps: [commonModule],
      uniforms: this.uniforms,
      bindings: {
        terrainHeightTex: { texture: this.heightTexture, sampleType: 'unfilterable-float' },
        terrainNormalTex: { texture: this.normalTexture },
        terrainSplatTex: { texture: this.splatTexture },
        terrainDetailTex: terrainDetailBinding(),
        terrainShoreTex: { texture: this.shoreTexture, sampleType: 'unfilterable-float' },
        terrainSunShadowTex: { texture: this.sunShadowTexture },
      },
      code: library,
    });
  }
}

/** Makes a texture and fills it at once, with all its levels when `mips` is set. */
export function createTerrainTexture(
  data: GpuData,
  width: number,
  height: number,
  format: GPUTextureFormat,
  label: string,
  mips = false,
): GpuTexture {
  const texture = new GpuTexture({ label, width, height, format, mips, data });
  texture.getGPU();
  if (mips) generateMipmaps(texture);
  return texture;
}
