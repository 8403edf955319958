/*
 * Draws small scenes with MeshRenderer on a WebGPU device and compares texels, draw counts and
 * device calls with values worked out by hand. createStage ties a 4 × 4 target, a scene and a
 * renderer together; its frame() opens a GPU frame, writes the camera uniforms, records one pass
 * and submits, and texel() reads a pixel back afterwards. Tests that need several passes in a
 * frame call beginFrame, pass and GPU.submit themselves, in that order. They all share one GPU
 * object, so what a test changes on it has to be put back.
 */
import {
  BufferAttribute,
  BufferGeometry,
  Color,
  DataUtils,
  Matrix4,
  OrthographicCamera,
  PerspectiveCamera,
  PlaneGeometry,
  Scene,
  WebGPUCoordinateSystem,
} from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { Material, type MaterialOptions } from '../materials/Material.ts';
import { SceneInstancedMesh, SceneMesh, setIndirectDraws } from '../SceneMesh.ts';
import { MeshRenderer, type PassOptions } from './MeshRenderer.ts';

beforeAll(() => GPU.init());

const SIZE = 4;
const DEPTH = { depthFormat: 'depth32float', depthCompare: 'less-equal', clearDepth: 1 } as const;
/**
 * Row 2, column 2: 4 · 2 + 2 = 10, the pixel just right of and below the exact centre.
 */
const MIDDLE = SIZE * (SIZE / 2) + SIZE / 2;

/** A camera that looks along −z at the square from −1 to 1. */
function flatCamera() {
  const camera = new OrthographicCamera(-1, 1, 1, -1, 0, 100);
  // Has to be set before the projection is computed: WebGPU clips depth to 0…1, while three's
  // default matrix yields −1…1.
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  camera.position.z = 10;
  return camera;
}

function unlit(options: MaterialOptions = {}) {
  return new Material({ lit: false, ...options });
}

/** Draws frames of a scene into a target of a few pixels and reads its texels back. */
function createStage(camera: OrthographicCamera | PerspectiveCamera = flatCamera()) {
  // Attachment 0 receives colour and 1 motion. texel() can read these two, at eight bytes a texel,
  // but not the third, which has four.
  const target = new RenderTarget(SIZE, SIZE, {
    colors: ['rgba16float', 'rgba16float', 'rgba8unorm'],
    depth: 'depth32float',
  });
  const scene = new Scene();
  const renderer = new MeshRenderer();
  // The options come last and replace a default even with undefined: clearDepth: undefined makes
  // the pass load the depth instead of clearing it.
  const pass = (options: PassOptions = {}) =>
    renderer.render(scene, {
      ...DEPTH,
      camera,
      colorFormats: target.formats,
      colorViews: target.textures.map(texture => texture.view()),
      clearColors: [
        [0, 0, 0, 0],
        [0, 0, 0, 0],
        [0, 0, 0, 0],
      ],
      depthView: target.depthTexture?.view(),
      ...options,
    });
  const beginFrame = () => {
    GPU.beginFrame();
    writeCameraUniforms(camera, SIZE, SIZE);
  };
  return {
    scene,
    renderer,
    beginFrame,
    pass,
    frame(options?: PassOptions) {
      beginFrame();
      pass(options);
      GPU.submit();
    },
    async texel(attachment = 0, index = MIDDLE) {
      const { data } = await readTexture(target.textures[attachment]);
      const halves = new Uint16Array(data.buffer, index * 8, 4);
      return Array.from(halves, half => Number(DataUtils.fromHalfFloat(half).toFixed(3)));
    },
  };
}

test('a moved mesh shows its motion, unless its owner says otherwise', async () => {
  const camera = new PerspectiveCamera(62, 1.6, 0.1, 100);
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  const { scene, frame, texel } = createStage(camera);
  const mesh = new SceneMesh(new PlaneGeometry(50, 50), unlit());
  mesh.position.z = -10;
  scene.add(mesh);
  // Motion is stored as half the shift in clip space, a share of the view's width. One unit at
  // distance 10 shifts by 1 / (10 · tan 31° · 1.6) ≈ 0.104, hence 0.052.
  const velocityAfterStep = async () => {
    mesh.position.x += 1;
    frame();
    return texel(1);
  };
  // Gives the mesh a previous position for the first step to be measured against.
  frame();
  expect(await velocityAfterStep()).toEqual([0.052, 0, 0, 1]);
  // Suppresses the motion of one frame: the step after it shows 0.052 again, although the test
  // doesn't clear the flag.
  mesh.resetVelocity = true;
  expect(await velocityAfterStep()).toEqual([0, 0, 0, 1]);
  expect(await velocityAfterStep()).toEqual([0.052, 0, 0, 1]);
  mesh.staticVelocity = true;
  expect(await velocityAfterStep()).toEqual([0, 0, 0, 1]);
});

// The mesh moves by 0.5 in a view 2 wide, a motion of 0.25. The veil stands still: at weight 1 its
// zero is blended in with opacity 0.5 and leaves 0.125, at weight 0 the 0.25 stays.
test.each([
  { velocityWeight: 1, expected: 0.125 },
  { velocityWeight: 0, expected: 0.25 },
])('late motion of weight $velocityWeight blends by opacity', async ({ velocityWeight, expected }) => {
  const { scene, beginFrame, pass, texel } = createStage();
  const moving = new SceneMesh(new PlaneGeometry(20, 20), unlit());
  const veil = new SceneMesh(
    new PlaneGeometry(20, 20),
    unlit({ transparent: true, opacity: 0.5, color: [0, 1, 0], velocityWeight }),
  );
  veil.position.z = 1;
  veil.layers.set(1);
  scene.add(moving, veil);
  // The first round provides the previous position; the texels read below come from the second.
  for (let i = 0; i < 2; i++) {
    moving.position.x += 0.5;
    beginFrame();
    pass({ layerMask: 1 });
    // Mask 2 selects layer 1. With no clear values this pass loads what the first one left, which
    // the veil needs to blend over.
    pass({ layerMask: 2, late: true, clearColors: [], clearDepth: undefined });
    GPU.submit();
  }
  expect(await texel(1)).toEqual([expected, 0, 0, 1]);
  expect(await texel(0)).toEqual([0.5, 1, 0.5, 1]);
});

test('all passes of a frame share a mesh’s slot; too many meshes fail once', () => {
  const { scene, renderer, beginFrame, pass, frame } = createStage();
  const geometry = new PlaneGeometry(1, 1);
  const material = unlit();
  const add = () => {
    const mesh = new SceneMesh(geometry, material);
    mesh.castShadow = true;
    scene.add(mesh);
  };
  add();
  beginFrame();
  // Three depth passes and the main one make four draws, yet they take one slot, since a mesh
  // keeps its slot for the whole frame.
  for (let i = 0; i < 3; i++) pass({ kind: 'depth', colorViews: [], colorFormats: [] });
  pass();
  GPU.submit();
  expect(renderer.stats.draws).toBe(4);
  expect(renderer.drawCount).toBe(1);

  for (let i = 0; i < 8192; i++) add();
  expect(() => frame()).toThrow('MeshRenderer: draw buffer full');
  // The throw left frame() before its submit, so the frame is closed by hand. The next one draws
  // the same 8193 meshes without failing.
  GPU.submit();
  frame();
  expect(renderer.stats.draws).toBe(8193);
});

test('a callback that throws inside a pass spoils no later frame', async () => {
  const { scene, frame, texel } = createStage();
  scene.add(new SceneMesh(new PlaneGeometry(2, 2), unlit({ color: [0.25, 0.5, 1] })));
  const fail = () => {
    throw new Error('once');
  };
  // betweenLists runs while the pass is open, after the opaque square was drawn. The throw also
  // skips the submit, so the next frame follows one that was never finished.
  expect(() => frame({ betweenLists: fail })).toThrow('once');
  frame();
  expect(await texel()).toEqual([0.25, 0.5, 1, 1]);
});

test('materials that differ in their values only share a pipeline', async () => {
  const { scene, frame, texel } = createStage();
  const compile = vi.spyOn(GPU.requireDevice(), 'createRenderPipeline');
  const colors = [
    [1, 0, 0],
    [0, 1, 0],
    [0, 0, 1],
  ];
  // The shader text is the same for all three, and the colours differ as mere values. The emissive
  // adds 0.125 to each channel; the half-float target holds the resulting 1.125 without clamping.
  const surface = 's.emissive = vec3f(0.125);';
  colors.forEach((color, i) => {
    const mesh = new SceneMesh(new PlaneGeometry(0.5, 2), unlit({ color, surface }));
    // Strips 0.5 wide, centred at −0.75, −0.25 and 0.25, cover pixel columns 0, 1 and 2 exactly.
    mesh.position.x = i * 0.5 - 0.75;
    scene.add(mesh);
  });
  frame();
  expect(compile).toHaveBeenCalledTimes(1);
  compile.mockRestore();
  expect(await texel(0, 0)).toEqual([1.125, 0.125, 0.125, 1]);
  expect(await texel(0, 1)).toEqual([0.125, 1.125, 0.125, 1]);
  expect(await texel(0, 2)).toEqual([0.125, 0.125, 1.125, 1]);
});

test('what was prepared out of view is complete when it appears', async () => {
  const { scene, renderer, beginFrame, pass, frame } = createStage();
  const addSquare = () => {
    const square = new SceneMesh(new PlaneGeometry(2, 2), unlit());
    scene.add(square);
    return square;
  };
  addSquare();
  const late = addSquare();
  late.visible = false;
  renderer.precompiling = true;
  frame();
  renderer.precompiling = false;
  await GPU.pipelinesReady();
  // A normal frame without the hidden square comes first, so that anything created in the counted
  // frame can be put down to that square.
  frame();
  late.visible = true;
  const device = GPU.requireDevice();
  const made = (['createRenderPipeline', 'createBuffer', 'createBindGroup'] as const).map(name =>
    vi.spyOn(device, name),
  );
  beginFrame();
  pass();
  expect(renderer.stats.draws).toBe(2);
  expect(made.map(spy => spy.mock.calls.length)).toEqual([0, 0, 0]);
  vi.restoreAllMocks();
  GPU.submit();
});

test('attributes arrive as the shader declares them, and only marked ranges are sent again', async () => {
  const { scene, frame, texel } = createStage();
  const geometry = new PlaneGeometry(2, 2);
  // As a normalised byte 51 is 51 / 255 = 0.2. Three bytes a vertex can't be bound as they lie,
  // because WebGPU wants strides in multiples of four.
  const colors = new BufferAttribute(new Uint8Array(12).fill(51), 3, true);
  const weights = new BufferAttribute(new Float32Array(4).fill(0.25), 1);
  geometry.setAttribute('color', colors).setAttribute('weight', weights);
  const material = unlit({
    vertexColors: true,
    attributes: { weight: 'f32' },
    varyings: { total: 'f32' },
    vertex: 'o.total = v.weight;',
    output: 'r.color.a = in.vs.total;',
  });
  scene.add(new SceneMesh(geometry, material));
  frame();
  expect(await texel()).toEqual([0.2, 0.2, 0.2, 0.25]);

  // The corners' mean shows which of them reached the GPU: the last two are spoilt but not marked.
  weights.array.set([0.75, 0.75, 99, 99]);
  // Start and count are in array elements: vertices 0 and 1, the upper corners.
  weights.addUpdateRange(0, 2);
  weights.needsUpdate = true;
  frame();
  // The centre of the bottom left pixel lies an eighth of the way up: 0.25 + 0.5 · 0.125 = 0.3125,
  // which rounds to 0.313.
  expect(await texel(0, SIZE * (SIZE - 1))).toEqual([0.2, 0.2, 0.2, 0.313]);
  weights.array.fill(0.5);
  // Without a new range the whole array must be sent. If the old range still held, the lower
  // corners would keep 0.25 and the middle would stay below 0.5.
  weights.needsUpdate = true;
  frame();
  expect(await texel()).toEqual([0.2, 0.2, 0.2, 0.5]);
});

test('instances and indirect draws come from their buffers', async () => {
  const { scene, renderer, frame, texel } = createStage();
  const instanced = new SceneInstancedMesh(new PlaneGeometry(1, 2), unlit(), 2);
  instanced.setMatrixAt(0, new Matrix4().makeTranslation(-0.5, 0, 0));
  instanced.setMatrixAt(1, new Matrix4().makeTranslation(0.5, 0, 0));
  instanced.setColorAt(0, new Color(0.5, 0, 0));
  instanced.setColorAt(1, new Color(0, 0.5, 0));
  scene.add(instanced);
  frame();
  expect(await texel(0, 0)).toEqual([0.5, 0, 0, 1]);
  expect(await texel(0, SIZE - 1)).toEqual([0, 0.5, 0, 1]);
  expect(renderer.stats).toMatchObject({ draws: 1, triangles: 4 });

  scene.clear();
  // Has no attributes, as the vertex code computes the positions. drawItems skips a geometry
  // without vertices unless it has indirect draws.
  const geometry = new BufferGeometry();
  // Three records of one triangle each; the second of them has no instance.
  const buffer = new StorageBuffer({
    count: 12,
    type: 'u32',
    data: new Uint32Array([3, 1, 0, 0, 3, 0, 0, 0, 3, 1, 3, 0]),
    usage: ['indirect'],
  });
  // Offsets are in bytes. A record is four u32: vertex count, instance count, first vertex, first
  // instance.
  setIndirectDraws(geometry, { buffer, offsets: [0, 16, 32] });
  // The modulo gives the third record, which starts at vertex 3, the corners 0 to 2 again. They
  // lie at (−1, −1), (3, −1) and (−1, 3), one triangle that covers the view.
  const vertex = `let corner = v.vertex % 3u;
    v.position = vec3f(f32(corner & 1u) * 4.0 - 1.0, f32(corner >> 1u) * 4.0 - 1.0, 0.0);`;
  const add = { blending: 'add', depthTest: false, color: [0.25, 0, 0] } as const;
  scene.add(new SceneMesh(geometry, unlit({ vertex, transparent: true, ...add })));
  frame();
  // Two records draw and add up: 0.25 + 0.25 in red, 1 + 1 in alpha.
  expect(await texel()).toEqual([0.5, 0, 0, 2]);
  // The empty record counts as a draw too, since the call is issued whatever the buffer holds.
  // Triangles aren't counted for indirect draws.
  expect(renderer.stats).toMatchObject({ draws: 3, triangles: 0 });
});

test.each([true, false])(
  'a refraction pass keeps what is under water (clip distances: %s)',
  async usesClipping => {
    const { features } = GPU;
    if (!usesClipping) GPU.features = new Set();
    try {
      const { scene, frame, texel } = createStage();
      scene.add(new SceneMesh(new PlaneGeometry(2, 2), unlit({ color: [1, 0, 0] })));
      // The plane stands in the water up to a quarter of its height above the middle.
      frame({ defines: { REFRACTION_CLIP: 1, REFRACTION_CLIP_MARGIN: 0.5 } });
      // Reads column 0 from top to bottom, with row centres at 0.75, 0.25, −0.25 and −0.75. The
      // margin of 0.5 cuts off the first alone.
      expect(await Promise.all([0, 1, 2, 3].map(async row => (await texel(0, row * SIZE))[0]))).toEqual([
        0, 1, 1, 1,
      ]);
    } finally {
      // Must happen even after a failed expectation, or later tests would run without the device's
      // features.
      GPU.features = features;
    }
  },
);

/** Bright seabed, seen from above. */
function createSeabed(eye: number) {
  const camera = new PerspectiveCamera(60, 1, 0.1, 100);
  camera.coordinateSystem = WebGPUCoordinateSystem;
  camera.updateProjectionMatrix();
  camera.position.y = eye;
  camera.rotation.x = -Math.PI / 2;
  // The emissive of 100 serves as a mark: light that shading adds lifts a pixel above it.
  const ground = new SceneMesh(
    new PlaneGeometry(50, 50).rotateX(-Math.PI / 2),
    new Material({ defines: { SEABED: 1 }, surface: 's.emissive = vec3f(100.0);' }),
  );
  const stage = createStage(camera);
  stage.scene.add(ground);
  return { ...stage, ground };
}

// Depth 5 comes out both ways, so the limit depends on the eye's height as well as on the depth.
test.each([
  { depth: 2, eye: 10, isShaded: true },
  { depth: 5, eye: 10, isShaded: false },
  { depth: 5, eye: 0.5, isShaded: true },
])('from $eye m up, ground $depth m deep is shaded: $isShaded', async ({ depth, eye, isShaded }) => {
  const { ground, frame, texel } = createSeabed(eye);
  ground.position.y = -depth;
  frame();
  const [red] = await texel();
  expect(red > 100).toBe(isShaded);
  expect(red).toBeGreaterThan(0);
});

test('pixels that share their derivatives are shaded together', async () => {
  const { ground, frame, texel } = createSeabed(10);
  // The limit of the depth runs from corner to corner, through two of the four quads.
  ground.rotation.set(0.05, 0, 0.05);
  ground.position.y = -2.55;
  frame();
  const texels = await Promise.all(Array.from({ length: SIZE * SIZE }, (_, i) => texel(0, i)));
  const shaded = texels.map(([red]) => Number(red > 100));
  // Texels 0, 2, 8 and 10 are the top left ones of the four 2 × 2 quads. A sum of 0 or 4 means
  // that a quad was decided as one; deciding per pixel would leave sums such as 1 or 3 along the
  // limit.
  const quads = [0, 2, 8, 10].map(i => shaded[i] + shaded[i + 1] + shaded[i + SIZE] + shaded[i + SIZE + 1]);
  expect(quads.sort((a, b) => a - b)).toEqual([0, 4, 4, 4]);
});

test('a disposed geometry frees all that it was drawn from, also attributes that it has replaced', () => {
  const { scene, frame } = createStage();
  const mesh = new SceneInstancedMesh(new PlaneGeometry(2, 2), unlit(), 1);
  mesh.setMatrixAt(0, new Matrix4());
  scene.add(mesh);
  const create = vi.spyOn(GPU.requireDevice(), 'createBuffer');
  // Spied on the prototype, so that mock.contexts lists the destroyed buffers themselves.
  const destroy = vi.spyOn(GPUBuffer.prototype, 'destroy');
  frame();
  // The first position buffer can no longer be reached through the geometry's attributes, yet
  // dispose() has to free it.
  mesh.geometry.setAttribute('position', new BufferAttribute(new Float32Array(12), 3));
  frame();
  mesh.geometry.dispose();
  GPU.beginFrame();
  GPU.submit();
  const drawnFrom = create.mock.results
    .map(({ value }) => value as GPUBuffer)
    .filter(({ usage }) => usage & (GPUBufferUsage.VERTEX | GPUBufferUsage.INDEX));
  // Guards the next check, which an empty list would pass.
  expect(drawnFrom.length).toBeGreaterThan(3);
  expect(destroy.mock.contexts).toEqual(expect.arrayContaining(drawnFrom));
  create.mockRestore();
  destroy.mockRestore();
});
