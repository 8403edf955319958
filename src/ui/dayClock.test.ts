/*
 * Checks the clock's pure functions at their edges: rounding, phase limits, midnight and the way
 * from hour to dial point and back.
 */
import { expect, test } from 'vitest';
import { dayPhaseName, formatClock, skyGradient, sunArcHour, sunArcPoint } from './dayClock.ts';

// 23.999 rounds up to a full day and must read 00:00, not 24:00.
test.each([
  [16.2, '16:12'],
  [-0.5, '23:30'],
  [23.999, '00:00'],
])('the clock at %d reads %s', (hour, text) => expect(formatClock(hour)).toBe(text));

// A phase includes its first moment, so Dawn begins at exactly 4.8.
test.each([
  [4.79, 'Night'],
  [4.8, 'Dawn'],
  [17, 'Golden hour'],
  [24, 'Night'],
])('%d h is %s', (hour, phase) => expect(dayPhaseName(hour)).toBe(phase));

test('the sky follows the hour around midnight', () => {
  expect(skyGradient(12)).toEqual({ zenith: '#2c74c6', horizon: '#c2e4f6' });
  expect(skyGradient(-1)).toEqual(skyGradient(23));
  expect(skyGradient(24)).toEqual(skyGradient(0));
});

test('a point on the dial gives back its hour, by day and by night', () => {
  expect(sunArcPoint(12)).toMatchObject({ x: expect.closeTo(150), y: 26, elevation: 1 });
  expect(sunArcPoint(0).y).toBeCloseTo(132);
  for (const hour of [0.5, 5, 9.25, 14, 18.5, 23]) {
    const { x, y } = sunArcPoint(hour);
    expect(sunArcHour(x, y)).toBeCloseTo(hour);
  }
});
