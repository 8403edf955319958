import { Vector3 } from 'three';
import { ComputeKernel, type ComputeKernelOptions } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GpuTexture, type GpuTextureOptions } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { lightingHooks } from '../../render/lighting/lightingHooks.ts';
import type { Sky } from '../Sky.ts';
import { ComputeMips } from './ComputeMips.ts';
import cubeCode from './envCube.wgsl?raw';
import faceCode from './envFace.wgsl?raw';
import filterCode from './envFilter.wgsl?raw';
import harmonicsCode from './envHarmonics.wgsl?raw';
import projectionCode from './envProjection.wgsl?raw';
import diffuseHookCode from './hookEnvDiffuse.wgsl?raw';
import specularHookCode from './hookEnvSpecular.wgsl?raw';

/** Levels of the mirrored sky, from a clear mirror to the roughest surface. */
export const ENV_SPECULAR_MIPS = 6;
/** Face size of the level that the diffuse light is measured on. */
export const ENV_SH_SOURCE_SIZE = 32;

/** Share of the sunlight that the ground below the mirrored sky throws back, wherever one stands. */
export const ENV_GROUND_ALBEDO = 0.08;

/** A sun that has moved farther (radians) has changed the light. */
const SUN_STEP = 0.004;

/** The same soft blue from every side, until the first sky has been measured. */
export const defaultEnvSH = new Float32Array(36);
defaultEnvSH.set([0.3, 0.4, 0.6].map(light => light / 0.282095));

const cubeModule = new ShaderModule({ name: 'envCube', code: cubeCode });
const harmonicsModule = new ShaderModule({ name: 'envHarmonics', code: harmonicsCode });

/**
 * The light of the sky on everything: a mirrored sky for each roughness, and the diffuse light for each normal.
 * Surfaces read one finished pair while the next is made, a step each frame.
 */
export class SkyEnvironment {
  readonly source: GpuTexture;
  readonly targets: readonly [GpuTexture, GpuTexture];
  readonly sh = [
    new StorageBuffer({ label: 'envSH_A', count: 9, data: defaultEnvSH }),
    new StorageBuffer({ label: 'envSH_B', count: 9 }),
  ] as const;
  /** Which of the two pairs surfaces read. */
  front: 0 | 1 = 0;
  readonly envUniforms = new UniformBlock(
    'EnvParams',
    { levels: ['f32', ENV_SPECULAR_MIPS - 1] },
    { label: 'env' },
  );

  /** Toward the sun when the last rebuild began. */
  readonly lastSun = new Vector3(0, -2, 0);
  /** Seconds between rebuilds under a still sun, whose clouds drift. */
  interval = 3;
  timer = 0;
  /** The next step of the running rebuild; −1 between rebuilds. */
  step = -1;
  primed = false;
  readonly steps: readonly (() => void)[];
  private readonly _kernels: ComputeKernel[] = [];

  /** The face size is a power of two from 32 to 512. */
  constructor(
    readonly sky: Sky,
    readonly size = 128,
  ) {
    this.source = this._createCube({
      label: 'envSource',
      mips: true,
      usage: ['sample', 'storage', 'render'],
    });
    this.targets = [
      this._createCube({ label: 'envSpecularA', mips: ENV_SPECULAR_MIPS }),
      this._createCube({ label: 'envSpecularB', mips: ENV_SPECULAR_MIPS }),
    ];
    this.steps = this._createSteps();
    this._registerHooks();
  }

  /** The mirrored sky that surfaces read. */
  get texture(): GpuTexture {
    return this.targets[this.front];
  }

  update(dt: number, force = false) {
    // A slow card may still compile them: a sky that they have not drawn would leave the world without light.
    if (!this._kernels.every(kernel => kernel.pipeline)) return;
    this.timer -= dt;
    const sun = this.sky.atmosphere.sunDir.value;
    if (force || !this.primed) {
      this.primed = true;
      this._begin(sun);
      for (const step of this.steps) step();
      this.step = -1;
      return;
    }
    if (this.step < 0) {
      if (this.timer > 0 && sun.angleTo(this.lastSun) <= SUN_STEP) return;
      this._begin(sun);
    }
    this.steps[this.step]();
    this.step = this.step + 1 < this.steps.length ? this.step + 1 : -1;
  }

  private _begin(sun: Vector3) {
    this.timer = this.interval;
    this.lastSun.copy(sun);
    this.step = 0;
  }

  private _createKernel(options: ComputeKernelOptions): ComputeKernel {
    const kernel = new ComputeKernel(options);
    this._kernels.push(kernel);
    return kernel;
  }

  private _back(): 0 | 1 {
    return this.front === 0 ? 1 : 0;
  }

  private _createCube(options: GpuTextureOptions): GpuTexture {
    const { size } = this;
    return new GpuTexture({
      width: size,
      height: size,
      dimension: 'cube',
      format: 'rgba16float',
      usage: ['sample', 'storage'],
      ...options,
    });
  }

  private _createSteps(): (() => void)[] {
    const mips = new ComputeMips(this.source);
    const joinEdges = this._createEdgeJoin();
    const projection = this._createProjection();
    return [
      ...Array.from({ length: 6 }, (_, face) => this._faceStep(face)),
      () => {
        mips.dispatch();
        joinEdges();
      },
      ...Array.from({ length: ENV_SPECULAR_MIPS }, (_, level) => this._filterStep(level)),
      () => projection.dispatch(1),
      () => {
        this.front = this._back();
      },
    ];
  }

  // The steps' own uniforms are all that tells their kernels apart: they share the costly compilation.

  private _faceStep(face: number): () => void {
    const kernel = this._createKernel({
      label: `Env Face ${face}`,
      modules: [commonModule, cubeModule, this.sky.module],
      bindings: {
        envFace: { uniform: new UniformBlock('EnvFace', { index: ['u32', face] }) },
        outCube: { storageTexture: this.source, viewDimension: '2d-array' },
      },
      code: `const GROUND_ALBEDO = ${ENV_GROUND_ALBEDO};\n${faceCode}`,
      workgroupSize: [8, 8],
    });
    const groups = kernel.groups(this.size, this.size);
    return () => kernel.dispatch(groups);
  }

  /**
   * The software renderer joins the edges of a cube map only when something is drawn with it: without this one
   * pixel the filter would find black between the faces.
   */
  private _createEdgeJoin(): () => void {
    const pass = new FullscreenPass({
      label: 'Env Edges',
      bindings: { srcCube: { texture: this.source } },
      code: `fn fragment(in: FSIn) -> vec4f {
  return textureSampleLevel(srcCube, smpLinearClamp, vec3f(1.0), 0.0);
}`,
    });
    const { textures } = new RenderTarget(1, 1, { label: 'envEdges' });
    return () => pass.render({ colorViews: textures });
  }

  private _filterStep(level: number): () => void {
    const roughness = level / (ENV_SPECULAR_MIPS - 1);
    const kernel = this._createKernel({
      label: `Env GGX ${level}`,
      modules: [commonModule, cubeModule],
      bindings: {
        envFilter: { uniform: new UniformBlock('EnvFilter', { roughness: ['f32', roughness] }) },
        srcCube: { texture: this.source },
        outCube: {
          storageTexture: () => this.targets[this._back()],
          viewDimension: '2d-array',
          mip: level,
        },
      },
      code: filterCode,
      workgroupSize: [8, 8],
    });
    const side = this.size >> level;
    const groups = kernel.groups(side, side, 6);
    return () => kernel.dispatch(groups);
  }

  private _createProjection(): ComputeKernel {
    const level = Math.log2(this.size / ENV_SH_SOURCE_SIZE);
    return this._createKernel({
      label: 'Env SH',
      modules: [commonModule, cubeModule, harmonicsModule],
      bindings: {
        srcCube: { texture: this.source, viewDimension: '2d-array' },
        shOut: { storage: () => this.sh[this._back()], access: 'read_write' },
      },
      code: `const SIDE = ${ENV_SH_SOURCE_SIZE}u;\nconst SOURCE_LEVEL = ${level};\n${projectionCode}`,
      workgroupSize: [128],
    });
  }

  private _registerHooks() {
    lightingHooks.set(
      'envSpecular',
      new ShaderModule({
        name: 'hook-envSpecular',
        deps: [commonModule],
        uniforms: this.envUniforms,
        bindings: { envSpecularCube: { texture: () => this.texture } },
        code: specularHookCode,
      }),
    );
    lightingHooks.set(
      'envDiffuse',
      new ShaderModule({
        name: 'hook-envDiffuse',
        deps: [commonModule, harmonicsModule],
        bindings: { envSH: { storage: () => this.sh[this.front] } },
        code: diffuseHookCode,
      }),
    );
  }
}
