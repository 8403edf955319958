/*
 * Pins the terrain's noise functions to fixed values and checks that the tileable ones join up at
 * their borders.
 */
import { expect, test } from 'vitest';
import { gullyNoise } from './gullyNoise.ts';
import { Noise2D } from './Noise2D.ts';
import { tileFbm, tileNoise, tileWorley } from './tileNoise.ts';

test('the island rests on exactly this noise', () => {
  const noise = new Noise2D(7);
  expect([...noise.perm.subarray(0, 4)]).toEqual([151, 52, 89, 104]);
  expect(noise.noise(0.5, 0.5)).toBeCloseTo(0.2610029904, 9);
  expect(noise.fbm(0.3, 0.7, 5)).toBeCloseTo(-0.0206197889, 9);
  expect(noise.ridged(0.3, 0.7, 4)).toBeCloseTo(0.4049965391, 9);
  expect(gullyNoise(100.5, -400.25, 0.5, -0.3)).toBeCloseTo(2.97634, 5);
  // The two x values lie 256 apart, which the lattice must treat as the same place.
  expect(noise.noise(-3.3, 7.1)).toBeCloseTo(noise.noise(252.7, 7.1), 9);
});

test('tileable noises continue over their border', () => {
  const plain = tileNoise(5, 3);
  const fractal = tileFbm(4, 3, 11);
  const cells = tileWorley(7, 101);
  expect(plain(1.3, 2.6)).toBeCloseTo(plain(6.3, -2.4), 9);
  expect(fractal(0, 1.7)).toBeCloseTo(fractal(3.9999999, 1.7), 5);
  // Copied by spreading, because the evaluator overwrites its one sample at the next call;
  // otherwise the comparisons below would hold `beyond` against itself.
  const { f1, edge, id } = { ...cells(0, 3.3) };
  const beyond = cells(6.9999999, 3.3);
  expect(beyond.f1).toBeCloseTo(f1, 5);
  expect(beyond.edge).toBeCloseTo(edge, 5);
  expect(beyond.id).toBe(id);
  expect(cells(1, 1, 1).edge).toBe(99);
});
