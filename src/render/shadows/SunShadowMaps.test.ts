/*
 * Checks on the CPU how the cascades are fitted, snapped to texels and scheduled. The results are
 * read from the cascades and from `shadowParams`, which every instance shares, so the order of
 * updates and reads matters.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import { ReversedDepthCamera } from '../ReversedDepthCamera.ts';
import { SunShadowMaps } from './SunShadowMaps.ts';
import { shadowParams } from './sunShadowModule.ts';

const sun = new Vector3(0.5, 0.7, -0.3).normalize();

function makeCamera(fov = 62, aspect = 1.6): ReversedDepthCamera {
  const camera = new ReversedDepthCamera(fov, aspect, 0.06, 60000);
  camera.position.set(12.3, 1.7, -45.6);
  camera.rotation.set(-0.1, 0.8, 0);
  return camera;
}

test('each cascade wraps its slice of the view', () => {
  const shadows = new SunShadowMaps();
  shadows.update(makeCamera(), sun);
  // The first slice ends at 10 + 2.5 / 2 = 11.25 m; its far corners lie 12.754 m from the sphere's
  // centre, rounded up to sixteenths as 12.8125.
  expect(shadows.cascades.map(c => c.radius)).toEqual([12.8125, 76.5625, 453.5]);
  const { blend, cascades } = shadowParams.fields;
  expect(blend.value.slice(0, 3).map(v => v.toArray())).toEqual([
    [0, 10, 0, 2.5],
    [10, 60, 2.5, 15],
    [60, 400, 15, 100],
  ]);
  // Twice the radius plus the 200 m margin less the near plane: 25.625 + 200 - 0.1 = 225.525. This
  // must be read before the second instance updates the shared fields.
  [225.525, 353.025, 1106.9].forEach((range, i) => {
    expect(cascades.value[i].w).toBeCloseTo(range, 9);
  });
  // A long lens puts the sphere's centre inside of the slice.
  const zoomed = new SunShadowMaps();
  const lens = makeCamera(20, 1);
  lens.near = 0.1;
  zoomed.update(lens, sun);
  expect(zoomed.cascades[0].radius).toBe(5.9375);
});

test('everything in a slice, and what stands between it and the sun, falls into the map', () => {
  const shadows = new SunShadowMaps();
  const camera = makeCamera();
  shadows.update(camera, sun);
  for (const [x, y, z] of [
    [1, 1, 11],
    [-1, 1, 11],
    [1, -1, 11],
    [0, 0, 0.1],
  ]) {
    const ty = Math.tan((31 * Math.PI) / 180);
    const point = new Vector3(x * 1.6 * ty * z, y * ty * z, -z).applyMatrix4(camera.matrixWorld);
    // 180 m stays within the default light margin of 200 m.
    for (const height of [0, 180]) {
      const seen = point.clone().addScaledVector(sun, height).applyMatrix4(shadows.cascades[0].viewProj);
      // Snapping moves the centre by up to half a texel, which is 1/2048 in clip units.
      expect(Math.max(Math.abs(seen.x), Math.abs(seen.y))).toBeLessThanOrEqual(1.001);
      expect(seen.z).toBeGreaterThan(0);
      expect(seen.z).toBeLessThan(1);
    }
  }
});

test('the maps follow the camera by whole texels', () => {
  const shadows = new SunShadowMaps();
  const camera = makeCamera();
  const texelOf = (i: number) => {
    const origin = new Vector3().applyMatrix4(shadows.cascades[i].viewProj);
    // Clip space is two units wide, so half the map size turns it into texels.
    return [(origin.x * shadows.size) / 2, (origin.y * shadows.size) / 2];
  };
  shadows.update(camera, sun);
  const before = [0, 1, 2].map(texelOf);
  for (let step = 0; step < 40; step++) {
    // A step is under a third of the nearest cascade's texel of 0.0125 m, so an unsnapped map
    // would land between texels.
    camera.position.x += 0.0037;
    camera.rotation.y += 0.01;
    shadows.update(camera, sun);
  }
  [0, 1, 2].forEach(i => {
    texelOf(i).forEach((texel, axis) => {
      const moved = texel - before[i][axis];
      expect(Math.abs(moved - Math.round(moved))).toBeLessThan(1e-3);
    });
  });
});

test('far cascades are refreshed less often until the sun leaps', () => {
  const shadows = new SunShadowMaps();
  const camera = makeCamera();
  const turned = (angle: number) => sun.clone().applyAxisAngle(new Vector3(1, 0, 0), angle);
  // The clock runs.
  const lists = Array.from({ length: 8 }, (_, i) => shadows.update(camera, turned(2e-4 * i)).join(''));
  // The first call fits all because they are dirty; then cascade 1 is due on odd frames and
  // cascade 2 on frames 2 and 6.
  expect(lists).toEqual(['012', '02', '01', '0', '01', '02', '01', '0']);
  // On frame 9 cascade 2 isn't due; only the leap of about 0.003 radians brings it in.
  expect(shadows.update(camera, turned(5e-3))).toEqual([0, 1, 2]);

  const { enabled } = shadowParams.fields;
  expect(enabled.value).toBe(1);
  // A sun below the horizon limit turns the shader's shadows off, yet the cascades are still
  // refitted.
  expect(shadows.update(camera, new Vector3(0.995, -0.1, 0))).toEqual([0, 1, 2]);
  expect(enabled.value).toBe(0);
  shadows.enabled = false;
  expect(shadows.update(camera, sun)).toEqual([]);
  expect(enabled.value).toBe(0);
});
