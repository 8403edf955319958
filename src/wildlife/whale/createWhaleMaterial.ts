/*
 * Builds the material that draws the whale. Fixed measures of the body are written as WGSL
 * constants in front of the rig's shader code, while the pose goes in as uniforms from the body's
 * own arrays. The maps decide whether the textures are bound and whether WHALE_TEX is 1 or 0.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat, wgslNumbers } from '../../gpu/wgslText.ts';
import { Material } from '../../render/materials/Material.ts';
import type { WhaleBody } from './WhaleBody.ts';
import rig from './whaleRig.wgsl?raw';
import surface from './whaleSurface.wgsl?raw';
import vertex from './whaleVertex.wgsl?raw';

export interface WhaleMaps {
  /** Colour, with the roughness in alpha. */
  readonly albedo: GpuTexture;
  /** Relief in 16 bits, over red and green. */
  readonly height: GpuTexture;
}

/** Her skin, on a body that the shader bends along the spine. Without maps she is plain and dark. */
export function createWhaleMaterial(body: WhaleBody, maps: WhaleMaps | undefined): Material {
  const { pectoral, textures } = body.manifest;
  // A manifest without textures gets a relief range of 0 to 0, so the constants exist in either
  // case.
  const [low, high] = textures?.heightRange ?? [0, 0];
  // Read once, here: a later change of `zHead` or `dz` would not reach a material that has been
  // made.
  const numbers = { HEAD: body.zHead, STEP: body.dz, RELIEF_LOW: low, RELIEF_HIGH: high };
  const constants = [
    wgslNumbers(mapValues(numbers, rounded), 'WHALE_'),
    `const WHALE_LEFT_ROOT = ${vectorText(pectoral.left.origin)};`,
    `const WHALE_RIGHT_ROOT = ${vectorText(pectoral.right.origin)};`,
  ];
  return new Material({
    name: 'Whale',
    roughness: 0.62,
    underwaterLighting: 'full',
    defines: { WHALE_TEX: Number(!!maps) },
    attributes: { rig: 'vec4f' },
    uniforms: {
      whalePos: ['vec4f[80]', body.whalePos],
      whaleRot: ['vec4f[80]', body.whaleRot],
      whaleFlip: ['vec4f[4]', body.whaleFlip],
      /** Height of the sea, and how wet her back is, 0 to 1. */
      whaleWater: ['f32', 0],
      whaleWet: ['f32', 0],
    },
    modules: [
      new ShaderModule({ name: 'whaleRig', deps: [commonModule], code: `${constants.join('\n')}\n${rig}` }),
    ],
    textures: maps && { whaleAlbedoTex: maps.albedo, whaleHeightTex: maps.height },
    vertex,
    surface,
  });
}

/**
 * Keeps the names, which become the constants' names after the prefix.
 */
function mapValues(numbers: Record<string, number>, change: (value: number) => number) {
  return Object.fromEntries(Object.entries(numbers).map(([name, value]) => [name, change(value)]));
}

/**
 * Expects three numbers, one for each component of the vector.
 */
function vectorText(point: readonly number[]): string {
  return `vec3f(${point.map(value => wgslFloat(rounded(value))).join(', ')})`;
}

/**
 * Seven decimals are kept, and the way back through Number drops trailing zeros:
 * 0.30000000000000004 becomes 0.3.
 */
function rounded(value: number): number {
  return Number(value.toFixed(7));
}
