/*
 * Draws a flat test sea from below and from above and reads back its colour and water mask. Both
 * tests share one sea, set up once, so changes to it carry over from one test to the next. The odd
 * image size puts a pixel exactly on the view axis.
 */
import { BoxGeometry, Object3D, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { createTestSea } from '../waves/testSea.ts';

const SIZE = 33;
const MIDDLE = (SIZE - 1) / 2;

let sea: ReturnType<typeof createTestSea>;

beforeAll(async () => {
  await GPU.init();
  sea = createTestSea({ width: SIZE, height: SIZE, floor: false });
  sea.surface.amplitude.value = 0;
  sea.camera.fov = 120;
  sea.camera.updateProjectionMatrix();
});

test('from below the sky shows in a disc of 48.6° around the zenith, and the deep outside it', async () => {
  sea.frame(new Vector3(0, -2, 0), new Vector3(0, 10, 0));
  const color = await readTexels(sea.sceneRenderer.sceneRT.texture);
  const mask = await readTexels(sea.sceneRenderer.waterMaskTexture);
  for (let x = 0; x < SIZE; x++) {
    // Angle of the pixel centre from the zenith, with half the 120° field of view as 60°. Ten
    // pixels from the middle it is 46.4° and eleven away 49.1°; both fall between the limits below
    // and stay unchecked, as the edge of the disc runs there.
    const angle = Math.atan(Math.abs((2 * x + 1) / SIZE - 1) * Math.tan(Math.PI / 3));
    const degrees = (angle * 180) / Math.PI;
    const [red] = color(x, MIDDLE);
    if (degrees < 46) expect(red).toBeGreaterThan(0.08);
    if (degrees > 51) expect(red).toBeLessThan(0.04);
    expect(mask(x, MIDDLE)).toEqual([255, 255, 0, 255]);
  }
});

test('no water stands in a boat', async () => {
  const { sceneRenderer, material } = sea;
  const boat = new Object3D();
  sceneRenderer.addHullMask(new BoxGeometry(6, 2, 6), boat);
  const seenInBoat = async () => {
    sea.frame(new Vector3(0, 10, 0), new Vector3(0, 0, 0));
    const mask = await readTexels(sceneRenderer.waterMaskTexture);
    // This pixel meets the sea about 14.7 m from the axis on both sides, well outside the 6 m
    // hull.
    expect(mask(2, 2)).toEqual([0, 255, 0, 255]);
    return mask(MIDDLE, MIDDLE)[1] > 0;
  };
  expect(await seenInBoat()).toBe(false);
  material.hullOverride = 0;
  expect(await seenInBoat()).toBe(true);
  // Hands the choice back to the hull mask; with the override still at 0 the last check would
  // prove nothing about the sunken boat.
  material.hullOverride = null;
  boat.position.y = -5;
  expect(await seenInBoat()).toBe(true);
});
