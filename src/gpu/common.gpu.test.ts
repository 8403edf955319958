/*
 * Runs the shared WGSL library on the GPU and compares it with fixed numbers or with geometry
 * worked out by hand. The first test pins hashes, noises and helpers to recorded values. The
 * second sends a point through projection and back, which needs the camera written to the frame
 * block before the shader runs. The third draws a pixel, because a normal map is applied in a
 * fragment shader there.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { computeFloats } from '../testing/computeFloats.ts';
import { drawPixel } from '../testing/drawPixel.ts';
import { commonModule } from './commonModule.ts';
import { writeCameraUniforms } from './frameBlock.ts';
import { GPU } from './GPU.ts';

beforeAll(() => GPU.init());

/** Each expression keeps its value for good: the world's patterns stand on them. */
const known: Readonly<Record<string, number>> = {
  'f32(pcg(1u))': 2831084032,
  'u32ToUnit(0u) * 16777216.0': 0.5,
  'u32ToUnit(0xffffffffu)': 0.99999994,
  'hash11(1.0)': 0.44059,
  'hash21(vec2f(1.0, 2.0))': 0.91796,
  'hash31(vec3f(1.0, 2.0, 3.0))': 0.614232,
  'perlin3(vec3f(0.5, 1.25, -2.75))': 0.164816,
  'perlin3(vec3f(12.3, -4.56, 7.89))': 0.024116,
  'perlin2(vec2f(0.3, 0.7))': 0.040744,
  'mx_noise_vec3(vec3f(0.5, 1.25, -2.75)).x': 0.164816,
  'mx_cell_noise_float3(vec3f(0.5, 1.5, 2.5))': 0.434177,
  'mx_worley_noise_vec2_3(vec3f(0.5, 1.25, -2.75), 1.0).x': 0.388425,
  'mx_worley_noise_vec2_3(vec3f(0.5, 1.25, -2.75), 1.0).y': 0.526965,
  'vogelDiskSample(0, 8, 0.0).x': 0.25,
  'basis(vec3f(0.0, 0.0, 1.0))[1].y': 1,
  'determinant(basis(vec3f(0.0, 0.0, -1.0)))': 1,
  'srgbToLinear(linearToSrgb(vec3f(0.002, 0.2, 0.9))).y': 0.2,
  'remapClamp(3.0, 1.0, 2.0, 5.0, 7.0)': 7,
  'rotate2(vec2f(1.0, 0.0), 0.5 * PI).y': 1,
  'rotateQ(vec4f(0.0, 0.0, sqrt(0.5), sqrt(0.5)), vec3f(1.0, 0.0, 0.0)).y': 1,
};

test('hashes, noises and helpers give their known values', async () => {
  // Result i belongs to the i-th key; `Object.keys` and `Object.entries` share one order, so the
  // values below match up.
  const statements = Object.keys(known).map((expression, i) => `result[${i}] = ${expression};`);
  const values = await computeFloats(statements.join('\n'), statements.length, { modules: [commonModule] });
  Object.entries(known).forEach(([expression, value], i) => {
    // Five digits allow an error below 0.000005. For the `pcg` value, where neighbouring f32
    // numbers lie 256 apart, that means an exact match.
    expect(values[i], expression).toBeCloseTo(value, 5);
  });
});

test('depth leads back to the world', async () => {
  const camera = new PerspectiveCamera(60, 2, 0.1, 1000);
  camera.position.set(1, 2, 3);
  // Reversed depth: 1 at the near plane, 0 at the far one.
  const { near, far } = camera;
  // Half the height of the view at distance 1: half of 60 degrees is π/6. The width is twice that,
  // hence 0.5 / top in the first row.
  const top = Math.tan(Math.PI / 6);
  // `set` takes rows. Depth is (z · near + near · far) / (far - near) / -z, which gives 1 at z =
  // -near and 0 at z = -far.
  camera.projectionMatrix.set(
    0.5 / top,
    0,
    0,
    0,
    0,
    1 / top,
    0,
    0,
    0,
    0,
    near / (far - near),
    (near * far) / (far - near),
    0,
    0,
    -1,
    0,
  );
  // The size 200 by 100 matches the camera's aspect of 2.
  writeCameraUniforms(camera, 200, 100);
  const values = await computeFloats(
    `let P = vec3f(2.0, 2.5, -7.0);
    let seen = projectToUv(P);
    let back = worldFromDepth(seen.xy, seen.z);
    let ahead = projectToUv(frame.cameraPos + vec3f(0.0, 0.0, -5.0));
    let ray = viewRay(seen.xy);
    let all = array(back.x, back.y, back.z, viewDepth(seen.z), viewDepth(1.0), ahead.x, ahead.y, ray.x);
    for (var i = 0; i < 8; i++) { result[i] = all[i]; }`,
    8,
    { modules: [commonModule] },
  );
  // The point minus the camera: (2, 2.5, -7) - (1, 2, 3). The camera isn't turned and looks along
  // -z, so the view depth is 10.
  const ray = new Vector3(1, 0.5, -10).normalize();
  // In order: the point itself, its view depth, the near plane for depth 1, the centre of the
  // picture for a point straight ahead, and the ray's x.
  const expected = [2, 2.5, -7, 10, 0.1, 0.5, 0.5, ray.x];
  for (const [i, value] of expected.entries()) expect(values[i]).toBeCloseTo(value, 3);
});

test('a normal map leans the way its colours say', async () => {
  const [x, y, z] = await drawPixel({
    modules: [commonModule],
    code: `@fragment fn fs(@builtin(position) p: vec4f) -> @location(0) vec4f {
      // A wall that faces the viewer: u runs right, v runs up.
      let P = vec3f(p.x, -p.y, 0.0);
      return vec4f(perturbNormalByMap(P, vec3f(0.0, 0.0, 1.0), P.xy * 0.1, vec3f(0.6, 0.48, 0.64)), 0.0);
    }`,
  });
  // The map's vector has length 1 (0.36 + 0.2304 + 0.4096), and the wall's u, v and normal are the
  // x, y and z axes, so it must come back unchanged. The scale of 0.1 in the coordinates must not
  // alter the lean.
  expect(x).toBeCloseTo(0.6, 5);
  expect(y).toBeCloseTo(0.48, 5);
  expect(z).toBeCloseTo(0.64, 5);
});
