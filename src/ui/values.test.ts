/*
 * Pins down the edge cases of the small pure helpers behind the controls: comparing and rounding
 * values, reading colours, listing options and picking icons. Each test calls a helper directly
 * and shares no state with the others.
 */
import { expect, test } from 'vitest';
import { mixHex, normalizeHex } from './colors.ts';
import { iconSvg, modeIcon } from './icons.ts';
import { normalizeOptions, stepDecimals, valuesDiffer } from './values.ts';

// The tolerance grows with the second number: at 1 it is about 1e-9, which hides 1e-10, while at a
// million it is 0.001, which 0.01 exceeds. Mixed types are compared strictly.
test.each([
  [1, 1 + 1e-10, false],
  [1e6, 1e6 + 0.01, true],
  ['4', 4, true],
])('%j and %j differ: %s', (a, b, differ) => expect(valuesDiffer(a, b)).toBe(differ));

// JavaScript prints 1e-7 with an exponent, so its places come from the exponent and not from a
// decimal point.
test.each([
  [0.005, 3],
  [1, 0],
  [1e-7, 7],
  [Number.NaN, 0],
])('a step of %d needs %d decimals', (step, places) => expect(stepDecimals(step)).toBe(places));

test.each([
  [0x12ab, '#0012ab'],
  ['F0A', '#ff00aa'],
  [' #AABBCC ', '#aabbcc'],
  ['red', '#000000'],
])('%j is the colour %s', (value, hex) => expect(normalizeHex(value)).toBe(hex));

test('colours mix by their bytes', () => expect(mixHex('#000000', '#ff8040', 0.5)).toBe('#804020'));

test('options come as values, as records and as one record', () => {
  // The last record has no `value` key, so its label serves as both.
  expect(normalizeOptions([2, { label: 'Off', value: 0 }, { value: 4 }, { label: 'Auto' }])).toEqual([
    { label: '2', value: 2 },
    { label: 'Off', value: 0 },
    { label: '4', value: 4 },
    { label: 'Auto', value: 'Auto' },
  ]);
  expect(normalizeOptions({ Low: 1 })).toEqual([{ label: 'Low', value: 1 }]);
});

test('icons answer to their aliases; an unknown one is a dot', () => {
  expect(iconSvg('ocean')).toBe(iconSvg('wave'));
  expect(iconSvg('nothing')).toBe(iconSvg('dot'));
  // A plain object lookup would find `constructor` on the prototype, so this name must count as
  // unknown too.
  expect(iconSvg('constructor')).toBe(iconSvg('dot'));
  expect(iconSvg(' <svg/>')).toBe(' <svg/>');
});

test.each([
  ['Boat · 1st person', 'boat'],
  ['Diving', 'dive'],
  ['Free camera', 'move'],
  ['On deck', 'dot'],
])('the mode %s shows the icon %s', (mode, icon) => expect(modeIcon(mode)).toBe(icon));
