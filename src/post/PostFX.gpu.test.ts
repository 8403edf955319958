/*
 * Runs synthetic pictures through the whole post chain on a real device and checks what comes out.
 * A WGSL expression is painted into the scene target in place of the scene passes, PostFX runs
 * over it, and texels or the exposure are read back from the GPU. The helper that builds a picture
 * also hands out the function that draws its frames in the order PostFX needs. Night, frame time
 * and exposure are shared uniforms, so they are reset before each test and changed before drawing.
 */
import { Scene, Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import { frameBlock, sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { MeshRenderer } from '../render/drawing/MeshRenderer.ts';
import { SceneRenderer } from '../render/drawing/SceneRenderer.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import { computeFloats } from '../testing/computeFloats.ts';
import { readTexels } from '../testing/readTexels.ts';
import type { UnderwaterPartner } from './BeautyPass.ts';
import { PostFX, type PostFXOptions } from './PostFX.ts';

beforeAll(() => GPU.init());
beforeEach(() => {
  // Validation errors don't throw where they arise; the scope gathers them, and popping it after
  // the test turns one into a failure.
  GPU.requireDevice().pushErrorScope('validation');
  // These outlive a test, so a night or a long frame set by one would otherwise leak into the
  // next.
  sharedUniforms.exposure.value = 0.55;
  sharedUniforms.dt.value = 1 / 60;
  sharedUniforms.night.value = 0;
});
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** A picture of `light`, WGSL of the pixel's position `p` and `uv`, on its way through the whole chain. */
function makePicture(light: string, options: Partial<PostFXOptions> = {}) {
  // PostFX reads this object's size in beginFrame, so a test can resize the output by writing to
  // it.
  const canvas = { width: 32, height: 16 };
  const camera = new ReversedDepthCamera(60, 2, 0.1, 1000);
  const sceneRenderer = new SceneRenderer(new MeshRenderer(), new Scene(), camera);
  const post = new PostFX(canvas, { sceneRenderer, camera, ...options });
  const output = new GpuTexture({ ...canvas, usage: ['render', 'copySrc'] });
  post.outputTexture = output;
  post.aaMode = 'none';
  const paint = new FullscreenPass({
    code: `fn fragment(in: FSIn) -> vec4f { let p = in.pos.xy; let uv = in.uv; return vec4f(${light}); }`,
  });
  const draw = (frames = 1) => {
    for (let i = 0; i < frames; i++) {
      GPU.beginFrame();
      frameBlock.fields.frameIndex.value = GPU.frame;
      // Sizes the scene target, so it must come before the paint; endFrame must follow render, as
      // it keeps this frame's view for the next one.
      post.beginFrame();
      paint.render({ colorViews: [sceneRenderer.sceneRT.texture] });
      post.render();
      post.endFrame();
      GPU.submit();
    }
  };
  const exposure = async () => {
    const bindings = { source: { storage: post.exposure } };
    return (await computeFloats('result[0] = source[0];', 1, { bindings }))[0];
  };
  return { post, canvas, output, sceneRenderer, draw, exposure };
}

/** The mean of the middle texels, in which dither and grain cancel. */
async function middleColor(texture: GpuTexture) {
  const texel = await readTexels(texture);
  const sum = [0, 0, 0];
  for (let i = 0; i < 64; i++) {
    // An 8 by 8 block around the centre: in a 32 by 16 texture, i = 13 reads x = 12 + 5 and y = 4
    // + 1.
    const color = texel(texture.width / 2 - 4 + (i % 8), texture.height / 2 - 4 + Math.floor(i / 8));
    for (let channel = 0; channel < 3; channel++) sum[channel] += color[channel] / 64;
  }
  return sum;
}

const UNGRADED = { grain: 0, vignette: 0, warmth: 0, saturation: 1, contrast: 1 };

// Glow alone lifts the ungraded grey by 16 levels, from 107.8 to 123.8. The meter runs after the
// final draw, so it can't change what a single frame shows.
test.each([
  ['without a grade', UNGRADED, [123.8, 123.8, 123.8]],
  ['without grade and glow', { ...UNGRADED, bloom: 0 }, [107.8, 107.8, 107.8]],
  ['as the game starts', {}, [126.9, 125.5, 124]],
])('a plain grey sky %s', async (_, values, expected) => {
  const { post, output, draw } = makePicture('0.25');
  for (const [name, value] of Object.entries(values)) post.uniforms.set(name as keyof typeof values, value);
  draw();
  const color = await middleColor(output);
  for (let i = 0; i < 3; i++) expect(Math.abs(color[i] - expected[i])).toBeLessThan(0.7);
});

/** The picture without grade, glow and adaptation. */
function makePlainPicture(light: string) {
  const picture = makePicture(light);
  const { post, output, draw } = picture;
  post.aeUniforms.set('enabled', 0);
  for (const [name, value] of Object.entries({ ...UNGRADED, bloom: 0 })) {
    post.uniforms.set(name as keyof typeof UNGRADED, value);
  }
  const shownAt = async (night: number) => {
    sharedUniforms.night.value = night;
    draw();
    return middleColor(output);
  };
  return { post, shownAt };
}

test('deep shade is opened by day', async () => {
  const { post, shownAt } = makePlainPicture('0.03');
  const [opened] = await shownAt(0);
  post.uniforms.set('shadows', 0);
  expect(opened / (await shownAt(0))[0]).toBeGreaterThan(1.3);
});

test('at night one sees dark places in blue, and lamps in their own light', async () => {
  const wood = makePlainPicture('0.006, 0.005, 0.004, 1.0');
  const [red, , blue] = await wood.shownAt(1);
  expect(red).toBeGreaterThan(5);
  expect(red).toBeLessThan(30);
  // In the scene red outweighs blue, 0.006 to 0.004; on the screen the order must be reversed.
  expect(blue).toBeGreaterThan(1.5 * red);

  const lamp = makePlainPicture('2.0, 1.3, 0.7, 1.0');
  const byDay = await lamp.shownAt(0);
  for (const [i, channel] of (await lamp.shownAt(1)).entries()) {
    expect(Math.abs(channel - byDay[i])).toBeLessThan(12);
  }
});

// Sixty frames of 1/60 s make the second. Light of 0.25 leaves the exposure at 1; the darker light
// raises it and the brighter one lowers it.
test.each([
  [0.05, 0, 2.794],
  [2, 0, 0.711],
  [0.25, 0, 1],
])('a second in light of %d at night %d brings the exposure to %d', async (light, night, expected) => {
  sharedUniforms.night.value = night;
  const { draw, exposure } = makePicture(`${light}`);
  draw(60);
  expect(await exposure()).toBeCloseTo(expected, 2);
});

test('the darkest night is brightened by one stop, and the meter can be held', async () => {
  sharedUniforms.night.value = 1;
  // A single frame of ten seconds gives the adaptation time to reach its limit, a doubling.
  sharedUniforms.dt.value = 10;
  const { post, draw, exposure } = makePicture('0.0');
  draw();
  expect(await exposure()).toBeCloseTo(2, 4);
  post.aeUniforms.set('enabled', 0);
  draw();
  expect(await exposure()).toBe(1);
});

test('a lone sparkle glows within bounds', async () => {
  const { post, draw } = makePicture('select(0.0, 60000.0, all(p == vec2f(8.5)))');
  draw();
  // The first level has half the output's size, so pixel (8, 8) falls into texel (4, 4).
  const level = await readTexels(post.bloom.down[0].texture);
  expect(level(4, 4)[0]).toBeGreaterThan(1);
  // What the sum of all weights allows, in half precision.
  expect(Math.max(level(3, 4)[0], level(4, 3)[0], level(4, 4)[0])).toBeLessThanOrEqual(50);
});

test('a pixel that is no number harms neither its neighbours nor the frames to come', async () => {
  // WGSL rejects a NaN that it can compute while compiling. Adding a zero taken from a uniform
  // puts the value off until the shader runs.
  const nan = 'bitcast<f32>(0x7fc00000u + u32(frame.dt * 0.0))';
  const { post, sceneRenderer, draw, exposure } = makePicture(`select(0.25, ${nan}, all(p == vec2f(8.5)))`);
  // The second frame starts from the exposure that the first has measured, so a NaN that got into
  // the meter would carry over.
  draw(2);
  // Without this the test could pass even if no NaN had reached the scene.
  expect((await readTexels(sceneRenderer.sceneRT.texture))(8, 8)[0]).toBeNaN();
  const beauty = await readTexels(post.beauty.target.texture);
  const row = [7, 8, 9].map(x => [7, 8, 9].map(y => beauty(x, y)[0]));
  expect(row).toEqual([
    [0.25, 0.25, 0.25],
    [0.25, 0, 0.25],
    [0.25, 0.25, 0.25],
  ]);
  expect(Math.abs((await exposure()) - 1)).toBeLessThan(0.01);
});

test.each(['none', 'taa', 'smaataa'])('in mode %s a smaller world fills the screen', async mode => {
  const { post, canvas, sceneRenderer, output, draw } = makePicture('select(0.0, 4.0, uv.x > 0.5)');
  post.params.bloom.value = 0;
  draw();
  post.aaMode = mode;
  post.setScale(0.5);
  draw();
  const internal = () => [sceneRenderer.width, sceneRenderer.height];
  expect(internal()).toEqual([16, 8]);
  // Bloom follows the output and not the scale: 32 by 16 is halved level by level, and no side
  // falls below 1.
  expect(post.bloom.down.map(({ width, height }) => [width, height])).toEqual([
    [16, 8],
    [8, 4],
    [4, 2],
    [2, 1],
    [1, 1],
  ]);
  const texel = await readTexels(output);
  expect(texel(8, 8)[0]).toBeLessThan(80);
  expect(texel(24, 8)[0]).toBeGreaterThan(200);
  canvas.width = 18;
  post.beginFrame();
  expect(internal()).toEqual([9, 8]);
});

test('edges are smoothed unless anti-aliasing is off, and only there', async () => {
  const { post, draw } = makePicture('select(0.0, 0.5, p.y * 4.0 > p.x + 16.0)');
  /** How many different values the picture holds. */
  const levels = async (mode: string) => {
    post.aaMode = mode;
    draw();
    const texel = await readTexels(post.taau.texture);
    // Away from the edge nothing may change: at (16, 2) 2.5 * 4 is below 16.5 + 16, at (16, 13)
    // 13.5 * 4 is above it.
    expect([texel(16, 2)[0], texel(16, 13)[0]]).toEqual([0, 0.5]);
    return new Set(Array.from({ length: 512 }, (_, i) => texel(i % 32, i >> 5)[0])).size;
  };
  expect(await levels('none')).toBe(2);
  expect(await levels('fxaa')).toBeGreaterThan(4);
  expect(await levels('nonsense')).toBe(2);
});

test('a jittered frame samples the scene beside the pixel centres', () => {
  const { post, canvas } = makePicture('0.0');
  post.aaMode = 'taa';
  post.beginFrame();
  post.endFrame();
  post.beginFrame();
  const { viewProj, viewProjNoJitter } = frameBlock.fields;
  const toPixels = ({ x, y }: Vector3) => [(x + 1) * 0.5 * canvas.width, (1 - y) * 0.5 * canvas.height];
  const point = new Vector3(0.3, 0.2, -5);
  const [x, y] = toPixels(point.clone().applyMatrix4(viewProj.value));
  const [plainX, plainY] = toPixels(point.clone().applyMatrix4(viewProjNoJitter.value));
  // Plain minus jittered tells where the sample lies from the pixel's centre: a quarter pixel to
  // the left and a sixth below.
  expect(plainX - x).toBeCloseTo(-1 / 4);
  expect(plainY - y).toBeCloseTo(1 / 6);
});

test('a jump of the camera leaves nothing of the last view', async () => {
  const { post, draw } = makePicture('select(0.3, 0.31, frame.cameraPos.x > 50.0)');
  post.aaMode = 'taa';
  draw(8);
  // Farther than the 10 m that LastView accepts as one step, so beginFrame restarts the temporal
  // history.
  post.camera.position.x = 100;
  draw();
  // Three digits mean within 0.0005: even a tenth of the old light would show, as 0.309.
  expect((await readTexels(post.taau.texture))(16, 8)[0]).toBeCloseTo(0.31, 3);
});

test('water before the lens takes part once there is a view through it', async () => {
  const module = new ShaderModule({
    name: 'underwater',
    code: 'fn underwaterMedium(uv: vec2f) -> f32 { return select(0.0, 1.0, uv.y > 0.5); }',
  });
  // BeautyPass fills in mediumTexture when PostFX is constructed, so the binding looks it up
  // through a function instead of taking the null that stands here.
  const underwater: UnderwaterPartner = {
    module,
    mediumTexture: null,
    compositeModule: new ShaderModule({
      name: 'underwater-composite',
      bindings: { mediumTex: { texture: () => underwater.mediumTexture ?? new GpuTexture() } },
      code: `fn underwaterComposite(uv: vec2f, pixel: vec2f) -> vec4f {
        return vec4f(postSceneSample(uv) * textureLoad(mediumTex, vec2i(pixel), 0).r, 1.0);
      }`,
    }),
    shaftPass: new FullscreenPass({ code: 'fn fragment(in: FSIn) -> vec4f { return vec4f(0.0); }' }),
    setSize: vi.fn(),
    renderShafts: vi.fn(),
  };
  const { post, draw } = makePicture('0.5', { underwater });
  draw();
  const texel = await readTexels(post.beauty.target.texture);
  // The composite multiplies the scene by the medium: in row 3 uv.y is 3.5 / 16 = 0.22, air, so 0;
  // in row 12 it is 0.78, water, so the full 0.5.
  expect([texel(16, 3)[0], texel(16, 12)[0]]).toEqual([0, 0.5]);
  expect(underwater.setSize).toHaveBeenCalledWith(32, 16);
  expect(underwater.renderShafts).toHaveBeenCalledWith(true);
});
