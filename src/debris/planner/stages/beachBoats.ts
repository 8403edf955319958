/*
 * Sets skiffs, wheelbarrows and a fire pit near fixed spots on the map. Each is tried at its own
 * spot first, then at random offsets whose range grows with each attempt; if no attempt succeeds,
 * it is left out silently. Whatever is laid claims its ground in the scatter, so earlier things
 * push later ones aside. Since all draws come from the scatter's one stream, another order or
 * number of them changes everything strewn afterwards.
 */
import { hexColor, propPalette } from '../../../render/kit/propColors.ts';
import { addRowboat } from '../../../village/boats/addRowboat.ts';
import { slopeUnderBoat } from '../../../village/boats/slopeUnderBoat.ts';
import { addOar } from '../../../village/props/furniture.ts';
import { addDriftStick } from '../../builders/driftStick.ts';
import { addStone } from '../../builders/stone.ts';
import { addFloat } from '../../litter/fishingGear.ts';
import { addWheelbarrow } from '../../litter/yardGear.ts';
import { ScanAssetId } from '../../scanned/scanAssets.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import { type Frame, frameAt } from '../frameAt.ts';
import { blockLog, scanLog } from '../scanLog.ts';

interface Skiff {
  x: number;
  z: number;
  yaw: number;
  upsideDown: boolean;
  hull: number;
  bottom: number;
  /** How far she heels. */
  rz: number;
}

const SKIFFS: readonly Skiff[] = [
  { x: 27, z: -62.5, yaw: -0.25, upsideDown: true, hull: 0x4f8f5a, bottom: 0x2f2f2f, rz: 0 },
  { x: 101, z: -69, yaw: 0.6, upsideDown: false, hull: 0xe8d8b0, bottom: 0x9a4030, rz: 0.22 },
];

const WHEELBARROWS = [
  [23.8, -121.2, 1.9],
  [70.5, -125.8, -1.2],
  [90.5, -143.6, 2.6],
] as const;

const FIRE_PIT = [-6, -64.5] as const;

/** Boats drawn up on the sand, wheelbarrows, and a place where driftwood was burnt. */
export function beachBoats(scatter: DebrisScatter) {
  for (const skiff of SKIFFS) drawUpSkiff(scatter, skiff);
  for (const [x, z, yaw] of WHEELBARROWS) leaveWheelbarrow(scatter, x, z, yaw);
  digFirePit(scatter);
}

function drawUpSkiff(scatter: DebrisScatter, skiff: Skiff) {
  const { rand, kit, ground } = scatter;
  const { yaw, upsideDown, rz } = skiff;
  for (let attempt = 0; attempt < 30; attempt++) {
    // Attempt 0 multiplies the offset away and tests the very spot. By the last, attempt 29, x may
    // stray 7.25 m and z 5.8 m to either side.
    const x = skiff.x + (rand() - 0.5) * 0.5 * attempt;
    const z = skiff.z + (rand() - 0.5) * 0.4 * attempt;
    const frame = frameAt(x, z, yaw);
    // Five overlapping circles along the frame's z axis stand for the long hull. With a radius of
    // 0.95 they cover 2.75 m to either side of the middle. All are tested before any is taken, or
    // they would get in each other's way.
    const axis = [-1.8, -0.9, 0, 0.9, 1.8].map(along => frame.at(0, along));
    if (!axis.every(([px, pz]) => scatter.clear(px, pz, 0.95, { path: 0.4 }))) continue;
    const low = ground(x, z);
    if (low < 1.3) continue;
    const slope = slopeUnderBoat(ground, x, z, yaw);
    addRowboat(kit, x, low + (upsideDown ? -0.04 : 0.02), z, yaw, {
      upsideDown,
      seed: rand(),
      hull: hexColor(skiff.hull),
      bottom: hexColor(skiff.bottom),
      trim: propPalette.white,
      rx: slope.rx,
      rz: slope.rz + rz,
      oars: !upsideDown,
    });
    scatter.block(x, low + 0.4, z, [0.72, 0.45, 2], yaw, 'rowboat');
    // Needed beside the block, which does nothing when the surroundings have no colliders.
    for (const [px, pz] of axis) scatter.take(px, pz, 0.95);
    if (upsideDown) layGearBeside(scatter, frame);
    return;
  }
}

function layGearBeside(scatter: DebrisScatter, { at }: Frame) {
  const { kit, ground, rand } = scatter;
  const [ax, az] = at(1.2, 1.2);
  const [bx, bz] = at(1.2, -1.1);
  // Each end of the oar gets the ground height beneath it, so that it follows the slope.
  const grip = [ax, ground(ax, az) + 0.025, az] as const;
  addOar(kit, grip, [bx, ground(bx, bz) + 0.012, bz], rand(), hexColor(0xe0b640));
  const [ox, oz] = at(1.2, 0);
  addFloat(scatter, ox + 0.4, oz - 0.3);
}

function leaveWheelbarrow(scatter: DebrisScatter, siteX: number, siteZ: number, yaw: number) {
  const { rand, ground } = scatter;
  for (let attempt = 0; attempt < 16; attempt++) {
    const x = siteX + (rand() - 0.5) * 0.5 * attempt;
    const z = siteZ + (rand() - 0.5) * 0.5 * attempt;
    if (!scatter.clear(x, z, 0.9, { path: 0.3 }) || scatter.slope(x, z) > 0.3) continue;
    // The model is set 0.2 m back along its heading, while the collider and the claimed circle
    // stay centred on x, z.
    const [px, pz] = frameAt(x, z, yaw).at(-0.2, 0);
    addWheelbarrow(scatter, px, pz, yaw);
    scatter.block(x, ground(x, z) + 0.35, z, [0.85, 0.35, 0.35], yaw, 'wheelbarrow');
    scatter.take(x, z, 0.9);
    return;
  }
}

function digFirePit(scatter: DebrisScatter) {
  const { rand, ground } = scatter;
  for (let attempt = 0; attempt < 20; attempt++) {
    const x = FIRE_PIT[0] + (rand() - 0.5) * 0.8 * attempt;
    const z = FIRE_PIT[1] + (rand() - 0.5) * 0.5 * attempt;
    const low = ground(x, z);
    // The radius takes in the seats, whose middles lie 1.75 m from the fire. Obstacles are seen
    // only up to HORIZON, so for them `clear` asks for 2.5 m instead of 2.6.
    if (!scatter.clear(x, z, 2.6, { path: 0.5 }) || low < 1.5 || low > 3.5) continue;
    for (let stone = 0; stone < 9; stone++) {
      // The stones stand 40 degrees apart and are turned by less than 12, so they keep their order
      // around the ring.
      const angle = (2 * Math.PI * stone) / 9 + 0.2 * rand();
      const s = 0.1 + 0.05 * rand();
      const palette = 0.1 + 0.3 * rand();
      const half = [1.2 * s, 0.8 * s, s] as const;
      addStone(scatter, x + 0.62 * Math.cos(angle), z + 0.62 * Math.sin(angle), half, {
        palette,
        sink: 0.3,
        angular: 0.4,
      });
    }
    for (let stick = 0; stick < 4; stick++) {
      const px = x + (rand() - 0.5) * 0.3;
      const pz = z + (rand() - 0.5) * 0.3;
      const yaw = 2 * Math.PI * rand();
      addDriftStick(scatter, px, pz, yaw, 0.5 + 0.3 * rand(), 0.03, { tone: [0.16, 0.14, 0.13], twigs: 0 });
    }
    // Two seats roughly face each other across the fire, the second about half a turn from the
    // first.
    const seats = [0.4 + 0.3 * rand(), Math.PI + 0.2 + 0.3 * rand()];
    for (const angle of seats) {
      const px = x + 1.75 * Math.cos(angle);
      const pz = z + 1.75 * Math.sin(angle);
      // Across the way to the fire.
      const yaw = Math.PI / 2 - angle;
      const scale = [1 + 0.15 * rand(), 1.1] as const;
      // scanLog runs first, as the argument: it lists the model and returns the height and size
      // from which blockLog makes the collider. The logs get no test for room of their own, since
      // the circle around the pit has been found clear.
      blockLog(scatter, px, pz, yaw, scanLog(scatter, ScanAssetId.TRUNK, px, pz, yaw, scale, 0.2));
    }
    scatter.take(x, z, 2.4);
    return;
  }
}
