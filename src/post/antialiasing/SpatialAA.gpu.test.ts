/*
 * Runs the spatial filters on a real GPU over a painted staircase and compares the pixels read
 * back. The scene is painted once per case, and the function that makeStairs returns filters it
 * again in whatever mode is asked for. The first "smaa" draw starts the loading of the tables and
 * still comes out as "fxaa", so the tests draw again until the picture changes or a warning
 * appears.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { eventually } from '../../testing/eventually.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { SpatialAA } from './SpatialAA.ts';

beforeAll(() => GPU.init());
beforeEach(() => {
  sharedUniforms.exposure.value = 1;
  // Validation errors do not throw; they gather in this scope until afterEach pops it, and null
  // then means that there were none.
  GPU.requireDevice().pushErrorScope('validation');
});
afterEach(async () => {
  vi.restoreAllMocks();
  expect(await GPU.requireDevice().popErrorScope()).toBeNull();
});

const SIZE = 32;

/** An edge that falls by one pixel in every eight, across the picture or down it. */
function makeStairs(isUpright = false) {
  const scene = new RenderTarget(SIZE, SIZE);
  const target = new RenderTarget(SIZE, SIZE);
  const aa = new SpatialAA({
    src: scene.texture,
    exposure: new StorageBuffer({ count: 1, type: 'f32', data: new Float32Array([1]) }),
  });
  aa.build();
  const [across, down] = isUpright ? ['y', 'x'] : ['x', 'y'];
  // For positions 8 to 15 along the edge the threshold is 14 + 1 = 15, so row 14, centred at 14.5,
  // is black and row 15, at 15.5, is white.
  const paint = new FullscreenPass({
    code: `fn fragment(in: FSIn) -> vec4f {
      return vec4f(select(0.0, 1.0, in.pos.${down} > 14.0 + floor(in.pos.${across} / 8.0)));
    }`,
  });
  paint.render({ colorViews: scene.textures });
  /** The brightness along the step that takes up the middle. */
  return async (mode: string) => {
    aa.render(mode, target.texture);
    GPU.submit();
    const texel = await readTexels(target.texture);
    // Swapping the coordinates for the upright case lets both directions share one set of expected
    // numbers.
    const row = (y: number) =>
      Array.from({ length: 8 }, (_, i) => (isUpright ? texel(y, 8 + i) : texel(8 + i, y))[0]);
    return [row(14), row(15)];
  };
}

test.each([false, true])('stairs become a slope (upright: %s)', async isUpright => {
  const draw = makeStairs(isUpright);
  // The tables cannot have arrived within the first draw, so this is the replacement's result to
  // compare with.
  const rough = await draw('smaa');
  let smooth = rough;
  await eventually(async () => {
    smooth = await draw('smaa');
    expect(smooth).not.toEqual(rough);
  });
  // Distances between those in the table are blended.
  const near = (values: number[]) => values.map(value => expect.closeTo(value, 1));
  // The ideal line falls from half a pixel above the step to half a pixel below it over eight
  // pixels. Pixel i of row 14 is covered by 0.5 - (i + 0.5) / 8, which is 0.4375 for the first and
  // reaches 0 after four; row 15 loses the same amounts in mirrored order.
  expect(smooth).toEqual([
    near([0.438, 0.313, 0.188, 0.063, 0, 0, 0, 0]),
    near([1, 1, 1, 1, 0.938, 0.813, 0.688, 0.563]),
  ]);
});

test('without its tables the best filter warns once and is replaced', async () => {
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(null, { status: 404 }));
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const draw = makeStairs();
  const fxaa = await draw('fxaa');
  await draw('smaa');
  await eventually(() => expect(warn).toHaveBeenCalled());
  expect(await draw('smaa')).toEqual(fxaa);
  // Loading is asked for once only, so later draws neither fetch nor warn again.
  expect(warn).toHaveBeenCalledOnce();
});
