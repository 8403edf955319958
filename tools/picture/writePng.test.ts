/*
 * Writes a small RGBA picture to a temporary folder and reads it back with the game's own decoder,
 * which must return the same bytes. Its rows differ so that various PNG filters come into play.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { decodePNG } from '../../src/wildlife/whale/decodePNG.ts';
import { writePng } from './writePng.ts';

test('a picture can be read back, whichever way its rows were made smaller', async () => {
  const [width, height] = [16, 6];
  // Each row is best foretold by another neighbour.
  const rows: ((i: number) => number)[] = [
    i => (i * i * 37) % 251,
    i => 5 * i,
    i => 5 * i + 1,
    i => (i * i * 37) % 251,
    i => (i * i * 37 + 4 * i) % 251,
    () => 200,
  ];
  // Values above 255 wrap round to a byte: 5 · 63 = 315 becomes 59.
  const pixels = Uint8Array.from(rows.flatMap(row => Array.from({ length: 4 * width }, (_, i) => row(i))));
  const folder = mkdtempSync(join(tmpdir(), 'picture-'));
  try {
    writePng(join(folder, 'rows.png'), width, height, pixels);
    const { data } = await decodePNG(new Uint8Array(readFileSync(join(folder, 'rows.png'))));
    expect(data).toEqual(pixels);
  } finally {
    // Runs even if the comparison fails, so no folder is left behind.
    rmSync(folder, { recursive: true });
  }
});
