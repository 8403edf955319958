/*
 * Evaluates the sky's WGSL on the GPU and checks the light it gives in chosen directions. A helper
 * places the sun and moon, sets the night and fills the air's tables; another turns expressions
 * into one compute run and returns their green channels. The last test instead draws the
 * background pass and reads its textures back. Device and frame block are shared by the tests, so
 * a changed shared uniform has to be put back.
 */
import { Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { frameBlock, sharedUniforms, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';
import { readTexture } from '../gpu/readTexture.ts';
import { smoothstep } from '../math/numbers.ts';
import { SCENE_COLOR_FORMATS } from '../render/drawing/renderLayers.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import { computeFloats } from '../testing/computeFloats.ts';
import { halfFloats } from '../testing/halfFloats.ts';
import { paintedClouds } from '../testing/paintedClouds.ts';
import { Atmosphere } from './air/Atmosphere.ts';
import { Sky } from './Sky.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
// WebGPU reports validation errors through the scope instead of throwing, so a bad shader or
// binding fails the test here.
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** A sky with the sun at this height above +x, and the moon overhead. */
function createSky(sunY: number, night: number, clouds: Sky['clouds'] = null) {
  const sky = new Sky(new Atmosphere());
  // Must come before the first use of sky.module, which picks the cloudy or cloudless code once
  // and keeps it.
  sky.clouds = clouds;
  // x completes a unit vector: a height of -0.3 gives x of about 0.954.
  sky.atmosphere.sunDir.value.set(Math.sqrt(1 - sunY * sunY), sunY, 0);
  sky.moonDir.value.set(0, 1, 0);
  sky.starIntensity.value = night;
  sky.atmosphere.update(0, 1);
  GPU.submit();
  return sky;
}

/** Green of WGSL expressions. */
async function greens(sky: Sky, ...expressions: string[]) {
  const statements = expressions.map((expression, i) => `result[${i}] = (${expression}).g;`);
  return [...(await computeFloats(statements.join('\n'), expressions.length, { modules: [sky.module] }))];
}

const SUN = 'atmosphereParams.sunDir';
const UP = 'vec3f(0.0, 1.0, 0.0)';

test('by day there is a sun and nothing else in the air', async () => {
  const sky = createSky(Math.SQRT1_2, 0);
  const [zenith, air, sun, disk] = await greens(
    sky,
    `skyViewRadiance(${UP})`,
    `atmosphereSkyLuminance(${UP})`,
    `skyViewRadiance(${SUN})`,
    `atmosphereTransmittanceToSpace(${SUN}) * 2500.0`,
  );
  // Exact equality holds although the moon stands at the zenith, because a star intensity of 0
  // puts out moon and stars alike.
  expect(zenith).toBe(air);
  expect(sun / disk).toBeCloseTo(1, 2);
});

test('the sea hides the sun that has set, and the moon shines at night', async () => {
  const sky = createSky(-0.3, 1);
  const [sun, moon, beside] = await greens(
    sky,
    `skySunDisk(${SUN})`,
    `skyViewRadiance(${UP})`,
    'skyViewRadiance(normalize(vec3f(0.02, 1.0, 0.0)))',
  );
  expect(sun).toBe(0);
  expect(moon).toBeGreaterThan(2.7);
  // This direction is about 0.02 rad from the moon's centre, some four times its angular radius of
  // 0.0048.
  expect(beside).toBeLessThan(0.1);
});

test('nightfall begins without a step in the light of the sky', async () => {
  const sky = createSky(-0.021, 0);
  const zeniths: number[] = [];
  // Frame by frame, as the sun goes on sinking.
  for (let depth = 0.01996; depth < 0.0211; depth += 6e-5) {
    // The first depth lies below 0.02 and gives 0; at 0.021 the result is still only about 0.0001.
    // The sun in the tables stays put, so night alone changes the zenith.
    const night = smoothstep(0.02, 0.18, depth);
    sky.starIntensity.value = night;
    sharedUniforms.night.value = night;
    frameBlock.upload();
    zeniths.push(...(await greens(sky, `skyBackground(${UP}, 0.0)`)));
  }
  // The frame block outlives this test, and later ones expect day.
  sharedUniforms.night.value = 0;
  // After slice(1), index i points at the sample before, so each ratio is one frame over the last.
  const steps = zeniths.slice(1).map((zenith, i) => zenith / zeniths[i]);
  // Without this, a zenith that never changed would pass the limit below.
  expect(Math.max(...steps)).toBeGreaterThan(1);
  expect(Math.max(...steps)).toBeLessThan(1.03);
});

test('stars come out as the sky darkens, first the bright ones, and none below the horizon', async () => {
  // Walks 40000 directions once around the sky at one height, as 40000 times the angle step is 2π,
  // and counts those whose green exceeds GLOW. A star wider than a step is counted more than once,
  // so the totals only serve for comparison.
  const count = `fn stars(y: f32) -> f32 {
    var found = 0.0;
    for (var i = 0; i < 40000; i++) {
      let a = f32(i) * 0.0001570796;
      let dir = normalize(vec3f(cos(a), y, sin(a)));
      found += select(0.0, 1.0, max(skyStars(dir).g - GLOW, 0.0) > 0.0);
    }
    return found;
  }
  const GLOW = 0.0022;`;
  const visible: number[] = [];
  for (const [sunY, night] of [
    [-0.08, 0.3],
    [-0.2, 1],
    [-0.4, 1],
  ]) {
    const sky = createSky(sunY, night);
    const [above, below] = await computeFloats('result[0] = stars(0.6); result[1] = stars(-0.1);', 2, {
      modules: [sky.module],
      code: count,
    });
    expect(below).toBe(0);
    visible.push(above);
  }
  expect(visible[1]).toBeGreaterThan(visible[0]);
  // Night is 1 in both cases, so the gain comes from the deeper sun alone.
  expect(visible[2]).toBeGreaterThan(2 * visible[1]);
});

test('clouds stand before the sky, and thick ones hide the sun', async () => {
  const closed = createSky(Math.SQRT1_2, 0, paintedClouds('vec3f(0.25)', '0.003'));
  const [view, air] = await greens(closed, `skyViewRadiance(${SUN})`, `atmosphereSkyLuminance(${SUN})`);
  // The painted clouds add 0.25 and let 0.003 of the air through. Even that share of a disk of
  // about 2000 would add 6, so the sum shows that the disk is gone altogether.
  expect(view).toBeCloseTo(0.25 + 0.003 * air, 5);
  const thin = createSky(Math.SQRT1_2, 0, paintedClouds('vec3f(0.25)', '0.5'));
  const [sun, reflection, sky] = await greens(
    thin,
    `skyViewRadiance(${SUN})`,
    `skyReflectionRadiance(${SUN})`,
    `skyBackground(${SUN}, 1.0)`,
  );
  // Half of the disk's roughly 2000 still comes through.
  expect(sun).toBeGreaterThan(900);
  expect(reflection).toBeCloseTo(0.25 + 0.5 * sky, 5);
});

test('the background moves as the camera turns, and not as it walks', async () => {
  const sky = createSky(Math.SQRT1_2, 0);
  const { texture, textures, depthTexture } = new RenderTarget(1, 1, {
    colors: SCENE_COLOR_FORMATS,
    depth: 'depth32float',
  });
  const before = new ReversedDepthCamera(60, 1, 0.1, 1000);
  before.rotation.set(0.05, 0.1, 0, 'YXZ');
  before.position.set(300, 2, 0);
  writeCameraUniforms(before, 1, 1);
  // Cloned before the second call writes the same frame block for the new camera.
  const prevViewProj = frameBlock.fields.viewProjNoJitter.value.clone();
  writeCameraUniforms(new ReversedDepthCamera(60, 1, 0.1, 1000), 1, 1, { prevViewProj });
  sky.background.pass.render({ colorViews: textures, depthView: depthTexture?.view() });

  const [vx, vy] = halfFloats((await readTexture(textures[1])).data);
  // The pixel looks straight along -z. A point 10000 km that way from the old camera's own place
  // leaves only the turn in its projection, not the 300 m walked.
  const seenBefore = new Vector3(300, 2, -1e7).applyMatrix4(prevViewProj);
  // Motion is the present place minus the former one in texture coordinates, half as long as clip
  // space and with y downward. The yaw of 0.1 puts the point at x of about 0.17, hence a motion
  // near -0.087.
  expect(vx).toBeCloseTo(-0.5 * seenBefore.x, 3);
  expect(vy).toBeCloseTo(0.5 * seenBefore.y, 3);
  // Blue of the colour target proves that the pass drew at all.
  expect(halfFloats((await readTexture(texture)).data)[2]).toBeGreaterThan(0.2);
});
