/*
 * Draws three coloured planes through the batch, once for the sun's shadow map and once for the
 * main view, and reads texels and shadow samples back from the GPU. Records go into `data`, the
 * calls between `begin` and `commit` choose which record is drawn with which kind, and two meshes
 * draw the plain and the fading list. Both meshes must exist before rendering, and the results can
 * only be read after `GPU.submit`. An error scope around each test turns WebGPU validation errors
 * into failures.
 */
import { PlaneGeometry, Scene, Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { MeshRenderer } from '../drawing/MeshRenderer.ts';
import { SceneRenderer } from '../drawing/SceneRenderer.ts';
import { Material } from '../materials/Material.ts';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { SunShadowMaps } from '../shadows/SunShadowMaps.ts';
import { sunShadowModule } from '../shadows/sunShadowModule.ts';
import { InstanceBatch } from './InstanceBatch.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** Places a record at its first vec4f and colours it by the second. */
function recordMaterial(batch: InstanceBatch, index: string, color: string): Material {
  // `record` returns WGSL text, not values, so the snippet passed as `index` has to declare a
  // shader variable called `index` before these expressions are used.
  const [place, tint] = batch.record('index');
  return new Material({
    lit: false,
    side: 'double',
    modules: [batch.module],
    attributes: { aData: 'vec4f', aKind: 'f32' },
    varyings: { tint: 'vec3f' },
    vertex: `${index}
      v.useWorld = true;
      v.worldPos = v.position + ${place}.xyz;
      o.tint = ${tint}.rgb * ${color};`,
    surface: 's.albedo = in.vs.tint;',
  });
}

test('shadow stand-ins show in the shadow map alone, and fading instances in their own mesh', async () => {
  const plane = new PlaneGeometry(2, 2);
  const kinds = [{ geometry: plane }, { geometry: plane, shadow: true, shadowOnly: true }];
  const batch = new InstanceBatch('Test.planes', kinds, { maxInstances: 4, fade: true });
  batch.data.set([-3, 0, -5, 1, 1, 0, 0, 0], 0);
  batch.data.set([0, 0, -5, 1, 0, 1, 0, 0], 16);
  batch.data.set([3, 0, -5, 1, 0, 0, 1, 0], 32);
  // Raising the flag uploads at once instead of at the next draw, so it has to come after the
  // three records are written.
  batch.dataAttr.needsUpdate = true;
  batch.begin();
  // Record 1 is listed with the shadow-only kind alone, so nothing draws it in the main pass.
  batch.add(1, 1);
  batch.add(0, 0);
  batch.addFade(0, 2, 0.5, true);
  batch.commit();

  const scene = new Scene();
  const index = `let index = ${batch.recordIndex()};`;
  scene.add(batch.createMesh(recordMaterial(batch, index, '1.0'), { castShadow: true }));
  const entry = `let entry = ${batch.fadeEntry()}; let index = entry.index;`;
  scene.add(batch.createFadeMesh(recordMaterial(batch, entry, 'entry.fade * entry.outgoing')));

  const camera = new ReversedDepthCamera(60, 2, 0.1, 1000);
  const meshRenderer = new MeshRenderer();
  const renderer = new SceneRenderer(meshRenderer, scene, camera);
  renderer.setSize(16, 8);
  const shadows = new SunShadowMaps({ size: 64, splits: [10] });
  GPU.beginFrame();
  writeCameraUniforms(camera, 16, 8);
  shadows.render(scene, meshRenderer, shadows.update(camera, new Vector3(0, 0, 1)));
  renderer.render();
  GPU.submit();

  const color = await readTexels(renderer.sceneRT.texture);
  expect([color(3, 4), color(7, 4)]).toEqual([
    [1, 0, 0, 1],
    [0, 0, 0, 1],
  ]);
  // Fade is stored in 7 bits: 0.5 * 127 = 63.5 rounds to 64, so the shader gets 64/127 rather than
  // exactly 0.5.
  expect(color(12, 4)[2]).toBeCloseTo(64 / 127, 3);

  const lit = await computeFloats(
    'for (var i = 0; i < 3; i++) { result[i] = sunShadowHard(vec3f(3.0 * f32(i - 1), 0.0, -6.0)); }',
    3,
    { modules: [sunShadowModule] },
  );
  // The samples lie 1 m behind the planes as seen from the sun. Only the middle one is dark,
  // because kind 0 has no `shadow` flag and the fade mesh does not cast.
  expect([...lit]).toEqual([1, 0, 1]);

  batch.begin();
  batch.commit();
  expect([batch.fadeMesh?.visible, batch.visibleTriangles]).toEqual([false, 0]);
  batch.dispose();
});
