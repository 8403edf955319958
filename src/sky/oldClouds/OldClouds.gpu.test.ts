/*
 * Draws the clouds on the GPU and reads results back through short WGSL snippets. All tests share
 * one set of clouds, so their order matters: the first leaves a cover of 0.45, with which the
 * third compares picture and panorama, and the last takes cover and cirrus away.
 */
import { Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { Atmosphere } from '../air/Atmosphere.ts';
import { OldClouds } from './OldClouds.ts';

const camera = new ReversedDepthCamera(60, 1, 0.1, 60000);
let clouds: OldClouds;

beforeAll(async () => {
  await GPU.init();
  const atmosphere = new Atmosphere();
  const sun = new Vector3(0.6, 0.8, 0);
  atmosphere.sunDir.value.copy(sun);
  sharedUniforms.sunDir.value.copy(sun);
  atmosphere.update(0, 2);
  clouds = new OldClouds(atmosphere);
  clouds.outputSize = { x: 96, y: 96 };
  camera.position.set(0, 2, 0);
  camera.rotation.set(0.5, 0, 0);
});
// WebGPU does not throw validation errors, so a scope around each test gathers them; the pop
// afterwards must match this push.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

function runFrames(count: number) {
  for (let frame = 0; frame < count; frame++) {
    GPU.beginFrame();
    clouds.update(0, camera);
    GPU.submit();
  }
}

const measure = (code: string, count: number) =>
  computeFloats(code, count, { modules: [clouds.module, clouds.coreModule] });

// A build for 0.45 holds up to 0.49 and down to 0.39, so 0.4 keeps it and 0.38 does not. The
// second build holds up to 0.42, which still serves 0.42, while 0.45 needs a third.
test('the distances for jumps follow the cover when it has changed much', () => {
  const builds = [0.45, 0.4, 0.38, 0.42, 0.45].map(cover => {
    clouds.coverage.value = cover;
    runFrames(1);
    return clouds.distances.builds;
  });
  expect(builds).toEqual([1, 1, 2, 2, 3]);
});

test('rays meet the shells at their heights', async () => {
  const [up, level] = await measure(
    `result[0] = cloudsShell(1.0, vec3f(0.0, 1.0, 0.0), 750.0);
    result[1] = cloudsShell(1.0, vec3f(1.0, 0.0, 0.0), 2400.0);`,
    2,
  );
  // Straight up from 1 m the shell at 750 m is 749 m away. The level ray gets there only because
  // the ground curves away.
  expect(Math.abs(up - 749)).toBeLessThanOrEqual(1);
  expect(level / 1000).toBeCloseTo(174.7, 1);
});

test('the picture and the panorama, which the sea mirrors, show the same clouds', async () => {
  runFrames(24);
  const samples = await measure(
    `for (var i = 0u; i < 400u; i++) {
      let n = (vec2f(f32(i % 20u), f32(i / 20u)) / 19.0 - 0.5) * 0.9;
      let dir = normalize(cloudsParams.viewFwd + cloudsParams.viewRight * n.x + cloudsParams.viewUp * n.y);
      result[2u * i] = cloudsSampleView(dir).a;
      result[2u * i + 1u] = cloudsSample(dir).a;
    }`,
    800,
  );
  const isCloud = (alpha: number) => alpha < 0.5;
  let covered = 0;
  let different = 0;
  for (let i = 0; i < samples.length; i += 2) {
    if (isCloud(samples[i])) covered++;
    if (isCloud(samples[i]) !== isCloud(samples[i + 1])) different++;
  }
  // Both bounds keep the comparison meaningful: a sky all clear or all clouded would agree with
  // itself too easily.
  expect(covered).toBeGreaterThan(20);
  expect(covered).toBeLessThan(300);
  expect(different).toBeLessThan(0.25 * covered);
});

// One frame is enough because the changed cover discards the picture's history and makes the whole
// panorama and the shadow map due.
test('without cover and cirrus the sky is clear at once, and its light whole', async () => {
  clouds.coverage.value = 0;
  clouds.cirrus.value = 0;
  runFrames(1);
  const clear = await measure(
    `let dir = normalize(vec3f(0.1, 0.6, -1.0));
    let high = cloudsHigh(dir, 0.001);
    let seen = cloudsSampleView(dir);
    let mirrored = cloudsSample(dir);
    for (var c = 0u; c < 4u; c++) {
      result[c] = high[c];
      result[4u + c] = seen[c];
      result[8u + c] = mirrored[c];
    }
    result[12] = cloudsShadow(vec2f(100.0, -200.0));`,
    13,
  );
  expect([...clear]).toEqual([0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 1]);
});
