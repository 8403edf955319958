/*
 * Turns one primitive of a parsed file into a three.js geometry for skinning. Joint indices stay
 * whole numbers, and the weights are scaled before they are stored.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import { accessorFloats } from '../files/glbAccessor.ts';
import type { GlbPrimitive } from './skinnedGlb.ts';

export function createSkinnedGeometry({ attributes, indices }: GlbPrimitive): BufferGeometry {
  const { POSITION, NORMAL, TEXCOORD_0, JOINTS_0, WEIGHTS_0 } = attributes;
  if (!POSITION || !JOINTS_0 || !WEIGHTS_0) throw new Error('SkinnedModel: a mesh without joints or weights');
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(accessorFloats(POSITION), 3));
  if (NORMAL) geometry.setAttribute('normal', new BufferAttribute(accessorFloats(NORMAL), 3));
  if (TEXCOORD_0) geometry.setAttribute('uv', new BufferAttribute(accessorFloats(TEXCOORD_0), 2));
  geometry.setAttribute('skinIndex', new BufferAttribute(Uint32Array.from(JOINTS_0.array), 4));
  const weights = wholeWeights(accessorFloats(WEIGHTS_0));
  geometry.setAttribute('skinWeight', new BufferAttribute(weights, 4));
  if (indices) {
    // WebGPU index buffers hold 16 or 32 bit numbers, so byte indices are widened.
    const isNative = indices instanceof Uint16Array || indices instanceof Uint32Array;
    geometry.setIndex(new BufferAttribute(isNative ? indices : Uint32Array.from(indices), 1));
  }
  // The sphere encloses the vertices as stored, before joints move them.
  geometry.computeBoundingSphere();
  return geometry;
}

/** Makes each vertex's four weights add up to 1, or the vertex would shrink towards the origin. */
function wholeWeights(weights: Float32Array): Float32Array {
  for (let i = 0; i < weights.length; i += 4) {
    const sum = weights[i] + weights[i + 1] + weights[i + 2] + weights[i + 3];
    // Four weights of 0.125 sum to 0.5 and become 0.25 each. Where all are 0, dividing would give
    // NaN, so the vertex follows its first joint alone.
    if (sum > 0) for (let c = 0; c < 4; c++) weights[i + c] /= sum;
    else weights[i] = 1;
  }
  return weights;
}
