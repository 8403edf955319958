import type { StallSurface } from '../../src/game/stall/stallTables.ts';
import { clamp, lerp, seededRandom, smoothstep } from '../../src/math/numbers.ts';
import { blend, type Colour, shade } from '../picture/colour.ts';
import type { SurfacePainter, SurfacePoint } from './surfaceMaps.ts';
import { ringDistance, tileNoise } from './tileNoise.ts';
import { growTimber, paintTimber, type Timber } from './timber.ts';

const RUST: Colour = [0.07, 0.032, 0.018];
/** What iron and tannin make of wet wood. */
const STAIN: Colour = [0.05, 0.034, 0.026];
const GAP: Colour = [0.01, 0.008, 0.006];
/** Its multiples, less their whole parts, fill 0 to 1 evenly, and neighbours differ. */
const GOLDEN = 0.618;
const NAIL_RADIUS = 0.0045;

export interface PlankOptions {
  seed: number;
  boards: number;
  /** Beams behind the boards, on which they are nailed and butted. */
  beams: number;
  /** 0 silvered, 1 brown. */
  brown: number;
}

interface Nail {
  along: number;
  across: number;
  stain: number;
}

interface Board {
  /** Middle and half width, metres across the grain. */
  middle: number;
  half: number;
  /** Where it meets the next in its row, metres along the grain. */
  joint: number | undefined;
  /** Half of the slit round it. */
  gap: number;
  /** How far it stands out. */
  height: number;
  nails: Nail[];
  timber: Timber;
}

/** A wall or floor of old boards. */
export function planks({ size: tile, grain }: StallSurface, options: PlankOptions): SurfacePainter {
  const boards = layBoards(tile, options);
  return (x, y) => {
    const along = (grain === 'u' ? x : y) * tile;
    const row = (grain === 'u' ? y : x) * tile;
    const board = boards.find(({ middle, half }) => row < middle + half) ?? boards[0];
    return paintBoard(board, along, row - board.middle, grain === 'u', options.seed);
  };
}

function layBoards(tile: number, { seed, boards, beams, brown }: PlankOptions): Board[] {
  const random = seededRandom(seed);
  const widths = Array.from({ length: boards }, () => 0.82 + 0.36 * random());
  const scale = tile / widths.reduce((sum, width) => sum + width, 0);
  let edge = 0;
  let previous = 0;
  return widths.map((share, index) => {
    const half = (share * scale) / 2;
    edge += 2 * half;
    const beam = (i: number) => ((i + 0.5) / beams) * tile;
    // Neighbours end on different beams, and some boards are longer than the tile.
    const jointBeam =
      random() < 0.7 ? (previous + 1 + Math.floor(random() * (beams - 1))) % beams : undefined;
    previous = jointBeam ?? previous;
    const nails: Nail[] = [];
    for (let i = 0; i < beams; i++) {
      for (const side of [-0.56, 0.56]) {
        for (const step of i === jointBeam ? [-0.022, 0.022] : [0]) {
          nails.push({
            along: beam(i) + step + 0.008 * (random() - 0.5),
            across: half * side + 0.012 * (random() - 0.5),
            stain: random(),
          });
        }
      }
    }
    return {
      middle: edge - half,
      half,
      joint: jointBeam === undefined ? undefined : beam(jointBeam),
      gap: 0.001 + 0.0018 * random(),
      height: 0.0012 * (random() - 0.5),
      nails,
      timber: growTimber(Math.floor(random() * 1e6), tile, 2 * half, (index * GOLDEN) % 1, brown),
    };
  });
}

function paintBoard(
  board: Board,
  along: number,
  across: number,
  dripsAcross: boolean,
  seed: number,
): SurfacePoint {
  const { half, timber } = board;
  const { tile } = timber;
  const s = along / tile;
  let point = paintTimber(timber, along, across);
  for (const nail of board.nails) {
    const dx = ringDistance(s, nail.along / tile) * tile;
    if (Math.abs(dx) > 0.2) continue;
    const dy = across - nail.across;
    const ragged = 1 + 0.5 * tileNoise(s, across / tile, 90, 420, seed + 1);
    const stain = stainAt(nail, dx, dy, ragged, dripsAcross);
    point = { ...point, albedo: blend(point.albedo, STAIN, stain) };
    const distance = Math.hypot(dx, dy) / NAIL_RADIUS;
    if (distance < 2) point = addHead(point, distance, tileNoise(s, across / tile, 700, 700, seed + 2));
  }

  // Edges are worn round, dirty, and open to the dark behind.
  const ragged = 0.0012 * tileNoise(s, across / tile, 40, 8, timber.seed + 20);
  const toSide = half - Math.abs(across) + ragged;
  const toEnd = board.joint === undefined ? 1 : Math.abs(ringDistance(s, board.joint / tile) * tile) + ragged;
  const edge = Math.min(toSide, toEnd);
  const gap = smoothstep(board.gap + 0.0008, board.gap - 0.0004, edge);
  const dirt = clamp(0.55 * Math.exp(-edge / 0.005) + 0.3 * Math.exp(-toEnd / 0.03), 0, 0.75);
  const worn = clamp(1 - edge / 0.006, 0, 1);
  return {
    albedo: blend(shade(point.albedo, 1 - dirt), GAP, gap),
    height: lerp(point.height + board.height - 0.0022 * worn * worn, -0.006, gap),
    roughness: lerp(point.roughness, 0.95, gap),
    metalness: point.metalness,
  };
}

/** How dark the wood is at an offset from a nail, along the grain and across it: a halo, and what the rain drew down. */
function stainAt({ stain }: Nail, dx: number, dy: number, ragged: number, dripsAcross: boolean): number {
  const halo = Math.exp(-Math.hypot(dx / 2.6, dy) / (0.0095 * ragged));
  const [below, beside] = dripsAcross ? [dy, dx] : [dx, dy];
  const drip =
    below > 0
      ? smoothstep(0.02 + 0.09 * stain, 0, below) *
        smoothstep(0.007 * ragged, 0.001, Math.abs(beside + 0.001 * ragged))
      : 0;
  return clamp((0.3 + 0.6 * stain) * (halo + 0.5 * stain * drip), 0, 0.85);
}

/** A nail's head, which the hammer drove a little below the wood; `distance` is 1 on its rim. */
function addHead(wood: SurfacePoint, distance: number, pits: number): SurfacePoint {
  const head = smoothstep(1.12, 0.88, distance);
  return {
    albedo: blend(wood.albedo, shade(RUST, 0.8 + 0.5 * pits), head),
    height: lerp(wood.height - 0.0008 * smoothstep(2, 1, distance), -0.0004, head),
    roughness: lerp(wood.roughness, 0.7, head),
    metalness: lerp(wood.metalness, 0.35, head),
  };
}
