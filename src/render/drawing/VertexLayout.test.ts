/*
 * Pins down how vertex attributes map to WebGPU formats and how a mesh's attributes are grouped
 * into buffer slots. The format and upload tests call the helpers directly; the last test builds a
 * whole layout and compares its input order, strides, step modes and byte offsets.
 */
import {
  BufferAttribute,
  InstancedBufferAttribute,
  InterleavedBuffer,
  InterleavedBufferAttribute,
  PlaneGeometry,
  type TypedArray,
} from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { Material } from '../materials/Material.ts';
import { SceneInstancedMesh } from '../SceneMesh.ts';
import { GeometryBuffers } from './GeometryBuffers.ts';
import { buildVertexLayout } from './VertexLayout.ts';
import { attributeUploadArray, vertexFormatOf } from './vertexFormat.ts';

beforeAll(() => {
  vi.stubGlobal('GPUBufferUsage', { VERTEX: 32 });
});

// The last two rows fall back to floats: 16-bit values in threes and a single 8-bit value are not
// kept in their stored form.
test.each<[array: TypedArray, itemSize: number, normalized: boolean, format: string, wgsl: string]>([
  [new Float32Array(3), 3, false, 'float32x3', 'vec3f'],
  [new Uint32Array(1), 1, false, 'uint32', 'u32'],
  [new Uint8Array(4), 4, true, 'unorm8x4', 'vec4f'],
  [new Uint16Array(2), 2, false, 'uint16x2', 'vec2u'],
  [new Int8Array(4), 4, false, 'sint8x4', 'vec4i'],
  [new Int16Array(3), 3, true, 'float32x3', 'vec3f'],
  [new Uint8Array(1), 1, false, 'float32', 'f32'],
])('%o by %i (normalised: %s) binds as %s', (array, itemSize, normalized, format, wgsl) => {
  expect(vertexFormatOf(new BufferAttribute(array, itemSize, normalized))).toMatchObject({ format, wgsl });
});

// Stride 3, offset 1 and item size 2 pick places 1, 2, 4 and 5, so the 9s are skipped and 0, 255,
// 51 and 102 are divided by 255.
test('small interleaved components become floats, taken from their own places', () => {
  const buffer = new InterleavedBuffer(new Uint8Array([9, 0, 255, 9, 51, 102]), 3);
  const attribute = new InterleavedBufferAttribute(buffer, 2, 1, true);
  const floats = Array.from(attributeUploadArray(attribute), value => Number(value.toFixed(3)));
  expect(floats).toEqual([0, 1, 0.2, 0.4]);
});

test('an instanced mesh shares one slot for its matrix and interleaved attributes share theirs', () => {
  const geometry = new PlaneGeometry();
  const interleaved = new InterleavedBuffer(new Float32Array(20), 5);
  geometry.setAttribute('position', new InterleavedBufferAttribute(interleaved, 3, 0));
  geometry.setAttribute('uv', new InterleavedBufferAttribute(interleaved, 2, 3));
  // The plane has no attribute of this name, so no input may appear for it.
  const material = new Material({ attributes: { missing: 'f32' } });
  const mesh = new SceneInstancedMesh(geometry, material, 3);
  mesh.instanceColor = new InstancedBufferAttribute(new Float32Array(9), 3);
  const { inputs, slots } = buildVertexLayout(mesh, geometry, material, new GeometryBuffers());
  const matrix = [0, 1, 2, 3].map(column => `instanceMatrix${column}`);
  expect(inputs.map(input => input.name)).toEqual(['position', 'normal', 'uv', ...matrix, 'instanceColor']);
  // Position and uv share 5 floats (20 bytes), with uv after the first 3 at byte 12; the matrix
  // takes 16 floats (64 bytes) in columns of 16 bytes.
  expect(
    slots.map(slot => [slot.arrayStride, slot.stepMode, ...[...slot.attributes].map(a => a.offset)]),
  ).toEqual([
    [20, 'vertex', 0, 12],
    [12, 'vertex', 0],
    [64, 'instance', 0, 16, 32, 48],
    [12, 'instance', 0],
  ]);
});
