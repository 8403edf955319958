/*
 * Checks how much sunlight and ambient light is left at points in water, in air and on land. The
 * setup registers the underwater lighting once in the shared `lightingHooks`; `lightAt` then runs
 * those hooks in a compute shader, with defines that choose the variant. The tests therefore
 * depend on the setup having run.
 */
import { PerspectiveCamera } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { lightingHooks } from '../../render/lighting/lightingHooks.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { createStillSea } from '../testSea.ts';
import { createUnderwaterLighting } from './createUnderwaterLighting.ts';

const LITE = { UNDERWATER_LIGHTING: 1 };
const FULL = { UNDERWATER_LIGHTING: 2 };

beforeAll(async () => {
  await GPU.init();
  const terrain = new ShaderModule({
    name: 'terrain',
    code: `fn terrainHeightAt(xz: vec2f) -> f32 { return select(-50.0, 5.0, xz.x > 10.0); }
fn terrainSunShadowAt(P: vec3f) -> f32 { return 0.5; }`,
  });
  const clouds = {
    shadowModule: new ShaderModule({ code: 'fn cloudsShadow(xz: vec2f) -> f32 { return 0.5; }' }),
  };
  createUnderwaterLighting({ ...createStillSea(), terrain: { module: terrain }, clouds }).update(
    new PerspectiveCamera(),
  );
  GPU.submit();
});

/** Factors on sunlight and on the light from all around, without the halves that clouds and hills take. */
async function lightAt(P: string, defines: Defines) {
  const { directModulation, ambientModulation } = lightingHooks.hooks;
  const light = await computeFloats(
    `let sun = hookDirectModulation(${P}, vec3f(0.0));
     let around = hookAmbientModulation(${P}, vec3f(0.0));
     result[0] = sun.r; result[1] = sun.g; result[2] = sun.b;
     result[3] = around.r; result[4] = around.g; result[5] = around.b;`,
    6,
    { modules: [directModulation, ambientModulation], defines },
  );
  return [...light];
}

// Rows with three numbers check sunlight only. The point at x = 30 lies below sea level but on
// land, so water must take nothing from it.
test.each<[string, string, Defines, number[]]>([
  ['5 cm under water', 'vec3f(0.0, -0.05, 0.0)', LITE, [0.985, 0.997, 0.998]],
  ['2 m under water', 'vec3f(0.0, -2.0, 0.0)', LITE, [0.421, 0.83, 0.889, 0.301, 0.696, 0.771]],
  ['2 m under water, far away', 'vec3f(-900.0, -2.0, 0.0)', FULL, [0.421, 0.83, 0.889, 0.301, 0.696, 0.771]],
  ['in a hollow on land', 'vec3f(30.0, -2.0, 0.0)', FULL, [1, 1, 1]],
  ['in the air', 'vec3f(0.0, 3.1, 0.0)', FULL, [1, 1, 1, 1, 1, 1]],
  ['for who knows no water', 'vec3f(0.0, -2.0, 0.0)', { UNDERWATER_LIGHTING: 0 }, [1, 1, 1, 1, 1, 1]],
])('%s', async (_, P, defines, expected) => {
  const light = await lightAt(P, defines);
  expected.forEach((value, i) => {
    // Clouds and hills each halve the sun, hence 0.25: a table value of 0.421 means about 0.105
    // measured. Ambient light is compared as it is.
    expect(light[i]).toBeCloseTo(i < 3 ? 0.25 * value : value, 3);
  });
});

test('terrain shades itself, and the sea its own light', async () => {
  // Nine metres up, water dims nothing, so only the shadow halves can show: one remains for
  // terrain, none for the sea.
  const P = 'vec3f(0.0, 9.0, 0.0)';
  expect((await lightAt(P, { ...FULL, HILL_SHADOW_SELF: 1 }))[0]).toBe(0.5);
  expect((await lightAt(P, { ...FULL, IS_WATER: 1 }))[0]).toBe(1);
});
