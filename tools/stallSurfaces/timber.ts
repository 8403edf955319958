import { clamp, lerp, seededRandom, smoothstep } from '../../src/math/numbers.ts';
import { blend, type Colour, shade } from './colour.ts';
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
  const { seed, tile } = timber;
  const s = along / tile;
  const noise = (t: number, cellsAlong: number, cellSize: number, layer: number) =>
    tileNoise(s, t / tile, cellsAlong, Math.round(tile / cellSize), seed + layer);
  const fibres = (t: number, steps: number, count: number, layer: number) =>
    tileStrands(s, t / tile, steps, count, seed + layer);

  // Fibres wander a little, and flow round the knots like water round a pile.
  let fibre = across + 0.006 * noise(across, 3, 0.12, 0) + 0.0012 * noise(across, 14, 0.05, 1);
  let knot = 0;
  let knotRing = 0;
  for (const { along: at, across: side, radius } of timber.knots) {
    const dx = ringDistance(s, at / tile) * tile;
    const dy = across - side;
    const reach = Math.hypot(dx / 2.4, dy) / radius;
    fibre -= (dy * smoothstep(7, 1, reach)) / Math.max(1, reach * reach);
    const distance = Math.hypot(dx / 1.25, dy) / radius + 0.12 * noise(across, 60, 0.012, 2);
    if (distance < 1.4) {
      knot = Math.max(knot, smoothstep(1.15, 0.85, distance));
      knotRing = distance;
    }
  }

  // The saw met the rings at a flat angle, so that they run in long tongues.
  const depth = 0.035 + 0.03 * tileNoise(s, 0.5, 2, 1, seed + 3) + 0.006 * tileNoise(s, 0.5, 7, 1, seed + 4);
  const radius = Math.hypot(fibre - timber.heart, depth);
  const ring = radius / RING + 0.9 * noise(radius, 2, 0.03, 5);
  const phase = ring - Math.floor(ring);
  const lateWood = smoothstep(0.15, 0.8, phase) * smoothstep(1, 0.86, phase);

  const streaks = noise(fibre, 3, 0.018, 6);
  const strands = fibres(fibre, 10, 280, 7);
  const hairs = fibres(fibre, 16, 700, 8);
  const flecks = fibres(fibre, 220, 860, 11);
  const pores = tileNoise(s, fibre / tile, 330, 900, seed + 14);
  const blotches = tileClouds(s, across / tile, 5, Math.round(tile / 0.12), seed + 9);
  // Fine checks follow the fibres wherever the noise changes its sign.
  const check =
    smoothstep(0.13, 0.02, Math.abs(noise(fibre, 7, 0.011, 12))) *
    smoothstep(-0.1, 0.45, noise(across, 11, 0.03, 13));

  const light = softClamp(
    0.6 +
      0.3 * (timber.tone - 0.5) +
      0.3 * streaks +
      0.22 * strands +
      0.28 * hairs +
      0.18 * flecks +
      0.2 * pores +
      0.22 * blotches -
      0.36 * lateWood -
      0.55 * check,
  );
  const brown = clamp(timber.brown + 0.55 * blotches + 0.25 * streaks, 0, 1);
  const tones = (scale: typeof SILVER | typeof BROWN) =>
    light < 0.5 ? blend(scale[0], scale[1], 2 * light) : blend(scale[1], scale[2], 2 * light - 1);
  let albedo = shade(blend(tones(SILVER), tones(BROWN), brown), 0.88 + 0.3 * timber.tone);
  // Weather eats the soft wood between the rings.
  let height =
    0.0005 * lateWood +
    0.0003 * strands +
    0.0003 * hairs +
    0.00015 * flecks +
    0.00012 * pores -
    0.0007 * check;

  if (knot > 0) {
    const rings = 0.5 + 0.5 * Math.sin(knotRing * 14);
    albedo = blend(
      albedo,
      blend([0.028, 0.017, 0.01], [0.11, 0.064, 0.034], rings * (0.6 + 0.4 * hairs)),
      0.9 * knot,
    );
    height = lerp(height, 0.0006 - 0.0012 * smoothstep(0.7, 1, knotRing), knot);
  }

  let crack = 0;
  for (const { along: at, across: side, length, width } of timber.cracks) {
    const offset = (ringDistance(s, at / tile) * tile) / length;
    if (Math.abs(offset) >= 1) continue;
    const half = width * (1 - offset * offset) * (0.75 + 0.5 * strands);
    const distance = Math.abs(fibre - side + 0.0012 * noise(side, 30, 0.4, 10));
    crack = Math.max(crack, smoothstep(half + 0.0004, half * 0.4, distance) * Math.min(1, half / 0.0005));
  }
  return {
    albedo: blend(albedo, CRACK, 0.92 * crack),
    height: height - 0.0022 * crack,
    roughness: clamp(0.8 + 0.08 * strands - 0.06 * lateWood + 0.1 * crack, 0, 1),
    metalness: 0,
  };
}

/** 0 to 1, flattening towards both ends in place of a hard stop. */
function softClamp(x: number): number {
  return 0.5 + 0.5 * Math.tanh(2 * (x - 0.5));
}
