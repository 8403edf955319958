/*
 * Draws single pixels with the foam's WGSL and checks the four numbers that come back. One
 * `SurfFoam` serves both tests; what differs between the draws is written into the shader text by
 * `shade`. The simulation behind it is never advanced here, so the amounts of foam come from the
 * arguments.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { drawPixel } from '../../testing/drawPixel.ts';
import { ShoreSim } from '../sim/ShoreSim.ts';
import { ShoreWaves } from '../waves/ShoreWaves.ts';
import { testBeach } from '../waves/testBeach.ts';
import { SurfFoam } from './SurfFoam.ts';

let foam: SurfFoam;

beforeAll(async () => {
  await GPU.init();
  // A field of 2 by 2 with four zeros each, 16 floats in all.
  const shore = new ShoreWaves({ ...testBeach, shoreField: { res: 2, data: new Float32Array(16) } });
  foam = new SurfFoam({ shoreSim: new ShoreSim({ terrainGPU: testBeach, shore }) });
});

interface Place {
  coverage: number;
  depth?: number;
  fresh?: number;
  sim?: number;
  footprint?: number;
  /**
   * Whole numbers only: the shader text appends `.0`, so 900 becomes `900.0`, while 0.5 would
   * become `0.5.0` and fail to compile.
   */
  x?: number;
}

/** Opacity, weight of the surf's look, white water, and the light of the foam. */
function shade({ coverage, depth = 1, fresh = 0, sim = 0, footprint = 0.2, x = 0 }: Place) {
  return drawPixel({
    modules: [foam.module],
    code: `@fragment fn fs(@builtin(position) pos: vec4f) -> @location(0) vec4f {
      var a: SurfFoamArgs;
      a.coverage = ${coverage};
      a.depth = ${depth};
      a.fresh = ${fresh};
      a.sim = ${sim};
      a.footprint = ${footprint};
      a.foam = 0.123;
      a.normal = vec3f(0.0, 1.0, 0.0);
      a.baseNormal = a.normal;
      a.P = vec3f(${x}.0, 0.0, 15.0) + 0.01 * vec3f(pos.x, 0.0, pos.y);
      let info = surfFoamShading(a);
      let light = surfFoamLight(info, a.normal, normalize(vec3f(1.0)), a.normal, vec3f(10.0));
      return vec4f(info.foam, info.surf, info.ww, light.y);
    }`,
  });
}

test('the open sea keeps its own foam', async () => {
  // Three reasons to leave the sea alone, one per place: water 8 m deep, a spot 900 m along the
  // shore, and almost no coverage.
  const places = [{ coverage: 0.8, depth: 8 }, { coverage: 0.8, x: 900 }, { coverage: 0.03 }];
  for (const place of places) {
    const [opacity, , white, light] = await shade(place);
    expect(opacity).toBeCloseTo(0.123, 5);
    expect(white).toBe(0);
    expect(light).toBeGreaterThan(0.5);
  }
});

test('foam near the beach thickens with its amount, and white water covers', async () => {
  const opacities: number[] = [];
  // Drawn one after another, so that `opacities` keeps the order from thin to thick.
  for (const sim of [0.2, 0.5, 0.9]) opacities.push((await shade({ coverage: sim, sim }))[0]);
  expect(opacities[0]).toBeGreaterThan(0);
  expect(opacities[1]).toBeGreaterThan(opacities[0] + 0.05);
  expect(opacities[2]).toBeGreaterThan(opacities[1] + 0.05);

  // Tries a footprint a hundred times finer as well as the default, since white water has to cover
  // at both.
  for (const footprint of [0.002, 0.2]) {
    const [opacity, surf, white, light] = await shade({ coverage: 1, fresh: 1, footprint });
    expect(opacity).toBeGreaterThan(0.8);
    expect(surf).toBe(1);
    expect(white).toBeGreaterThan(0.3);
    expect(light).toBeGreaterThan(0.5);
  }
});
