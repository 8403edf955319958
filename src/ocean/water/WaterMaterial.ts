import { commonModule } from '../../gpu/commonModule.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import { type BindingSpec, ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { Material } from '../../render/materials/Material.ts';
import type { ShaderExpression } from '../query/WaterQuery.ts';
import type { RefractionPass } from './RefractionPass.ts';
import type { ShaderPartner, WaterSurface } from './WaterSurface.ts';
import waterDebugCode from './waterDebug.wgsl?raw';
import waterFromAirCode from './waterFromAir.wgsl?raw';
import waterFromBelowCode from './waterFromBelow.wgsl?raw';
import { waterFresnelModule, waterHelpersModule } from './waterOptics.ts';
import waterShadingCode from './waterShading.wgsl?raw';
import waterSwashCode from './waterSwash.wgsl?raw';

export interface WaterMaterialOptions {
  surface: WaterSurface;
  sky: ShaderPartner;
  /** Colour and depth of the opaque scene. */
  sceneCopy: RenderTarget;
  /** The same depth in half precision, for the march of reflections. */
  sceneDepthHalf?: GpuTexture;
  refraction?: RefractionPass;
  /** Distance from the camera to the nearest boat hull, 0 without one. */
  hullMask?: GpuTexture;
  /** 1 in frames in which the hull mask was drawn. */
  hullMaskActive?: UniformHandle<number>;
}

const VERTEX = `
  let water = waterSurfaceVertex(v.nodeData, v.position.xz);
  v.useWorld = true;
  v.worldPos = water.position;
  v.worldNormal = vec3f(0.0, 1.0, 0.0);
  o.vLagXZ = water.lagXZ;
  o.vWaveH = water.height;
  o.vSeaDepth = water.depth;
  o.vFoam = water.foam;
  o.vShoreN = water.shoreN;
  o.vShoreFoam = water.shoreFoam;
  o.vSurfMask = water.surfMask;
`;

/**
 * The sea as it is drawn. Partners are set before the first draw, which builds the shader with those
 * present.
 */
export class WaterMaterial extends Material {
  readonly isWaterMaterial = true;
  override lightingHooks = false;
  readonly waterSurface: WaterSurface;
  readonly sky: ShaderPartner;
  readonly sceneColorTexture: GpuTexture;
  readonly sceneDepthTexture: GpuTexture;
  readonly sceneDepthHalfTexture: GpuTexture | undefined;
  readonly refraction: RefractionPass | undefined;
  readonly hullMaskTexture: GpuTexture | undefined;
  readonly hullMaskActive: UniformHandle<number> | undefined;
  /** Forces the variant that keeps water out of hulls on or off. */
  hullOverride: number | null = null;

  clouds: ShaderPartner | undefined;
  /** Foam and slicks that the whale leaves on the water. */
  whaleWater: ShaderPartner | undefined;
  /** This frame's water height at the camera; the frame block's, from an earlier frame, without it. */
  cameraWaterHeightNode: ShaderExpression | undefined;

  /** The values that the settings change. */
  readonly params;
  /** Number of the developers' view, 0 for the shaded sea. */
  readonly debugMode;

  private _built = false;

  constructor(options: WaterMaterialOptions) {
    super({
      name: 'water',
      lit: false,
      side: 'double',
      defines: { IS_WATER: 1 },
      attributes: { nodeData: 'vec4f' },
      varyings: {
        vLagXZ: 'vec2f',
        vWaveH: 'f32',
        vSeaDepth: 'f32',
        vFoam: 'f32',
        vShoreN: 'vec3f',
        vShoreFoam: 'f32',
        vSurfMask: 'vec2f',
      },
      uniforms: {
        /** Share of the scattered light that turns back. */
        backscatter: ['f32', 0.035],
        /** Light through thin crests. */
        sss: ['f32', 1],
        foamIntensity: ['f32', 1],
        waterRoughness: ['f32', 0.035],
        reflectionStrength: ['f32', 1],
        /** Screen-space reflections, 0 or 1. */
        ssr: ['f32', 1],
        debugMode: ['i32', 0],
        hullActive: ['f32', 0],
      },
      vertex: VERTEX,
      output: 'waterShade( in, r );',
    });
    const { sceneCopy } = options;
    this.waterSurface = options.surface;
    this.sky = options.sky;
    this.sceneColorTexture = sceneCopy.texture;
    this.sceneDepthTexture = sceneCopy.depth;
    this.sceneDepthHalfTexture = options.sceneDepthHalf;
    this.refraction = options.refraction;
    this.hullMaskTexture = options.hullMask;
    this.hullMaskActive = options.hullMaskActive;
    // The block then follows the scene renderer's record by itself.
    if (this.hullMaskActive) Object.assign(this.uniforms, { hullActive: this.hullMaskActive });

    // All of them are declared as numbers above.
    const uniforms = this.uniforms as Record<string, UniformHandle<number>>;
    this.debugMode = uniforms.debugMode;
    this.params = {
      absorption: sharedUniforms.waterAbsorption,
      scattering: sharedUniforms.waterScattering,
      backscatter: uniforms.backscatter,
      sss: uniforms.sss,
      foamIntensity: uniforms.foamIntensity,
      roughness: uniforms.waterRoughness,
      reflectionStrength: uniforms.reflectionStrength,
      ssr: uniforms.ssr,
    };
  }

  override pipelineKey(): string {
    if (!this._built) {
      this._built = true;
      this._build();
    }
    return super.pipelineKey() + (this._hullVariant ? '.hull' : '');
  }

  override allDefines(): Defines {
    return { ...super.allDefines(), WATER_HULL: Number(this._hullVariant) };
  }

  private get _hullVariant(): boolean {
    if (!this.hullMaskTexture || !this.hullMaskActive) return false;
    return (this.hullOverride ?? this.hullMaskActive.value) > 0.5;
  }

  private _build() {
    const { waterSurface, clouds, whaleWater, cameraWaterHeightNode, refraction, sceneDepthHalfTexture } =
      this;
    const { terrain, shore, shoreSim, surfFoam } = waterSurface;
    Object.assign(this.defines, {
      WATER_TERRAIN: Number(!!terrain),
      WATER_SHORE: Number(!!shore),
      WATER_SHORE_SIM: Number(!!shoreSim),
      WATER_SURF_FOAM: Number(!!surfFoam),
      WATER_CLOUDS: Number(!!clouds),
      WATER_WHALE: Number(!!whaleWater),
      WATER_DEPTH_HALF: Number(!!sceneDepthHalfTexture),
      WATER_REFRACTION: Number(!!refraction),
    });
    const height = cameraWaterHeightNode?.code ?? 'frame.cameraWaterHeight';
    const partners = [
      whaleWater?.module,
      waterSurface.module,
      this.sky.module,
      clouds?.module,
      shoreSim?.module,
      cameraWaterHeightNode?.module,
    ];
    this.modules = [
      new ShaderModule({
        name: 'waterShading',
        deps: [commonModule, waterFresnelModule, waterHelpersModule, ...partners],
        code: [
          `fn waterCameraHeight() -> f32 { return ${height}; }`,
          waterSwashCode,
          waterShadingCode,
          waterFromAirCode,
          waterFromBelowCode,
          waterDebugCode,
        ].join('\n'),
      }),
    ];
    Object.assign(this.bindings, this._sceneBindings());
    this.needsUpdate = true;
  }

  private _sceneBindings(): Record<string, BindingSpec> {
    const { refraction, sceneDepthHalfTexture, hullMaskTexture } = this;
    const bindings: Record<string, BindingSpec> = {
      waterSceneColor: { texture: this.sceneColorTexture },
      waterSceneDepth: { texture: this.sceneDepthTexture, sampleType: 'unfilterable-float' },
    };
    if (sceneDepthHalfTexture) bindings.waterSceneDepthHalf = { texture: sceneDepthHalfTexture };
    if (refraction) {
      bindings.waterRefrColor = { texture: refraction.texture };
      bindings.waterRefrDepth = { texture: refraction.depthTexture, sampleType: 'unfilterable-float' };
    }
    if (hullMaskTexture) {
      bindings.waterHullMask = { texture: hullMaskTexture, sampleType: 'unfilterable-float' };
    }
    return bindings;
  }
}
