/*
 * Draws two-slot instance records through a full scene pass and reads pixels back, so record data,
 * WGSL field access and instance count are checked together. The material takes slot 0 as an
 * offset and slot 1 as a colour. Each draw commits the records before rendering, because the
 * shader reads the storage buffer and not the array.
 */
import { type Camera, PlaneGeometry, Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { MeshRenderer } from '../drawing/MeshRenderer.ts';
import { SceneRenderer } from '../drawing/SceneRenderer.ts';
import { Material } from '../materials/Material.ts';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { SunShadowMaps } from '../shadows/SunShadowMaps.ts';
import { createRecordMesh } from './createRecordMesh.ts';
import { InstanceRecords } from './InstanceRecords.ts';

beforeAll(() => GPU.init());
// WebGPU reports validation errors without throwing, so a scope collects them and the matching pop
// fails the test.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

test('each record is drawn where it says, and only this frame’s records are', async () => {
  const records = new InstanceRecords('testThings', 2, 2);
  const material = new Material({
    lit: false,
    side: 'double',
    bindings: { testThings: { storage: records.buffer } },
    varyings: { tint: 'vec3f' },
    vertex: `v.useWorld = true;
      v.worldPos = v.position + ${records.field(0)}.xyz;
      o.tint = ${records.field(1)}.rgb;`,
    surface: 's.albedo = in.vs.tint;',
  });
  const csm = new SunShadowMaps({ size: 64, splits: [10, 20] });
  const mesh = createRecordMesh('Things', new PlaneGeometry(2, 2), material, records, { csm });
  const scene = new Scene();
  scene.add(mesh);
  const camera = new ReversedDepthCamera(60, 2, 0.1, 1000);
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  renderer.setSize(16, 8);
  const draw = async () => {
    records.commit();
    GPU.beginFrame();
    writeCameraUniforms(camera, 16, 8);
    renderer.render();
    GPU.submit();
    const color = await readTexels(renderer.sceneRT.texture);
    // At 5 m the picture is about 11.5 m wide, so quads centred on x = -3 and x = 3 cover columns
    // 3 and 12.
    return [color(3, 4), color(12, 4)].map(texel => texel.slice(0, 3));
  };

  // With a stride of two vec4f, the pushes return offsets 0 and 8.
  records.data.set([-3, 0, -5, 0, 1, 0, 0, 0], records.push());
  records.data.set([3, 0, -5, 0, 0, 1, 0, 0], records.push());
  expect(records.push()).toBe(-1);
  expect(await draw()).toEqual([
    [1, 0, 0],
    [0, 1, 0],
  ]);

  // The next push returns 0 again and overwrites red, while green stays in the second slot and
  // would show if the count were ignored.
  records.begin();
  records.data.set([3, 0, -5, 0, 0, 0, 1, 0], records.push());
  expect(await draw()).toEqual([
    [0, 0, 0],
    [0, 0, 1],
  ]);

  const drawnFor = (view: Camera) => {
    mesh.onBeforeRender(null, null, view, mesh.geometry, material, null);
    return Number(Reflect.get(mesh.geometry, 'instanceCount'));
  };
  // One record is pending, and the second cascade counts as far, so it gets none.
  expect(csm.cascades.map(cascade => drawnFor(cascade.camera))).toEqual([1, 0]);
});
