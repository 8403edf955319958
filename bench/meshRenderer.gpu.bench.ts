/*
 * Draws the same crowd with two renderers and compares the CPU time that each needs for a frame.
 * Both are wrapped as a candidate, which hides how a frame is recorded, how its end is awaited and
 * where its draws are counted. The main function takes frames from them in turn, drops the warm-up
 * and prints the rest as best, median and share. At the end it measures the garbage of the first
 * renderer alone. Sizes, colours and cameras are shared, so a change to one side has to be made on
 * the other too.
 */
import {
  Color,
  DirectionalLight,
  Mesh,
  MeshStandardMaterial,
  OrthographicCamera,
  PerspectiveCamera,
  Scene,
  WebGPUCoordinateSystem,
} from 'three';
import { RenderTarget as TheirTarget, WebGPURenderer } from 'three/webgpu';
import { createViewFrameBlock, writeCameraUniforms } from '../src/gpu/frameBlock.ts';
import { GPU } from '../src/gpu/GPU.ts';
import { GpuTexture } from '../src/gpu/GpuTexture.ts';
import { RenderTarget } from '../src/gpu/RenderTarget.ts';
import { MeshRenderer } from '../src/render/drawing/MeshRenderer.ts';
import { sceneMaterial } from '../src/render/materials/SceneMaterial.ts';
import { SceneMesh } from '../src/render/SceneMesh.ts';
import { addCrowd, CASCADES, MATERIALS, MESHES } from './crowd.ts';
import { heapSize, median, print } from './measure.ts';

const WIDTH = 320;
const HEIGHT = 180;
const SHADOW_SIZE = 256;
const WARM_UP = 30;
const FRAMES = 60;

interface Candidate {
  /** Records and submits one frame. */
  frame(): void;
  /**
   * Resolves when the GPU is through with the submitted work; waiting for it keeps one frame's
   * work out of the next one's time.
   */
  finished(): Promise<unknown>;
  /**
   * Read this after a frame: the count comes from the renderer's own statistics.
   */
  draws(): number;
}

/** CPU time of one frame of many meshes, beside the scene library's own renderer. */
export default async function () {
  const ours = await createOurs();
  const theirs = await createTheirs();
  const times = { ours: [] as number[], theirs: [] as number[] };
  // By turns, so that both see the same machine.
  for (let i = 0; i < WARM_UP + FRAMES; i++) {
    // The elements are evaluated in order, so the second candidate starts only when the first
    // one's GPU work is done.
    const [time, theirTime] = [await frameTime(ours), await frameTime(theirs)];
    // The first 30 of the 90 rounds run but leave no times, so that compiling and other first-time
    // work stay out of the figures.
    if (i < WARM_UP) continue;
    times.ours.push(time);
    times.theirs.push(theirTime);
  }
  console.log(`  ${MESHES} meshes, ${MATERIALS} materials, ${CASCADES} shadow cascades`);
  // Other work on the machine only ever adds: the best frame tells what the code itself takes.
  for (const [name, of] of [
    ['best', best],
    ['median', median],
  ] as const) {
    print(`${name} frame, ${ours.draws()} draws`, of(times.ours), 'ms');
    print(`${name} frame of three/webgpu, ${theirs.draws()} draws`, of(times.theirs), 'ms');
    // With 2 ms against 8 ms this prints 25 %: less than 100 means that our frame is the shorter
    // one.
    print('  share of its time', (100 * of(times.ours)) / of(times.theirs), '%');
  }
  print('garbage a draw', await garbage(ours), 'bytes');
}

/** Milliseconds that it takes to record and submit a frame; the GPU's work comes after. */
async function frameTime(candidate: Candidate): Promise<number> {
  const start = performance.now();
  candidate.frame();
  // Taken before the wait, or the GPU's time would be counted as well.
  const time = performance.now() - start;
  await candidate.finished();
  return time;
}

function best(times: readonly number[]): number {
  return Math.min(...times);
}

/** Bytes of garbage that a frame leaves behind for each of its draws. */
async function garbage(candidate: Candidate): Promise<number> {
  // If a collection falls within a frame, its difference comes out too small or even negative. The
  // median of nine passes over a few such frames.
  const perFrame: number[] = [];
  for (let i = 0; i < 9; i++) {
    const before = await heapSize();
    candidate.frame();
    // The heap is read before the wait, so that only the frame itself lies between the two
    // readings.
    perFrame.push((await heapSize()) - before);
    await candidate.finished();
  }
  return median(perFrame) / candidate.draws();
}

async function createOurs(): Promise<Candidate> {
  await GPU.init();
  const scene = new Scene();
  const materials = Array.from({ length: MATERIALS }, (_, i) =>
    sceneMaterial({ color: new Color().setHSL(i / MATERIALS, 0.5, 0.5) }),
  );
  // The crowd hands over an index below MATERIALS, which picks one of the shared materials.
  addCrowd(scene, (geometry, material) => new SceneMesh(geometry, materials[material]));
  const camera = createCamera();
  const target = new RenderTarget(WIDTH, HEIGHT, {
    colors: ['rgba16float', 'rgba16float', 'rgba8unorm'],
    depth: 'depth32float',
  });
  // The frame is submitted once, after all its passes, so each cascade has a block of its own for
  // its camera's values.
  const cascades = Array.from({ length: CASCADES }, (_, i) => ({
    camera: createSun(i),
    block: createViewFrameBlock(`cascade ${i}`),
    map: new GpuTexture({
      width: SHADOW_SIZE,
      height: SHADOW_SIZE,
      format: 'depth32float',
      usage: ['render'],
    }),
  }));
  const renderer = new MeshRenderer();
  return {
    frame() {
      GPU.beginFrame();
      for (const { camera: sun, block, map } of cascades) {
        writeCameraUniforms(sun, SHADOW_SIZE, SHADOW_SIZE, { block });
        renderer.render(scene, {
          kind: 'depth',
          camera: sun,
          frameBlock: block,
          depthFormat: 'depth32float',
          depthCompare: 'less-equal',
          depthView: map.view(),
          clearDepth: 1,
        });
      }
      // The main view names no block, neither here nor in its render call, unlike the cascades
      // above.
      writeCameraUniforms(camera, WIDTH, HEIGHT);
      renderer.render(scene, {
        camera,
        colorFormats: target.formats,
        colorViews: target.textures.map(texture => texture.view()),
        clearColors: target.textures.map(() => [0, 0, 0, 0]),
        depthFormat: 'depth32float',
        depthCompare: 'less-equal',
        depthView: target.depthTexture?.view(),
        clearDepth: 1,
      });
      GPU.submit();
    },
    finished: () => GPU.requireDevice().queue.onSubmittedWorkDone(),
    draws: () => renderer.stats.draws,
  };
}

async function createTheirs(): Promise<Candidate> {
  const renderer = new WebGPURenderer();
  await renderer.init();
  renderer.setRenderTarget(new TheirTarget(WIDTH, HEIGHT));
  renderer.shadowMap.enabled = true;
  // The counters now grow until frame() resets them, so that the draws of the shadow passes and of
  // the main view add up to one frame's count.
  renderer.info.autoReset = false;
  const scene = new Scene();
  const materials = Array.from(
    { length: MATERIALS },
    (_, i) => new MeshStandardMaterial({ color: new Color().setHSL(i / MATERIALS, 0.5, 0.5) }),
  );
  addCrowd(scene, (geometry, material) => new Mesh(geometry, materials[material]));
  // One light with a shadow map stands for each cascade. Its target stays at the origin, the point
  // that createSun looks at, so the light needs only the sun's position and the camera's bounds.
  for (let i = 0; i < CASCADES; i++) {
    const light = new DirectionalLight();
    const sun = createSun(i);
    light.position.copy(sun.position);
    light.castShadow = true;
    light.shadow.mapSize.set(SHADOW_SIZE, SHADOW_SIZE);
    light.shadow.camera.copy(sun);
    scene.add(light);
  }
  const camera = createCamera();
  // The device exists only once init() has finished, and the cast is needed to reach it through
  // the backend's type.
  const backend = renderer.backend as unknown as { device: GPUDevice };
  return {
    frame() {
      renderer.info.reset();
      renderer.render(scene, camera);
    },
    finished: () => backend.device.queue.onSubmittedWorkDone(),
    draws: () => renderer.info.render.drawCalls,
  };
}

function createCamera(): PerspectiveCamera {
  const camera = new PerspectiveCamera(60, WIDTH / HEIGHT, 0.1, 200);
  camera.coordinateSystem = WebGPUCoordinateSystem;
  // The coordinate system decides the depth range of the matrix, 0 to 1 for WebGPU, so the matrix
  // has to be built again after it is set.
  camera.updateProjectionMatrix();
  camera.position.set(0, 50, 20);
  camera.lookAt(0, 0, 0);
  return camera;
}

/** Every cascade sees the whole crowd, so that both renderers have the same draws. */
function createSun(cascade: number): OrthographicCamera {
  // Half the width of the view: 40, 50 and 60. The crowd's farthest mesh stands about 32 from the
  // origin, so even the smallest view holds it.
  const size = 40 + 10 * cascade;
  const camera = new OrthographicCamera(-size, size, size, -size, 0.1, 200);
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  camera.position.set(10, 60, 10 + cascade);
  camera.lookAt(0, 0, 0);
  return camera;
}
