/*
 * Checks the painters straight from their functions, at texel centres and without building maps.
 * Each surface's opposite edges must match about as well as neighbouring texels inside it do, and
 * the iron's height along x must follow a cosine with the amplitude and phase of the stall tables.
 */
import { expect, test } from 'vitest';
import { CORRUGATION, STALL_LAYERS, STALL_SURFACES } from '../../src/game/stall/stallTables.ts';
import { surfacePainters } from './surfacePainters.ts';

const TEXELS = 1024;

test.each(STALL_SURFACES)('$name goes on across its edges', surface => {
  const paint = surfacePainters[surface.name](surface);
  const luminances = (column: number, turned: boolean) =>
    Array.from({ length: TEXELS }, (_, i) => {
      const [a, b] = [(column + 0.5) / TEXELS, (i + 0.5) / TEXELS];
      return paint(turned ? b : a, turned ? a : b).albedo[1];
    });
  const difference = (a: number[], b: number[]) =>
    a.reduce((sum, value, i) => sum + Math.abs(value - b[i]), 0) / TEXELS;
  for (const turned of [false, true]) {
    const inside = [100, 300, 500, 700, 900].map(i =>
      difference(luminances(i, turned), luminances(i + 1, turned)),
    );
    // Columns 1023 and 0 touch once the tile repeats. If the largest inside difference is 0.02, a
    // mean step of up to 0.026 passes.
    const across = difference(luminances(TEXELS - 1, turned), luminances(0, turned));
    expect(across).toBeLessThan(1.3 * Math.max(...inside));
  }
});

test('the iron has the ribs of the sheets it covers', () => {
  const surface = STALL_SURFACES[STALL_LAYERS.TIN];
  const paint = surfacePainters[surface.name](surface);
  const wave = (ribs: number) => {
    let [cosine, sine] = [0, 0];
    for (let i = 0; i < TEXELS; i++) {
      const x = (i + 0.5) / TEXELS;
      const { height } = paint(x, 0.4);
      // For a height of A cos(2π ribs x − p), these sums come to A cos p and A sin p, from which
      // hypot gives A and atan2 gives p.
      cosine += (2 / TEXELS) * height * Math.cos(2 * Math.PI * ribs * x);
      sine += (2 / TEXELS) * height * Math.sin(2 * Math.PI * ribs * x);
    }
    return { height: Math.hypot(cosine, sine), phase: Math.atan2(sine, cosine) };
  };
  expect(wave(16).height).toBeCloseTo(CORRUGATION.amplitude, 3);
  expect(wave(16).phase).toBeCloseTo(CORRUGATION.phase, 2);
  for (const ribs of [8, 15, 17, 32]) expect(wave(ribs).height).toBeLessThan(0.0005);
});
