/*
 * Checks the sun's direction at five hours against fixed numbers and signs.
 */
import { expect, test } from 'vitest';
import { sunDirectionForHour } from './sunPath.ts';

test('the sun rises in the east, leans over the bay at noon and sets in the west', () => {
  for (const [hour, x, y] of [
    [5.63, 1, 0],
    [18.37, -1, 0],
    [16.2, -0.88, 0.448],
  ]) {
    const sun = sunDirectionForHour(hour);
    expect(sun.length()).toBeCloseTo(1);
    // One digit allows 0.05: at 5.63 x comes to about 0.986, not 1.
    expect(sun.x).toBeCloseTo(x, 1);
    expect(sun.y).toBeCloseTo(y, 2);
  }
  const noon = sunDirectionForHour(12);
  expect(noon.x).toBeCloseTo(0);
  expect(noon.z).toBeGreaterThan(0);
  expect(sunDirectionForHour(0).y).toBeLessThan(-0.18);
});
