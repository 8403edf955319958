import { Matrix4, Vector4 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import sunShadow from './sunShadow.wgsl?raw';

const MAX_CASCADES = 4;

function perCascade<T>(create: () => T): T[] {
  return Array.from({ length: MAX_CASCADES }, create);
}

/** The shadow cascades as shaders look them up; the sun shadow maps write it. */
export const shadowParams = new UniformBlock('SunShadow', {
  /** Light projection × light view. */
  matrices: ['mat4x4f[4]', perCascade(() => new Matrix4())],
  /** Metres: far view depth, texel size, normal bias, depth range of the light's projection. */
  cascades: ['vec4f[4]', perCascade(() => new Vector4(0, 0, 0, 1))],
  count: ['u32', 0],
  /** Texels per side. */
  mapSize: ['f32', 2048],
  bias: ['f32', 2e-5],
  /** 1 blends the cascades at their seams. */
  fade: ['f32', 1],
  /** Cascades below this index have penumbras that grow with the occluder's distance. */
  pcssCascades: ['u32', 1],
  sunAngularDiameter: ['f32', 0.00925],
  enabled: ['f32', 0],
  pad: ['f32', 0],
  /** Metres: near split, far split, blend bands at the near and the far seam. */
  blend: ['vec4f[4]', perCascade(() => new Vector4(0, 0, 0, 1))],
});

let shadowMap: GpuTexture | undefined;
/** Bound while there are no shadow maps, and never read: `enabled` is 0 then. */
const noShadowMap = new GpuTexture({ label: 'noSunShadow', format: 'depth32float', dimension: '2d-array' });

export function setSunShadowTexture(texture: GpuTexture) {
  shadowMap = texture;
}

/** How much of the sun reaches a place: 1 lit, 0 shadowed. */
export const sunShadowModule = new ShaderModule({
  name: 'sunShadow',
  deps: [commonModule],
  uniforms: shadowParams,
  uniformName: 'shadowParams',
  bindings: { sunShadowMap: { texture: () => shadowMap ?? noShadowMap, viewDimension: '2d-array' } },
  code: sunShadow,
});
