/*
 * Makes slices directly from their recipes, unmastered, to check that the seed alone decides the
 * samples.
 */
import { expect, test } from 'vitest';
import { Chance } from './kit/Chance.ts';
import { RATE } from './kit/samples.ts';
import { recipes } from './recipes.ts';

// Short ones of every kind: struck, sung, wet and rubbed.
test.each(['plop', 'bird_dove', 'swim', 'step_grass'] as const)(
  '%s is the same whenever it is made, but no slice is like another',
  name => {
    // Seeds a new Chance just as makeSound does; a shared one would carry its state into the next
    // call.
    const make = (slice: number) => recipes[name].make(new Chance(`${name} ${slice}`), slice)[0];
    const first = make(0);
    expect(first.every(Number.isFinite)).toBe(true);
    expect(first.length).toBeGreaterThan(0.1 * RATE);
    expect(make(0)).toEqual(first);
    expect(make(1).subarray(0, 4800)).not.toEqual(first.subarray(0, 4800));
  },
);
