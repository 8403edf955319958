/*
 * Checks the stall material by drawing one wall per case on the GPU and reading back a texel near
 * the middle of the picture. `fill` makes tiny textures with known values, `look` sends a box
 * through the real builder, material and renderer, and the tests compare the numbers that come
 * out. The uniforms are shared between tests, so whoever changes one must set it back.
 */
import { type Matrix4, Scene } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { generateMipmaps } from '../../gpu/generateMipmaps.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { makeStallTextureArray } from './makeStallTextureArray.ts';
import { StallBuilder } from './StallBuilder.ts';
import { createStallMaterial } from './stallMaterial.ts';
import { stallMatrix } from './stallShapes.ts';
import { LANTERN_GLASS_LAYER, type SignRect, STALL_LAYERS } from './stallTables.ts';
import { plainProps } from './testStallFiles.ts';

beforeAll(() => GPU.init());

type Texel = readonly [number, number, number, number];

const PALE: Texel = [240, 240, 240, 255];
const DARK: Texel = [40, 40, 40, 255];
/** Leans toward the picture's right and top. */
const SLOPE: Texel = [191, 166, 219, 255];
const ROUGH: Texel = [255, 200, 0, 255];
/** The left half is painted red, the right half is not. */
const SIGNS = [
  [255, 0, 0, 255],
  [0, 0, 0, 0],
] as const;

function fill(isColor: boolean, layers: number, ...texels: readonly Texel[]) {
  const width = 8;
  const data = new Uint8Array(4 * width * width);
  for (let i = 0; i < width * width; i++) {
    // Equal upright stripes, one per texel given: with two, columns 0 to 3 take the first and 4 to
    // 7 the second.
    data.set(texels[Math.floor(((i % width) / width) * texels.length)], 4 * i);
  }
  const images = Array.from({ length: layers }, () => ({ data, width, height: width }));
  const texture = makeStallTextureArray('test', images, isColor);
  // The texture array comes with only its largest level filled, and a wall seen from afar samples
  // the smaller ones.
  generateMipmaps(texture);
  return texture;
}

interface Wall {
  layer: number;
  params?: readonly [number, number];
  uv2Rect?: SignRect;
  matrix?: Matrix4;
}

/** What the middle of a wall before the camera looks like, or where it faces. */
async function look(
  { layer, params, uv2Rect, matrix = stallMatrix(0, 0, -2) }: Wall,
  output = '',
): Promise<number[]> {
  // Only the albedo is stored as colour; sRGB decoding would bend the numbers in the other two.
  const sets = (layers: number, color: Texel) => ({
    a: fill(true, layers, color),
    n: fill(false, layers, SLOPE),
    r: fill(false, layers, ROUGH),
  });
  // Eight prop layers, since the lantern's glass is the one at index 7.
  const material = createStallMaterial({
    surf: sets(4, PALE),
    prop: sets(8, DARK),
    signs: fill(true, 1, ...SIGNS),
  });
  // Without lights the result depends on the surface alone. A test may pass a shader statement as
  // `output` to see another value, such as the normal.
  material.lit = false;
  material.output = output;
  const builder = new StallBuilder(plainProps());
  builder.box(1, 1, 0.1, matrix, { layer, params, uv2Rect, off: [0, 0] });
  const scene = new Scene();
  scene.add(new SceneMesh(builder.build(), material));
  const camera = new ReversedDepthCamera(20, 1, 0.1, 10);
  // Float texels keep a glow brighter than 1, which an 8-bit target would cut off.
  const target = new RenderTarget(4, 4, { colors: ['rgba32float'], depth: 'depth32float' });
  GPU.beginFrame();
  writeCameraUniforms(camera, 4, 4);
  new MeshRenderer().render(scene, {
    kind: 'color',
    camera,
    colorFormats: target.formats,
    colorViews: target.textures.map(texture => texture.view()),
    clearColors: [[0, 0, 0, 0]],
    depthFormat: 'depth32float',
    depthView: target.depthTexture?.view(),
    clearDepth: 0,
  });
  // The drawing must be submitted before its result can be read.
  GPU.submit();
  const texels = await readTexels(target.textures[0]);
  return texels(2, 2).slice(0, 3);
}

test('the relief of boards faces where their picture says, that of iron less so', async () => {
  const normal = '(*r).color = vec4f(s.normal, 1.0);';
  const { WALL, DECK, TIN } = STALL_LAYERS;
  // SLOPE decodes to about (0.498, 0.302, 0.718), whose length is 0.925; normalized, x and y
  // become 0.54 and 0.33.
  const [x, y] = await look({ layer: WALL }, normal);
  expect([x, y]).toEqual([expect.closeTo(0.54), expect.closeTo(0.33)]);
  // The ratio y / z is the steepness of the relief and does not change with normalizing. Both
  // layers have their grain along v, so the two can be compared directly.
  const [deck, tin] = [await look({ layer: DECK }, normal), await look({ layer: TIN }, normal)];
  expect(tin[1] / tin[2] / (deck[1] / deck[2])).toBeCloseTo(0.35);
});

test('the lantern glows at night, by its flame most, and only its glass', async () => {
  // For the glass, `params` holds metres from the lantern's axis and above its base: this point is
  // on the axis, the later one off to the side and lower.
  const glass = { layer: LANTERN_GLASS_LAYER, params: [0, 0.19] } as const;
  const [byDay] = await look(glass);
  sharedUniforms.night.value = 1;
  const [flame] = await look(glass);
  const [edge] = await look({ ...glass, params: [0.1, 0.06] });
  // The neighbouring layer must not glow: it keeps DARK's albedo, where 40 / 255 decodes from sRGB
  // to 0.021.
  const [frame] = await look({ layer: LANTERN_GLASS_LAYER - 1 });
  // Reset before the first `expect`, so that a failure does not leave the night on for the tests
  // that follow.
  sharedUniforms.night.value = 0;
  expect(byDay).toBeLessThan(0.5);
  expect(frame).toBeCloseTo(0.021);
  expect(flame).toBeGreaterThan(3 * edge);
  expect(edge).toBeGreaterThan(byDay);
});

test('signs, chalk and dial show what is drawn on them', async () => {
  // Both rects stay a quarter of the image away from the edge of the paint at 0.5, so filtering
  // does not mix the halves.
  const red: SignRect = [0, 0, 0.25, 1];
  const bare: SignRect = [0.75, 0, 1, 1];
  const { SIGN, CHALK, DIAL } = STALL_LAYERS;
  const chalk = await look({ layer: CHALK, uv2Rect: red });
  const board = await look({ layer: CHALK, uv2Rect: bare });
  expect([chalk[0] > 0.3, board[0] < 0.08]).toEqual([true, true]);
  for (const layer of [SIGN, DIAL]) {
    const [r, g] = await look({ layer, uv2Rect: red });
    expect(r).toBeGreaterThan(5 * g);
  }
});

test('a layer that nobody knows is painted like a float', async () => {
  expect(await look({ layer: -9 })).toEqual(await look({ layer: STALL_LAYERS.FLOAT }));
});
