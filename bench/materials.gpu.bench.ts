/*
 * Renders one scene of many materials a single time and reports two times: until the frame is
 * submitted, and until its pipelines are ready. The device's pipeline function is wrapped
 * beforehand, so that the requests made by the render are counted.
 */
import { BoxGeometry, Color, PerspectiveCamera, Scene } from 'three';
import { GPU } from '../src/gpu/GPU.ts';
import { RenderTarget } from '../src/gpu/RenderTarget.ts';
import { MeshRenderer } from '../src/render/drawing/MeshRenderer.ts';
import { physicalMaterial } from '../src/render/materials/SceneMaterial.ts';
import { SceneMesh } from '../src/render/SceneMesh.ts';
import { print } from './measure.ts';

const KINDS = 10;
const MATERIALS = 100;

/** How long a scene of many materials takes to compile, and what a first picture costs the page. */
export default async function () {
  await GPU.init();
  const device = GPU.requireDevice();
  let compiled = 0;
  // Bound to the device, because a native method fails when it is called without its own object.
  const create = device.createRenderPipelineAsync.bind(device);
  device.createRenderPipelineAsync = descriptor => {
    compiled++;
    return create(descriptor);
  };
  const scene = new Scene();
  const geometry = new BoxGeometry();
  for (let i = 0; i < MATERIALS; i++) {
    // Material 23 is of kind 3: clearcoat 1 and a roughness of 3.0 / 10.0 in its shader text. Its
    // colour comes from 23 / 100.
    const kind = i % KINDS;
    const material = physicalMaterial({
      color: new Color().setHSL(i / MATERIALS, 0.5, 0.5),
      clearcoat: kind % 2,
      surface: `s.roughness = ${kind}.0 / ${KINDS}.0;`,
    });
    scene.add(new SceneMesh(geometry, material));
  }
  const target = new RenderTarget(64, 64, {
    colors: ['rgba16float', 'rgba16float', 'rgba8unorm'],
    depth: 'depth32float',
  });
  const renderer = new MeshRenderer();
  renderer.precompiling = true;

  const start = performance.now();
  GPU.beginFrame();
  renderer.render(scene, {
    camera: new PerspectiveCamera(),
    colorFormats: target.formats,
    colorViews: target.textures.map(texture => texture.view()),
    depthFormat: 'depth32float',
    depthView: target.depthTexture?.view(),
  });
  GPU.submit();
  const assembled = performance.now();
  await GPU.pipelinesReady();
  console.log(`  ${MATERIALS} materials of ${KINDS} kinds, ${compiled} pipelines compiled`);
  print('assembling their shaders', assembled - start, 'ms');
  // Counted from the same start, so this figure includes the assembling: 40 ms and then 260 ms of
  // waiting print as 300.
  print('until all have compiled', performance.now() - start, 'ms');
}
