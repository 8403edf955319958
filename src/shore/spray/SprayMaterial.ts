/*
 * Draws spray as transparent quads whose data come straight from the particles' storage buffers.
 * The vertex code hands an instance number and a corner to `sprayQuad` and passes the results on
 * to `sprayLook`, which gives the colour. The shadow functions are generated only at the first
 * call of `pipelineKey`, since their source depends on partners that may be set after
 * construction.
 */
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { Material } from '../../render/materials/Material.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import sprayLookCode from './sprayLook.wgsl?raw';
import sprayQuadCode from './sprayQuad.wgsl?raw';
import { makeSprayDotsTexture, makeSprayPuffTexture } from './sprayTextures.ts';

export interface SprayMaterialOptions {
  /** The WGSL module `sprayCommon`. */
  common: ShaderModule;
  particles: Readonly<Record<'positions' | 'velocities' | 'infos', StorageBuffer>>;
  sceneCopy: RenderTarget;
  clouds?: Pick<CloudRenderer, 'shadowModule'>;
}

/**
 * The instance number selects the particle, so the mesh needs no attributes of its own for each
 * one.
 */
const VERTEX = `
  let quad = sprayQuad(v.instance, v.position.xy);
  v.useWorld = true;
  v.worldPos = quad.P;
  v.worldNormal = quad.N;
  o.vUV = v.position.xy;
  o.vCol = quad.color;
  o.vFwd = quad.forward;
  o.vMisc = quad.misc;
`;

/** Lights each particle once, and draws it as the drop, strand, sheet or veil that it is. */
export class SprayMaterial extends Material {
  override lightingHooks = false;
  readonly params: Readonly<Record<'intensity' | 'maxDistance', UniformHandle<number>>>;
  /**
   * Read once, when the hooks are built; a module set after the first `pipelineKey` no longer
   * changes the shader.
   */
  waveShadow: ShaderModule | undefined;
  private readonly _clouds: SprayMaterialOptions['clouds'];
  private _hasHooks = false;

  constructor({ common, particles, sceneCopy, clouds }: SprayMaterialOptions) {
    super({
      name: 'Spray',
      lit: false,
      transparent: true,
      side: 'double',
      blending: 'premultiplied',
      modules: [
        new ShaderModule({
          name: 'sprayLook',
          deps: [common],
          code: `${sprayQuadCode}\n${sprayLookCode}`,
        }),
      ],
      uniforms: {
        intensity: ['f32', 1],
        /** Metres at which particles have faded out. */
        maxDistance: ['f32', 320],
      },
      storage: {
        sprayPosR: particles.positions,
        sprayVelR: particles.velocities,
        sprayInfoR: particles.infos,
      },
      textures: {
        sprayPuff: makeSprayPuffTexture(),
        sprayDots: makeSprayDotsTexture(),
        // A function, so that the depth texture is looked up when asked for and not fixed here.
        spraySceneDepth: () => sceneCopy.depth,
      },
      varyings: { vUV: 'vec2f', vCol: 'vec4f', vMisc: 'vec4f', vFwd: 'vec4f' },
      vertex: VERTEX,
      output: '(*r).color = sprayLook(in);',
    });
    this._clouds = clouds;
    // These are the uniforms' own handles, so writing to `params` changes what the shader reads.
    const { intensity, maxDistance } = this.uniforms as Record<string, UniformHandle<number>>;
    this.params = { intensity, maxDistance };
  }

  /** The partners that shade the spray are known by the first draw. */
  override pipelineKey(): string {
    // The flag keeps later calls from appending a second module that defines the same functions.
    // The module must join before `super.pipelineKey()`, so that the key is computed with it in
    // place.
    if (!this._hasHooks) {
      this._hasHooks = true;
      this.modules = [...this.modules, this._createHooks()];
      this.needsUpdate = true;
    }
    return super.pipelineKey();
  }

  /**
   * Both functions are defined in every case; a missing partner makes its function return 1.0,
   * which is no shade.
   */
  private _createHooks(): ShaderModule {
    const clouds = this._clouds?.shadowModule;
    const { waveShadow } = this;
    return new ShaderModule({
      name: 'sprayHooks',
      deps: [clouds, waveShadow],
      code: `
fn sprayCloudShadow(xz: vec2f) -> f32 { return ${clouds ? 'cloudsShadow(xz)' : '1.0'}; }
fn sprayWaveShadow(p: vec3f, tag: f32) -> f32 { return ${waveShadow ? 'breakersSprayShadow(p, tag)' : '1.0'}; }`,
    });
  }
}
