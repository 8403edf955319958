/*
 * Computes the colour, height, roughness and metalness of rusting corrugated sheets at any point
 * of a repeating tile. Layers go on in order, each altering what the last one left: bare zinc,
 * white bloom, dirt, the overlap of two sheets, rust, and finally the nails. Noise fields sampled
 * once per point are shared between the layers, so that stains, dirt and rust agree with each
 * other. Positions are shares of the tile; multiplying by `tile` turns them into lengths.
 */
import { CORRUGATION, type StallSurface } from '../../src/game/stall/stallTables.ts';
import { clamp, hash3, lerp, smoothstep } from '../../src/math/numbers.ts';
import { blend, type Colour, shade } from '../picture/colour.ts';
import type { SurfacePainter, SurfacePoint } from './surfaceMaps.ts';
import { ringDistance, tileClouds, tileFlakes, tileNoise, tileStrands } from './tileNoise.ts';

const ZINC: Colour = [0.4, 0.415, 0.42];
const BLOOM: Colour = [0.56, 0.56, 0.53];
const DIRT: Colour = [0.1, 0.085, 0.065];
const RUST_DARK: Colour = [0.062, 0.026, 0.013];
const RUST_BRIGHT: Colour = [0.27, 0.098, 0.03];
const WASHER: Colour = [0.2, 0.2, 0.205];

/**
 * Shares of the tile's height, while the two radii are lengths like the tile's size.
 */
const NAIL_ROWS = [0.18, 0.66];
const WASHER_RADIUS = 0.0095;
const HEAD_RADIUS = 0.0045;

/** Galvanised sheets that have begun to rust; the ribs and the rain run down the tile. */
export function corrugatedIron({ size: tile }: StallSurface, seed: number): SurfacePainter {
  // Solves the cosine below for its maxima: crest i lies where its angle is 2πi.
  const crest = (i: number) => (i + CORRUGATION.phase / (2 * Math.PI)) / CORRUGATION.ribs;
  const lap = crest(5) + 0.014 / tile;

  return (x, y) => {
    // 1 on a crest, -1 in a trough.
    const rib = Math.cos(2 * Math.PI * CORRUGATION.ribs * x - CORRUGATION.phase);
    const clouds = tileClouds(x, y, 9, 5, seed);
    const grime = tileClouds(x, y, 26, 18, seed + 3);
    const grit = tileClouds(x, y, 170, 150, seed + 6);
    const runs = tileStrands(y, x, 4, 210, seed + 9);
    const spangle = tileFlakes(x + 0.0015 * grime, y, 130, 110, seed + 10);

    let albedo = shade(ZINC, 0.84 + 0.3 * spangle.random + 0.1 * grit);
    let roughness = 0.42 + 0.14 * spangle.random + 0.1 * grime;
    let metalness = 0.85;
    let height = CORRUGATION.amplitude * rib + 0.00003 * grit;

    const bloom = smoothstep(0.05, 0.6, grime + 0.5 * clouds + 0.25 * grit + 0.2 * runs);
    albedo = blend(albedo, BLOOM, 0.6 * bloom);
    roughness = lerp(roughness, 0.72, bloom);
    metalness = lerp(metalness, 0.45, bloom);

    // Dust stays in the troughs.
    const dirt = clamp(0.3 - 0.32 * rib + 0.3 * runs + 0.35 * grime, 0, 0.7);
    // Without noise, dirt is 0.62 in a trough and 0 on a crest.
    albedo = blend(albedo, DIRT, dirt);
    metalness *= 1 - 0.6 * dirt;
    roughness = lerp(roughness, 0.85, dirt);

    // Rain creeps under the upper sheet, so that its edge rusts first.
    const fromLap = ringDistance(x, lap) * tile;
    // Rust fades about three times as slowly on the positive side of the edge as on the other.
    const atLap = fromLap > 0 ? Math.exp(-fromLap / 0.035) : Math.exp(fromLap / 0.011);
    // The negative side is the upper sheet: it rises gently over 0.03, then ends in a sharp step
    // of 0.0009 at the lap.
    height += fromLap < 0 && fromLap > -0.05 ? 0.0009 * smoothstep(-0.05, -0.02, fromLap) : 0;

    let nailRust = 0;
    const nail = nearestNail(x, y, crest, seed);
    const dx = ringDistance(x, nail.x) * tile;
    const dy = ringDistance(y, nail.y) * tile;
    const distance = Math.hypot(dx, dy);
    if (Math.abs(dx) < 0.04) {
      const wander = 0.004 * tileNoise(x, y, 8, 16, seed + 12);
      // Squaring keeps long streaks rare: a rust of 0.5 reaches only 0.165.
      const reach = lerp(0.08, 0.42, nail.rust ** 2);
      const run =
        dy > 0
          ? smoothstep(reach, 0, dy) *
            smoothstep(0.011, 0.002, Math.abs(dx + wander * smoothstep(0, 0.1, dy)))
          : 0;
      nailRust = (0.3 + 0.7 * nail.rust) * Math.max(run, Math.exp(-distance / 0.011));
    }

    // On a crest without noise, away from the lap, a nail with rust 1 gives 0.12 + 0.66 - 0.1 =
    // 0.68, enough for solid rust; one with rust 0 gives about 0.22, just a tint.
    const rusting =
      0.12 +
      0.85 * clouds +
      0.28 * grime +
      0.2 * grit +
      0.17 * runs +
      0.55 * atLap +
      0.66 * nailRust -
      0.1 * rib;
    const tint = smoothstep(0.12, 0.6, rusting);
    const rust = smoothstep(0.44, 0.58, rusting);
    const rustColour = blend(
      RUST_BRIGHT,
      RUST_DARK,
      clamp(0.5 + 0.9 * grit + 0.5 * grime + 0.4 * rust - 0.2, 0, 1),
    );
    // The stronger of stain and solid rust counts; adding them could push the blend past 1.
    albedo = blend(albedo, rustColour, Math.max(0.42 * tint, 0.96 * rust));
    roughness = lerp(roughness, 0.92, Math.max(0.5 * tint, rust));
    metalness *= 1 - Math.max(0.5 * tint, rust);
    height += 0.00012 * rust * (0.6 + grit);

    const edge = smoothstep(0.0016, 0.0006, Math.abs(fromLap));
    const point = { albedo: shade(albedo, 1 - 0.8 * edge), height, roughness, metalness };
    // The nail's shadow ends at 1.35 washer radii, so stopping at 2 leaves no seam.
    return distance < 2 * WASHER_RADIUS ? addNail(point, distance, nail.rust, grit) : point;
  };
}

/** Every second crest is nailed to each purlin, more or less. */
function nearestNail(x: number, y: number, crest: (i: number) => number, seed: number) {
  // Rounding in steps of two finds the nearest even crest: a point at crest 5.2 gets crest 6. Rows
  // aren't split half way: heights from 0.06 to 0.54 go to the nail at 0.18, which leaves room for
  // its streak.
  const { ribs } = CORRUGATION;
  const rib = 2 * Math.round(((x - crest(0)) * ribs) / 2);
  // Most of a nail's rust is below it.
  const row = Math.abs(ringDistance(y, NAIL_ROWS[0] + 0.12)) < 0.24 ? 0 : 1;
  // Crest 0 and crest `ribs` are the same nail across the tile's edge, so they must share one key
  // for their random values.
  const key = (rib + ribs) % ribs;
  return {
    x: crest(rib) + 0.0016 * (hash3(key, row, seed) - 0.5),
    y: NAIL_ROWS[row] + 0.008 * (hash3(key, row, seed + 1) - 0.5),
    rust: hash3(key, row, seed + 2),
  };
}

/**
 * Lays washer and head over the finished sheet. Their heights add up, 0.0012 + 0.0018 = 0.003 at
 * the centre, and the soft rims of 0.0006 either way avoid jagged edges.
 */
function addNail(sheet: SurfacePoint, distance: number, rust: number, grit: number): SurfacePoint {
  const washer = smoothstep(WASHER_RADIUS + 0.0006, WASHER_RADIUS - 0.0006, distance);
  const head = smoothstep(HEAD_RADIUS + 0.0006, HEAD_RADIUS - 0.0006, distance);
  const shadow = 0.6 * smoothstep(1.35, 1, distance / WASHER_RADIUS);
  const metal = shade(
    blend(WASHER, RUST_DARK, clamp(0.2 + 0.7 * rust + 0.5 * grit, 0, 1)),
    lerp(0.8, 1.25, head),
  );
  return {
    albedo: blend(shade(sheet.albedo, 1 - shadow), metal, washer),
    height: sheet.height + 0.0012 * washer + 0.0018 * head,
    roughness: lerp(sheet.roughness, 0.7, washer),
    metalness: lerp(sheet.metalness, 0.5 * (1 - rust), washer),
  };
}
