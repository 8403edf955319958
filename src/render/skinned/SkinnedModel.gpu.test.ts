/*
 * Draws a skinned square on a real GPU device and reads single texels back to check shading and
 * motion. The square is written as a GLB in memory, parsed and built into a model, and then each
 * picture follows a change of the model's pose. Velocity is the difference between the current and
 * previous joint matrices, so the order of `update`, `hold` and drawing decides what is expected.
 */
import { Scene, Vector3 } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { MeshRenderer } from '../drawing/MeshRenderer.ts';
import { SceneRenderer } from '../drawing/SceneRenderer.ts';
import { GlbWriter } from '../files/GlbWriter.ts';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { SkinnedModel } from './SkinnedModel.ts';
import { parseSkinnedGlb } from './skinnedGlb.ts';

beforeAll(() => GPU.init());
// Validation errors raised during a test are caught by this scope, and the check after the test
// fails unless popping it gives null.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** A PNG of one colour. */
async function pngOf(color: string): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(2, 2);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no 2D canvas');
  context.fillStyle = color;
  context.fillRect(0, 0, 2, 2);
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
}

/** A 2 × 2 m square that faces +z on one joint, which a clip moves 1 m to the right in a second. */
async function makeSquare(): Promise<ArrayBuffer> {
  const writer = new GlbWriter();
  // The joint indices are all 0, the first entry of the skin's `joints`, which is node 1. Four
  // weights of 0.125 add up to 0.5, so the square keeps its size only if they are scaled to 0.25
  // each.
  const attributes = {
    POSITION: writer.accessor(new Float32Array([-1, -1, 0, 1, -1, 0, 1, 1, 0, -1, 1, 0]), 'VEC3'),
    NORMAL: writer.accessor(new Float32Array([0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1]), 'VEC3'),
    TEXCOORD_0: writer.accessor(new Float32Array([0, 1, 1, 1, 1, 0, 0, 0]), 'VEC2'),
    JOINTS_0: writer.accessor(new Uint8Array(16), 'VEC4'),
    WEIGHTS_0: writer.accessor(new Float32Array(16).fill(0.125), 'VEC4'),
  };
  // Byte indices take the path on which the geometry widens them to 32 bits.
  const indices = writer.accessor(new Uint8Array([0, 1, 2, 0, 2, 3]), 'SCALAR');
  const input = writer.accessor(new Float32Array([0, 1]), 'SCALAR');
  const output = writer.accessor(new Float32Array([0, 0, 0, 1, 0, 0]), 'VEC3');
  return writer.file({
    nodes: [{ mesh: 0, skin: 0 }, { name: 'hand' }],
    meshes: [{ primitives: [{ attributes, indices, material: 0 }] }],
    skins: [{ joints: [1] }],
    materials: [
      {
        name: 'cloth',
        pbrMetallicRoughness: { baseColorTexture: { index: 0 }, metallicFactor: 0 },
        normalTexture: { index: 1 },
      },
    ],
    textures: [{ source: 0 }, { source: 1 }],
    images: [
      { bufferView: writer.view(await pngOf('#ff0000')), mimeType: 'image/png' },
      // Leans to the right and, green, up.
      { bufferView: writer.view(await pngOf('rgb(204, 204, 200)')), mimeType: 'image/png' },
    ],
    animations: [
      {
        name: 'slide',
        samplers: [{ input, output }],
        channels: [{ sampler: 0, target: { node: 1, path: 'translation' } }],
      },
    ],
  });
}

test('a joint carries its vertices, with their motion, and the textures lie on them', async () => {
  const model = await SkinnedModel.create(parseSkinnedGlb(await makeSquare()), {
    materials: ({ name }) => ({ name, surface: 's.emissive = s.normal; s.albedo *= 0.5;' }),
  });
  const [material] = model.materials;
  // Unlit, the picture shows emissive plus albedo: the normal, with half of the texture's red on
  // top.
  material.lit = false;
  model.group.position.z = -5;
  const scene = new Scene();
  scene.add(model.group);
  const camera = new ReversedDepthCamera(60, 2, 0.1, 1000);
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  renderer.setSize(16, 8);
  const draw = async () => {
    GPU.beginFrame();
    writeCameraUniforms(camera, 16, 8);
    renderer.render();
    GPU.submit();
    // Texel (8, 4) lies beside the middle of the 16 × 8 picture and is still on the square after a
    // move of 0.5 m, about 0.7 texels.
    return (await readTexels(renderer.velocityTexture))(8, 4);
  };

  model.play('slide', { loop: false });
  // A step of 0 makes the previous pose equal to the current one, so the first picture has no
  // velocity.
  model.update(0);
  expect((await draw())[0]).toBeCloseTo(0, 6);
  const [r, g, b] = (await readTexels(renderer.sceneRT.texture))(8, 4);
  // The normal map's 204 decodes to 204 / 255 × 2 - 1 = 0.6, and its 200 to about 0.57.
  const lean = new Vector3(0.6, 0.6, 0.57).normalize();
  expect(r - 0.5).toBeCloseTo(lean.x, 1);
  expect(g).toBeCloseTo(lean.y, 1);
  expect(b).toBeCloseTo(lean.z, 1);

  model.update(0.5);
  expect(model.nodeWorld('hand', new Vector3())?.x).toBe(0.5);
  // 0.5 m of the 11.5 m that the view is wide at this distance.
  expect((await draw())[0]).toBeCloseTo(0.0433, 3);
  // No time passes here: `hold` copies the current joint matrices over the previous ones, which
  // brings the velocity back to 0.
  model.hold();
  expect((await draw())[0]).toBeCloseTo(0, 6);
  model.dispose();
});

test('unknown clips and files without a skin are refused', async () => {
  // The constructor alone makes the clips available; meshes and materials are added by `create`.
  const model = new SkinnedModel(parseSkinnedGlb(await makeSquare()));
  expect([model.clipDuration('slide'), model.clipDuration('run')]).toEqual([1, 0]);
  expect(() => model.play('run')).toThrow('SkinnedModel: no clip run');
  expect(() => new SkinnedModel(parseSkinnedGlb(new GlbWriter().file({})))).toThrow('SkinnedModel: no skin');
});
