/*
 * Paints a square texture pixel by pixel from noises that are set up once with fixed seeds. Each
 * noise is read at u and v times its own period, so whole periods fit the square and opposite
 * edges join. Rock, soil, sand and broad noise are worked out independently and stored side by
 * side as four bytes.
 */
import { clamp, smoothstep } from '../../math/numbers.ts';
import { tileFbm, tileNoise, tileWorley } from './tileNoise.ts';

/**
 * The tileable close-up texture of all ground: rock relief (tilted blocks and plates with darker joints), soil
 * (mottled, with spots and specks), sand grain (with rare round dots) and broad noise, one byte each.
 */
export function drawTerrainDetail(size: number): Uint8Array {
  const warpX = tileFbm(4, 2, 11);
  const warpY = tileFbm(4, 2, 23);
  const blocks = tileWorley(7, 101);
  const plates = tileWorley(23, 211);
  const relief = tileFbm(16, 3, 307);
  const spots = tileWorley(26, 401);
  const specks = tileWorley(12, 601);
  const patches = tileFbm(10, 3, 503);
  const grainA = tileNoise(180, 701);
  const grainB = tileNoise(90, 709);
  const dots = tileWorley(18, 801);
  const broad = tileFbm(4, 5, 907);

  const pixels = new Uint8Array(size * size * 4);
  for (let row = 0; row < size; row++) {
    for (let column = 0; column < size; column++) {
      const u = column / size;
      const v = row / size;

      // Bends the block and plate outlines; the floor below brings the result back into 0 to 1,
      // −0.01 becoming 0.99.
      let wu = u + 0.035 * warpX(4 * u, 4 * v);
      let wv = v + 0.035 * warpY(4 * u, 4 * v);
      wu -= Math.floor(wu);
      wv -= Math.floor(wv);
      const block = blocks(7 * wu, 7 * wv);
      const blockTurn = 40 * block.id;
      // The id gives each block its own direction of tilt and its own height; both fade to nothing
      // at the edge, so neighbours meet without a step.
      const blockTilt =
        ((block.dx * Math.cos(blockTurn) + block.dy * Math.sin(blockTurn)) * 0.5 + (block.id - 0.5) * 0.22) *
        smoothstep(0, 0.2, block.edge);
      const joint = smoothstep(0, 0.1 + 0.08 * block.id, block.edge);
      const plate = plates(23 * wu, 23 * wv);
      const plateTurn = 40 * plate.id;
      const plateEdge = smoothstep(0, 0.14, plate.edge);
      const plateTilt =
        ((plate.dx * Math.cos(plateTurn) + plate.dy * Math.sin(plateTurn)) * 0.22 + (plate.id - 0.5) * 0.1) *
        plateEdge;
      const rock =
        (0.45 + blockTilt + 0.6 * plateTilt + 0.16 * relief(16 * u, 16 * v)) *
        (0.66 + 0.34 * joint) *
        (0.94 + 0.06 * plateEdge);

      const near = spots(26 * u, 26 * v, 1);
      // Only cells with an id below 0.6 carry a spot. At 0.5 it is full out to 0.175, gone at
      // 0.45, and has a strength of 0.7.
      const spot =
        near.id < 0.6 ? (1 - smoothstep(0.1 + 0.15 * near.id, 0.45, near.f1)) * (0.4 + 0.6 * near.id) : 0;
      const fleck = specks(12 * u, 12 * v, 1);
      const speck = fleck.id < 0.15 ? 1 - smoothstep(0.06, 0.28, fleck.f1) : 0;
      const soil = 0.34 + 0.3 * patches(10 * u, 10 * v) + 0.26 * spot + 0.45 * speck;

      const point = dots(18 * u, 18 * v, 1);
      // The square root below makes a round dome of this: at half the radius 0.75 becomes about
      // 0.87.
      const dot = point.id < 0.2 ? Math.max(0, 1 - (point.f1 / (0.14 + 0.6 * point.id)) ** 2) : 0;
      const grain = 0.55 * grainA(180 * u, 180 * v) + 0.45 * grainB(90 * u, 90 * v);
      const sand = 0.45 + 0.2 * grain + 0.5 * Math.sqrt(dot);

      const at = 4 * (row * size + column);
      // Clamped because a byte array would wrap values past 255; fractions are cut off, so 0.5
      // gives 127.
      pixels[at] = 255 * clamp(rock, 0, 1);
      pixels[at + 1] = 255 * clamp(soil, 0, 1);
      pixels[at + 2] = 255 * clamp(sand, 0, 1);
      pixels[at + 3] = 255 * clamp(0.5 + 0.55 * broad(4 * u, 4 * v), 0, 1);
    }
  }
  return pixels;
}
