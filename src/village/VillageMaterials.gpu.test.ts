/*
 * Checks the village's baked textures and its materials on a real GPU by reading pixels back. One
 * baker and one set of materials serve the whole module, and the bake is submitted before the
 * first test runs. The texture tests compare raw bytes with known values and look for seams. The
 * material tests build a small part, render it to 8 × 8 pixels and judge the mean colour. These
 * leave settings behind on the shared materials and change a shared uniform, so a new test has to
 * set what it depends on.
 */
import { Scene, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import { readTexture } from '../gpu/readTexture.ts';
import { MeshRenderer } from '../render/drawing/MeshRenderer.ts';
import { SceneRenderer } from '../render/drawing/SceneRenderer.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { quadShape } from '../render/kit/shapes/quadShape.ts';
import { hardData, woodData } from '../render/kit/vertexData.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { readTexels } from '../testing/readTexels.ts';
import type { VillageTextureName } from './bake/villageBakeSets.ts';
import { foldBatches } from './foldBatches.ts';
import { createVillageMaterials, type VillageMaterials } from './VillageMaterials.ts';
import { VillageTextureBaker } from './VillageTextureBaker.ts';

/**
 * If there is no GPU device yet when this runs, the constructor skips the kernels and `bake`
 * creates them after `GPU.init`.
 */
const baker = new VillageTextureBaker();
const materials = createVillageMaterials(baker);

beforeAll(async () => {
  await GPU.init();
  baker.bake();
  GPU.submit();
});

test('the bake runs once and frees what it needed for it', () => {
  // A second call has to return before it records anything; an encoder opened by it would still be
  // there on the next line.
  baker.bake();
  expect(GPU.encoder).toBeNull();
  expect(baker.jobs.every(({ fields }) => fields === undefined)).toBe(true);
});

/**
 * Bytes from 0 to 255 by channel. Just the channels listed are compared, so `net` is held to its
 * first one.
 */
const known: [name: VillageTextureName, mean: number[], at100x200: number[], at300x77: number[]][] = [
  ['woodA', [73, 70.1, 65.4, 113.2], [75, 71, 66, 105], [80, 78, 74, 129]],
  ['roofA', [70.6, 127.5, 133.9, 77], [27, 108, 194, 24], [51, 69, 125, 54]],
  ['hardA', [90.2, 20.6, 127.5, 0], [112, 0, 123, 0], [109, 0, 122, 0]],
  ['grime', [17.8, 16, 2.4, 127.5], [0, 0, 0, 117], [0, 0, 0, 133]],
  ['net', [0.207 * 255], [0], [0]],
];

test.each(known)('%s shows the same on every graphics card', async (name, mean, first, second) => {
  const { data, width, height } = await readTexture(baker.textures[name]);
  const expectTexel = (x: number, y: number, expected: number[]) => {
    for (const [c, value] of expected.entries()) {
      // Two steps of 255 leave room for cards that round differently.
      expect(Math.abs(data[(y * width + x) * 4 + c] - value)).toBeLessThanOrEqual(2);
    }
  };
  expectTexel(100, 200, first);
  // `net` is 256 texels wide, so its probe wraps to x = 300 % 256 = 44; the others are at least
  // 512 wide and keep 300.
  expectTexel(300 % width, 77, second);
  mean.forEach((value, channel) => {
    let sum = 0;
    for (let i = channel; i < data.length; i += 4) sum += data[i];
    expect(Math.abs(sum / (width * height) - value)).toBeLessThan(1);
  });
});

/** The largest difference between neighbours along x or y: within the texture, and across its edges. */
async function largestSteps(texture: GpuTexture) {
  const { data, width, height } = await readTexture(texture);
  const inside = [0, 0];
  const across = [0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const here = (y * width + x) * 4;
      const right = (y * width + ((x + 1) % width)) * 4;
      const below = (((y + 1) % height) * width + x) * 4;
      // The right-hand neighbour of the last column is column 0, so that step counts as one across
      // the edge. The last row does the same along y.
      const alongX = x === width - 1 ? across : inside;
      const alongY = y === height - 1 ? across : inside;
      for (let c = 0; c < 4; c++) {
        alongX[0] = Math.max(alongX[0], Math.abs(data[right + c] - data[here + c]));
        alongY[1] = Math.max(alongY[1], Math.abs(data[below + c] - data[here + c]));
      }
    }
  }
  return { inside, across };
}

test('no texture has a seam', async () => {
  // Textures are keyed by label, so a missing or doubled label would lower this count and the loop
  // below would pass without noticing.
  expect(Object.keys(baker.textures)).toHaveLength(14);
  for (const texture of Object.values(baker.textures)) {
    const { inside, across } = await largestSteps(texture);
    // A pattern may have hard steps of its own. The edge counts as seamless when its largest step
    // is no greater than the largest one inside.
    for (const axis of [0, 1]) expect(across[axis], texture.label).toBeLessThanOrEqual(inside[axis]);
  }
});

/** The mean colour of a part as seen from `eye`, without the light that falls on it. */
async function look(eye: Vector3, target: Vector3, build: (kit: MeshKit) => void): Promise<number[]> {
  const kit = new MeshKit();
  build(kit);
  // Parts may be built under names such as `glass` that have no entry in `materials`. Folding has
  // to come before the lookup below, which would otherwise give undefined.
  foldBatches(kit);
  const scene = new Scene();
  for (const [name, batch] of kit.batches) {
    const material = materials[name as keyof VillageMaterials];
    // Unlit, the colour depends on the surface alone. Alpha carries the metalness, which the test
    // of steel reads as the fourth channel.
    material.lit = false;
    material.output = 'r.color.a = s.metalness;';
    if (batch.vertexCount > 0) scene.add(new SceneMesh(batch.build(), material));
  }
  const camera = new ReversedDepthCamera(10, 1, 0.1, 100);
  camera.position.copy(eye);
  camera.lookAt(target);
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  renderer.setSize(8, 8);
  GPU.beginFrame();
  writeCameraUniforms(camera, 8, 8);
  renderer.render();
  GPU.submit();
  const texelAt = await readTexels(renderer.sceneRT.texture);
  const sum = [0, 0, 0, 0];
  // Walks the 64 pixels row by row, so i = 13 is x 5, y 1. Each adds a 64th of its value, which
  // makes the sum a mean.
  for (let i = 0; i < 64; i++) {
    for (const [c, value] of texelAt(i % 8, i >> 3).entries()) sum[c] += value / 64;
  }
  return sum;
}

test('a painted post shows bare end grain on top', async () => {
  const post = (kit: MeshKit) =>
    kit.cyl('wood', 0, 4, 0, 0.3, 0.3, 1, { segs: 24, tint: [0, 0, 1], data: woodData(0.4, 0.7, 0.9) });
  const side = await look(new Vector3(0, 4.5, 3), new Vector3(0, 4.5, 0), post);
  // The 0.01 along z keeps the view from running exactly parallel to the camera's up axis, which
  // would leave its roll undefined.
  const top = await look(new Vector3(0, 8, 0.01), new Vector3(0, 5, 0), post);
  // The tint is pure blue: on the side blue has to dominate red, while on the cut top the two stay
  // nearly equal.
  expect(side[2]).toBeGreaterThan(2 * side[0]);
  expect(top[2]).toBeLessThan(1.1 * top[0]);
});

test('only lit windows glow, and only at night', async () => {
  const brightness = async (lit: number, night: number) => {
    sharedUniforms.night.value = night;
    const pane = (kit: MeshKit) =>
      kit.part('glass', quadShape(1, 1), 0, 5, 0, { tint: [1, 1, 1], data: [0.2, 0, lit, 0] });
    const color = await look(new Vector3(0, 5, 3), new Vector3(0, 5, 0), pane);
    return color[0];
  };
  expect(await brightness(1, 0)).toBeLessThan(0.1);
  expect(await brightness(1, 1)).toBeGreaterThan(0.4);
  expect(await brightness(0, 1)).toBeLessThan(0.1);
  // The uniform is shared by the whole module, so the tests that follow start by day again.
  sharedUniforms.night.value = 0;
});

test('steel shines in the air, and is overgrown in the sea', async () => {
  const metalness = async (y: number) => {
    const box = (kit: MeshKit) => kit.box('hard', 0, y, 0, 1, 1, 1, { data: hardData(0.3, 0, 0.9, 0.4) });
    return (await look(new Vector3(0, y, 4), new Vector3(0, y, 0), box))[3];
  };
  expect(await metalness(5)).toBeCloseTo(0.9, 2);
  // The box reaches from -1.5 to -0.5 and so lies wholly below height 0. Its metalness of 0.9 has
  // to vanish entirely there.
  expect(await metalness(-1)).toBe(0);
});
