/*
 * Runs small texts through preprocess and compares the exact output. The table covers how a single
 * condition is evaluated, and the tests after it cover chains, nesting, presence checks and an
 * unclosed region.
 */
import { expect, test } from 'vitest';
import { type Defines, preprocess } from './preprocess.ts';

/**
 * An absent name fails every comparison except !=. Numeric defines compare as numbers, so 9 >= 10
 * is false although "9" sorts after "10" as text, and 'high' becomes NaN, which equals nothing.
 */
const cases: [condition: string, defines: Defines, holds: boolean][] = [
  ['A', { A: '' }, true],
  ['A', { A: '0' }, false],
  ['A', {}, false],
  ['! A', {}, true],
  ['1', {}, false],
  ['LEVEL == 2', { LEVEL: 2 }, true],
  ['LEVEL >= 10', { LEVEL: 9 }, false],
  ['LEVEL == 0', {}, false],
  ['LEVEL != 0', {}, true],
  ['LEVEL < 1', {}, false],
  ['LEVEL == high', { LEVEL: 2 }, false],
  ['FLAG == 1', { FLAG: true }, true],
  ["MODE == 'fast'", { MODE: 'fast' }, true],
  ['A || B && C', { A: 1, B: 0, C: 0 }, true],
  ['WATER || LEVEL == 0', { WATER: 0, LEVEL: 0 }, true],
  ['MAIN && !LATE && LIT', { MAIN: 1, LIT: 1 }, true],
  ['MAIN && !LATE && LIT', { MAIN: 1, LATE: 1, LIT: 1 }, false],
];

test.each(cases)('#if %s with %o is %s', (condition, defines, holds) => {
  expect(preprocess(`#if ${condition}\nyes\n#else\nno\n#endif`, defines)).toBe(holds ? 'yes' : 'no');
});

test('one branch of a chain is kept, with its indentation', () => {
  const text = 'top\n  #if A\n  a\n  #elif B\n  b\n  #else\n  c\n  #endif\nend';
  expect(preprocess(text, { A: 1, B: 1 })).toBe('top\n  a\nend');
  expect(preprocess(text, { B: 1 })).toBe('top\n  b\nend');
  expect(preprocess(text)).toBe('top\n  c\nend');
});

test('a region inside a dropped one stays dropped', () => {
  // B is set, but the inner region remembers that its parent is inactive, so neither of its
  // branches can become active.
  expect(preprocess('#if A\n#if B\nb\n#else\nc\n#endif\n#else\nd\n#endif', { B: 1 })).toBe('d');
});

test('#ifdef asks for presence, not for truth', () => {
  expect(preprocess('#ifdef A\na\n#endif\n#ifndef A\nb\n#endif', { A: false })).toBe('a');
});

test('an open condition is an error', () => {
  expect(() => preprocess('#if A\na')).toThrow('preprocess: unterminated #if');
});
