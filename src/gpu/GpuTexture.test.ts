/*
 * Checks what textures, render targets and storage buffers work out from their options alone.
 * `GPU.init` is not called, so these constructors and getters must do without a device. Sizes,
 * level counts, labels and WGSL type names are compared with fixed values.
 */
import { expect, test } from 'vitest';
import { GpuTexture, type GpuTextureOptions } from './GpuTexture.ts';
import { RenderTarget } from './RenderTarget.ts';
import { StorageBuffer } from './StorageBuffer.ts';

test.each<[GpuTextureOptions, { depth: number; levels: number }]>([
  [{ width: 0 }, { depth: 1, levels: 1 }],
  [{ dimension: 'cube' }, { depth: 6, levels: 1 }],
  [
    { width: 1000, height: 600, mips: true },
    { depth: 1, levels: 10 },
  ],
  [
    { width: 64, height: 64, depth: 256, dimension: '2d-array', mips: true },
    { depth: 256, levels: 7 },
  ],
  [
    { width: 64, height: 64, depth: 256, dimension: '3d', mips: true },
    { depth: 256, levels: 9 },
  ],
  [
    { width: 64, height: 64, mips: 3 },
    { depth: 1, levels: 3 },
  ],
])('a texture of %o has %o', (options, { depth, levels }) => {
  const texture = new GpuTexture(options);
  // A full chain halves the largest side down to 1: 1000 takes 10 levels and 64 takes 7. Depth
  // counts for `3d`, where 256 gives 9, but array layers do not shrink, so `2d-array` stays at 7.
  // A number in `mips` is used as it is.
  expect([texture.depth, texture.mipLevelCount]).toEqual([depth, levels]);
  expect(texture.height).toBeGreaterThan(0);
});

test.each<[GPUTextureFormat, GPUTextureViewDimension | undefined, string]>([
  ['depth32float', '2d-array', 'texture_depth_2d_array'],
  ['r32uint', '2d-array', 'texture_2d_array<u32>'],
  ['r32sint', '3d', 'texture_3d<i32>'],
  ['r32float', undefined, 'texture_2d<f32>'],
])('%s seen as %s is a %s', (format, dimension, type) => {
  // Without an argument the texture's own dimension applies, here the default `2d`.
  expect(new GpuTexture({ format }).wgslType(dimension)).toBe(type);
});

test('a render target names its textures and keeps a size that differs by a fraction', () => {
  const scene = new RenderTarget(800, 600, {
    label: 'scene',
    colors: [{ format: 'rgba16float', name: 'color' }, 'rgba8unorm'],
    depth: 'depth32float',
  });
  // A colour without a name is labelled with its index.
  expect(scene.textures.map(texture => texture.label)).toEqual(['scene.color', 'scene.1']);
  expect(scene.depthTexture?.label).toBe('scene.depth');
  expect(scene.formats).toEqual(['rgba16float', 'rgba8unorm']);
  expect(scene.setSize(800.7, 600.2)).toBe(false);
});

test('a storage buffer knows the size of its elements, but not of structs', () => {
  // In an array, a `vec3f` of 12 bytes is aligned to 16, hence 160 for ten. A count of 0 still
  // yields 16 bytes.
  expect(new StorageBuffer({ count: 10, type: 'vec3f' }).byteLength).toBe(160);
  expect(new StorageBuffer({ count: 10, type: 'atomic<u32>' }).byteLength).toBe(40);
  expect(new StorageBuffer({ count: 0 }).byteLength).toBe(16);
  expect(() => new StorageBuffer({ label: 'spray', count: 1, type: 'Drop' })).toThrow(
    'StorageBuffer spray: pass a stride for Drop',
  );
});
