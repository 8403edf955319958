/*
 * Checks the packed whale on disk against its manifest, through the game's own readers. The files
 * are read once, and every test shares the decoded levels: one looks at the layout of the file,
 * one at seams under the height map, one at the coarsest belly.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { clamp, lerp } from '../../src/math/numbers.ts';
import { decodePNG, type RgbaImage } from '../../src/wildlife/whale/decodePNG.ts';
import { readWhaleLevel } from '../../src/wildlife/whale/readWhaleLevel.ts';
import type { WhaleManifest } from '../../src/wildlife/whale/WhaleManifest.ts';

// The files were made by hand-started `makeWhale.ts`: do they still fit what the game reads?
const folder = new URL('../../assets/models/whale/', import.meta.url);
/**
 * Copies the bytes into a buffer of their own, so offsets from the manifest count from the start
 * of the file.
 */
const read = (name: string) => new Uint8Array(readFileSync(new URL(name, folder)));
const manifest: WhaleManifest = JSON.parse(new TextDecoder().decode(read('humpback.json')));
const meshes = read('humpback.bin').buffer;
const levels = manifest.levels.map(level => readWhaleLevel(meshes, level));

test('the table of levels describes the whole file', () => {
  for (const [i, geometry] of levels.entries()) {
    const { name, vertices, indices, position, normal, uv, uv1, rig, index } = manifest.levels[i];
    expect(name).toBe(`lod${i}`);
    expect([position, normal, uv, uv1, rig, index].map(offset => offset % 16)).toEqual([0, 0, 0, 0, 0, 0]);
    // A smaller set would mean vertices that no triangle uses.
    expect(new Set(geometry.index?.array).size).toBe(vertices);
    // The last level has no follower, so the file's end stands in. What lies between is padding:
    // 120 bytes of indices would leave 8 before the next multiple of 16.
    const next = manifest.levels[i + 1]?.position ?? meshes.byteLength;
    expect(next - (index + 4 * indices)).toBeLessThan(16);
  }
});

test('skin that meets in one place is raised alike on both sides, or it would crack', async () => {
  const [low, high] = manifest.textures?.heightRange ?? [0, 0];
  const map = await decodePNG(read(manifest.textures?.height ?? ''));
  for (const geometry of levels) {
    const { position, uv } = geometry.attributes;
    const heights = new Map<string, number[]>();
    for (let i = 0; i < position.count; i++) {
      // Vertices along a seam share a place but not a uv, so the exact position is the key that
      // brings them together.
      const place = [position.getX(i), position.getY(i), position.getZ(i)].join();
      const height = lerp(low, high, sample(map, uv.getX(i), uv.getY(i)));
      heights.set(place, [...(heights.get(place) ?? []), height]);
    }
    const meeting = [...heights.values()].filter(({ length }) => length > 1);
    expect(meeting.length).toBeGreaterThan(20);
    expect(Math.max(...meeting.map(own => Math.max(...own) - Math.min(...own)))).toBeLessThan(1e-4);
  }
});

test('her coarsest belly leaves room for the fish that cling to it', () => {
  const { position, normal } = levels[levels.length - 1].attributes;
  // Normals within about 41 degrees of straight down, along the middle stretch of her length.
  const belly = Array.from({ length: position.count }, (_, i) => i).filter(
    i => normal.getY(i) < -0.75 && position.getZ(i) > -2.8 && position.getZ(i) < 3.3,
  );
  expect(belly.length).toBeGreaterThan(40);
});

/** The height from 0 to 1 between four texels, as the graphics card blends it. */
function sample({ width, height, data }: RgbaImage, u: number, v: number): number {
  // Texel centres lie at halves, so u * width = 10.5 falls exactly on column 10. The upper limit
  // keeps the right-hand neighbour inside: at a width of 2048 the last pair is 2046 and 2047.
  const x = clamp(u * width - 0.5, 0, width - 1.001);
  const y = clamp(v * height - 0.5, 0, height - 1.001);
  const [column, row] = [Math.floor(x), Math.floor(y)];
  const texel = (dx: number, dy: number) => {
    const at = 4 * ((row + dy) * width + column + dx);
    // Red holds the high byte and green the low one, so 255 and 255 give exactly 1.
    return (256 * data[at] + data[at + 1]) / 65535;
  };
  return lerp(
    lerp(texel(0, 0), texel(1, 0), x - column),
    lerp(texel(0, 1), texel(1, 1), x - column),
    y - row,
  );
}
