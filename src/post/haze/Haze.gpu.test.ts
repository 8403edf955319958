/*
 * Paints a wall at a known distance, lays the haze over it and reads back from the GPU what became
 * of its colour. `lookAtWall()` sets up camera, depth and haze; its `draw()` runs whole frames,
 * and its `look()` then runs the composite shader on what they left behind. The shared uniforms
 * are set anew before each test, because the last one changes them, and an error scope around each
 * test turns WebGPU validation errors into failures.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { Atmosphere } from '../../sky/air/Atmosphere.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { paintWall } from '../../testing/paintWall.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { Haze, type HazeOptions } from './Haze.ts';

beforeAll(() => GPU.init());
beforeEach(() => {
  GPU.requireDevice().pushErrorScope('validation');
  sharedUniforms.cameraUnderwater.value = 0;
  sharedUniforms.sunDir.value.set(0, 1, 0);
});
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

// Far from the eye, so that the depth of far walls is exact.
const [NEAR, FAR] = [10, 60_000];
const SIZE = 16;

/** A wall across the view, so many metres before the eyes of someone on the beach. */
function lookAtWall(distance: number, options: Partial<HazeOptions> = {}) {
  const camera = new ReversedDepthCamera(1, 1, NEAR, FAR);
  camera.position.y = 1.7;
  writeCameraUniforms(camera, SIZE, SIZE);
  // Reversed depth, 1 at NEAR and 0 at FAR. A wall at 1000 m gets 10 * 59,000 / (1000 * 59,990),
  // about 0.0098.
  const depth = (NEAR * (FAR - distance)) / (distance * (FAR - NEAR));
  const { depthTexture } = paintWall(SIZE, SIZE, { depth });
  const atmosphere = new Atmosphere();
  atmosphere.update(0, 1.7);
  const haze = new Haze({ depthTexture, atmosphere, ...options });
  haze.setSize(SIZE, SIZE);
  const draw = (frames = 1) => {
    for (let i = 0; i < frames; i++) {
      haze.update();
      haze.render();
      GPU.submit();
    }
  };
  /** What is seen of a black and of a white wall, and how much light of the wall is left. */
  const look = async () => {
    // The black wall shows just the light that the air adds. The white one shows that and what
    // comes through of its own, so the difference is the share that is left.
    const statements = [0, 1].map(c => `result[${c}] = hazeApply(vec2f(0.5), vec4f(${c}.0)).g;`);
    const modules = [haze.compositeModule];
    const [black, white] = await computeFloats(statements.join('\n'), 2, { modules, defines: haze.defines });
    return { black, white, left: white - black };
  };
  return { haze, draw, look };
}

test.each([
  [100, 0.972],
  [1000, 0.75],
  [5000, 0.238],
])('a wall %d m away keeps %d of its light', async (distance, share) => {
  const { haze, draw, look } = lookAtWall(distance);
  haze.shafts.value = 0;
  draw();
  const { black, left } = await look();
  expect(left).toBeCloseTo(share, 3);
  expect(black).toBeGreaterThan(0);
  // Takes effect without another `draw()`, as `look()` runs `hazeApply` again with the uniforms of
  // the moment.
  haze.density.value = 0;
  expect(await look()).toEqual({ black: 0, white: 1, left: 1 });
});

test('the air is sunlit up to where a shadow begins', async () => {
  const lit = async (share: string) => {
    const code = `fn cloudsShadow(xz: vec2f) -> f32 { return ${share}; }
      fn cloudsSunTransmittance(T: f32) -> f32 { return T; }
      fn cloudsSampleView(dir: vec3f) -> vec4f { return vec4f(0.0, 0.0, 0.0, 1.0); }`;
    const clouds = { module: new ShaderModule({ name: 'clouds', code }) };
    const { haze, draw, look } = lookAtWall(1000, { clouds });
    draw(8);
    // A picture of 16 pixels has a march of 8 by 8 texels, so (4, 4) lies beside the middle.
    const [sunlit, exactness, , distance] = (await readTexels(haze.march.texture))(4, 4);
    expect(Math.abs(exactness - 1.0006)).toBeLessThan(0.02);
    expect(Math.abs(distance - 1000)).toBeLessThan(2);
    return { sunlit, ...(await look()) };
  };
  // The camera looks along −z from z = 0, so the step lights the first 500 of the 1000 metres and
  // `sunlit` should come out near a half.
  const [sunny, half, dark] = [await lit('1.0'), await lit('step(-500.0, xz.y)'), await lit('0.0')];
  expect([sunny.sunlit, dark.sunlit]).toEqual([1, 0]);
  expect(half.sunlit).toBeGreaterThan(0.45);
  expect(half.sunlit).toBeLessThan(0.65);
  expect(sunny.black).toBeGreaterThan(half.black);
  expect(half.black).toBeGreaterThan(dark.black);
});

test('there is no air under water', async () => {
  const { haze, draw, look } = lookAtWall(1000);
  sharedUniforms.cameraUnderwater.value = 1;
  sharedUniforms.sunDir.value.set(0, 0.1, -1).normalize();
  draw();
  expect(haze.uniforms.fields.ssFade.value).toBe(0);
  expect(await look()).toEqual({ black: 0, white: 1, left: 1 });
});
