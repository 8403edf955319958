/*
 * Runs the shadow look-ups in a compute shader against a depth map with a known wall and compares
 * the light they return. The setup fills the shared parameters by hand instead of fitting
 * cascades, so the expected values follow from simple numbers. Both tests use that one setup and
 * set `enabled` themselves.
 */
import { Matrix4, Vector4 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { frameBlock } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { setSunShadowTexture, shadowParams, sunShadowModule } from './sunShadowModule.ts';

const MAP_SIZE = 512;
const MAP_WIDTH = 4;
const WALL_DEPTH = 0.4;
const GROUND_DEPTH = 0.6;
const DEPTH_RANGE = 50;

/** The first of two cascades sees a wall over the half with x < 0; the second sees nothing. */
function drawWall(): GpuTexture {
  const device = GPU.requireDevice();
  const map = new GpuTexture({
    width: MAP_SIZE,
    height: MAP_SIZE,
    depth: 2,
    dimension: '2d-array',
    format: 'depth32float',
    usage: ['render', 'sample'],
  });
  // The four strip vertices span x from -1 to 0 and the full height in clip space, all at the
  // wall's depth. No fragment stage is needed to write depth.
  const module = device.createShaderModule({
    code: `@vertex fn vs(@builtin(vertex_index) i: u32) -> @builtin(position) vec4f {
      return vec4f(f32(i & 1u) - 1.0, f32(i >> 1u) * 2.0 - 1.0, ${WALL_DEPTH}, 1.0);
    }`,
  });
  const pipeline = device.createRenderPipeline({
    layout: 'auto',
    vertex: { module },
    primitive: { topology: 'triangle-strip' },
    depthStencil: { format: 'depth32float', depthWriteEnabled: true, depthCompare: 'less' },
  });
  const encoder = device.createCommandEncoder();
  for (const layer of [0, 1]) {
    const pass = encoder.beginRenderPass({
      colorAttachments: [],
      depthStencilAttachment: {
        view: map.view({ dimension: '2d', baseArrayLayer: layer, arrayLayerCount: 1 }),
        depthLoadOp: 'clear',
        depthStoreOp: 'store',
        depthClearValue: 1,
      },
    });
    pass.setPipeline(pipeline);
    // The second layer is only cleared to 1, so a look-up there finds nothing in the light's way.
    if (layer === 0) pass.draw(4);
    pass.end();
  }
  device.queue.submit([encoder.finish()]);
  return map;
}

beforeAll(async () => {
  await GPU.init();
  setSunShadowTexture(drawWall());
  const { fields } = shadowParams;
  // The ground lies along x and the view's depth, always as deep in the light's view, and the wall 2 m above it.
  const light = new Matrix4().set(2 / MAP_WIDTH, 0, 0, 0, 0, 0, 0, 0, 0, -0.1, 0, GROUND_DEPTH, 0, 0, 0, 1);
  // Both cascades share one matrix, so a place gives different results in them only because their
  // layers differ.
  fields.matrices.value = [light, light];
  // The order is that of `SunShadowMaps._fit`: far edge, texel size in metres, normal bias, depth
  // range.
  fields.cascades.value = [10, 60].map(far => new Vector4(far, MAP_WIDTH / MAP_SIZE, 0, DEPTH_RANGE));
  fields.blend.value = [new Vector4(0, 10, 0, 2.5), new Vector4(10, 60, 2.5, 15)];
  fields.count.value = 2;
  fields.mapSize.value = MAP_SIZE;
  // An identity view puts the camera at the origin looking along -z, so z = -5 means 5 m ahead.
  frameBlock.fields.view.value = new Matrix4();
});

/**
 * The matrix halves x, so x = -1 lands at -0.5 under the wall and x = -3 at -1.5 off the map. At
 * 10 m the blend band is half crossed, and the mean of 0 and 1 is 0.5. A height of 3 m has depth
 * 0.3, past the wall's 0.4, while 1 m has 0.5 and stays short of it.
 */
const places: [place: string, lookUp: string, lit: number][] = [
  ['behind the wall', 'sunShadow(vec3f(-1.0, 0.0, -5.0), N, vec2f(3.0))', 0],
  ['in the open', 'sunShadow(vec3f(1.0, 0.0, -5.0), N, vec2f(3.0))', 1],
  ['at the seam of the cascades', 'sunShadow(vec3f(-1.0, 0.0, -10.0), N, vec2f(3.0))', 0.5],
  ['in the second cascade', 'sunShadow(vec3f(-1.0, 0.0, -30.0), N, vec2f(3.0))', 1],
  ['outside the map', 'sunShadow(vec3f(-3.0, 0.0, -5.0), N, vec2f(3.0))', 1],
  ['behind the wall, with the small filter', 'sunShadowPCF(vec3f(-1.0, 0.0, -5.0), N, vec2f(3.0))', 0],
  ['behind the wall, with one tap', 'sunShadowHard(vec3f(-1.0, 0.0, -5.0))', 0],
  ["on the map's edge, with one tap", 'sunShadowHard(vec3f(-2.0, 0.0, -5.0))', 1],
  ['below the wall, up to 3 m', 'sunShadowBetween(GROUND, vec3f(-1.0, 3.0, -5.0), N, vec2f(3.0))', 0],
  ['below the wall, up to 1 m', 'sunShadowBetween(GROUND, vec3f(-1.0, 1.0, -5.0), N, vec2f(3.0))', 1],
  ['up to behind the camera', 'sunShadowBetween(GROUND, vec3f(-1.0, 1.0, 5.0), N, vec2f(3.0))', 1],
  ['beyond the last cascade, with one tap', 'sunShadowHard(vec3f(-1.0, 0.0, -90.0))', 1],
];

test('every look-up finds the wall, and none does while shadows are off', async () => {
  const statements = places.map(([, lookUp], i) => `result[${i}] = ${lookUp};`);
  const code = 'const N = vec3f(0.0, 1.0, 0.0); const GROUND = vec3f(-1.0, 0.0, -5.0);';
  const options = { code, modules: [sunShadowModule] };
  // With shadows off, every place must come out fully lit, also those behind the wall.
  for (const enabled of [1, 0]) {
    shadowParams.fields.enabled.value = enabled;
    const values = await computeFloats(statements.join('\n'), places.length, options);
    for (const [i, [place, , lit]] of places.entries()) {
      expect(values[i], place).toBeCloseTo(enabled ? lit : 1, 5);
    }
  }
});

test('the penumbra is as wide as the sun makes it at that distance from the wall', async () => {
  // This gives 0.2 * 50 * 0.00925 = 0.0925 m, nearly 12 texels of the map. The 10 m in it come
  // from `DEPTH_RANGE`, not from the 2 m of the light matrix.
  const radius = (GROUND_DEPTH - WALL_DEPTH) * DEPTH_RANGE * 0.00925;
  // The three points lie half a radius inside the shadow, on its edge and half a radius outside.
  // Averaging over a block of 16 by 16 pixel positions evens out what the filter varies by pixel.
  const statements = `
    for (var i = 0; i < 3; i++) {
      let x = (f32(i) - 1.0) * 0.5 * ${radius};
      var lit = 0.0;
      for (var p = 0; p < 256; p++) {
        lit += sunShadow(vec3f(x, 0.0, -5.0), vec3f(0.0), vec2f(f32(p % 16), f32(p / 16)));
      }
      result[i] = lit / 256.0;
    }`;
  // The look-up test ends with shadows off, so they must be turned on again here.
  shadowParams.fields.enabled.value = 1;
  const lit = await computeFloats(statements, 3, { modules: [sunShadowModule] });
  // The share of a disc on one side of a line at half its radius is 0.196.
  [0.196, 0.5, 0.804].forEach((share, i) => {
    // The expected shares are about 0.3 apart, so this tolerance can't confuse them, and a hard
    // edge would fail at both outer points.
    expect(Math.abs(lit[i] - share)).toBeLessThan(0.06);
  });
});
