/*
 * Renders a few boxes through SceneRenderer and checks the colour, velocity, mask and depth
 * textures that a frame leaves behind. makeView builds the scene, a reversed-depth camera and the
 * renderer; its draw() writes the camera uniforms for the renderer's current size and submits a
 * whole frame, so a new size has to be set before it. A validation error scope is open around each
 * test, so that a WebGPU error fails the test although nothing throws.
 */
import { BoxGeometry, Group, Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { Material, type MaterialOptions } from '../materials/Material.ts';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { SceneMesh } from '../SceneMesh.ts';
import { MeshRenderer } from './MeshRenderer.ts';
import { RenderLayer, SCENE_COLOR_FORMATS, SCENE_DEPTH_FORMAT, SceneRenderer } from './SceneRenderer.ts';

beforeAll(() => GPU.init());
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** 16 × 8 pixels of a camera that looks along −z; boxes stand 4.5 m ahead, 2 m wide. */
function makeView() {
  const scene = new Scene();
  const camera = new ReversedDepthCamera(60, 2, 0.1, 1000);
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  const addBox = (x: number, layer: number, options: MaterialOptions) => {
    const mesh = new SceneMesh(new BoxGeometry(2, 2, 1), new Material({ lit: false, ...options }));
    mesh.position.set(x, 0, -5);
    mesh.layers.set(layer);
    scene.add(mesh);
    return mesh;
  };
  const draw = () => {
    GPU.beginFrame();
    writeCameraUniforms(camera, renderer.width, renderer.height);
    renderer.render();
    GPU.submit();
  };
  return { scene, camera, renderer, addBox, draw };
}

test('solid things, then their copies, then what is looked through; the rest is background', async () => {
  const { renderer, addBox, draw } = makeView();
  // A frame must pass validation even before a size has been set.
  draw();
  renderer.setSize(16, 8);
  renderer.clearColor = [0.25, 0.5, 1, 1];
  addBox(-3, RenderLayer.OPAQUE, { color: [1, 0, 0] });
  addBox(0, RenderLayer.TRANSPARENT, { color: [0, 1, 0], transparent: true, opacity: 0.5 });
  addBox(3, RenderLayer.SHADOW, { color: [0, 0, 1] });
  draw();

  const color = await readTexels(renderer.sceneRT.texture);
  // Half-opaque green over the background: 0.5 · (0, 1, 0) + 0.5 · (0.25, 0.5, 1). The box on the
  // shadow layer stays out of view, so the background shows in its place.
  expect([color(3, 4), color(7, 4), color(12, 4)]).toEqual([
    [1, 0, 0, 1],
    [0.125, 0.75, 0.5, 1],
    [0.25, 0.5, 1, 1],
  ]);
  const copy = await readTexels(renderer.opaqueCopy.texture);
  // Where the transparent box stands, the copy holds plain background, as it is taken before that
  // box is drawn.
  expect([copy(3, 4), copy(7, 4)]).toEqual([
    [1, 0, 0, 1],
    [0.25, 0.5, 1, 1],
  ]);
  expect((await readTexels(renderer.velocityTexture))(12, 4)).toEqual([0, 0]);
  expect((await readTexels(renderer.waterMaskTexture))(12, 4)).toEqual([0, 0, 0, 0]);
  const depth = await readTexels(renderer.opaqueDepthHalf.texture);
  // Reversed depth of the front face at 4.5 m: 0.1 · (1000 − 4.5) / (4.5 · 999.9) ≈ 0.0221. Empty
  // pixels hold 0, the far end.
  expect(depth(3, 4)[0]).toBeCloseTo(0.0221, 4);
  expect(depth(12, 4)).toEqual([0]);
});

test('the sky fills what solid things leave open, behind what is transparent', async () => {
  const { renderer, addBox, draw } = makeView();
  renderer.setSize(16, 8);
  // With 'equal' the sky passes where the depth still has its cleared value. The zero masks keep
  // velocity and mask untouched, although the shader returns all three targets.
  renderer.background = new FullscreenPass({
    label: 'test sky',
    colorFormats: SCENE_COLOR_FORMATS,
    depthFormat: SCENE_DEPTH_FORMAT,
    depthCompare: 'equal',
    writeMasks: [undefined, 0, 0],
    code: `
      struct Targets { @location(0) color: vec4f, @location(1) velocity: vec4f, @location(2) mask: vec4f }
      @fragment fn fs(in: FSIn) -> Targets { return Targets(vec4f(0.0, 0.0, 1.0, 1.0), vec4f(), vec4f()); }`,
  });
  addBox(-3, RenderLayer.OPAQUE, { color: [1, 0, 0] });
  addBox(0, RenderLayer.TRANSPARENT, { color: [0, 1, 0], transparent: true, opacity: 0.5 });
  draw();
  const color = await readTexels(renderer.sceneRT.texture);
  expect([color(3, 4), color(7, 4), color(12, 4)]).toEqual([
    [1, 0, 0, 1],
    [0, 0.5, 0.5, 1],
    [0, 0, 1, 1],
  ]);
});

test('hulls are drawn as their distance, unless the camera is aboard or looks away', async () => {
  const { renderer, camera, draw } = makeView();
  // Odd sizes put the centre of pixel (7, 4) exactly on the view axis.
  renderer.setSize(15, 9);
  const boat = new Group();
  boat.position.set(0, 0, -6);
  renderer.addHullMask(new BoxGeometry(2, 2, 2), boat);
  let calls = 0;
  renderer.onBeforeWater = () => calls++;
  draw();
  expect([renderer.hullMaskActive.value, calls]).toEqual([1, 1]);
  const mask = await readTexels(renderer.hullMaskRT.texture);
  // The hull's front face: 6 m to the boat's centre less half the box's depth of 2.
  expect(mask(7, 4)[0]).toBeCloseTo(5, 2);
  expect(mask(0, 0)).toEqual([0]);

  // Just 0.03 m before the front face at −5, closer than the near plane at 0.1, which would cut
  // the hull open.
  camera.position.set(0, 0, -4.97);
  draw();
  expect(renderer.hullMaskActive.value).toBe(0);
  // Back where the hull was active, but turned round, so that the boat lies behind the camera.
  camera.position.set(0, 0, 0);
  camera.rotation.y = Math.PI;
  draw();
  expect(renderer.hullMaskActive.value).toBe(0);
});
