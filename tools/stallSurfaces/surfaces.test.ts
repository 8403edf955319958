/*
 * Samples the painters of the surface table at texel centres to check two things: that colour runs
 * on over both pairs of opposite edges, and that the iron's height along x is a wave of sixteen
 * ribs with a fixed amplitude and phase.
 */
import { expect, test } from 'vitest';
import { surfaces } from './surfaces.ts';

const TEXELS = 1024;

test.each(Object.entries(surfaces))('%s goes on across its edges', (_, { paint }) => {
  const luminances = (column: number, turned: boolean) =>
    Array.from({ length: TEXELS }, (_, i) => {
      const [a, b] = [(column + 0.5) / TEXELS, (i + 0.5) / TEXELS];
      return paint(turned ? b : a, turned ? a : b).albedo[1];
    });
  const difference = (a: number[], b: number[]) =>
    a.reduce((sum, value, i) => sum + Math.abs(value - b[i]), 0) / TEXELS;
  // Turned, the column index counts down the tile instead of across it, so the second pass
  // compares the top edge with the bottom.
  for (const turned of [false, true]) {
    const inside = [100, 300, 500, 700, 900].map(i =>
      difference(luminances(i, turned), luminances(i + 1, turned)),
    );
    const across = difference(luminances(TEXELS - 1, turned), luminances(0, turned));
    expect(across).toBeLessThan(1.3 * Math.max(...inside));
  }
});

test('the iron has the sixteen ribs of the sheets it covers', () => {
  const { paint } = surfaces.worn_corrugated_iron;
  const wave = (ribs: number) => {
    let [cosine, sine] = [0, 0];
    for (let i = 0; i < TEXELS; i++) {
      const x = (i + 0.5) / TEXELS;
      const { height } = paint(x, 0.4);
      cosine += (2 / TEXELS) * height * Math.cos(2 * Math.PI * ribs * x);
      sine += (2 / TEXELS) * height * Math.sin(2 * Math.PI * ribs * x);
    }
    return { height: Math.hypot(cosine, sine), phase: Math.atan2(sine, cosine) };
  };
  // Three digits allow 0.0005 either way, so 0.0105 to 0.0115 passes.
  expect(wave(16).height).toBeCloseTo(0.011, 3);
  expect(wave(16).phase).toBeCloseTo(1.029, 2);
  // Waves that fit the tile a whole number of times cancel out in each other's sums, so sixteen
  // clean ribs add almost nothing at these counts.
  for (const ribs of [8, 15, 17, 32]) expect(wave(ribs).height).toBeLessThan(0.0005);
});
