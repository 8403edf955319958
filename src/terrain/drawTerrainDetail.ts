import { clamp, lerp, smoothstep } from '../math/numbers.ts';
import { tileFbm, tileNoise, tileWorley, type WorleySample } from './tileNoise.ts';

/**
 * The tileable close-up texture of all ground: rock relief (tilted blocks and plates with darker joints), soil
 * (mottled, with clods and fallen leaves), sand grain (with rare pebbles) and broad noise, one byte each.
 */
export function drawTerrainDetail(size: number): Uint8Array {
  const warpX = tileFbm(4, 5, 11);
  const warpY = tileFbm(4, 5, 23);
  const blocks = tileWorley(7, 101);
  const plates = tileWorley(23, 211);
  const relief = tileFbm(16, 4, 307);
  const seams = tileFbm(6, 2, 347);
  const clods = tileFbm(26, 2, 401);
  const leaves = tileWorley(19, 601);
  const smallLeaves = tileWorley(31, 613);
  const patches = tileFbm(10, 3, 503);
  const grainA = tileNoise(180, 701);
  const grainB = tileNoise(90, 709);
  const pebbles = tileWorley(18, 801);
  const grit = tileWorley(44, 811);
  const broad = tileFbm(4, 5, 907);

  const pixels = new Uint8Array(size * size * 4);
  for (let row = 0; row < size; row++) {
    for (let column = 0; column < size; column++) {
      const u = column / size;
      const v = row / size;
      const crag = relief(16 * u, 16 * v);

      let wu = u + 0.05 * warpX(4 * u, 4 * v);
      let wv = v + 0.05 * warpY(4 * u, 4 * v);
      wu -= Math.floor(wu);
      wv -= Math.floor(wv);
      // Fractures run out: cells that are closed all round would look like scales.
      const open = smoothstep(-0.1, 0.3, seams(6 * u, 6 * v));
      const block = blocks(7 * wu, 7 * wv);
      const blockTilt =
        (tiltOf(block) * 0.42 + (block.id - 0.5) * 0.28) * smoothstep(0, lerp(0.3, 0.08, open), block.edge);
      const joint = 1 - (1 - smoothstep(0, 0.06 + 0.08 * block.id, block.edge)) * open;
      const plate = plates(23 * wu, 23 * wv);
      const plateTilt =
        (tiltOf(plate) * 0.2 + (plate.id - 0.5) * 0.08) * smoothstep(0, lerp(0.12, 0.3, open), plate.edge);
      const rock = (0.46 + blockTilt + 0.5 * plateTilt - 0.28 * Math.abs(crag)) * (0.86 + 0.14 * joint);

      const clod = clods(26 * u, 26 * v);
      const leaf = Math.max(
        leafOf(leaves(19 * u, 19 * v, 1), clod),
        leafOf(smallLeaves(31 * u, 31 * v, 1), clod),
      );
      const soil = 0.32 + 0.3 * patches(10 * u, 10 * v) + 0.08 * clod + 0.34 * leaf;

      const grain = 0.55 * grainA(180 * u, 180 * v) + 0.45 * grainB(90 * u, 90 * v);
      const stone = Math.max(
        stoneOf(pebbles(18 * u, 18 * v, 1), 0.25, crag),
        stoneOf(grit(44 * u, 44 * v, 1), 0.4, crag),
      );
      const sand = 0.45 + 0.2 * grain + 0.45 * stone;

      const at = 4 * (row * size + column);
      pixels[at] = 255 * clamp(rock, 0, 1);
      pixels[at + 1] = 255 * clamp(soil, 0, 1);
      pixels[at + 2] = 255 * clamp(sand, 0, 1);
      pixels[at + 3] = 255 * clamp(0.5 + 0.55 * broad(4 * u, 4 * v), 0, 1);
    }
  }
  return pixels;
}

/** Height on a cell's face, which leans its own way. */
function tiltOf({ id, dx, dy }: WorleySample): number {
  return dx * Math.cos(40 * id) + dy * Math.sin(40 * id);
}

/** Distance from a cell's point in a measure that is `slimness` times as long across: ovals that lie anyhow. */
function ovalOf({ id, dx, dy }: WorleySample, slimness: number): number {
  const turn = 400 * id;
  const along = dx * Math.cos(turn) + dy * Math.sin(turn);
  const across = dy * Math.cos(turn) - dx * Math.sin(turn);
  return Math.sqrt(along * along + (across * slimness) ** 2);
}

/** A fallen leaf, frayed by the soil on it; 0 beside it. */
function leafOf(cell: WorleySample, clod: number): number {
  if (cell.id > 0.6 || cell.f1 > 0.6) return 0;
  return (0.6 + 0.6 * cell.id) * (1 - smoothstep(0.2, 0.42, ovalOf(cell, 2.4) * (1 + 0.8 * clod)));
}

/** Height of a rough little stone, 0 beside it; only a share of the cells has one. */
function stoneOf(cell: WorleySample, share: number, roughness: number): number {
  if (cell.id > share) return 0;
  const size = 0.12 + 0.25 * (cell.id / share) ** 2;
  if (cell.f1 > 2 * size) return 0;
  const away = (ovalOf(cell, 1.5) / size) * (1 + 0.9 * roughness);
  return Math.max(0, 1 - away * away) * (0.6 + 0.4 * Math.sin(900 * cell.id) ** 2);
}
