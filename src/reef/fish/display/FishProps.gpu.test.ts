/*
 * Holds the records that `FishProps` writes on the CPU against the WGSL of `fishModule` that reads
 * them. Shader functions run through `computeFloats`, and the numbers that come back are compared
 * with a tolerance. The last test looks only at what `cull` puts into the batch.
 */
import { Matrix4, Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { GPU } from '../../../gpu/GPU.ts';
import { ReversedDepthCamera } from '../../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../../testing/computeFloats.ts';
import { fishModule } from '../shading/fishModule.ts';
import { FishProps } from './FishProps.ts';
import { bendAnchor, gillAnchor } from './fishAnchors.ts';

beforeAll(() => GPU.init());
// WebGPU reports validation errors to a scope instead of throwing, so each test opens one and must
// find it empty at its end.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

test('a fish hangs by its mouth wherever its record says, also when it bends', async () => {
  const fish = new FishProps();
  const hook = new Vector3(3, 2, -1);
  const anchor = gillAnchor('jack');
  const at = new Matrix4().makeRotationY(0.7).setPosition(hook);
  const item = fish.add('whole', 'jack', new Matrix4(), 'side', 0.3, { seed: 0.5, cloudy: 0.1 });
  fish.build();
  fish.place(item, at, 'gill', 0.8, { anchor, curl: 0.9, sag: -0.4, jaw: 0.2 });
  const record = [...fish.batch.data];
  // `place` leaves the model's float from `add`: jack is 16 and seed 0.5 adds 0.9 · 0.5, giving
  // 16.45. The bends follow, then cloudy and the defaults of wet, dried and blood.
  expect(record.slice(8)).toEqual([16.45, 0.9, -0.4, 0.2, 0.1, 1, 0, 0].map(Math.fround));
  expect([...fish.pos]).toEqual(record.slice(0, 4));

  const vec = (values: readonly number[]) => `vec${values.length}f(${values.join(', ')})`;
  // Bends the anchor, scales it by the length, turns it and moves it. It meets the hook only if
  // `bendAnchor` on the CPU agrees with `fishPose`.
  const mouth = await computeFloats(
    `let pose = fishPose(${vec(anchor)}, vec3f(0.0, 1.0, 0.0), vec2f(0.9, -0.4), 0.0, vec2f(0.0));
     let p = rotateQ(${vec(record.slice(4, 8))}, pose.position * ${record[3]}) + ${vec(record.slice(0, 3))};
     for (var k = 0; k < 3; k++) { result[k] = p[k]; }`,
    3,
    { modules: [fishModule()] },
  );
  for (const [k, value] of hook.toArray().entries()) expect(mouth[k]).toBeCloseTo(value, 4);
  // Without this, a bend that moved nothing would pass too.
  expect(bendAnchor(anchor, 0.9, -0.4)).not.toEqual(anchor);
});

test('vertices tell their part and their share of the jaw, and models past the last are the last', async () => {
  const results = await computeFloats(
    `result[0] = f32(fishPartOf(vec4f(0.0, 0.9, 0.0, 0.0)));
     result[1] = fishJawOf(vec4f(0.0, 0.9, 0.0, 0.0));
     result[2] = f32(fishPartOf(vec4f(0.0, 9.0, 0.0, 0.0)));
     result[3] = fishJawOf(vec4f(0.0, 9.0, 0.0, 0.0));
     result[4] = fishJawOf(vec4f(0.0, 9.45, 0.0, 0.0));
     result[5] = f32(all(fishRow(25.0, 6) == fishRow(20.0, 6)));
     result[6] = f32(all(fishRow(3.9, 0) == fishRow(3.0, 0)));`,
    7,
    { modules: [fishModule()] },
  );
  // The whole number is the part, the fraction over 0.9 the jaw's share: 9.45 is part 9 with 0.45
  // / 0.9 = 0.5.
  const expected = [0, 1, 9, 0, 0.5, 1, 1];
  for (const [k, value] of expected.entries()) expect(results[k]).toBeCloseTo(value, 5);
});

test('a jack has a black lower lobe, and some grunts are striped in blue', async () => {
  const results = await computeFloats(
    `var f: FishSpot;
     f.part = FISH_CAUDAL;
     f.t = 0.8;
     f.w = 2.0;
     result[0] = markJack(f, vec3f(1.0)).r;
     f.w = 14.0;
     result[1] = markJack(f, vec3f(1.0)).r;
     f.part = FISH_BODY;
     f.isBody = 1.0;
     f.w = 0.5;
     f.at.y = 0.5 * PI / 190.0;
     result[2] = markGrunt(f, 0.0, vec3f(1.0)).r;
     f.seed = 0.12;
     f.at.y = 0.5 * PI / 150.0;
     result[3] = markGrunt(f, 0.0, vec3f(1.0)).r;`,
    4,
    { modules: [fishModule()] },
  );
  const expected = [0.216, 1, 0.208, 0.664];
  for (const [k, value] of expected.entries()) expect(results[k]).toBeCloseTo(value, 3);
});

test('distance decides on level of detail, fading and shadow', () => {
  const fish = new FishProps();
  fish.add('whole', 'tuna', new Matrix4(), 'side', 0.5);
  fish.build();
  const { batch } = fish;
  const camera = new ReversedDepthCamera(60, 1, 0.1, 500);
  // At length 0.5 the finer model ends at 28 · 0.5 = 14 m and the change-over starts at 12.32 m,
  // so 13 m fades both models. Shadow instances count as drawn, hence 2 at 5 m.
  const cases = [
    // Metres before the camera; instances drawn for themselves, fading ones, and kinds that cast shadows.
    [5, 2, 0, 1],
    [13, 1, 2, 1],
    [20, 2, 0, 1],
    [30, 1, 0, 0],
    [85, 0, 1, 0],
    [91, 0, 0, 0],
    // Behind it only the shadow is left.
    [-20, 1, 0, 1],
  ];
  cases.forEach(([distance, drawn, fading, shadows], token) => {
    camera.position.z = distance;
    fish.cull(camera, token);
    expect([batch.visibleInstances, batch.fadeInstances, batch.shadowOffsets.length]).toEqual([
      drawn,
      fading,
      shadows,
    ]);
    // With the same token `cull` must return early; a fresh one from 1000 m would list nothing.
    camera.position.z = 1000;
    fish.cull(camera, token);
    expect(batch.visibleInstances).toBe(drawn);
  });
});
