/*
 * Checks what the underwater view does to a picture by running short compute snippets against its
 * shader modules and comparing the numbers they return. `lookAtWall` makes a fresh still sea at
 * level 0, a camera, a painted depth picture and a view for each test. Camera, sun and flashlight
 * values are shared uniforms, however, so what one test writes there stays for the next.
 */
import { beforeAll, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { FLASH } from '../../light/localLightParams.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { paintWall } from '../../testing/paintWall.ts';
import { createStillSea } from '../testSea.ts';
import { UnderwaterView } from './UnderwaterView.ts';

const SIZE = 16;
const [NEAR, FAR] = [0.1, 1000];

beforeAll(async () => {
  await GPU.init();
  createStillSea();
  GPU.submit();
  await GPU.requireDevice().queue.onSubmittedWorkDone();
});

/** Ten metres before a white wall, at a height over the water; `mask` is what the sea's own pixels say. */
function lookAtWall(height: number, mask = [0, 0]) {
  const { query } = createStillSea();
  const camera = new ReversedDepthCamera(20, 1, NEAR, FAR);
  camera.position.y = height;
  writeCameraUniforms(camera, SIZE, SIZE);
  // The wall stands ten metres beyond the near plane. Depth is reversed, 1 at the near plane and 0
  // at the far one, so 10.1 metres give about 0.0098.
  const distance = 10 + NEAR;
  const { depthTexture } = paintWall(SIZE, SIZE, {
    depth: (NEAR * (FAR - distance)) / (distance * (FAR - NEAR)),
  });
  // One texel of four bytes; a mask value of 1 becomes 255, which the shader reads as 1.
  const maskTexture = new GpuTexture({ data: new Uint8Array([...mask.map(value => 255 * value), 0, 0]) });
  const view = new UnderwaterView({ depthTexture, maskTexture, query });
  // The water alone, before an eye gets used to it.
  view.uniforms.set('whiteBalance', 0);
  view.setSize(SIZE, SIZE);
  // Stands in for the drawn medium picture: the whole lens is in water when the camera is below 0.
  view.mediumTexture = new GpuTexture({ format: 'r8unorm', data: new Uint8Array([height < 0 ? 255 : 0]) });
  return view;
}

const scene = (color: string) => `fn postSceneSample(uv: vec2f) -> vec3f { return vec3f(${color}); }`;

test('water takes the red of a white wall first', async () => {
  const { compositeModule } = lookAtWall(-5);
  const seen = async (color: string) => {
    const statements = ['r', 'g', 'b'].map(
      (channel, i) => `result[${i}] = underwaterComposite(vec2f(0.5), vec2f(8.0)).${channel};`,
    );
    return computeFloats(statements.join('\n'), 3, { modules: [compositeModule], code: scene(color) });
  };
  // A black wall shows just the light that the water adds. Taking it from the white wall's result
  // leaves the share of the wall's light that gets through: about 1% of red but 55% of blue.
  const [white, black] = [await seen('1.0'), await seen('0.0')];
  const left = Array.from(white, (value, i) => value - black[i]);
  expect(left).toEqual([0.0133, 0.395, 0.554].map(share => expect.closeTo(share, 3)));
  // The water's own light.
  expect(black[2]).toBeGreaterThan(black[0]);
});

test('light from above gathers along a ray, and stays a number when one looks up from the deep', async () => {
  const { compositeModule } = lookAtWall(-5);
  const rays = ['5.0, 0.0, 100.0', '5.0, 1.0, 5.0', '200.0, 1.0, 200.0'];
  const statements = rays.map(
    (ray, i) => `{
      let lit = _uwLit(0.8, frame.waterAbsorption + frame.waterScattering, ${ray});
      result[${3 * i}] = lit.r; result[${3 * i + 1}] = lit.g; result[${3 * i + 2}] = lit.b;
    }`,
  );
  const lit = await computeFloats(statements.join('\n'), 9, {
    modules: [compositeModule],
    code: scene('0.0'),
  });
  // These six values cover the first two rays, three channels each. The third ray has no exact
  // values: its red must all but vanish.
  [0.156, 6.01, 11.69, 0.446, 2.965, 3.59].forEach((value, i) => {
    expect(lit[i]).toBeCloseTo(value, 2);
  });
  expect(lit[6]).toBeLessThan(1e-3);
  // The sum is finite only if both channels are, so one check catches either going wrong.
  expect(Number.isFinite(lit[7] + lit[8])).toBe(true);
});

// Each row gives camera height, mask and expected medium. Where the mask's green is 1, its red
// decides, even against the height: -0.1 with [0, 1] counts as air. Where the mask is empty, the
// height decides.
test.each([
  ['high above the water', 2, [0, 0], 0],
  ['deep in it', -2, [0, 0], 1],
  ['under a surface seen from below', 0.1, [1, 1], 1],
  ['over a surface seen from above', -0.1, [0, 1], 0],
  ['just under it, before a wall that stands in water', -0.1, [0, 0], 1],
  ['just over it, before a wall that stands in air', 0.1, [0, 0], 0],
])('the lens %s', async (_, height, mask, medium) => {
  const { module } = lookAtWall(height, mask);
  const [seen] = await computeFloats('result[0] = underwaterMedium(vec2f(0.5));', 1, { modules: [module] });
  expect(seen).toBe(medium);
});

test('the flashlight draws a beam in the water', async () => {
  // With a black sun, the flashlight alone can light the shafts. The colour is not put back, so
  // tests that need sunlight belong above this one.
  sharedUniforms.sunColor.value.setRGB(0, 0, 0);
  const view = lookAtWall(-5);
  FLASH.pos.value.set(0.2, -5.2, 0);
  FLASH.dir.value.set(0, 0, -1);
  FLASH.col.value.setRGB(50, 40, 30);
  const { underwaterShaftTex } = view.compositeModule.bindings;
  const beam = async (on: number) => {
    FLASH.on.value = on;
    view.renderShafts(true);
    // The shafts are drawn at half of 16 pixels, so texel 4 lies at the middle. Channel 0 holds
    // light; channel 3 comes back near 10, about the distance to the wall.
    const statements = [0, 3].map((c, i) => `result[${i}] = textureLoad(shafts, vec2i(4), 0)[${c}];`);
    return [...(await computeFloats(statements.join('\n'), 2, { bindings: { shafts: underwaterShaftTex } }))];
  };
  expect(await beam(0)).toEqual([0, expect.closeTo(10, 0)]);
  expect((await beam(1))[0]).toBeGreaterThan(0.001);
  FLASH.on.value = 0;
});
