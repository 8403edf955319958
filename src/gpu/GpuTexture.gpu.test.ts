/*
 * Uploads, resizes and mipmaps textures on a real device and reads the texels back. Work is
 * recorded into the shared frame encoder, and some mistakes only surface when that is submitted.
 * The clean-up therefore submits first and pops the validation scope afterwards, so that such
 * errors count against the test that recorded them.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GPU } from './GPU.ts';
import { GpuTexture } from './GpuTexture.ts';
import { generateMipmaps } from './generateMipmaps.ts';
import { RenderTarget } from './RenderTarget.ts';
import { readTexture } from './readTexture.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  GPU.submit();
  vi.restoreAllMocks();
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

const usage = ['sample', 'copySrc', 'copyDst'] as const;

function clear(texture: GpuTexture, red: number) {
  // A render attachment must be a view of a single mip level. The pass draws nothing; its load
  // operation alone writes the colour.
  const view = texture.view({ mipLevelCount: 1 });
  const target: GPURenderPassColorAttachment = {
    view,
    clearValue: [red, 0, 0, 1],
    loadOp: 'clear',
    storeOp: 'store',
  };
  GPU.beginRenderPass({ colorAttachments: [target] }).end();
}

test('a gradient comes back as it was uploaded, and its next level is half as large', async () => {
  const data = new Uint8Array(100 * 50 * 4);
  for (let y = 0; y < 50; y++) {
    for (let x = 0; x < 100; x++) data.set([x, y, 7, 255], (y * 100 + x) * 4);
  }
  const texture = new GpuTexture({ width: 100, height: 50, mips: true, usage, data });
  const level0 = await readTexture(texture);
  // A row holds 400 bytes, while WebGPU copies rows to a buffer at multiples of 256. Equality with
  // the tightly packed source shows that no padding is left in the result.
  expect(level0.data).toEqual(data);
  generateMipmaps(texture);
  const level1 = await readTexture(texture, { mip: 1 });
  expect([level1.width, level1.height]).toEqual([50, 25]);
  // Texel (10, 5) is the mean of columns 20 and 21 and rows 10 and 11, rounded either way.
  const [red, green, blue] = level1.data.subarray((5 * 50 + 10) * 4);
  expect([20, 21]).toContain(red);
  expect([10, 11]).toContain(green);
  expect(blue).toBe(7);
});

test('one level of one layer can be written before the texture was used', async () => {
  const texture = new GpuTexture({ width: 4, height: 4, dimension: '2d-array', depth: 2, mips: 2, usage });
  const data = Uint8Array.from({ length: 16 }, (_, i) => i);
  // Level 1 of a 4 by 4 texture is 2 by 2, so one layer takes 16 bytes. Layer 0 is not written and
  // must keep the zeros that WebGPU textures start with.
  texture.upload(data, { mip: 1, layer: 1, layers: 1 });
  expect((await readTexture(texture, { mip: 1, layer: 1 })).data).toEqual(data);
  expect((await readTexture(texture, { mip: 1, layer: 0 })).data).toEqual(new Uint8Array(16));
});

test('each layer of a cube gets its own levels, and a resized texture new ones', async () => {
  const begin = vi.spyOn(GPU, 'beginRenderPass');
  // A face has 8 * 8 * 4 = 256 bytes, so the value is 40 times the face index: 0, 40, up to 200.
  // Layer 4 must stay at 160 down to its last level.
  const data = Uint8Array.from({ length: 8 * 8 * 4 * 6 }, (_, i) => Math.floor(i / 256) * 40);
  const cube = new GpuTexture({ width: 8, height: 8, dimension: 'cube', mips: true, usage, data });
  generateMipmaps(cube);
  // Size 8 has the levels 8, 4, 2 and 1. Three of them are generated, one pass each, for six
  // faces: 18.
  expect(begin).toHaveBeenCalledTimes(18);
  expect((await readTexture(cube, { mip: 3, layer: 4 })).data).toEqual(new Uint8Array(4).fill(160));
  cube.resize(4, 4);
  cube.upload(new Uint8Array(4 * 4 * 4 * 6).fill(9));
  generateMipmaps(cube);
  expect((await readTexture(cube, { mip: 2, layer: 5 })).data).toEqual(new Uint8Array(4).fill(9));
});

test('a target resized within a frame leaves the passes recorded before it valid', async () => {
  const { texture } = new RenderTarget(4, 4, { colors: ['rgba8unorm'] });
  clear(texture, 0.2);
  const { version } = texture;
  const oldView = texture.view();
  expect(texture.resize(4.9, 4)).toBe(false);
  expect(texture.view()).toBe(oldView);
  // The first clear is recorded but may not be submitted yet, so the old texture must outlive the
  // resize; otherwise the submit would fail validation.
  expect(texture.resize(2, 2)).toBe(true);
  expect(texture.version).toBe(version + 1);
  expect(texture.view()).not.toBe(oldView);
  clear(texture, 1);
  expect([...(await readTexture(texture)).data.subarray(0, 4)]).toEqual([255, 0, 0, 255]);
});
