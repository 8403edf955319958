import { hash3, lerp, wrapCell } from '../../src/math/numbers.ts';

const DIRECTIONS = Array.from({ length: 64 }, (_, i) => {
  const angle = (2 * Math.PI * i) / 64;
  return [Math.cos(angle), Math.sin(angle)] as const;
});

/**
 * Smooth noise around 0, seldom beyond ±1, over a tile of side 1 that continues across its edges.
 * The cells may be long: `across` and `down` are their numbers along the two sides.
 */
export function tileNoise(x: number, y: number, across: number, down: number, seed: number): number {
  const px = x * across;
  const py = y * down;
  const i = Math.floor(px);
  const j = Math.floor(py);
  const u = px - i;
  const v = py - j;
  const left = wrapCell(i, across);
  const right = wrapCell(i + 1, across);
  const top = wrapCell(j, down);
  const bottom = wrapCell(j + 1, down);
  const fadeU = u * u * u * (u * (u * 6 - 15) + 10);
  const fadeV = v * v * v * (v * (v * 6 - 15) + 10);
  const above = lerp(slope(left, top, seed, u, v), slope(right, top, seed, u - 1, v), fadeU);
  const below = lerp(slope(left, bottom, seed, u, v - 1), slope(right, bottom, seed, u - 1, v - 1), fadeU);
  return 1.5 * lerp(above, below, fadeV);
}

/** Three layers, each with half the cells' size and half the weight of the one before. */
export function tileClouds(x: number, y: number, across: number, down: number, seed: number): number {
  return (
    0.6 * tileNoise(x, y, across, down, seed) +
    0.3 * tileNoise(x, y, 2 * across, 2 * down, seed + 1) +
    0.15 * tileNoise(x, y, 4 * across, 4 * down, seed + 2)
  );
}

/**
 * Strands along x, each of them shaded from end to end in its own steps, about -1 to 1. Unlike the cells of
 * `tileNoise`, those of neighbours don't end side by side, which shows when they are long and thin.
 */
export function tileStrands(x: number, y: number, steps: number, strands: number, seed: number): number {
  const py = y * strands;
  const j = Math.floor(py);
  const shadeOf = (strand: number) => {
    const row = wrapCell(strand, strands);
    const px = x * steps + steps * hash3(row, seed, 1);
    const i = Math.floor(px);
    const t = px - i;
    const from = hash3(wrapCell(i, steps), row, seed);
    const to = hash3(wrapCell(i + 1, steps), row, seed);
    return 2 * lerp(from, to, t * t * (3 - 2 * t)) - 1;
  };
  const t = py - j;
  return lerp(shadeOf(j), shadeOf(j + 1), t * t * (3 - 2 * t));
}

export interface Flake {
  /** Stays the same all over a flake, 0 to 1. */
  random: number;
  /** 0 on the crack between two flakes, up to about 1 in the middle. */
  inside: number;
}

/** Splits the tile into flakes around strewn points. */
export function tileFlakes(x: number, y: number, across: number, down: number, seed: number): Flake {
  const px = x * across;
  const py = y * down;
  let nearest = Number.POSITIVE_INFINITY;
  let second = Number.POSITIVE_INFINITY;
  let random = 0;
  for (let i = Math.floor(px) - 1; i <= px + 1; i++) {
    for (let j = Math.floor(py) - 1; j <= py + 1; j++) {
      const column = wrapCell(i, across);
      const row = wrapCell(j, down);
      const dx = i + hash3(column, row, seed) - px;
      const dy = j + hash3(column, row, seed + 1) - py;
      const distance = Math.sqrt(dx * dx + dy * dy);
      if (distance < nearest) {
        second = nearest;
        nearest = distance;
        random = hash3(column, row, seed + 2);
      } else if (distance < second) {
        second = distance;
      }
    }
  }
  return { random, inside: second - nearest };
}

/** The shortest way from `b` to `a` on a ring of length 1. */
export function ringDistance(a: number, b: number): number {
  const d = a - b;
  return d - Math.round(d);
}

/** The height at an offset from a lattice point where the noise crosses 0 in a random direction. */
function slope(i: number, j: number, seed: number, dx: number, dy: number): number {
  const direction = DIRECTIONS[Math.floor(DIRECTIONS.length * hash3(i, j, seed))];
  return direction[0] * dx + direction[1] * dy;
}
