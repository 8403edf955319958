/*
 * Checks the occlusion on the GPU with surfaces given as a formula for their distance.
 * `visibilityOf` paints such a surface into a depth target, runs one frame of a new `GTAO` on it
 * and reads the result back; the tests judge the least or the mean value of a block of texels.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { GTAO } from './GTAO.ts';

beforeAll(() => GPU.init());
// WebGPU reports validation errors without throwing, so a scope around each test catches them and
// fails it.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

const SIZE = 64;

/** The visibility, from 0 to 1, of a surface `distance` away along the ray `r`, in the middle or from a column on. */
async function visibilityOf(distance: string, from = 24) {
  const depth = new RenderTarget(SIZE, SIZE, { colors: ['r16float'] });
  const gtao = new GTAO(depth.texture);
  gtao.target.setSize(SIZE, SIZE);
  gtao.build();
  writeCameraUniforms(new ReversedDepthCamera(8, 1, 0.1, 60_000), SIZE, SIZE);
  // The ray is scaled to z = -1, so `distance` counts along the view axis and not along the ray.
  const paint = new FullscreenPass({
    colorFormats: depth.formats,
    code: `fn fragment(in: FSIn) -> vec4f {
      let far = viewFromDepth(in.uv, 0.01);
      let r = far / -far.z;
      let clip = frame.proj * vec4f(r * (${distance}), 1.0);
      return vec4f(clip.z / clip.w);
    }`,
  });
  paint.render({ colorViews: depth.textures });
  gtao.render();
  GPU.submit();
  const texel = await readTexels(gtao.target.texture);
  // Sixteen by sixteen texels: i = 17 gives column from + 1 and row 25.
  const values = Array.from({ length: 256 }, (_, i) => texel(from + (i % 16), 24 + (i >> 4))[0] / 255);
  return { least: Math.min(...values), mean: values.reduce((a, b) => a + b) / 256 };
}

/** A plane ten metres away, tilted back from facing the eye. */
function plane(degrees: number) {
  // At 85° the tangent is 11.43 and r.y stays below 0.07 in a view of 8°, so the divisor stays
  // near 0.2 or above and no distance turns negative.
  const tangent = Math.tan((degrees * Math.PI) / 180);
  return `10.0 / (1.0 - r.y * ${tangent.toFixed(6)})`;
}

test.each([0, 45, 70, 85])('an open plane tilted by %d° is not shaded', async tilt => {
  // Texels hold steps of 1/255: one step below full is 0.996, so 0.999 asks for full ones.
  expect((await visibilityOf(plane(tilt))).least).toBeGreaterThan(tilt === 0 ? 0.999 : 0.88);
});

test('a corner is shaded most where its walls meet; sky and what water covers are not', async () => {
  const corner = '10.0 / (1.0 + 4.0 * abs(r.x))';
  const [inside, outside] = [await visibilityOf(corner), await visibilityOf(corner, 0)];
  expect(inside.mean).toBeLessThan(0.4);
  expect(outside.mean).toBeGreaterThan(inside.mean + 0.15);
  expect((await visibilityOf('1e30')).least).toBe(1);
  // A negative distance gives a negative depth, the mark of what water covers.
  expect((await visibilityOf('-10.0 / (1.0 + abs(r.x))')).least).toBe(1);
});
