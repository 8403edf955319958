import { MathUtils, type PerspectiveCamera, Vector2, Vector3 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock, type UniformHandle } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { clamp } from '../../math/numbers.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import visibilityCode from './flareVisibility.wgsl?raw';
import code from './lensFlare.wgsl?raw';

export interface LensFlareOptions {
  /** The scene's final depth: reversed, 0 in the sky. */
  depthTexture: GpuTexture;
  clouds?: Pick<CloudRenderer, 'module'>;
  /** Toward the true sun, at night too. */
  sunDir: Readonly<UniformHandle<Vector3>>;
}

interface Ghost {
  /** Place on the line through the middle of the picture: 1 at the sun, 0 in the middle, negative beyond. */
  at: number;
  /** From its middle to an edge, in heights of the picture. */
  radius: number;
  tint: readonly [number, number, number];
  energy: number;
}

/** Images of the aperture, as the surfaces of the lens throw them at each other. */
const GHOSTS: readonly Ghost[] = [
  { at: 0.72, radius: 0.018, tint: [1, 0.85, 0.6], energy: 0.55 },
  { at: 0.44, radius: 0.045, tint: [0.55, 0.9, 1], energy: 0.35 },
  { at: 0.16, radius: 0.022, tint: [0.8, 1, 0.7], energy: 0.45 },
  { at: -0.18, radius: 0.07, tint: [0.6, 0.75, 1], energy: 0.22 },
  { at: -0.42, radius: 0.03, tint: [1, 0.7, 0.9], energy: 0.4 },
  { at: -0.75, radius: 0.11, tint: [0.7, 1, 0.85], energy: 0.14 },
  { at: -1.15, radius: 0.05, tint: [1, 0.8, 0.55], energy: 0.28 },
];
const GHOST_GAIN = 0.0028;

/** Radians. */
const SUN_ANGULAR_RADIUS = 0.004625;
/** Below this radius in pixels the sun's disk would fall between the samples. */
const SMALLEST_DISK = 1.5;
/** Share of half the picture, from its edge inward, over which the flare fades. */
const EDGE = 0.1;
const LONGEST_FRAME = 0.1;

function createParams() {
  return new UniformBlock(
    'FlareParams',
    {
      sunDir: ['vec3f', new Vector3(0, 1, 0)],
      strength: ['f32', 1],
      /** With y down. */
      sunUV: ['vec2f', new Vector2(0.5, 0.5)],
      inView: ['f32', 0],
      aboveWater: ['f32', 1],
      aspect: ['f32', 16 / 9],
      /** Radius of the sun's disk in pixels of the depth. */
      discPx: ['f32', 6],
      dt: ['f32', 1 / 60],
    },
    { label: 'flare' },
  );
}

const sunInView = new Vector3();
const forward = new Vector3();

/** The sun's light that the lens scatters. How much of the sun is seen, only the GPU knows. */
export class LensFlare {
  readonly uniforms = createParams();
  readonly strength: UniformHandle<number> = this.uniforms.fields.strength;
  /** The share of the sun that is seen, as it eases in and out. */
  readonly visibility = new StorageBuffer({
    label: 'flareVisibility',
    count: 1,
    type: 'f32',
    data: new Float32Array(1),
  });
  /** The WGSL module `flare` with `flareLight(uv)`. */
  readonly module: ShaderModule;
  /** Measures how much of the sun is seen, once the scene is drawn. */
  readonly kernel: ComputeKernel;
  private readonly _sunDir: Readonly<UniformHandle<Vector3>>;
  private _depthHeight = 1080;

  constructor({ depthTexture, clouds, sunDir }: LensFlareOptions) {
    this._sunDir = sunDir;
    this.module = new ShaderModule({
      name: 'flare',
      deps: [commonModule],
      bindings: { flareParams: { uniform: this.uniforms }, flareVis: { storage: this.visibility } },
      code: code + GHOSTS_WGSL,
    });
    this.kernel = new ComputeKernel({
      label: 'Lens Flare Visibility',
      modules: [commonModule, clouds?.module],
      bindings: {
        flareParams: { uniform: this.uniforms },
        flareDepth: { texture: depthTexture },
        flareVisRW: { storage: this.visibility, access: 'read_write' },
      },
      defines: { CLOUDS: !!clouds },
      code: visibilityCode,
      workgroupSize: [1],
    });
  }

  /** Of the scene's depth. */
  setDepthHeight(pixels: number) {
    this._depthHeight = pixels;
  }

  update(camera: PerspectiveCamera, dt: number, { aboveWater = true }: { aboveWater?: boolean } = {}) {
    const { fields } = this.uniforms;
    const sun = fields.sunDir.value.copy(this._sunDir.value);
    camera.updateMatrixWorld();
    const { x, y } = sunInView
      .setFromMatrixPosition(camera.matrixWorld)
      .addScaledVector(sun, 1000)
      .project(camera);
    const isAhead = forward.setFromMatrixColumn(camera.matrixWorld, 2).dot(sun) < -0.05;
    fields.sunUV.value.set(0.5 + 0.5 * x, 0.5 - 0.5 * y);
    fields.inView.value = isAhead ? clamp((1 - Math.max(Math.abs(x), Math.abs(y))) / EDGE, 0, 1) : 0;
    fields.aboveWater.value = aboveWater ? 1 : 0;
    fields.aspect.value = camera.aspect;
    fields.dt.value = Math.min(dt, LONGEST_FRAME);
    const pixelsPerSlope = (0.5 * this._depthHeight) / Math.tan(MathUtils.degToRad(camera.fov / 2));
    fields.discPx.value = Math.max(SMALLEST_DISK, SUN_ANGULAR_RADIUS * pixelsPerSlope);
  }
}

/** Small ghosts gather their light on less space. */
const GHOSTS_WGSL = `
fn flareGhosts(p: vec2f, sun: vec2f) -> vec3f {
  var light = vec3f(0.0);
${GHOSTS.map(({ at, radius, tint, energy }) => {
  const gain = (GHOST_GAIN * energy) / radius ** 2;
  const color = tint.map(channel => wgslFloat(channel * gain)).join(', ');
  return `  light += flareGhost(p - ${wgslFloat(at)} * sun, ${wgslFloat(radius)}) * vec3f(${color});`;
}).join('\n')}
  return light;
}
`;
