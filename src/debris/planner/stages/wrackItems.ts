/*
 * Holds the table of what may wash up: for every kind its chance, the room to look for and a
 * function that lays it. The caller passes the weights of a cell to the chances in the order of
 * WRACK_KINDS, tests the radius of the winner and then calls its place function. What place
 * returns is the room to claim, which may differ from the radius tested before, since sizes are
 * drawn while placing. Shells and branches from scans go through the scanned list or scanLog, the
 * rest through builders.
 */
import { hexColor } from '../../../render/kit/propColors.ts';
import { addCoconut, addHusk } from '../../builders/coconut.ts';
import { addCoralPiece } from '../../builders/coral.ts';
import { pickFrom } from '../../builders/DebrisSite.ts';
import { addDriftStick } from '../../builders/driftStick.ts';
import { addShell } from '../../builders/shell.ts';
import { addStone } from '../../builders/stone.ts';
import { addFloat, addNet, addRope } from '../../litter/fishingGear.ts';
import { addBottle, addFlipFlop } from '../../litter/litter.ts';
import { addPlank } from '../../litter/plank.ts';
import { ScanAssetId, scanAssets } from '../../scanned/scanAssets.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import { scanLog } from '../scanLog.ts';
import { yawAcross } from './strewLogs.ts';

/** How close a spot is to the lines that the sea has left, 0 to 1. */
export interface WrackWeights {
  /** The last tide's line, and the same in patches. */
  fresh: number;
  patchy: number;
  /** The last storm's. */
  old: number;
  /** Where waves still run up. */
  wash: number;
}

/**
 * The radius has to be known before anything is drawn, so it is fixed, while place can answer with
 * the true size.
 */
interface WrackItem {
  /** For every quarter of a square metre. */
  chance(weights: WrackWeights): number;
  /** Room that it needs. */
  radius: number;
  /** Returns the room that it takes. */
  place(scatter: DebrisScatter, x: number, z: number): number;
}

/** In the order in which chance asks for them. */
export const WRACK_KINDS = [
  'conch',
  'scanBranch',
  'twig',
  'coral',
  'pumice',
  'shell',
  'coconut',
  'husk',
  'rope',
  'net',
  'float',
  'litter',
  'plank',
  'stone',
] as const;

const PLANK_TINTS = [0x5dbcb0, 0xec8b76, 0x8cc2e0, 0xf0cf7c].map(hexColor);

/**
 * The type demands an entry for each name in WRACK_KINDS, so a new kind has to be added in both
 * places. The chances of one cell share a single draw, so their sum has to stay below 1 or the
 * last kinds never get their turn.
 */
export const wrackItems: Readonly<Record<(typeof WRACK_KINDS)[number], WrackItem>> = {
  conch: {
    // At the height of a patch this is one in 250 cells, or about one conch on 62 square metres.
    chance: ({ patchy, old }) => 0.004 * (patchy + 0.5 * old),
    radius: 0.1,
    place: layConch,
  },
  scanBranch: {
    chance: ({ patchy, old }) => 0.03 * (patchy + old),
    radius: 0.35,
    place: layBranch,
  },
  twig: {
    chance: ({ patchy, old }) => 0.05 * (patchy + old),
    radius: 0.25,
    place(scatter, x, z) {
      const { rand } = scatter;
      // Draws of 0.5 and 0.5 give 0.3 + 0.35 = 0.65 metres, unless an obstacle is near enough to
      // shorten it.
      const length = Math.min(0.3 + 1.4 * rand() * rand(), longestAt(scatter, x, z));
      const yaw = 2 * Math.PI * rand();
      // Thickness grows with length, so short twigs stay thin.
      addDriftStick(scatter, x, z, yaw, length, 0.012 + 0.02 * rand() * length);
      return 0.4 * length;
    },
  },
  coral: {
    // The wash term lets a few pieces lie below the tide's line, where the other two weights fade.
    chance: ({ patchy, old, wash }) => 0.04 * (patchy + 0.7 * old) + 0.005 * wash,
    radius: 0.08,
    place(scatter, x, z) {
      addCoralPiece(scatter, x, z, 0.07 + 0.12 * scatter.rand());
      return 0.08;
    },
  },
  pumice: {
    chance: ({ patchy, old }) => 0.012 * (patchy + 0.5 * old),
    radius: 0.06,
    place(scatter, x, z) {
      // Sizes run from 0.025 to 0.07, and the same number is returned as the room taken.
      const s = 0.025 + 0.045 * scatter.rand();
      const palette = 0.6 + 0.08 * scatter.rand();
      addStone(scatter, x, z, [1.25 * s, 0.8 * s, s], { palette, sink: 0.25, tint: [1.08, 1.06, 1.02] });
      return s;
    },
  },
  shell: {
    chance: ({ patchy, old, wash }) => 0.016 * (patchy + 0.5 * old) + 0.006 * wash,
    radius: 0.05,
    place(scatter, x, z) {
      addShell(scatter, x, z, 0.045 + 0.1 * scatter.rand() * scatter.rand());
      return 0.05;
    },
  },
  coconut: {
    chance: ({ patchy, old }) => 0.012 * (patchy + old),
    radius: 0.12,
    place(scatter, x, z) {
      // Starts at 0.4, so the sea brings no young nuts like those that lie under palms.
      addCoconut(scatter, x, z, { age: 0.4 + 0.6 * scatter.rand() });
      return 0.12;
    },
  },
  husk: {
    chance: ({ patchy, old }) => 0.008 * (patchy + old),
    radius: 0.1,
    place(scatter, x, z) {
      addHusk(scatter, x, z);
      return 0.1;
    },
  },
  rope: {
    // Uses fresh instead of patchy, so rope follows the whole tide line and not just its patches;
    // net, float, litter and plank do the same.
    chance: ({ fresh, old }) => 0.0045 * (fresh + old),
    radius: 0.3,
    place(scatter, x, z) {
      addRope(scatter, x, z, scatter.rand() < 0.3);
      return 0.3;
    },
  },
  net: {
    chance: ({ fresh, old }) => 0.0012 * (fresh + old),
    radius: 0.7,
    place(scatter, x, z) {
      addNet(scatter, x, z);
      return 0.7;
    },
  },
  float: {
    chance: ({ fresh, old }) => 0.0022 * (fresh + old),
    radius: 0.2,
    place(scatter, x, z) {
      addFloat(scatter, x, z);
      return 0.2;
    },
  },
  litter: {
    chance: ({ fresh, old }) => 0.0022 * (fresh + old),
    radius: 0.15,
    place(scatter, x, z) {
      if (scatter.rand() < 0.55) addBottle(scatter, x, z);
      else addFlipFlop(scatter, x, z);
      return 0.15;
    },
  },
  plank: {
    chance: ({ fresh, old }) => 0.0018 * (fresh + old),
    radius: 0.6,
    place: layPlank,
  },
  stone: {
    // Has no storm term, so these stones keep to the patches of the last tide.
    chance: ({ patchy }) => 0.01 * patchy,
    radius: 0.12,
    place(scatter, x, z) {
      const s = 0.05 + 0.09 * scatter.rand();
      const palette = 0.3 + 0.6 * scatter.rand();
      addStone(scatter, x, z, [1.2 * s, 0.65 * s, s], { palette, sink: 0.35 });
      return s;
    },
  },
};

/** What lies across must not reach onto steps or walks. */
function longestAt({ obstacles }: DebrisScatter, x: number, z: number): number {
  // A thing centred on the spot reaches half its length each way: with the nearest obstacle 0.4
  // metres off, 0.8 metres is the longest that fits in any direction.
  return 2 * obstacles.dist(x, z);
}

function layConch({ rand, ground, scanned }: DebrisScatter, x: number, z: number): number {
  const scale = 0.8 + 0.5 * rand();
  const yaw = 2 * Math.PI * rand();
  const pitch = (rand() - 0.5) * 0.4;
  // Three in ten lie upside down; the others lean by at most 0.2 radians.
  const roll = rand() < 0.3 ? Math.PI : (rand() - 0.5) * 0.4;
  const height = scanAssets[ScanAssetId.SHELL].size[1];
  // Goes straight into the list of scanned things, so position, turn and scale are all settled
  // here. The height above ground grows with the scale, which keeps large and small shells equally
  // deep in the sand.
  scanned.push({
    asset: ScanAssetId.SHELL,
    x,
    y: ground(x, z) + 0.3 * height * scale,
    z,
    yaw,
    pitch,
    roll,
    sx: scale,
    sy: scale,
    sz: scale,
    rnd: rand(),
  });
  return 0.1;
}

function layBranch(scatter: DebrisScatter, x: number, z: number): number {
  const { rand } = scatter;
  const asset = rand() < 0.5 ? ScanAssetId.BRANCH_A : ScanAssetId.BRANCH_B;
  const scale = 0.6 + 1.2 * rand();
  // A spread of 2 lets branches lie up to 1 radian off the beach's line, looser than the larger
  // driftwood.
  const yaw = yawAcross(scatter, x, z, 2);
  const thickness = scale * (0.8 + 0.3 * rand());
  scanLog(scatter, asset, x, z, yaw, [scale, thickness], 0.15 + 0.2 * rand());
  // Between 0.18 and 0.54, depending on the scale drawn.
  return 0.3 * scale;
}

function layPlank(scatter: DebrisScatter, x: number, z: number): number {
  const { rand } = scatter;
  // Shortened near obstacles because the yaw below is free and may point straight at them.
  const length = Math.min(0.6 + 1.4 * rand(), longestAt(scatter, x, z));
  const yaw = 2 * Math.PI * rand();
  const size = [length, 0.1 + 0.12 * rand(), 0.02 + 0.015 * rand()] as const;
  // Paint and tint are drawn apart, so a plank can have either, both or neither.
  const paint = rand() < 0.35 ? 0.2 + 0.3 * rand() : 0;
  const tint = rand() < 0.35 ? pickFrom(rand, PLANK_TINTS) : undefined;
  addPlank(scatter, x, z, yaw, size, { paint, tint });
  // Nearly half the length, so a plank of 2 metres claims a radius of 0.9, more than the 0.6
  // tested beforehand.
  return 0.45 * length;
}
