/*
 * Holds the hull's shape to known numbers: volume, waterline, sections, stations and the patches
 * on which the water pushes. One HullLines serves all tests, since its methods change nothing but
 * their caches. The table reads its values while the tests are being collected, before any of them
 * runs.
 */
import { expect, test } from 'vitest';
import { HullLines } from './HullLines.ts';

const lines = new HullLines();

test.each([
  ['canoeVolume', lines.canoeVolume, 3.12556],
  ['height of the centre of buoyancy', lines.centerOfBuoyancy.y, -0.14173],
  ['place of the centre of buoyancy', lines.centerOfBuoyancy.z, -0.73768],
  ['start of the waterline', lines.wlStart, -3.9],
  ['end of the waterline', lines.wlEnd, 3.89285],
  ['setback of the forefoot', lines.setback(1)[0], 0.71291],
  ['half-breadth amidships at the waterline', lines.halfBreadth(0.5, 0), 1.16354],
  ['half-breadth of the bow', lines.halfBreadth(0.9, 0.5), 0.31991],
  ['draft near the bow', lines.draftAt(2), 0.32852],
  ['draft beyond the hull', lines.draftAt(5), 0],
  ['bottom under the port side', lines.bottomAt(0.5, 0), -0.31494],
  ['bottom beside the hull', lines.bottomAt(1.5, 0), Number.POSITIVE_INFINITY],
  ['half-beam amidships', lines.halfBeamAt(0), 1.185],
  ['half-beam beyond the waterline', lines.halfBeamAt(3.9), 0],
])('%s', (_name, value, expected) => {
  // The digits written set the tolerance: 3.12556 has seven characters and is held to four
  // decimals, 1.185 to three.
  if (Number.isFinite(expected)) expect(value).toBeCloseTo(expected, String(expected).length > 6 ? 4 : 3);
  else expect(value).toBe(expected);
});

test('the widest part of the waterline lies just aft of the middle', () => {
  // Steps of 1 cm from -3.9 to 3.89, just short of the waterline's end.
  const beams = Array.from({ length: 780 }, (_, i) => lines.halfBeamAt(-3.9 + i / 100));
  const widest = Math.max(...beams);
  expect(widest).toBeCloseTo(1.20947, 3);
  expect(-3.9 + beams.indexOf(widest) / 100).toBeCloseTo(-0.44, 1);
});

test('sections run from the keel to the sheer, and the bow lies on the stem', () => {
  for (const [density, count] of [
    [1, 33],
    [2, 65],
    [3, 97],
  ]) {
    const section = lines.sectionPoints(0.3, density);
    // Each density step adds 32 intervals, and the points come as flat x, y pairs.
    expect(section.length / 2).toBe(count);
    expect([section[0], section[1]]).toEqual([0, lines.keelY(0.3)]);
    expect(Array.from(section.slice(-2))).toEqual([lines.sheerX(0.3), lines.sheerY(0.3)]);
  }
  for (const { x, y, z } of lines.station(1)) {
    expect(x).toBeCloseTo(0);
    expect(z).toBeCloseTo(lines.stemZ(y));
  }
  expect(lines.stationParams(5).map(t => Number(t.toFixed(4)))).toEqual([0, 0.3395, 0.6935, 0.8809, 1]);
});

test('the samples share out the waterplane in mirrored pairs', () => {
  const samples = lines.buildHullSamples(8);
  // 8 stations, 2 patches each, 2 sides. Patches without wet cells are dropped, so 32 also means
  // that none was empty.
  expect(samples).toHaveLength(32);
  expect(samples.reduce((sum, { area }) => sum + area, 0)).toBeCloseTo(13.8976, 3);
  const [port, starboard] = samples;
  // The first station reaches from -3.9 to about -2.93, and the inner patch comes before the outer
  // one.
  expect(port.position.toArray().map(v => Number(v.toFixed(3)))).toEqual([0.31, -0.229, -3.403]);
  expect(starboard.position.x).toBe(-port.position.x);
  expect([port.area, port.bottomY]).toEqual([expect.closeTo(0.526, 3), expect.closeTo(-0.222, 3)]);
});
