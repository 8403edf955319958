import type { Mesh } from './Mesh.ts';

/** A flat piece: two floats a vertex, in texels of a map of any size. */
export interface Island {
  flat: Float32Array;
  indices: Mesh['indices'];
}

/** Cells along the side of the map; islands keep one cell of distance. */
const CELLS = 512;
const TURNS = 8;
const FITTINGS = 10;

interface Outline {
  width: number;
  height: number;
  /** For each column the lowest and the highest cell that the island covers. */
  lowest: Int32Array;
  highest: Int32Array;
}

interface Place {
  turn: number;
  /** Where the corner of the turned island lies, in cells. */
  x: number;
  y: number;
}

/**
 * Lays the islands into the unit square, as large as they fit, and returns their uv with v down. Their sizes keep
 * their proportions.
 */
export function packIslands(islands: readonly Island[]): Float32Array[] {
  const area = islands.reduce((sum, island) => sum + areaOf(island), 0);
  let [fits, fails] = [0, CELLS / Math.sqrt(area)];
  let best: Place[] | undefined;
  for (let fitting = 0; fitting < FITTINGS || !best; fitting++) {
    const scale = (fits + fails) / 2;
    const places = tryToPack(islands, scale);
    if (places) [best, fits] = [places, scale];
    else fails = scale;
  }
  return islands.map(({ flat }, i) => {
    const { turn, x, y } = (best as Place[])[i];
    const turned = turnAndScale(flat, turn, fits);
    return turned.map((v, c) => (c % 2 ? 1 - (v + y + 0.5) / CELLS : (v + x + 0.5) / CELLS));
  });
}

function tryToPack(islands: readonly Island[], scale: number): Place[] | undefined {
  const outlines = islands.map(island =>
    Array.from({ length: TURNS }, (_, turn) =>
      outlineOf(turnAndScale(island.flat, turn, scale), island.indices),
    ),
  );
  const places: Place[] = [];
  const skyline = new Int32Array(CELLS);
  const size = (i: number) => Math.max(outlines[i][0].width, outlines[i][0].height);
  const largestFirst = [...islands.keys()].sort((a, b) => size(b) - size(a));
  for (const i of largestFirst) {
    const place = lowestPlace(outlines[i], skyline);
    if (!place) return undefined;
    places[i] = place;
    const { highest, width } = outlines[i][place.turn];
    for (let column = 0; column < width; column++) skyline[place.x + column] = place.y + highest[column] + 1;
  }
  return places;
}

/** Where the island wastes least between itself and what lies below it. */
function lowestPlace(outlines: readonly Outline[], skyline: Int32Array): Place | undefined {
  let best: Place | undefined;
  let least = Number.POSITIVE_INFINITY;
  outlines.forEach(({ width, height, lowest, highest }, turn) => {
    for (let x = 0; x + width <= CELLS; x++) {
      let y = 0;
      for (let c = 0; c < width; c++) y = Math.max(y, skyline[x + c] - lowest[c]);
      if (y + height > CELLS) continue;
      let [waste, top] = [0, 0];
      for (let c = 0; c < width; c++) {
        waste += y + lowest[c] - skyline[x + c];
        top = Math.max(top, y + highest[c]);
      }
      const cost = waste / width + top;
      if (cost < least) [least, best] = [cost, { turn, x, y }];
    }
  });
  return best;
}

/** Turned by a share of a full turn, with its corner at the origin. */
function turnAndScale(flat: Float32Array, turn: number, scale: number): Float32Array {
  const angle = (2 * Math.PI * turn) / TURNS;
  const [cos, sin] = [scale * Math.cos(angle), scale * Math.sin(angle)];
  const turned = new Float32Array(flat.length);
  let [left, top] = [Infinity, Infinity];
  for (let i = 0; i < flat.length; i += 2) {
    turned[i] = cos * flat[i] - sin * flat[i + 1];
    turned[i + 1] = sin * flat[i] + cos * flat[i + 1];
    left = Math.min(left, turned[i]);
    top = Math.min(top, turned[i + 1]);
  }
  return turned.map((v, i) => v - (i % 2 ? top : left));
}

function outlineOf(flat: Float32Array, indices: Uint32Array): Outline {
  let [width, height] = [0, 0];
  for (let i = 0; i < flat.length; i += 2) {
    width = Math.max(width, Math.floor(flat[i]) + 2);
    height = Math.max(height, Math.floor(flat[i + 1]) + 2);
  }
  const lowest = new Int32Array(width).fill(height);
  const highest = new Int32Array(width).fill(-1);
  for (let t = 0; t < indices.length; t += 3) {
    const corners = [0, 1, 2].map(c => 2 * indices[t + c]);
    const x = corners.map(c => Math.floor(flat[c]));
    const y = corners.map(c => Math.floor(flat[c + 1]));
    const [bottom, top] = [Math.min(...y), Math.max(...y) + 1];
    for (let column = Math.min(...x); column <= Math.max(...x) + 1; column++) {
      lowest[column] = Math.min(lowest[column], bottom);
      highest[column] = Math.max(highest[column], top);
    }
  }
  return { width, height, lowest, highest };
}

function areaOf({ flat, indices }: Island): number {
  let area = 0;
  for (let t = 0; t < indices.length; t += 3) {
    const [a, b, c] = [0, 1, 2].map(i => 2 * indices[t + i]);
    area += Math.abs(
      (flat[b] - flat[a]) * (flat[c + 1] - flat[a + 1]) - (flat[b + 1] - flat[a + 1]) * (flat[c] - flat[a]),
    );
  }
  return area / 2;
}
