/*
 * Measures on the GPU how much of a low sun a painted wall leaves free, and what light the flare
 * then throws. `watch()` repeats update, dispatch and submit, since the visibility eases on from
 * the value of the step before.
 */
import { Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { paintWall } from '../../testing/paintWall.ts';
import { LensFlare } from './LensFlare.ts';

beforeAll(() => GPU.init());

const SIZE = 64;

/** Looks along −z at a low sun, past a wall over the left part of the picture. */
function lookAtSun({ x = 0, wall = 0 } = {}) {
  const viewport = { x: 0, y: 0, width: wall, height: SIZE };
  const { depthTexture } = paintWall(SIZE, SIZE, { depth: 0.01, viewport });
  const flare = new LensFlare({ depthTexture, sunDir: { value: new Vector3(x, 0.1, -1).normalize() } });
  flare.setDepthHeight(540);
  const camera = new ReversedDepthCamera(62, 1, 0.1, 1000);
  camera.lookAt(0, 0.1, -1);
  /** The visibility after some steps in time. */
  const watch = async (dt: number, steps = 1, aboveWater = true) => {
    for (let i = 0; i < steps; i++) {
      flare.update(camera, dt, { aboveWater });
      flare.kernel.dispatch(1);
      GPU.submit();
    }
    return (await computeFloats('result[0] = flareVis[0];', 1, { modules: [flare.module] }))[0];
  };
  return { flare, watch };
}

test('the flare eases in with the share of the sun that is seen', async () => {
  const open = lookAtSun();
  expect(await open.watch(1 / 14)).toBeCloseTo(1 - Math.exp(-1));
  expect(open.flare.uniforms.fields.discPx.value).toBeCloseTo(2.078, 3);
  expect(await open.watch(0.1, 20)).toBeCloseTo(1);
  expect(await open.watch(0.1, 20, false)).toBeCloseTo(0);
  const half = await lookAtSun({ wall: SIZE / 2 }).watch(0.1, 20);
  expect(Math.abs(half - 0.5)).toBeLessThan(0.05);
  // On the edge of the picture.
  expect(await lookAtSun({ x: 0.62 }).watch(0.1, 20)).toBe(0);
});

// Looks at the ghost placed at -0.42, whose radius is 0.03; the second sample lies two radii from
// its middle.
test('a sun beside the middle throws ghosts across it', async () => {
  const { flare, watch } = lookAtSun({ x: 0.4 });
  await watch(0.1, 20);
  const statements = `
    let ghost = 0.5 - 0.42 * (flareParams.sunUV - 0.5);
    result[0] = flareLight(ghost).r;
    result[1] = flareLight(ghost + vec2f(0.0, 0.06)).r;`;
  const [inside, beside] = await computeFloats(statements, 2, { modules: [flare.module] });
  expect(inside).toBeGreaterThan(2 * beside);
});
