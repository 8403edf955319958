/*
 * Questions the terrain material's own shader functions through single drawn pixels, then renders
 * the whole mesh once to look for gaps and moves the wind by hand. One mesh serves all tests, and
 * the wetness hook set along the way is never removed. Tests that expect the ground without it
 * must therefore come before that one.
 */
import { PerspectiveCamera, Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { buildShader } from '../gpu/buildShader.ts';
import { sharedUniforms, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { readTexture } from '../gpu/readTexture.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import { MeshRenderer } from '../render/drawing/MeshRenderer.ts';
import { SceneRenderer } from '../render/drawing/SceneRenderer.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import { drawPixel } from '../testing/drawPixel.ts';
import { TerrainData } from './TerrainData.ts';
import { TerrainGPU } from './TerrainGPU.ts';
import { TerrainMesh } from './TerrainMesh.ts';

const scene = new Scene();
let mesh: TerrainMesh;

beforeAll(async () => {
  await GPU.init();
  const terrainData = new TerrainData();
  const terrainGPU = new TerrainGPU(terrainData);
  mesh = new TerrainMesh({ scene, terrainData, terrainGPU });
});
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => {
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

/**
 * What the material's functions say about the ground, as one colour. Add `pixel` to places: some drivers sample
 * a place that is the same in all pixels as NaN.
 */
function ask(value: string, code = '') {
  // Read from the material at each call, so a question asked after `finalizeMaterial` meets the
  // newly assembled modules.
  const { modules, defines, uniformBlock } = mesh.material;
  return drawPixel({
    modules,
    defines,
    bindings: { mat: { uniform: uniformBlock } },
    code: `var<private> pixel: vec3f;
      ${code}
      @fragment fn fs(@builtin(position) position: vec4f) -> @location(0) vec4f {
        pixel = 1e-4 * position.xzy;
        return ${value};
      }`,
  });
}

test('the short way to the look of the seabed shows what the long way shows', async () => {
  // Returns the largest difference among the seven compared channels. A place that is not deep
  // seabed, or whose colour is almost black, returns 1.0 instead and fails, so the test can't pass
  // by comparing nothing.
  const seam = `
    fn seam(x: f32, z: f32) -> f32 {
      let g = groundAt(vec3f(x, -5.0, z) + pixel);
      let a = deepSeabedLook(g);
      let b = landLook(g);
      let color = abs(a.albedo - b.albedo);
      let rest = abs(vec4f(a.roughness, a.ao, a.relief, a.meadow) - vec4f(b.roughness, b.ao, b.relief, b.meadow));
      let worst = max(max(color.x, max(color.y, color.z)), max(max(rest.x, rest.y), max(rest.z, rest.w)));
      return select(1.0, worst, isDeepSeabed(g) && any(a.albedo > vec3f(0.005)));
    }`;
  const seams = await ask(
    'vec4f(seam(0.0, 60.0), seam(10.0, 70.0), seam(-78.0, 58.0), seam(5.0, 40.0))',
    seam,
  );
  expect(Math.max(...seams)).toBeLessThan(1e-5);
});

test('the ground is what it looks like: rock on the cliff, meadow in the valley, sand on the beach', async () => {
  // The height comes from the CPU terrain and is written into the shader text as a number, so each
  // place lies on the ground.
  const at = (x: number, z: number) => `groundAt(vec3f(${x}, ${mesh.data.heightAt(x, z)}, ${z}) + pixel)`;
  const [rock, meadow, red, blue] = await ask(`vec4f(
    rockCoverAt(${at(-68.5, -444.5)}, 0.5, 0.0).rock,
    landLook(${at(60, -190)}).meadow,
    landLook(${at(0, -75)}).albedo.rb)`);
  expect(rock).toBeGreaterThan(0.5);
  expect(meadow).toBeGreaterThan(0.8);
  expect(red).toBeGreaterThan(0.5);
  expect(blue / red).toBeGreaterThan(0.5);
});

test('the shaded headland over the bay is as bright as wet rock and moss, not black and not chalky', async () => {
  // Averages 32 by 32 points one metre apart, from (-225, -5) to (-194, 26). It sums the luminance
  // of the albedo alone, so neither sun nor shadow enters the result.
  const [reflected] = await ask(
    'vec4f(meanLight(vec2f(-225.0, -5.0)))',
    `fn meanLight(corner: vec2f) -> f32 {
      var sum = 0.0;
      for (var i = 0; i < 1024; i++) {
        let xz = corner + vec2f(f32(i % 32), f32(i / 32));
        sum += luminance(landLook(groundAt(vec3f(xz.x, terrainHeightAt(xz), xz.y) + pixel)).albedo);
      }
      return sum / 1024.0;
    }`,
  );
  expect(reflected).toBeGreaterThan(0.05);
  expect(reflected).toBeLessThan(0.12);
});

test('the wetness of the shore simulation replaces the damp band', async () => {
  // At height 0.25 the built-in damp band gives 0.5 and no foam. The hook below returns its
  // module's constant and the height it was handed, so 0.75 and 0.25 show that both its
  // dependencies and its arguments arrive.
  const wetness = () => ask('vec4f(terWetFoam(vec2f(0.0, -40.0), 0.25, 0.01), 0.0, 0.0)');
  expect(await wetness()).toEqual([0.5, 0, 0, 0]);
  const version = mesh.material.version;
  const tide = new ShaderModule({ name: 'tide', code: 'const TIDE: f32 = 0.75;' });
  mesh.wetness = {
    modules: [tide],
    code: 'fn terrainWetness(xz: vec2f, h: f32, pixel: f32) -> vec2f { return vec2f(TIDE, h); }',
  };
  // The second call shows that the module list is built afresh and not appended to; otherwise
  // `terrainWetness` could be defined twice in the shader.
  mesh.finalizeMaterial();
  mesh.finalizeMaterial();
  expect(await wetness()).toEqual([0.75, 0.25, 0, 0]);
  expect(mesh.material.version).toBeGreaterThan(version);
  const { code } = buildShader({
    modules: mesh.material.modules,
    bindings: { mat: { uniform: mesh.material.uniformBlock } },
  });
  expect(code.match(/fn terrainWetness\b/g)).toHaveLength(1);
});

test('no crack opens between the levels of detail on a steep slope', async () => {
  const [width, height] = [600, 400];
  const camera = new ReversedDepthCamera(70, width / height, 0.06, 60_000);
  // Pitched about 60 degrees down with a vertical view of 70, the camera has its upper edge some
  // 25 degrees below the horizon. No sky is in the picture, so each pixel should be covered by
  // ground.
  camera.position.set(-17, 255, -443);
  camera.rotation.set(-1.05, 9, 0, 'YXZ');
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  renderer.setSize(width, height);
  // A clear alpha of 0 marks the pixels that no triangle has touched.
  renderer.clearColor = [0, 0, 0, 0];
  GPU.beginFrame();
  writeCameraUniforms(camera, width, height);
  mesh.update(camera);
  renderer.render();
  const { data } = await readTexture(renderer.sceneRT.texture);
  // The target holds four half floats per pixel, so alpha is every fourth value from index 3. Its
  // raw bits are 0 just where the clear colour was left.
  const halves = new Uint16Array(data.buffer);
  let holes = 0;
  for (let alpha = 3; alpha < halves.length; alpha += 4) if (halves[alpha] === 0) holes++;
  expect(holes).toBe(0);
});

test('gusts travel with the wind and never rest', () => {
  mesh.gustOffset.set(0, 0);
  // With no wind the base speed of 1.5 remains: (0.7 * 0 + 1.5) * 2 s moves the gusts 3 m along a
  // wind direction of length 1.
  sharedUniforms.windSpeed.value = 0;
  sharedUniforms.dt.value = 2;
  mesh.update(new PerspectiveCamera());
  expect(mesh.gustOffset.length()).toBeCloseTo(3);
  // The uniform must hold the same vector object, since `update` changes it in place and never
  // sets the uniform again.
  expect(mesh.material.uniforms.gustOffset.value).toBe(mesh.gustOffset);
});
