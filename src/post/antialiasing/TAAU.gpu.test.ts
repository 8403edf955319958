/*
 * Films small synthetic scenes through TAAU on a real GPU and checks rows of the resolved picture
 * for blur, flicker and trails. Each test gives film a WGSL formula for the light and perhaps a
 * speed, and gets back a function that advances the same film by some frames and reads the last
 * one. History, jitter and time carry over between those calls, so a test can first let the
 * picture settle and then look at single frames.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { frameBlock, sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { TAAU } from './TAAU.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

const WIDTH = 64;
const HEIGHT = 16;

/**
 * Films `light`, WGSL of the point `p` in output pixels and of `time` in frames, at half the output's size. So is
 * its `speed` to the right, in output pixels a frame.
 */
function film(light: string, { speed = '0.0' } = {}) {
  sharedUniforms.exposure.value = 1;
  const scene = new RenderTarget(WIDTH / 2, HEIGHT / 2, { colors: ['rgba16float', 'rgba16float'] });
  // No pass here draws depth, so no edge is given away by it. The copySrc usage is needed because
  // TAAU copies the depth for its next frame.
  const depth = new GpuTexture({
    width: WIDTH / 2,
    height: HEIGHT / 2,
    format: 'depth32float',
    usage: ['sample', 'copySrc', 'render'],
  });
  const taau = new TAAU({
    beauty: scene.textures[0],
    velocity: scene.textures[1],
    depth,
    exposure: new StorageBuffer({ count: 1, type: 'f32', data: new Float32Array([1]) }),
  });
  taau.setSize(WIDTH, HEIGHT);
  const camera = new ReversedDepthCamera(60, WIDTH / HEIGHT, 0.1, 1000);
  // Light is computed at the jittered sample point: drawn pixel 4 has its centre at 4.5, and with
  // an offset of 0.25 it samples output position 9.5. Speed is divided by the output width, so
  // velocity is a share of the picture.
  const paint = new FullscreenPass({
    bindings: { taau: { uniform: taau.uniforms } },
    colorFormats: scene.formats,
    code: `
struct Scene { @location(0) color: vec4f, @location(1) velocity: vec4f }
@fragment fn fs(in: FSIn) -> Scene {
  let p = (in.pos.xy + taau.jitterOffset) * 2.0;
  let time = f32(frame.frameIndex);
  return Scene(vec4f(vec3f(${light}), 1.0), vec4f((${speed}) / ${WIDTH}.0, 0.0, 0.0, 1.0));
}`,
  });
  // Counts on across calls: after shoot(10) has filmed frames 0 to 9, shoot(1) films frame 10.
  let time = 0;
  /** Films some frames, and returns the last as the brightness of the texels of a row. */
  return async (frames: number) => {
    for (let i = 0; i < frames; i++) {
      GPU.beginFrame();
      frameBlock.fields.frameIndex.value = time++;
      // Comes before the paint, which reads the offset that this call writes into the shared
      // uniforms.
      const jitter = taau.aim(scene.width);
      const { width, height } = scene;
      // To sample further right the picture must shift left, hence the minus; y needs none because
      // the offset counts downwards.
      writeCameraUniforms(camera, width, height, { jitterX: -jitter.x, jitterY: jitter.y });
      paint.render({ colorViews: scene.textures });
      taau.render();
      // Comes after the resolve, since it stores this frame's matrix as the previous one and moves
      // the jitter on.
      taau.endFrame();
      GPU.submit();
    }
    const texel = await readTexels(taau.texture);
    // Row 8 lies in the middle of 16, and the light is grey, so red alone tells the brightness.
    return Array.from({ length: WIDTH }, (_, x) => texel(x, 8)[0]);
  };
}

test('a sudden change of light shows at once', async () => {
  const shoot = film('select(0.1, 0.5, time >= 10.0)');
  // Frame 9 is the last dark one; the single frame after it must reach the new light with no blend
  // of the old left over.
  expect((await shoot(10))[20]).toBeCloseTo(0.1, 3);
  expect((await shoot(1))[20]).toBeCloseTo(0.5, 3);
});

test('a thin fence stands sharp and still', async () => {
  // A rail is one output pixel wide in every eight, so half a drawn pixel: a single frame can miss
  // it, and only several together show it whole.
  const shoot = film('select(0.05, 0.5, fract(p.x / 8.0) < 0.125)');
  await shoot(32);
  const frames = [await shoot(1), await shoot(1), await shoot(1), await shoot(1)];
  for (let x = 8; x < 56; x++) {
    const values = frames.map(frame => frame[x]);
    expect(Math.max(...values) - Math.min(...values)).toBeLessThan(0.02);
  }
  // One frame alone, enlarged, has at most 0.375 of a rail's light in one pixel.
  const rail = frames[0].slice(13, 20).map(value => value - 0.05);
  // The slice is centred on the rail at pixel 16 and has the background taken off, so this is the
  // share of the rail's light that its brightest pixel holds.
  expect(Math.max(...rail) / rail.reduce((a, b) => a + b)).toBeGreaterThan(0.45);
});

test('a slope stays a slope at half the resolution', async () => {
  const row = await film('0.1 + 0.005 * p.x')(32);
  // Texel x has its centre at x + 0.5, so texel 8 should hold 0.1425. The tolerance is under a
  // third of the step between neighbours, which rules out visible stairs.
  for (let x = 8; x < 56; x++) expect(Math.abs(row[x] - 0.1 - 0.005 * (x + 0.5))).toBeLessThan(0.0015);
});

test('a moving box leaves no trail', async () => {
  const shoot = film('select(0.05, 0.5, abs(p.x - 16.0 - 2.0 * time) < 6.0)', { speed: '2.0' });
  // The twelfth frame has time 11, which puts the centre at 16 + 22 = 38. The ranges below leave
  // out two pixels on either side of each edge, where a blend is allowed.
  const row = await shoot(12);
  // It reaches from 32 to 44 by now.
  for (const x of [...row.slice(4, 30), ...row.slice(46, 60)]) expect(x).toBeCloseTo(0.05, 2);
  for (const x of row.slice(34, 42)) expect(x).toBeCloseTo(0.5, 2);
});

test('an edge that the camera passes slowly neither flickers nor shows dots', async () => {
  // The edge is level and crosses row 8, the one that is read, so moving sideways does not change
  // the true picture: whatever varies comes from jitter and resolve.
  const shoot = film('select(0.05, 0.5, p.y > 8.6)', { speed: '0.7' });
  await shoot(16);
  const values: number[] = [];
  // Eight frames make one full round of the default jitter pattern, and pooling their texels
  // catches differences in time and along the row alike.
  for (let i = 0; i < 8; i++) values.push(...(await shoot(1)).slice(12, 52));
  expect(Math.max(...values) - Math.min(...values)).toBeLessThan(0.07);
});

test('a bird that has flown past leaves no trail among the leaves', async () => {
  const leaves = 'select(0.05, 0.5, fract(p.x / 6.0) < 0.5)';
  // At frame 23 the centre is at -6, so the bird is still out of the picture and the first 24
  // frames show leaves alone.
  const isBird = 'abs(p.x - 6.0 * (time - 24.0)) < 4.0';
  const shoot = film(`select(${leaves}, 0.05, ${isBird})`, { speed: `select(0.0, 6.0, ${isBird})` });
  const before = await shoot(24);
  // By now it is at 48.
  const after = await shoot(9);
  // The bird has crossed these texels and now covers 44 to 52, so they should be back to what they
  // were.
  for (let x = 4; x < 28; x++) expect(Math.abs(after[x] - before[x])).toBeLessThan(0.1);
});

test('a drop that falls past the sky leaves no trail', async () => {
  // Spray is transparent, and has no velocity of its own.
  const shoot = film('select(0.3, 0.9, abs(p.x - 5.0 * (time - 16.0)) < 2.0)');
  await shoot(16);
  // By now it is at 55.
  const row = await shoot(12);
  // The drop was 0.6 brighter than the sky, so at most a fortieth of it may remain.
  for (const x of row.slice(4, 30)) expect(Math.abs(x - 0.3)).toBeLessThan(0.015);
});
