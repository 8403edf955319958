/*
 * Checks the station search on made-up shorelines: spacing, normals, and where a run breaks. A
 * run's first x shows which side was kept.
 */
import { expect, test } from 'vitest';
import { buildBeachStations } from './buildBeachStations.ts';

/** The sea deepens by one metre in five from the shoreline out. */
const beach = (shoreline: (x: number) => number) => ({
  heightAt: (x: number, z: number) => (shoreline(x) - z) / 5,
});

test('a straight shore has evenly spaced stations that face the sea', () => {
  const { data, count } = buildBeachStations(beach(() => -20));
  // 370 m at 0.6 m make 616 whole steps, plus the station at the start.
  expect(count).toBe(617);
  expect([...data.slice(0, 4)].map(value => value + 0)).toEqual(
    [-175, -20, 0, 1].map(n => expect.closeTo(n, 3)),
  );
  expect(data[4] - data[0]).toBeCloseTo(0.6, 4);
});

test('a jetty or a gap splits the shore, and the longer side remains', () => {
  const firstX = (shoreline: (x: number) => number) => buildBeachStations(beach(shoreline)).data[0];
  /** Land as far as one looks: no shoreline. */
  const missing =
    (...columns: number[]) =>
    (x: number) =>
      columns.includes(x) ? 50 : -20;
  // The step of 3.5 m exceeds the 3 m allowed between columns.
  expect(firstX(x => (x < -100 ? -16.5 : -20))).toBeCloseTo(-100, 3);
  expect(firstX(missing(-100))).toBeCloseTo(-175, 3);
  // One missing column leaves a gap of 1 m, which is bridged; two leave 1.5 m, which splits the
  // shore.
  expect(firstX(missing(-100, -99.5))).toBeCloseTo(-99, 3);
  expect(buildBeachStations(beach(() => 50)).count).toBe(0);
});
