/*
 * Draws single plants into a small picture on the graphics card and judges them by the green of
 * the pixels they fill. One greenery, with a tree at x = 0 and a palm at x = 500, is built once
 * and shared by the tests along with the camera, renderer and textures. Each look moves the
 * camera, refreshes the greenery, renders one frame and reads it back. The light settings are
 * shared as well, and the last test leaves them changed.
 */
import { Color, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { MeshRenderer } from '../render/drawing/MeshRenderer.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import { readTexels } from '../testing/readTexels.ts';
import { Greenery } from './Greenery.ts';
import type { PlantRecord } from './scatter/PlantRecord.ts';

const SIZE = 64;
const COLORS: readonly GPUTextureFormat[] = ['rgba8unorm'];

const camera = new ReversedDepthCamera(10, 1, 0.1, 1000);
let greenery: Greenery;
let renderer: MeshRenderer;
let picture: GpuTexture;
let depth: GpuTexture;

beforeAll(async () => {
  await GPU.init();
  const plant: PlantRecord = { x: 0, y: 0, z: 0, s: 1, yaw: 0.4, la: 0.4, l: 1, H: 12, seed: 0.3 };
  const none = { bananas: [], shrubs: [], youngPalms: [], ferns: [], monsteras: [], elephantEars: [] };
  greenery = new Greenery({
    ...none,
    trees: [plant],
    palms: [{ ...plant, x: 500, l: 0 }],
    heliconias: [],
    strelitzias: [],
    villagePalms: 0,
  });
  renderer = new MeshRenderer();
  const options = { width: SIZE, height: SIZE, usage: ['render', 'copySrc'] } as const;
  picture = new GpuTexture(options);
  depth = new GpuTexture({ ...options, format: 'depth32float' });
  // Without wind, pictures taken one after another differ by viewpoint and not by sway.
  sharedUniforms.windSpeed.value = 0;
});

/** Greenness of the pixels that a plant fills from one side, the darkest first. */
async function look(x: number, distance: number, azimuth: number) {
  // The camera circles at 6, half the plant's height of 12, and looks level at its middle.
  camera.position.set(x + distance * Math.cos(azimuth), 6, distance * Math.sin(azimuth));
  camera.lookAt(x, 6, 0);
  GPU.beginFrame();
  writeCameraUniforms(camera, SIZE, SIZE);
  // This has to come before rendering: the first call bakes the atlases, and each call refreshes
  // the plant types for this camera position.
  greenery.update(0, camera);
  // Depth is reversed, so clearing it to 0 makes the background the farthest. The clear colour has
  // zero alpha, which lets the loop below tell plant from background.
  renderer.render(greenery.group, {
    kind: 'color',
    camera,
    colorViews: [picture.view()],
    colorFormats: COLORS,
    clearColors: [[0, 0, 0, 0]],
    depthView: depth.view(),
    depthFormat: 'depth32float',
    clearDepth: 0,
  });
  const texel = await readTexels(picture);
  const greens: number[] = [];
  for (let i = 0; i < SIZE * SIZE; i++) {
    const [, g, , a] = texel(i % SIZE, Math.floor(i / SIZE));
    if (a > 0) greens.push(g);
  }
  // In ascending order, a position in the list is a quantile: of 400 pixels, index 200 is the
  // median.
  return greens.toSorted((a, b) => a - b);
}

test('near and far forms of a plant fill the same part of the picture', async () => {
  for (const [x, near, far] of [
    [0, 60, 70],
    [500, 112, 128],
  ]) {
    const full = await look(x, near, 0.3);
    const simple = await look(x, far, 0.3);
    expect(full.length).toBeGreaterThan(100);
    // Area on screen shrinks with the square of the distance, so each count is scaled by it. A
    // tree of 980 pixels at 60 should fill about 720 at 70, as 980 * 3600 / 4900 = 720.
    expect((simple.length * far * far) / (full.length * near * near)).toBeGreaterThan(0.85);
    expect((simple.length * far * far) / (full.length * near * near)).toBeLessThan(1.15);
  }
});

test('the sun behind a far crown shines through its edges, and leaves its body dark', async () => {
  // With no light from the surroundings, the sun alone decides how bright a pixel is.
  sharedUniforms.envIntensity.value = 0;
  sharedUniforms.sunColor.value = new Color(20, 20, 20);
  for (const azimuth of [0, 1, 2, 3].map(side => (side * Math.PI) / 2)) {
    // The horizontal part is opposite to the camera's side: at azimuth 0 the camera stands at x =
    // 80 and the sun direction is about (-1, 0.1, 0).
    sharedUniforms.sunDir.value = new Vector3(-Math.cos(azimuth), 0.1, -Math.sin(azimuth)).normalize();
    const greens = await look(0, 80, azimuth);
    expect(greens[Math.floor(0.5 * greens.length)]).toBeLessThan(30);
    expect(greens[Math.floor(0.95 * greens.length)]).toBeGreaterThan(60);
  }
});
