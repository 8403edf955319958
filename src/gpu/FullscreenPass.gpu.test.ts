/*
 * Draws fullscreen triangles into targets of one to four pixels on a real WebGPU device and
 * compares the bytes read back with values worked out by hand. An error scope is opened before a
 * test and popped after it, so a validation error fails the test that caused it.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { FullscreenPass } from './FullscreenPass.ts';
import { GPU } from './GPU.ts';
import type { GpuTexture } from './GpuTexture.ts';
import { RenderTarget } from './RenderTarget.ts';
import { readTexture } from './readTexture.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

async function firstTexel(texture: GpuTexture, mip = 0) {
  return [...(await readTexture(texture, { mip })).data.subarray(0, 4)];
}

test('uv runs from the top left to the bottom right, and only level 0 is drawn', async () => {
  const { texture } = new RenderTarget(2, 2, { colors: ['rgba8unorm'], mips: true });
  const pass = new FullscreenPass({
    colorFormats: ['rgba8unorm'],
    code: 'fn fragment(in: FSIn) -> vec4f { return vec4f(in.uv, 0.0, 1.0); }',
  });
  pass.render({ colorViews: [texture] });
  const { data } = await readTexture(texture);
  // Pixel centres of a 2 by 2 target lie at 0.25 and 0.75, which 8 bits store as 64 and 191. Red
  // grows along a row, green from one row to the next.
  expect([...data]).toEqual([64, 64, 0, 255, 191, 64, 0, 255, 64, 191, 0, 255, 191, 191, 0, 255]);
  expect(await firstTexel(texture, 1)).toEqual([0, 0, 0, 0]);
});

test('the blend mode holds for the first target alone', async () => {
  const colors = ['rgba8unorm', 'rgba8unorm'] as const;
  const target = new RenderTarget(1, 1, { colors });
  const pass = new FullscreenPass({
    colorFormats: colors,
    blend: 'add',
    code: `
      struct Outputs { @location(0) a: vec4f, @location(1) b: vec4f }
      @fragment fn fs(in: FSIn) -> Outputs { return Outputs(vec4f(0.2), vec4f(0.2)); }`,
  });
  pass.render({ colorViews: target.textures, clear: [0.4, 0.4, 0.4, 0.4] });
  // 0.4 + 0.2 gives 0.6, stored as 153, in alpha too. `blend` fills only the first entry of
  // `blends`, so in the second target 0.2 replaces the clear colour and is stored as 51.
  expect(await firstTexel(target.textures[0])).toEqual([153, 153, 153, 153]);
  expect(await firstTexel(target.textures[1])).toEqual([51, 51, 51, 51]);
});

test('a background covers only the pixels where nothing was drawn', async () => {
  const target = new RenderTarget(2, 1, { colors: ['rgba8unorm'], depth: 'depth32float' });
  const fill = { colorFormats: ['rgba8unorm'], depthFormat: 'depth32float' } as const;
  const object = new FullscreenPass({
    ...fill,
    depthWrite: true,
    depth: 0.5,
    code: 'fn fragment(in: FSIn) -> vec4f { return vec4f(1.0, 0.0, 0.0, 1.0); }',
  });
  const sky = new FullscreenPass({
    ...fill,
    depthCompare: 'equal',
    code: 'fn fragment(in: FSIn) -> vec4f { return vec4f(0.0, 0.0, 1.0, 1.0); }',
  });
  const depthView = target.depthTexture?.view();
  const colorViews = [target.texture];
  object.render({ colorViews, depthView, viewport: { x: 0, y: 0, width: 1, height: 1 } });
  // The depth texture is never cleared and starts at 0. The object has written 0.5 on the left, so
  // the sky, at its default depth of 0 and compared with `equal`, passes on the right alone.
  sky.render({ colorViews, depthView });
  expect([...(await readTexture(target.texture)).data]).toEqual([255, 0, 0, 255, 0, 0, 255, 255]);
});
