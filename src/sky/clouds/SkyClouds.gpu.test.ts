/*
 * Draws the clouds on a real GPU device and reads their textures back to check what the passes
 * left there. createClouds waits for the noise, then fixes the sun, the cover, a 64 x 64 output
 * and the pose of the camera that the tests share; a test then steps frames with update. The
 * counts below rest on that size: 64 output pixels a side make 32 in the history and 8 in the
 * traced picture. An error scope around every test turns GPU validation errors into failures.
 */
import { Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { halfFloats } from '../../testing/halfFloats.ts';
import { Atmosphere } from '../air/Atmosphere.ts';
import { SkyClouds } from './SkyClouds.ts';

beforeAll(() => GPU.init());
// WebGPU hands validation errors to the innermost scope instead of throwing them, so each push
// needs the pop that follows the test.
beforeEach(() => {
  sharedUniforms.cameraUnderwater.value = 0;
  GPU.requireDevice().pushErrorScope('validation');
});
// Mocks are restored first, so that a failed check of the scope cannot pass them on to the next
// test.
afterEach(async () => {
  vi.restoreAllMocks();
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

/**
 * Tests move and turn this one camera, so they pose it only after createClouds, which puts it
 * back.
 */
const camera = new ReversedDepthCamera(60, 1, 0.1, 60000);

async function createClouds({ cover = 0.49, panorama = false } = {}) {
  const atmosphere = new Atmosphere();
  const sun = new Vector3(0.6, 0.8, 0);
  atmosphere.sunDir.value.copy(sun);
  sharedUniforms.sunDir.value.copy(sun);
  atmosphere.update(0, 2);
  const clouds = new SkyClouds(atmosphere);
  await clouds.ready;
  // Most of the work, and seldom looked at.
  if (!panorama) vi.spyOn(clouds.panoKernel, 'dispatch').mockReturnValue();
  clouds.coverage.value = cover;
  clouds.outputSize = { x: 64, y: 64 };
  camera.position.set(0, 2, 0);
  camera.rotation.set(0.6, 0, 0);
  return clouds;
}

/**
 * Decodes by format: r32float holds plain 32-bit floats, and the other textures read through here
 * hold half floats.
 */
async function readFloats(texture: GpuTexture) {
  const { data } = await readTexture(texture);
  return texture.format === 'r32float' ? new Float32Array(data.buffer) : halfFloats(data);
}

test('the weather is the same at every start', async () => {
  const clouds = await createClouds();
  clouds.update(0, camera);
  const { data: weather } = await readTexture(clouds.weatherMap);
  const at = (x: number, y: number) => weather[4 * (1024 * y + x)];
  const known = [at(0, 0) - 63, at(512, 512) - 65, at(100, 700) - 48, at(1000, 3) - 82];
  for (const difference of known) expect(Math.abs(difference)).toBeLessThanOrEqual(1);
  const { data: bounds } = await readTexture(clouds.weatherBounds);
  expect(Math.max(...bounds.filter((_, i) => i % 4 === 0))).toBe(147);
});

// Straight up, the ray is inside the layer for 9198 - 3998 = 5200 m. At 2° a flat layer would
// begin at 3998 / sin 2°, about 114,560 m; the curve brings that down to 94,508 m.
test('rays meet the layer of clouds where the planet curves it', async () => {
  const clouds = await createClouds();
  const elevations = [90, 30, 10, 2];
  const statements = elevations.map((degrees, i) => {
    const dir = `vec3f(cos(radians(${degrees}.0)), sin(radians(${degrees}.0)), 0.0)`;
    return `let way${i} = scCloudInterval(${dir}, 2.0); result[${2 * i}] = way${i}.x; result[${2 * i + 1}] = way${i}.y;`;
  });
  const ways = await computeFloats(statements.join('\n'), 8, { modules: [clouds.marchModule] });
  [3998, 9198, 7988, 18356, 22796, 51795, 94508, 185972].forEach((distance, i) => {
    expect(Math.abs(ways[i] - distance)).toBeLessThanOrEqual(1);
  });
});

test('on a slow card the sky is clear and its light whole until the clouds have compiled', async () => {
  const clouds = await createClouds();
  // One missing pipeline makes update return at once, so both maps keep the values they were
  // created with.
  const compiling = vi.spyOn(clouds.traceKernel, 'pipeline', 'get').mockReturnValue(null);
  clouds.update(0, camera);
  expect(new Set(await readFloats(clouds.panorama))).toEqual(new Set([0, 1]));
  expect(new Set(await readFloats(clouds.shadowMap))).toEqual(new Set([1]));
  expect(clouds.viewValid.value).toBe(0);
  compiling.mockRestore();
  clouds.update(0, camera);
  expect(Math.min(...(await readFloats(clouds.shadowMap)))).toBeLessThan(0.5);
  expect(clouds.viewValid.value).toBe(1);
});

// A single frame is enough here, because the first one draws the whole panorama and the whole
// shadow map.
test('without cover the sky is clear; with it there are clouds and their shadows', async () => {
  const clear = await createClouds({ cover: 0, panorama: true });
  clear.update(0, camera);
  expect(new Set(await readFloats(clear.panorama))).toEqual(new Set([0, 1]));
  expect(new Set(await readFloats(clear.shadowMap))).toEqual(new Set([1]));

  const cloudy = await createClouds({ panorama: true });
  cloudy.update(0, camera);
  const panorama = await readFloats(cloudy.panorama);
  // Rows above 10°, each for the part of the sphere that it shows.
  let covered = 0;
  let sky = 0;
  for (let row = 62; row < 160; row++) {
    const v = (row + 0.5) / 160;
    // Row v looks 94v² - 4 degrees up: row 62 gives v = 0.39 and 10.3°. The height of a row grows
    // with v and its circle shrinks with the cosine; constant factors cancel in the ratio.
    const area = v * Math.cos(((94 * v * v - 4) * Math.PI) / 180);
    for (let x = 0; x < 512; x++) {
      sky += area;
      if (panorama[4 * (512 * row + x) + 3] < 0.5) covered += area;
    }
  }
  expect(covered / sky).toBeGreaterThan(0.2);
  expect(covered / sky).toBeLessThan(0.6);
  expect(Math.min(...(await readFloats(cloudy.shadowMap)))).toBeLessThan(0.5);
});

// 1920 x 0.5 / 2 / 4 = 120 and 1080 x 0.5 / 2 / 4 = 67.5, rounded up to 68; the history is four
// times that. Groups of eight pixels then make 15 and, rounded up, 9.
test('the picture has half the resolution, gathered from one pixel in sixteen per frame', async () => {
  const clouds = await createClouds();
  const trace = vi.spyOn(clouds.traceKernel, 'dispatch');
  clouds.outputSize = { x: 1920, y: 1080 };
  clouds.resolutionScale = 0.5;
  clouds.update(0, camera);
  expect([clouds.source.width, clouds.source.height]).toEqual([120, 68]);
  expect([clouds.viewTex.width, clouds.viewTex.height]).toEqual([480, 272]);
  expect(trace).toHaveBeenCalledWith([15, 9, 1]);
});

test('a still picture keeps every traced pixel until its turn comes again', async () => {
  const clouds = await createClouds();
  const traced = new Map<number, number>();
  for (let frame = 0; frame < 17; frame++) {
    clouds.update(0, camera);
    // Frames write the two metas in turn, beginning with the first. The fourth channel is 0
    // without history and 1 where a pixel was only kept.
    const fractions = (await readFloats(clouds.metas[frame % 2])).filter((_, i) => i % 4 === 3);
    if (frame === 0) expect(new Set(fractions)).toEqual(new Set([0]));
    else {
      const fresh = [...fractions.keys()].filter(pixel => fractions[pixel] < 1);
      expect(fresh.length).toBe(64);
      for (const pixel of fresh) traced.set(pixel, frame);
    }
  }
  // Sixteen frames of 64 pixels fill 32 x 32 = 1024 only if no pixel is traced twice.
  expect(traced.size).toBe(1024);
});

test('a jump, a turn, the cover and the light each start the picture anew; under water there is none', async () => {
  const clouds = await createClouds();
  const isAnew = async () => {
    clouds.update(0, camera);
    // update has already counted the frame, so the picture just drawn belongs to frameIndex - 1.
    return (await readFloats(clouds.metas[(clouds.frameIndex - 1) % 2]))[3] === 0;
  };
  expect(await isAnew()).toBe(true);
  expect(await isAnew()).toBe(false);
  camera.position.x = 1001;
  expect(await isAnew()).toBe(true);
  camera.rotation.y = 1;
  expect(await isAnew()).toBe(true);
  clouds.coverage.value = 0.6;
  expect(await isAnew()).toBe(true);
  sharedUniforms.sunDir.value.set(0, 1, 0);
  expect(await isAnew()).toBe(true);
  expect(await isAnew()).toBe(false);
  // The sky's light is measured some frames after the hour has jumped.
  sharedUniforms.skyIrradiance.value.g += 0.1;
  expect(await isAnew()).toBe(true);
  expect(await isAnew()).toBe(false);

  sharedUniforms.cameraUnderwater.value = 1;
  clouds.update(0, camera);
  expect(clouds.viewValid.value).toBe(0);
  sharedUniforms.cameraUnderwater.value = 0;
  clouds.update(0, camera);
  expect(clouds.viewValid.value).toBe(1);
});

test('shadows stay on their ground while the map follows the camera', async () => {
  const clouds = await createClouds();
  clouds.update(0, camera);
  const before = await readFloats(clouds.shadowMap);
  // A step of the map is 12000 / 256 x 4 = 187.5 m, and this is half of it: the smallest move that
  // rounds to the next step.
  camera.position.x = 93.75;
  // The centre is looked at only when the frame index divides by four, so the fourth of these
  // updates moves it.
  for (let frame = 1; frame < 5; frame++) clouds.update(0, camera);
  expect(clouds.shadowCenter.value.toArray()).toEqual([187.5, 0]);
  const after = await readFloats(clouds.shadowMap);
  // The map moves in steps of four texels. A shadow that slips by one changes thousands of them; a few may
  // change on drivers that filter the noise in steps of 1/255.
  let changed = 0;
  for (let i = 0; i < 256 * 256; i++) {
    // After the move, texel i shows the ground that i + 4 showed before. The last four columns are
    // new and have nothing to be compared with.
    if (i % 256 < 252 && Math.abs(after[i] - before[i + 4]) > 0.01) changed++;
  }
  expect(changed).toBeLessThan(50);
});

test('the modules answer beyond their maps', async () => {
  const clouds = await createClouds();
  clouds.update(0, camera);
  // The map reaches 6000 m from its centre, and the panorama's rows begin at -4°, while this ray
  // points about 4.6° down. Full light and a clear sky are expected there.
  const [outside, below, thick, thin] = await computeFloats(
    `result[0] = cloudsShadow(vec2f(6001.0, 0.0));
    let under = cloudsSample(normalize(vec3f(1.0, -0.08, 0.0)));
    result[1] = under.a + under.r + under.g + under.b;
    result[2] = cloudsSunTransmittance(0.004);
    result[3] = cloudsSunTransmittance(0.5);`,
    4,
    { modules: [clouds.module] },
  );
  expect([outside, below, thick, thin]).toEqual([1, 1, 0, 0.5]);
});

test('a missing file stops the start with its name', async () => {
  // Taken before the spy is set, or the mock would call itself for the other files.
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async input =>
    String(input).includes('blue') ? new Response(null, { status: 404 }) : fetch(input),
  );
  // Built directly, since createClouds would itself throw while waiting for the noise.
  const clouds = new SkyClouds(new Atmosphere());
  await expect(clouds.ready).rejects.toThrow('clouds: blueNoise.bin HTTP 404');
});
