/*
 * Films a bar or a whole picture moving at a known speed and checks the blur at two stages: the
 * velocities gathered per tile, and the brightness along the middle row. `film()` paints colour,
 * velocity and depth in one draw; `compute()` must run before `tile()` or `row()` reads anything.
 */
import { beforeAll, expect, test } from 'vitest';
import { frameBlock, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { paintWall } from '../../testing/paintWall.ts';
import { MotionBlur } from './MotionBlur.ts';

beforeAll(() => GPU.init());

const WIDTH = 200;
const HEIGHT = 60;

/** A bright bar, 10 pixels wide, before a dark wall; `speed` is WGSL of `isBar`, in pixels a frame. */
function film(speed: string, depth = 0.01) {
  const { textures, depthTexture } = paintWall(WIDTH, HEIGHT, {
    depth,
    colors: ['rgba16float', 'rgba16float'],
    code: `
struct Scene { @location(0) color: vec4f, @location(1) velocity: vec4f }
@fragment fn fs(in: FSIn) -> Scene {
  let isBar = abs(in.pos.x - 100.0) < 5.0;
  return Scene(vec4f(select(0.0, 1.0, isBar)), vec4f((${speed}) / ${WIDTH}.0, 0.0, 0.0, 0.0));
}`,
  });
  // The velocity texture holds shares of the picture's width, while the tiles hold pixels: 19.2
  // pixels are painted as 0.096.
  const blur = new MotionBlur({ color: textures[0], velocityTexture: textures[1], depthTexture });
  const tile = async () => [
    ...(await computeFloats(
      'let t = tiles[5]; result[0] = t.x; result[1] = t.y; result[2] = t.z; result[3] = t.w;',
      4,
      { bindings: { tiles: { storage: blur.tileMax } } },
    )),
  ];
  /** The brightness of a row of the blurred picture. */
  const row = () =>
    computeFloats(
      `for (var x = 0u; x < ${WIDTH}u; x++) {
        let uv = vec2f((f32(x) + 0.5) / ${WIDTH}.0, 0.5);
        result[x] = mbApply(mbSample(uv), uv).r;
      }`,
      WIDTH,
      { modules: [blur.module] },
    );
  return { blur, tile, row };
}

// Half a streak is speed * open / 2, so 19.2 pixels at half a frame give 4.8. For 192 pixels that
// would be 48, but the length stops at 20. As everything moves alike, the longest and the shortest
// velocity of the tile agree.
test.each([
  [0.5, '19.2', 4.8],
  [0.5, '192.0', 20],
  [0, '19.2', 0],
])(
  'with the shutter open for %d of a frame, %s pixels leave half a streak of %d',
  async (open, speed, half) => {
    const { blur, tile } = film(speed);
    blur.shutter.value = open;
    blur.compute(WIDTH, HEIGHT);
    const [x, y, longest, shortest] = await tile();
    expect(y).toBe(0);
    for (const length of [x, longest, shortest]) expect(length).toBeCloseTo(half, 1);
  },
);

test('a moving bar smears over the wall behind it, which stays sharp itself', async () => {
  const { blur, row } = film('select(0.0, 24.0, isBar)');
  blur.compute(WIDTH, HEIGHT);
  const smeared = await row();
  expect(smeared[100]).toBeGreaterThan(0.6);
  // The bar covers pixels 95 to 104, so these two lie just outside it, on the wall, and are partly
  // lit by the smear.
  for (const x of [93, 106]) {
    expect(smeared[x]).toBeGreaterThan(0.1);
    expect(smeared[x]).toBeLessThan(0.7);
  }
  expect(smeared[80] + smeared[120]).toBe(0);

  const still = film('0.0');
  still.blur.compute(WIDTH, HEIGHT);
  // Pixels 94 to 96: the last of the wall and the first two of the bar, with a hard edge.
  expect([...(await still.row()).subarray(94, 97)]).toEqual([0, 1, 1]);
});

// Depth 0 marks the sky, whose painted 90 pixels must not count. The turn moves the picture by
// 0.01 * 30 / tan(30°), about 0.52 pixels; a quarter of that is left, as with the half-open
// shutter above.
test('the sky streaks when the camera turns, whatever its pixels say', async () => {
  const { blur, tile } = film('90.0', 0);
  const camera = new ReversedDepthCamera(60, WIDTH / HEIGHT, 0.1, 60_000);
  writeCameraUniforms(camera, WIDTH, HEIGHT);
  // Cloned before the second write puts the turned camera in its place.
  const prevViewProj = frameBlock.fields.viewProjNoJitter.value.clone();
  camera.rotation.y = 0.01;
  writeCameraUniforms(camera, WIDTH, HEIGHT, { prevViewProj });
  blur.compute(WIDTH, HEIGHT);
  // Turned to the left, the picture moves to the right; 1 / tan(30°) heights stand for a radian, halved.
  const [x, y] = await tile();
  expect(x).toBeCloseTo((0.01 * HEIGHT) / 2 / Math.tan(Math.PI / 6) / 4, 1);
  expect(Math.abs(y)).toBeLessThan(0.1);
});
