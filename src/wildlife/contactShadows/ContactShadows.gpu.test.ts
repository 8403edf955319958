/*
 * Draws contact shadows on the real GPU over white ground and reads back how much it darkened.
 * `shade` sets the sun and the night, fills one frame of shadows between `begin` and `commit`,
 * renders it to a small target and returns a lookup by metres. The tests share one camera, one
 * renderer and one set of shadows, so `begin` has to drop what the test before left. The last test
 * draws nothing and only counts records.
 */
import { OrthographicCamera, Scene, WebGPUCoordinateSystem } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { ContactShadows } from './ContactShadows.ts';

/**
 * Odd, so that texel 16 has its centre right under the origin.
 */
const SIZE = 33;
const MIDDLE = (SIZE - 1) / 2;
/** Pixels to a metre. */
const SCALE = SIZE / 2;

beforeAll(() => GPU.init());
// A validation error in WebGPU does not throw, so a scope round each test collects it and makes
// the test fail.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

const camera = new OrthographicCamera(-1, 1, 1, -1, 0, 20);
camera.coordinateSystem = WebGPUCoordinateSystem;
camera.updateProjectionMatrix();
// Looks straight down on 2 m by 2 m, with +x to the right and +z down the image, so that rows of
// texels grow with z.
camera.position.y = 10;
camera.rotation.x = -Math.PI / 2;

const shadows = new ContactShadows();
const scene = new Scene().add(shadows.mesh);
const renderer = new MeshRenderer();

/** How dark white ground gets, by metres toward +x and +z from under the animal. */
async function shade(sun: readonly [number, number, number], night: number, add: () => void) {
  sharedUniforms.sunDir.value.set(...sun).normalize();
  sharedUniforms.night.value = night;
  shadows.begin();
  add();
  shadows.commit();
  const target = new RenderTarget(SIZE, SIZE, { colors: ['rgba16float'] });
  GPU.beginFrame();
  writeCameraUniforms(camera, SIZE, SIZE);
  renderer.render(scene, {
    kind: 'color',
    camera,
    layerMask: 1 << RenderLayer.TRANSPARENT,
    colorFormats: target.formats,
    colorViews: [target.texture.view()],
    clearColors: [[1, 1, 1, 1]],
  });
  GPU.submit();
  const texel = await readTexels(target.texture);
  return (x: number, z: number) =>
    1 - texel(Math.round(MIDDLE + x * SCALE), Math.round(MIDDLE + z * SCALE))[0];
}

test.each([
  { when: 'by day', sun: [1, 1, 0], night: 0, under: 0.6 },
  { when: 'with the sun below the horizon', sun: [1, -0.1, 0], night: 0, under: 0.55 },
  { when: 'at night', sun: [1, -0.5, 0], night: 1, under: 0.22 },
] as const)('$when the ground under an animal darkens by $under', async ({ sun, night, under }) => {
  const at = await shade(sun, night, () => shadows.add(0, 0, 0, 0.2, 0));
  expect(at(0, 0)).toBeCloseTo(under, 2);
  expect(at(0.8, 0)).toBe(0);
});

test('the shadow reaches away from the sun, at most four radii', async () => {
  // Straight rays from a sun this low would carry the shadow 100 m; the limit of four radii, 0.4
  // m, takes it from x = 0.4 to 0.
  const at = await shade([1, 0.05, 0], 0, () => shadows.add(0.4, 0, 0, 0.1, 5));
  expect(at(0, 0)).toBeCloseTo(0.6, 1);
  expect(at(-0.3, 0)).toBeLessThan(0.1);
  expect(at(0.7, 0)).toBeLessThan(0.02);
});

test('animals beyond the frame’s last place go without', () => {
  shadows.begin();
  // One more than the default capacity.
  for (let i = 0; i < 161; i++) shadows.add(0, 0, 0, 1, 0);
  expect(shadows.records.count).toBe(160);
});
