/*
 * Walks along edges of several lengths and compares the areas that `outlineAreas` gives each pixel
 * with values worked out by hand.
 */
import { expect, test } from 'vitest';
import { CROSSINGS, type Crossing, outlineAreas } from './areas.ts';

const { none, above, below, both } = CROSSINGS;

/**
 * Half of an edge of 8 pixels: the outline falls from 0.5 to 0 over 4 pixels, so the first covers
 * the mean of 0.5 and 0.375.
 */
const RAMP = [0.4375, 0.3125, 0.1875, 0.0625];
const LONG_STEP = [...RAMP.map(area => [0, area]), ...RAMP.toReversed().map(area => [area, 0])];

test.each<[string, Crossing, Crossing, number, (readonly number[])[]]>([
  ['a step of one pixel', above, below, 1, [[0.125, 0.125]]],
  ['a long step', above, below, 8, LONG_STEP],
  ['a step from where both sides cross', both, below, 8, LONG_STEP],
  ['a notch of one pixel', below, below, 1, [[0.492, 0]]],
  ['an edge that ends openly', above, none, 8, [...RAMP.map(area => [0, area]), ...Array(4).fill([0, 0])]],
  ['an edge between two crossings of both sides', both, both, 1, [[0, 0]]],
  ['an open edge where both sides cross', none, both, 1, [[0, 0]]],
])('%s', (_, atLeft, atRight, length, expected) => {
  const areas = Array.from({ length }, (_, x) => outlineAreas(atLeft, atRight, x, length - 1 - x));
  expect(areas).toEqual(expected.map(pair => pair.map(area => expect.closeTo(area, 3))));
});
