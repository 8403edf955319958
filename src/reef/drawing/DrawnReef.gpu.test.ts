/*
 * Draws a small reef on the GPU and reads the pixels back, to see that its shaders move what
 * should sway and leave the rest alone. The first test goes the whole way from placing items
 * through culling to the colour and velocity pictures. The second runs only the shader function
 * that unpacks colours.
 */
import { Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { seededRandom } from '../../math/numbers.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { SceneRenderer } from '../../render/drawing/SceneRenderer.ts';
import { Material } from '../../render/materials/Material.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { buildReefVariants } from '../organisms/buildReefVariants.ts';
import { ReefFloor } from '../placement/ReefFloor.ts';
import { ReefPlacer } from '../placement/ReefPlacer.ts';
import reefCommon from '../shading/reefCommon.wgsl?raw';
import { testSeabed } from '../testSeabed.ts';
import { DrawnReef } from './DrawnReef.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

const SIZE = 32;

test('a sea fan sways with the swell while the rock beside it stands still', async () => {
  const { kinds, models } = buildReefVariants();
  const seabed = testSeabed(() => 9);
  const placer = new ReefPlacer(seabed, models, new ReefFloor(seabed.heightAt));
  // The camera stands at x = 0 and looks along -z, so the rock falls into the left half of the
  // picture and the fan into the right. Fixed seeds make both the same in every run.
  placer.place('rock', -0.8, 0, seededRandom(1));
  placer.place('fan', 0.8, 0, seededRandom(1));
  const reef = new DrawnReef(placer.items, kinds);
  for (const { mesh, fadeMesh } of Object.values(reef.batches)) {
    // A batch may have no fade mesh, so missing ones are dropped before their material is read.
    for (const { material } of [mesh, fadeMesh].filter(drawn => !!drawn)) {
      if (material instanceof Material) material.lit = false;
    }
  }
  const scene = new Scene();
  scene.add(reef.group);

  const camera = new ReversedDepthCamera(60, 1, 0.1, 100);
  camera.position.set(0, -8.5, 1.9);
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  renderer.setSize(SIZE, SIZE);
  sharedUniforms.time.value = 3;
  sharedUniforms.dt.value = 0.1;
  GPU.beginFrame();
  writeCameraUniforms(camera, SIZE, SIZE);
  // Must come before the drawing: it fills the instance lists and decides which meshes are
  // visible.
  reef.update(camera);
  renderer.render();
  GPU.submit();

  const color = await readTexels(renderer.sceneRT.texture);
  const velocity = await readTexels(renderer.velocityTexture);
  const seen = { left: 0, right: 0 };
  const moving = { left: 0, right: 0 };
  for (let x = 0; x < SIZE; x++) {
    for (let y = 0; y < SIZE; y++) {
      const side = x < SIZE / 2 ? 'left' : 'right';
      if (color(x, y)[0] > 0) seen[side]++;
      // The first two channels hold the motion; lengths up to 1e-5 count as standing still.
      if (Math.hypot(...velocity(x, y).slice(0, 2)) > 1e-5) moving[side]++;
    }
  }
  // Without this count, an empty left half would pass as one that does not move.
  expect(seen.left).toBeGreaterThan(30);
  expect(moving.left).toBe(0);
  expect(seen.right).toBeGreaterThan(8);
  expect(moving.right).toBeGreaterThan(5);
  reef.dispose();
});

test('packed colours come out as they went in', async () => {
  // The last has a different small value in each channel, so it would show swapped channels and
  // errors in the darkest tones.
  const colors = [0xb0a07d, 0xd070ff, 0xffffff, 0x010203];
  // The unpacked colour is raised to 1/2.2 to undo the shader's curve, then packed again: 0xb0a07d
  // comes back as 176 · 65536 + 160 · 256 + 125 = 11575421. Whole numbers below 2^24 are exact in
  // 32-bit floats, so the comparison can be exact too.
  const bytes = await computeFloats(
    colors
      .map(
        (color, k) => `let c${k} = round(255.0 * pow(reefUnpackColor(u32(${color}.0)), vec3f(1.0 / 2.2)));
result[${k}] = c${k}.r * 65536.0 + c${k}.g * 256.0 + c${k}.b;`,
      )
      .join('\n'),
    colors.length,
    { code: reefCommon },
  );
  expect([...bytes]).toEqual(colors);
});
