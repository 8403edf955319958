/*
 * Draws single pixels with the terrain material's own shader modules and checks the numbers that
 * come back. One mesh is built up front and shared, so what a test changes on it, or on the shared
 * uniforms, stays for the tests after it. An error scope surrounds each test.
 */
import { PerspectiveCamera, Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { buildShader } from '../../gpu/buildShader.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { drawPixel } from '../../testing/drawPixel.ts';
import { TerrainData } from './TerrainData.ts';
import { TerrainGPU } from './TerrainGPU.ts';
import { TerrainMesh } from './TerrainMesh.ts';

let mesh: TerrainMesh;

beforeAll(async () => {
  await GPU.init();
  const terrainData = new TerrainData();
  const terrainGPU = new TerrainGPU(terrainData);
  mesh = new TerrainMesh({ scene: new Scene(), terrainData, terrainGPU });
});
// Validation errors of WebGPU don't throw by themselves; the scope collects them, and popping it
// after the test makes them fail it.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

/** What the material's functions say about a place, as one colour. */
function pixel(x: number, y: number, z: number, value: string) {
  // Read at each call, so that a change to the material between two pixels counts. `toFixed` keeps
  // a decimal point in the WGSL, 10 becoming 10.00, and rounds places to a hundredth.
  const { modules, defines, uniformBlock } = mesh.material;
  return drawPixel({
    modules,
    defines,
    bindings: { mat: { uniform: uniformBlock } },
    code: `@fragment fn fs() -> @location(0) vec4f {
      let g = groundAt(vec3f(${x.toFixed(2)}, ${y.toFixed(2)}, ${z.toFixed(2)}));
      return ${value};
    }`,
  });
}

test.each([
  [0, 60],
  [10, 70],
  [-78, 58],
])('the short way over the seabed at (%i, %i) shows what the long way shows', async (x, z) => {
  // A pixel carries four numbers, so the look is compared in two draws.
  const look = (name: string) => pixel(x, -5, z, `vec4f(${name}(g).albedo, ${name}(g).relief)`);
  const rest = (name: string) =>
    pixel(x, -5, z, `vec4f(${name}(g).ao, ${name}(g).roughness, ${name}(g).meadow, 0.0)`);
  // Makes sure that the short way applies here at all.
  expect((await pixel(x, -5, z, 'vec4f(f32(isDeepSeabed(g)))'))[0]).toBe(1);
  for (const measure of [look, rest]) {
    const [short, long] = [await measure('deepSeabedLook'), await measure('landLook')];
    expect(Math.max(...short.map((v, k) => Math.abs(v - long[k])))).toBeLessThan(1e-5);
    // Two black results would agree as well.
    expect(short[0]).toBeGreaterThan(0.005);
  }
});

test('the ground is what it looks like: rock on the cliff, meadow in the valley, sand on the beach', async () => {
  const at = (x: number, z: number, value: string) => pixel(x, mesh.data.heightAt(x, z), z, value);
  const [peak] = await at(-68.5, -444.5, 'vec4f(rockCoverAt(g, 0.5, 0.0).rock)');
  const [meadow] = await at(60, -190, 'vec4f(landLook(g).meadow)');
  const [r, , b] = await at(0, -75, 'vec4f(landLook(g).albedo, 1.0)');
  expect(peak).toBeGreaterThan(0.5);
  expect(meadow).toBeGreaterThan(0.8);
  expect(r).toBeGreaterThan(0.5);
  expect(b / r).toBeGreaterThan(0.5);
});

test('the wetness of the shore simulation replaces the damp band', async () => {
  const wetness = () => pixel(0, 0.25, -40, 'vec4f(terWetFoam(g.xz, 0.25), 0.0, 0.0)');
  expect(await wetness()).toEqual([0.5, 0, 0, 0]);
  const version = mesh.material.version;
  const tide = new ShaderModule({ name: 'tide', code: 'const TIDE: f32 = 0.75;' });
  // The constant lives in a module of its own: 0.75 below shows that the module came along, and
  // 0.25 that the height reached the function.
  mesh.wetness = {
    modules: [tide],
    code: 'fn terrainWetness(xz: vec2f, h: f32) -> vec2f { return vec2f(TIDE, h); }',
  };
  mesh.finalizeMaterial();
  // The second call must not add the function again, which the count at the end checks.
  mesh.finalizeMaterial();
  expect(await wetness()).toEqual([0.75, 0.25, 0, 0]);
  expect(mesh.material.version).toBeGreaterThan(version);
  const { code } = buildShader({
    modules: mesh.material.modules,
    bindings: { mat: { uniform: mesh.material.uniformBlock } },
  });
  expect(code.match(/fn terrainWetness\b/g)).toHaveLength(1);
});

test('gusts travel with the wind and never rest', () => {
  // Even without wind, two seconds carry the gusts 3 units, or 1.5 a second.
  sharedUniforms.windSpeed.value = 0;
  sharedUniforms.dt.value = 2;
  mesh.update(new PerspectiveCamera());
  expect(mesh.gustOffset.length()).toBeCloseTo(3);
  // The uniform holds the same vector, not a copy, so changes in place reach it.
  expect(mesh.material.uniforms.gustOffset.value).toBe(mesh.gustOffset);
});
