/*
 * Draws landed fish on a GPU device and judges them by the pixels that come out. One portrait, its
 * pipelines requested beforehand, serves both tests: it is lent a fresh canvas, shown a fish and
 * advanced once, and the result is copied out. From the alpha of that copy come the fish's share
 * of the width, its middle and its height at both ends.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { GPU } from '../gpu/GPU.ts';
import { savePicture } from '../testing/savePicture.ts';
import { FishPortrait } from './FishPortrait.ts';
import type { SpeciesKey } from './species.ts';

let portrait: FishPortrait;

beforeAll(async () => {
  await GPU.init();
  portrait = new FishPortrait();
  portrait.prepare();
  await GPU.pipelinesReady();
});

function addCanvas([width, height]: readonly [number, number]): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = `display: block; width: ${width}px; height: ${height}px`;
  // The portrait takes its pixel size from clientWidth and clientHeight, which are 0 for a canvas
  // outside the document.
  document.body.append(canvas);
  return canvas;
}

/** What the card would show `t` seconds after the landing. */
function photograph(
  species: SpeciesKey,
  kg: number,
  t: number,
  size: readonly [number, number] = [360, 150],
): ImageData {
  const canvas = addCanvas(size);
  expect(portrait.attach(canvas)).toBe(true);
  portrait.show(species, kg);
  GPU.beginFrame();
  portrait.update(t);
  GPU.submit();
  // A WebGPU canvas keeps its picture only until the current task ends, so nothing may be awaited
  // between submitting and copying.
  const copy = new OffscreenCanvas(canvas.width, canvas.height).getContext('2d');
  if (!copy) throw new Error('no 2D canvas');
  copy.drawImage(canvas, 0, 0);
  canvas.remove();
  portrait.detach();
  return copy.getImageData(0, 0, canvas.width, canvas.height);
}

/** The columns that the fish covers, and how high its left and its right end reach. */
function measure({ data, width, height }: ImageData) {
  const isCovered = (x: number, y: number) => data[4 * (y * width + x) + 3] > 100;
  const rows = Array.from({ length: height }, (_, y) => y);
  const columns = Array.from({ length: width }, (_, x) => x).filter(x => rows.some(y => isCovered(x, y)));
  const reach = (ends: number[]) => {
    const isTouched = (y: number) => ends.some(x => isCovered(x, y));
    return rows.findLastIndex(isTouched) - rows.findIndex(isTouched);
  };
  // A fish that covers 259 columns is measured over the outer 22 at either end.
  const end = Math.round(columns.length / 12);
  return {
    share: columns.length / width,
    middle: (columns[0] + columns[columns.length - 1]) / 2 / width,
    left: reach(columns.slice(0, end)),
    right: reach(columns.slice(-end)),
  };
}

test.each([
  ['chromis', 0.05],
  ['blueMarlin', 26],
] as const)(
  'a %s fills the same share of the card, head left, with nothing around it',
  async (species, kg) => {
    const device = GPU.requireDevice();
    device.pushErrorScope('validation');
    const compileNow = vi.spyOn(device, 'createRenderPipeline');
    // Long after the landing, when it happens to be seen from its side.
    const picture = photograph(species, kg, Math.PI / 0.55);
    expect(await device.popErrorScope()).toBeNull();
    expect(compileNow).not.toHaveBeenCalled();
    await savePicture(`portrait-${species}`, new Uint8Array(picture.data), picture.width, picture.height);
    const { share, middle, left, right } = measure(picture);
    // The fish with its margin, 1.08 lengths, spans 0.78 of the width, so the fish alone spans
    // 0.78 / 1.08, about 0.72.
    expect(Math.abs(share - 0.72)).toBeLessThan(0.03);
    expect(Math.abs(middle - 0.5)).toBeLessThan(0.03);
    // The tail fin is taller than the snout.
    expect(right).toBeGreaterThan(1.5 * left);
    expect(picture.data[3]).toBe(0);
  },
);

test('a large card on a fine screen keeps to 1600 pixels', () => {
  vi.stubGlobal('devicePixelRatio', 2);
  // 1000 CSS pixels at ratio 2 would make 2000; the width stops at 1600, and the height follows
  // it: 1600 * 20 / 1000 = 32.
  const { width, height } = photograph('chromis', 0.05, 1, [1000, 20]);
  vi.unstubAllGlobals();
  expect([width, height]).toEqual([1600, 32]);
});
