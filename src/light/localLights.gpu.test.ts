/*
 * Runs the WGSL of lamps, lamp shelters and ground bounce on a real GPU and compares the numbers
 * it returns. Each test fills shared uniform blocks from the CPU side, splices calls to shader
 * functions into a string, and lets computeFloats run that and read `result` back. The blocks
 * outlive a test, so the lamp tests set the lamp count, and the flashlight's switch where used,
 * back to 0 at their end. Expected values follow from the geometry where possible, so moving a
 * lamp or a point means working them out again.
 */
import { beforeAll, expect, test } from 'vitest';
import { frameBlock, sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { surfaceModule } from '../render/materials/surfaceModule.ts';
import { TerrainData } from '../terrain/TerrainData.ts';
import { TerrainGPU } from '../terrain/TerrainGPU.ts';
import { computeFloats } from '../testing/computeFloats.ts';
import { GroundBounce } from './GroundBounce.ts';
import { writeShelter } from './LampShelter.ts';
import { FLASH, localLightParams } from './localLightParams.ts';
import { localLightsModule } from './localLightsModule.ts';

beforeAll(() => GPU.init());

/** The only lamp, which shines to all sides from a height (m); its range is given squared (m²). */
function hangLamp(height: number, squaredRange: number) {
  // The fourth components -1.5 and -2 stand in for the cosines of a cone. No cosine falls below
  // -1, so every direction counts as inside it.
  const { count, pos, col, dir } = localLightParams.fields;
  count.value = 1;
  pos.value[0].set(0, height, 0, squaredRange);
  col.value[0].set(1, 1, 1, -1.5);
  dir.value[0].set(0, -1, 0, -2);
  return { count, pos };
}

test('a lamp loses its red under water, its light at its range, and nothing without a cone', async () => {
  const { count, pos } = hangLamp(3, 100);
  frameBlock.fields.seaLevel.value = 0;
  // Builds one braced block, so that several can declare `s`, `acc` and `light` in the same
  // shader. `lamp` is the index of the first of three results. Multiplying by PI and by 9.15, the
  // squared distance of 3 m plus 0.15, cancels the diffuse and distance terms, which leaves the
  // range window and the water's tint. The block ends in a line comment, so whatever follows must
  // start on a new line.
  const shade = (out: string, P: string, lamp = 0) => `{
    var s: Surface;
    s.albedo = vec3f(1.0);
    s.roughness = 1.0;
    var acc: LightAccum;
    hookLocalLights(s, ${P}, vec3f(0.0, 1.0, 0.0), vec3f(0.0, 1.0, 0.0), &acc);
    let light = acc.directDiffuse * PI * ${(9 + 0.15).toFixed(2)};
    result[${lamp}] = light.r; result[${lamp + 1}] = light.g; result[${lamp + 2}] = light.b;
  } // ${out}`;
  const modules = [surfaceModule, localLightsModule];
  const above = await computeFloats(
    `${shade('dry', 'vec3f(0.0)')}
     result[3] = localLightsSpotProfile(-1.0, -1.5, -2.0);
     result[4] = localLightsSpotProfile(0.0, 0.98, 0.8);
     ${shade('far', 'vec3f(0.0, -7.1, 0.0)', 5)}`,
    8,
    { modules },
  );
  // 0.09 is the squared distance over the squared range, 9 / 100, which makes the window about
  // 0.984. The far point lies 10.1 m from the lamp, and 102.01 exceeds 100, so its light is
  // exactly 0.
  const window = (1 - 0.09 ** 2) ** 2;
  expect(above[0]).toBeCloseTo(window, 4);
  expect([above[3], above[4], above[5]]).toEqual([1, 0, 0]);

  // Lamp and point are now both below sea level and still 3 m apart. Distance and window therefore
  // stay as before, and dividing by the window leaves the water's share for each colour.
  pos.value[0].y = -1;
  const wet = await computeFloats(shade('wet', 'vec3f(0.0, -4.0, 0.0)'), 3, { modules });
  expect(Array.from(wet, light => light / window)).toEqual(
    [0.274, 0.757, 0.838].map(share => expect.closeTo(share, 2)),
  );
  count.value = 0;
});

test('the flashlight burns nothing out before the lens, and shines as far as any lamp', async () => {
  const { count } = hangLamp(50, 900);
  // Metres straight below the lamp. By the inverse square alone, the light at 0.5 m would be nine
  // times that at 1.5 m; the flashlight may differ by less than a tenth.
  const ways = [0.5, 1.5, 8];
  const code = ways.map(
    (way, i) => `{
    var s: Surface;
    s.albedo = vec3f(1.0);
    var acc: LightAccum;
    hookLocalLights(s, vec3f(0.0, ${(50 - way).toFixed(1)}, 0.0), vec3f(0.0, 1.0, 0.0), vec3f(0.0, 1.0, 0.0), &acc);
    result[${i}] = acc.directDiffuse.g * PI;
  }`,
  );
  const measure = async (flashOn: number) => {
    FLASH.on.value = flashOn;
    return computeFloats(code.join('\n'), 3, { modules: [surfaceModule, localLightsModule] });
  };
  // The two runs differ in FLASH.on alone. They are awaited in turn because both write that one
  // shared switch.
  const lamp = await measure(0);
  const flashlight = await measure(1);
  expect(flashlight[0] / flashlight[1]).toBeLessThan(1.1);
  expect(flashlight[2] / lamp[2]).toBeCloseTo(1, 2);
  FLASH.on.value = 0;
  count.value = 0;
});

test('the light of a sheltered lamp leaves over the low walls, and neither through the high one nor the roof', async () => {
  // Turned by a quarter: its own +z, where the wall reaches up to the roof, is the world's +x.
  const shelter = { x: 10, z: 0, yaw: Math.PI / 2, half: [1, 1], walls: [1, 1, 9, 1], roof: 3 } as const;
  writeShelter(0, shelter);
  writeShelter(1, undefined);
  // The lamp hangs at (10, 2, 0) and the walls stand 1 m from the centre. On its way to x = 7 the
  // ray passes the wall at a height of 1.33, above the low wall's 1; on its way to x = 8.5 it
  // passes at 0.67 and is stopped. The ray to x = 13 also passes at 1.33, so only the turned high
  // wall can stop it, and a yaw of the wrong sign would swap the two results.
  const places = [
    ['inside', 'vec3f(10.9, 0.2, 0.0)', 1],
    ['over the wall', 'vec3f(7.0, 0.0, 0.0)', 1],
    ['in the shadow of the wall', 'vec3f(8.5, 0.0, 0.0)', 0],
    ['behind the high wall', 'vec3f(13.0, 0.0, 0.0)', 0],
    ['above the roof', 'vec3f(10.0, 5.0, 0.3)', 0],
  ] as const;
  const light = (slot: number, place: string) =>
    `_localLightsLeavesShelter(${slot}, vec3f(10.0, 2.0, 0.0), ${place}, vec3f(0.0, 1.0, 0.0))`;
  const code = places.map(([, place], i) => `result[${i}] = ${light(0, place)};`);
  const modules = [surfaceModule, localLightsModule];
  // Slot 1 was written without a shelter, so the place above the roof, dark for slot 0, must get
  // all the light there.
  const shares = await computeFloats(`${code.join('\n')}\nresult[5] = ${light(1, places[4][1])};`, 6, {
    modules,
  });
  expect(places.map(([name], i) => [name, shares[i]])).toEqual(
    places.map(([name, , share]) => [name, share]),
  );
  expect(shares[5]).toBe(1);
});

test('sunlit sand lights what hangs above it, and the map is drawn only when the sun moves', async () => {
  const terrain = new TerrainData();
  terrain.heights.fill(3);
  const gpu = new TerrainGPU(terrain);
  const bounce = new GroundBounce({ terrain: gpu });
  sharedUniforms.sunDir.value.set(1, 1, 0).normalize();
  sharedUniforms.sunColor.value.setRGB(1, 1, 1);
  gpu.updateSunShadow();
  // The sun has not moved since the call before, so there is nothing to draw.
  expect(gpu.updateSunShadow()).toBe(false);
  const { lightingHooks } = await import('../render/lighting/lightingHooks.ts');
  // The map's alpha holds the height of the ground, 3 as filled above, which puts P one metre over
  // it. Dividing by map.r leaves the hook's own factor, 0.6 / π, whatever the colour of the sand.
  // A surface that faces up gets exactly none.
  const values = await computeFloats(
    `let map = textureLoad(groundBounceMap, vec2i(260, 241), 0);
     let P = vec3f(18.0, map.a + 1.0, -58.0);
     let below = hookBounce(P, vec3f(0.0, -1.0, 0.0));
     let above = hookBounce(P, vec3f(0.0, 1.0, 0.0));
     result[0] = map.r; result[1] = map.g; result[2] = map.b; result[3] = map.a;
     result[4] = below.r / map.r; result[5] = above.r;`,
    6,
    { modules: [lightingHooks.hooks.bounce] },
  );
  expect(values[3]).toBeCloseTo(3, 2);
  expect(Array.from(values.subarray(0, 3))).toEqual(
    [0.446, 0.359, 0.221].map(light => expect.closeTo(light, 2)),
  );
  expect(values[4]).toBeCloseTo(0.6 / Math.PI, 2);
  expect(values[5]).toBe(0);
  bounce.strength.value = 0;
});
