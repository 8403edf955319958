/*
 * Finds room under one stilt hut and puts the listed things there one after another. Spots are
 * drawn in the hut's own frame and turned into world coordinates, so they follow its yaw. The loop
 * tests and claims the room; the stow functions draw at the frame they get, and traps and crates
 * add a block as well. Random numbers come from the scatter's own stream, so an extra draw here
 * shifts whatever is drawn from it later.
 */
import { hexColor } from '../../../render/kit/propColors.ts';
import { addOar } from '../../../village/props/furniture.ts';
import { addFloat } from '../../litter/fishingGear.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import { type Frame, frameAt } from '../frameAt.ts';
import type { BuildingBox } from './clutterVillage.ts';

/** What is kept in the shade under a stilt hut, in the order in which it is stowed. */
const STOWED: readonly {
  radius: number;
  place(scatter: DebrisScatter, frame: Frame, ground: number): void;
}[] = [
  { radius: 0.55, place: stowTraps },
  { radius: 0.55, place: stowFloats },
  { radius: 0.55, place: stowCrate },
  { radius: 1.2, place: stowOars },
];

const ATTEMPTS = 40;
const OAR_PAINTS = [hexColor(0xc23b2e), hexColor(0x2f6fa8)] as const;

export function clutterHut(scatter: DebrisScatter, { x, z, hx, hz, yaw }: BuildingBox) {
  const { rand } = scatter;
  const { at } = frameAt(x, z, yaw);
  // The spots lie beneath the hut's floor, which would otherwise count as in the way.
  const ignore = (tag: string) => tag === 'hutFloor';
  let stowed = 0;
  // A thing that finds no room holds back those after it, and what is left after the last attempt
  // stays out.
  for (let attempt = 0; attempt < ATTEMPTS && stowed < STOWED.length; attempt++) {
    // Keeps to the middle three quarters: with hx = 2, lx runs from -1.5 to 1.5.
    const lx = (rand() - 0.5) * 1.5 * hx;
    const [px, pz] = at(lx, (rand() - 0.5) * 1.5 * hz);
    const { radius, place } = STOWED[stowed];
    if (!scatter.clear(px, pz, radius, { path: 0.1, ignore })) continue;
    place(scatter, frameAt(px, pz, yaw), scatter.ground(px, pz));
    scatter.take(px, pz, radius);
    stowed++;
  }
}

function stowTraps(scatter: DebrisScatter, { x, z, yaw }: Frame, ground: number) {
  const { stamper, rand } = scatter;
  const turn = (rand() - 0.5) * 0.3;
  stamper.add('trap', x, ground - 0.02, z, yaw + turn, scatter.tone());
  if (rand() < 0.7) {
    const twist = (rand() - 0.5) * 0.3;
    stamper.add('trap', x + 0.03, ground + 0.29, z, yaw + twist, scatter.tone());
  }
  scatter.block(x, ground + 0.3, z, [0.48, 0.3, 0.28], yaw, 'trap');
}

function stowFloats(scatter: DebrisScatter, { x, z }: Frame) {
  const { rand } = scatter;
  for (let i = 0; i < 4 + Math.floor(5 * rand()); i++) {
    const px = x + (rand() - 0.5) * 0.8;
    addFloat(scatter, px, z + (rand() - 0.5) * 0.8);
  }
}

function stowCrate(scatter: DebrisScatter, { x, z, yaw }: Frame, ground: number) {
  const turn = (scatter.rand() - 0.5) * 0.2;
  scatter.stamper.add('crate', x, ground - 0.02, z, yaw + turn, scatter.tone());
  scatter.block(x, ground + 0.2, z, [0.33, 0.21, 0.24], yaw, 'crate');
}

/**
 * Looks up the ground at both ends of an oar instead of taking the height passed by the caller, so
 * that oars follow a slope.
 */
function stowOars({ kit, rand, ground }: DebrisScatter, { x, z, yaw }: Frame) {
  const { at } = frameAt(x, z, yaw + (rand() - 0.5) * 0.4);
  for (const side of [-0.12, 0.12]) {
    const [ax, az] = at(-1.1, side);
    const [bx, bz] = at(1.1, side);
    const seed = rand();
    const paint = OAR_PAINTS[rand() < 0.5 ? 0 : 1];
    addOar(kit, [ax, ground(ax, az) + 0.025, az], [bx, ground(bx, bz) + 0.012, bz], seed, paint);
  }
}
