import { clamp, lerp, seededRandom, smoothstep } from '../../src/math/numbers.ts';
import { blend, type Colour, shade } from '../picture/colour.ts';
import type { SurfacePoint } from './surfaceMaps.ts';
import { ringDistance, tileClouds, tileNoise, tileStrands } from './tileNoise.ts';

/** Old wood from dark to light: silvered by the weather, and where it kept its brown. */
const SILVER = [
  [0.06, 0.053, 0.046],
  [0.24, 0.224, 0.2],
  [0.5, 0.482, 0.445],
] as const;
const BROWN = [
  [0.042, 0.025, 0.014],
  [0.21, 0.13, 0.073],
  [0.43, 0.305, 0.19],
] as const;
const KNOT_DARK: Colour = [0.028, 0.017, 0.01];
const KNOT_LIGHT: Colour = [0.11, 0.064, 0.034];
const CRACK: Colour = [0.012, 0.01, 0.008];

/** Distance between growth rings, metres. */
const RING = 0.0075;

interface Knot {
  along: number;
  across: number;
  radius: number;
}

interface Crack {
  along: number;
  across: number;
  /** Half of it, metres. */
  length: number;
  width: number;
}

/** One board's wood. Lengths are metres; `along` the grain it repeats after `tile`. */
export interface Timber {
  seed: number;
  tile: number;
  /** 0 dark, 1 light. */
  tone: number;
  /** 0 silvered, 1 brown. */
  brown: number;
  /** Where the middle of the log lay. */
  heart: number;
  knots: Knot[];
  cracks: Crack[];
}

export function growTimber(seed: number, tile: number, width: number, tone: number, brown: number): Timber {
  const random = seededRandom(seed);
  const within = (share: number) => (random() - 0.5) * width * share;
  return {
    seed,
    tile,
    tone,
    brown: clamp(brown + 0.5 * (random() - 0.5), 0, 1),
    heart: within(1.6),
    knots: Array.from({ length: Math.floor(3.2 * random() ** 1.5 * tile) }, () => ({
      along: random() * tile,
      across: within(0.8),
      radius: 0.004 + 0.011 * random() ** 2,
    })),
    cracks: Array.from({ length: Math.round(18 * tile) }, () => {
      const size = random() ** 3;
      return {
        along: random() * tile,
        across: within(0.95),
        length: lerp(0.03, 0.34, size) * (0.6 + 0.8 * random()),
        width: lerp(0.0008, 0.0026, size),
      };
    }),
  };
}

/** The bare wood, `along` the grain and `across` it from the board's middle. */
export function paintTimber(timber: Timber, along: number, across: number): SurfacePoint {
  const s = along / timber.tile;
  const { fibre, knot } = followFibres(timber, s, across);
  const grain = readGrain(timber, s, across, fibre);
  const { strands, lateWood } = grain;
  let albedo = colourOf(timber, grain);
  // Weather eats the soft wood between the rings.
  let height =
    0.0005 * lateWood + 0.0003 * (strands + grain.hairs) - 0.0007 * grain.check + 0.00015 * grain.specks;

  const inKnot = smoothstep(1.15, 0.85, knot);
  if (inKnot > 0) {
    const rings = (0.5 + 0.5 * Math.sin(14 * knot)) * (0.6 + 0.4 * grain.hairs);
    albedo = blend(albedo, blend(KNOT_DARK, KNOT_LIGHT, rings), 0.9 * inKnot);
    height = lerp(height, 0.0006 - 0.0012 * smoothstep(0.7, 1, knot), inKnot);
  }
  const crack = crackAt(timber, s, fibre, 0.75 + 0.5 * strands);
  return {
    albedo: blend(albedo, CRACK, 0.92 * crack),
    height: height - 0.0022 * crack,
    roughness: clamp(0.8 + 0.08 * strands - 0.06 * lateWood + 0.1 * crack, 0, 1),
    metalness: 0,
  };
}

/**
 * Which fibre runs through a place, by where it would be in a straight board: fibres wander a little, and flow
 * round the knots like water round a pile. `knot` is the distance to the nearest one, 1 on its rim.
 */
function followFibres(timber: Timber, s: number, across: number): { fibre: number; knot: number } {
  const { tile } = timber;
  let fibre = across + 0.006 * noiseOf(timber, s, across, 3, 0.12, 0);
  fibre += 0.0012 * noiseOf(timber, s, across, 14, 0.05, 1);
  let knot = Number.POSITIVE_INFINITY;
  for (const { along, across: side, radius } of timber.knots) {
    const dx = ringDistance(s, along / tile) * tile;
    const dy = across - side;
    const reach = Math.hypot(dx / 2.4, dy) / radius;
    fibre -= (dy * smoothstep(7, 1, reach)) / Math.max(1, reach * reach);
    const ragged = 0.12 * noiseOf(timber, s, across, 60, 0.012, 2);
    knot = Math.min(knot, Math.hypot(dx / 1.25, dy) / radius + ragged);
  }
  return { fibre, knot };
}

/** What the wood is made of at a place, from coarse to fine, mostly around 0 and within 1. */
function readGrain(timber: Timber, s: number, across: number, fibre: number) {
  const { seed, tile } = timber;
  const fibres = (steps: number, count: number, layer: number) =>
    tileStrands(s, fibre / tile, steps, count, seed + layer);

  // The saw met the rings at a flat angle, so that they run in long tongues.
  const depth = 0.035 + 0.03 * tileNoise(s, 0.5, 2, 1, seed + 3) + 0.006 * tileNoise(s, 0.5, 7, 1, seed + 4);
  const radius = Math.hypot(fibre - timber.heart, depth);
  const ring = radius / RING + 0.9 * noiseOf(timber, s, radius, 2, 0.03, 5);
  const phase = ring - Math.floor(ring);
  // Fine checks follow the fibres wherever the noise changes its sign.
  const sign = noiseOf(timber, s, fibre, 7, 0.011, 12);
  return {
    lateWood: smoothstep(0.15, 0.8, phase) * smoothstep(1, 0.86, phase),
    blotches: tileClouds(s, across / tile, 5, Math.round(tile / 0.12), seed + 9),
    streaks: noiseOf(timber, s, fibre, 3, 0.018, 6),
    strands: fibres(10, 280, 7),
    hairs: fibres(16, 700, 8),
    specks: fibres(220, 860, 11) + tileNoise(s, fibre / tile, 330, 900, seed + 14),
    check:
      smoothstep(0.13, 0.02, Math.abs(sign)) *
      smoothstep(-0.1, 0.45, noiseOf(timber, s, across, 11, 0.03, 13)),
  };
}

function colourOf({ tone, brown }: Timber, grain: ReturnType<typeof readGrain>): Colour {
  const { streaks, blotches } = grain;
  const light = softClamp(
    0.6 +
      0.3 * (tone - 0.5) +
      0.3 * streaks +
      0.22 * (grain.strands + blotches) +
      0.28 * grain.hairs +
      0.19 * grain.specks -
      0.36 * grain.lateWood -
      0.55 * grain.check,
  );
  const tones = ([dark, middle, pale]: typeof SILVER | typeof BROWN) =>
    light < 0.5 ? blend(dark, middle, 2 * light) : blend(middle, pale, 2 * light - 1);
  const share = clamp(brown + 0.55 * blotches + 0.25 * streaks, 0, 1);
  return shade(blend(tones(SILVER), tones(BROWN), share), 0.88 + 0.3 * tone);
}

/** How deep a place lies in a drying crack, 0 to 1; `width` scales them all. */
function crackAt(timber: Timber, s: number, fibre: number, width: number): number {
  const { tile } = timber;
  let deepest = 0;
  for (const crack of timber.cracks) {
    const offset = (ringDistance(s, crack.along / tile) * tile) / crack.length;
    if (Math.abs(offset) >= 1) continue;
    const half = crack.width * (1 - offset * offset) * width;
    const distance = Math.abs(fibre - crack.across + 0.0012 * noiseOf(timber, s, crack.across, 30, 0.4, 10));
    const depth = smoothstep(half + 0.0004, half * 0.4, distance) * Math.min(1, half / 0.0005);
    deepest = Math.max(deepest, depth);
  }
  return deepest;
}

/** Noise of the board's own, with `steps` along the tile and cells so wide (m) across it. */
function noiseOf(
  { seed, tile }: Timber,
  s: number,
  t: number,
  steps: number,
  cell: number,
  layer: number,
): number {
  return tileNoise(s, t / tile, steps, Math.round(tile / cell), seed + layer);
}

/** 0 to 1, flattening towards both ends in place of a hard stop. */
function softClamp(x: number): number {
  return 0.5 + 0.5 * Math.tanh(2 * (x - 0.5));
}
