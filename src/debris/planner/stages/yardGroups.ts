/*
 * Builds small heaps of gear and stores on the ground. Each entry of the table pairs a weight and
 * the room needed with a function that builds the heap round a frame. That function turns offsets
 * of its own into world places with `at`, sets the pieces down there and enters coarse boxes or
 * cylinders as obstacles for the bulk of them. Chance comes from `scatter.rand`, a stream that the
 * heaps share, so a draw that is added, dropped or moved changes what is drawn from it afterwards.
 */
import { hexColor, propPalette, type Rgb } from '../../../render/kit/propColors.ts';
import { woodData } from '../../../render/kit/vertexData.ts';
import { addBucket, addWoodpile } from '../../../village/props/furniture.ts';
import { addRopeCoil } from '../../../village/props/mooring.ts';
import { RandomStream } from '../../../village/RandomStream.ts';
import { pickFrom } from '../../builders/DebrisSite.ts';
import { addStone } from '../../builders/stone.ts';
import { addFloat } from '../../litter/fishingGear.ts';
import { addTyre } from '../../litter/litter.ts';
import { addLumberPile } from '../../litter/yardGear.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import type { Frame } from '../frameAt.ts';

/**
 * Weights count only against each other and need not add up to 1: they now sum to 13.3, so the
 * share of crates is 3 / 13.3, about 23%. A heap that may reach beyond `radius` asks for the extra
 * room itself, through `scatter.clear` or `scatter.take`.
 */
interface YardGroup {
  /** How often it is found, next to the others. */
  weight: number;
  /** Room that it needs. */
  radius: number;
  /** `base` is the lowest ground under it. */
  place(scatter: DebrisScatter, frame: Frame, base: number): void;
}

/**
 * The type below and the keys of `yardGroups` derive from this list, so a new name does not
 * compile until the table has an entry for it.
 */
export const YARD_KINDS = ['crates', 'traps', 'barrels', 'junk', 'stones', 'firewood', 'boards'] as const;
export type YardKind = (typeof YARD_KINDS)[number];

/** What lies about where people live and work. */
export const yardGroups: Readonly<Record<YardKind, YardGroup>> = {
  crates: { weight: 3, radius: 0.75, place: stackCrates },
  traps: { weight: 3, radius: 0.8, place: stackTraps },
  barrels: { weight: 2, radius: 0.75, place: lineUpBarrels },
  junk: { weight: 2.5, radius: 0.9, place: dropJunk },
  stones: { weight: 1, radius: 0.8, place: heapStones },
  firewood: { weight: 0.8, radius: 0.75, place: stackFirewood },
  boards: { weight: 1, radius: 1.6, place: stackBoards },
};

/** Where crates stand: two in front, two behind them. */
const CRATES = [
  [-0.34, 0],
  [0.34, 0.009],
  [0, 0.432],
  [0.66, 0.45],
] as const;

function stackCrates(scatter: DebrisScatter, { yaw, at }: Frame, base: number) {
  const { stamper, rand, ground } = scatter;
  // Two to four. The slice takes the front pair first, so a crate at the back never stands without
  // both in front.
  const count = 2 + Math.floor(3 * rand());
  for (const [lx, lz] of CRATES.slice(0, count)) {
    const [px, pz] = at(lx + (rand() - 0.5) * 0.05, lz);
    const turn = (rand() - 0.5) * 0.15;
    // Each crate of the bottom layer follows the ground at its own spot, sunk by 2 cm so that no
    // gap shows beneath it.
    stamper.add('crate', px, ground(px, pz) - 0.02, pz, yaw + turn, scatter.tone());
  }
  let height = 0.4;
  if (rand() < 0.75) {
    const [px, pz] = at((rand() - 0.5) * 0.3, 0);
    const turn = (rand() - 0.5) * 0.4;
    // Upper crates count from `base`, the lowest ground. On a slope they therefore sink a little
    // into those below instead of hovering over the lower one.
    stamper.add('crate', px, base + 0.38, pz, yaw + turn, scatter.tone());
    height = 0.8;
    if (rand() < 0.3) {
      const twist = (rand() - 0.5) * 0.5;
      stamper.add('crate', px + 0.02, base + 0.76, pz, yaw + twist, scatter.tone());
      height = 1.18;
    }
  }
  // With crates behind, the box grows backwards only: its middle moves to 0.215 and its half depth
  // to 0.515, so it spans -0.3 to 0.73. With two crates it spans -0.3 to 0.3.
  const depth = count > 2 ? 0.43 : 0;
  const [cx, cz] = at(0, depth / 2);
  scatter.block(cx, base + height / 2, cz, [0.72, height / 2, 0.3 + depth / 2], yaw, 'crate');
  // Those behind the first two reach out of the group's own room.
  if (count > 2) scatter.take(...at(0.3, 0.5), 0.5);
}

/**
 * Leaves out `base`, as nothing is stacked here: each barrel stands on its own ground and gets its
 * own cylinder.
 */
function lineUpBarrels(scatter: DebrisScatter, { yaw, at }: Frame) {
  const { stamper, rand, ground } = scatter;
  const count = 2 + Math.floor(2 * rand());
  for (let i = 0; i < count; i++) {
    // Centres the row on the frame: two barrels stand at -0.29 and 0.29, three at -0.58, 0 and
    // 0.58, each shifted by up to 3 cm.
    const lx = (i - (count - 1) / 2) * 0.58 + (rand() - 0.5) * 0.06;
    const [px, pz] = at(lx, (rand() - 0.5) * 0.12);
    const low = ground(px, pz);
    const turn = 2 * Math.PI * rand();
    const tint: Rgb = [0.8 + 0.3 * rand(), 0.85 + 0.15 * rand(), 0.8 + 0.15 * rand()];
    stamper.add('barrel', px, low - 0.03, pz, turn, tint);
    scatter.blockRound(px, pz, 0.3, low, low + 0.9, 'barrel');
  }
  if (rand() >= 0.4) return;
  const [px, pz] = at((rand() - 0.5) * 0.4, 0.75);
  // The fallen barrel lies beyond the room that the group has by its radius, so it needs a check
  // of its own, and a `take` once it lies there.
  if (!scatter.clear(px, pz, 0.5, { path: 0.3 })) return;
  const lying = yaw + (rand() - 0.5) * 0.6;
  const low = ground(px, pz);
  // The barrel's origin is at its bottom, not its middle. Tipped over, it has to start 0.44 back
  // along its axis for its middle to come to `px`, `pz`, where the box is centred.
  const [bx, bz] = [px - 0.44 * Math.cos(lying), pz + 0.44 * Math.sin(lying)];
  stamper.add('barrel', bx, low + 0.26, bz, lying, [0.8, 0.8, 0.75], 0, -Math.PI / 2);
  scatter.block(px, low + 0.28, pz, [0.46, 0.28, 0.3], lying, 'barrel');
  scatter.take(px, pz, 0.5);
}

function stackTraps(scatter: DebrisScatter, { x, z, yaw, at }: Frame, base: number) {
  const { stamper, rand, ground, kit } = scatter;
  const count = 2 + Math.floor(3 * rand());
  for (let i = 0; i < count; i++) {
    const isStacked = i > 1;
    // The first two traps stand side by side at -0.48 and 0.48. The third and fourth lie on top
    // near the middle, at 0.29 and 0.6 above `base`.
    const [px, pz] = at(isStacked ? (rand() - 0.5) * 0.4 : i ? 0.48 : -0.48, 0);
    const y = isStacked ? base + (i === 2 ? 0.29 : 0.6) : ground(px, pz) - 0.02;
    const turn = (rand() - 0.5) * 0.2;
    stamper.add('trap', px, y, pz, yaw + turn, scatter.tone());
  }
  // One layer is 0.3 high and each trap beyond the second adds 0.31, so four traps make 0.92.
  const height = 0.3 + 0.31 * Math.max(0, count - 2);
  scatter.block(x, base + height / 2, z, [1, height / 2, 0.3], yaw, 'trap');
  // The bound is drawn anew before every pass: the first float is certain, a second follows with a
  // chance of 3/4, a third then with 1/2 and a fourth with 1/4.
  for (let i = 0; i < 1 + Math.floor(4 * rand()); i++) {
    const lx = (rand() - 0.5) * 1.6;
    addFloat(scatter, ...at(lx, 0.45 + 0.35 * rand()));
  }
  if (rand() >= 0.6) return;
  const [px, pz] = at(1.1 + 0.3 * rand(), 0.3);
  // The coil lies 1.1 to 1.4 to the side, outside the group's radius of 0.8, hence the separate
  // check for room.
  if (!scatter.clear(px, pz, 0.35, { path: 0.3 })) return;
  const outer = 0.24 + 0.1 * rand();
  const seed = rand();
  const color = rand() < 0.5 ? propPalette.rope : propPalette.ropeBlue;
  addRopeCoil(kit, px, ground(px, pz) - 0.01, pz, 0.07, outer, 4, seed, color);
}

const BUCKETS = [propPalette.blue, propPalette.white, hexColor(0xc94a3a), hexColor(0x3f7f55)];

function dropJunk(scatter: DebrisScatter, { yaw, at }: Frame, base: number) {
  const { rand, ground, kit } = scatter;
  const [tx, tz] = at(-0.35, 0.1);
  addTyre(scatter, tx, tz);
  // Half of the time a second tyre lies on the first, 2 cm off so that the two don't line up
  // exactly. The cylinder below is the same for one or two.
  if (rand() < 0.5) addTyre(scatter, tx + 0.02, tz, { y: ground(tx, tz) + 0.1, sink: 0 });
  scatter.blockRound(tx, tz, 0.36, base, base + 0.3, 'tyre');

  const [bx, bz] = at(0.45, 0.2);
  const bucket = pickFrom(rand, BUCKETS);
  addBucket(kit, bx, ground(bx, bz) - 0.01, bz, bucket, rand());

  if (rand() < 0.6) {
    const [px, pz] = at(0.1, -0.2);
    const seed = rand();
    const paint = rand() < 0.3 ? 0.3 : 0;
    kit.box('wood', px, ground(px, pz) + 0.62, pz, 0.2, 1.3, 0.025, {
      ry: yaw,
      rx: -0.22,
      grain: 1,
      data: woodData(seed, 0.9, paint),
    });
  }
  for (let i = 0; i < 2 + Math.floor(3 * rand()); i++) {
    const lx = (rand() - 0.5) * 1.4;
    const [px, pz] = at(lx, 0.3 + 0.4 * rand());
    const s = 0.05 + 0.08 * rand();
    addStone(scatter, px, pz, [1.2 * s, 0.7 * s, s], { palette: 1 + 0.6 * rand(), sink: 0.35 });
  }
}

/** Stones picked out of a garden. */
function heapStones(scatter: DebrisScatter, { x, z }: Frame, base: number) {
  const { rand } = scatter;
  const reach = 0.55;
  const count = 5 + Math.floor(6 * rand());
  for (let i = 0; i < count; i++) {
    const angle = 2 * Math.PI * rand();
    // The root spreads the stones evenly over the disc. Without it they would crowd in the middle,
    // as a ring's area grows with its radius.
    const away = reach * Math.sqrt(rand());
    const s = 0.09 + 0.12 * rand();
    const px = x + away * Math.cos(angle);
    const pz = z + away * Math.sin(angle);
    // Highest in the middle.
    const lift = i < 3 ? 0 : (1 - away / reach) * 0.2;
    const half = [s * (1 + 0.4 * rand()), 0.75 * s, s] as const;
    const palette = 1.1 + 0.55 * rand();
    // The first three stones lie on the ground as a footing. Later ones are raised by up to 0.2,
    // falling to 0 at the rim: halfway out, at 0.275, the lift is 0.1.
    const y = scatter.lowestAround(px, pz, s) + lift;
    addStone(scatter, px, pz, half, { y, palette, sink: 0.3, angular: 0.6 });
  }
  scatter.blockRound(x, z, 0.5, base, base + 0.35, 'stones');
}

function stackFirewood(scatter: DebrisScatter, { yaw, at }: Frame, base: number) {
  const [px, pz] = at(0, 0.05);
  const y = scatter.ground(px, pz) - 0.02;
  // The pile is given the scatter's own source of numbers rather than a fixed seed, so piles
  // differ from each other.
  addWoodpile(scatter.kit, px, y, pz, yaw, new RandomStream(scatter.rand));
  scatter.block(px, base + 0.3, pz, [0.6, 0.3, 0.3], yaw, 'woodpile');
}

function stackBoards(scatter: DebrisScatter, { yaw, at }: Frame, base: number) {
  const { rand } = scatter;
  const [px, pz] = at(0, 0.3);
  const turn = (rand() - 0.5) * 0.15;
  const { height, length } = addLumberPile(scatter, px, pz, yaw + turn, { len: 2 + 0.8 * rand() });
  // Takes its size from what the pile reports, as the length is drawn. The box keeps the frame's
  // yaw and leaves out `turn`, which is at most 0.075 either way.
  scatter.block(px, base + height / 2, pz, [length / 2, height / 2, 0.45], yaw, 'boards');
}
