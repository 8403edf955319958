/*
 * Builds the noise at a small size and checks each channel's range and its continuity where the
 * tile meets itself.
 */
import { DataUtils } from 'three';
import { expect, test } from 'vitest';
import { buildSeaDetailNoise } from './seaDetailNoise.ts';

const SIZE = 128;

test('every channel fills 0 to 1 and continues across the edges of its tile', () => {
  const texels = Array.from(buildSeaDetailNoise(SIZE), DataUtils.fromHalfFloat);
  for (let channel = 0; channel < 4; channel++) {
    // The remainders wrap the coordinates, so x = SIZE reads column 0 again.
    const at = (x: number, y: number) => texels[((y % SIZE) * SIZE + (x % SIZE)) * 4 + channel];
    const values = texels.filter((_, i) => i % 4 === channel);
    expect(Math.min(...values)).toBe(0);
    expect(Math.max(...values)).toBe(1);

    const steps = (x: number, y: number) => [
      Math.abs(at(x + 1, y) - at(x, y)),
      Math.abs(at(x, y + 1) - at(x, y)),
    ];
    let seam = 0;
    let inside = 0;
    for (let i = 0; i < SIZE; i++) {
      // The step from the last column or row back to the first may be no larger than the steps
      // found elsewhere.
      seam = Math.max(seam, steps(SIZE - 1, i)[0], steps(i, SIZE - 1)[1]);
      for (let j = 0; j < SIZE - 1; j++) inside = Math.max(inside, ...steps(j, i));
    }
    expect(seam).toBeLessThanOrEqual(inside);
  }
});
