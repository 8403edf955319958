/*
 * Lays every kind of clutter on a tilted plane and measures how far its vertices lie above or
 * below the ground there. The plane makes a builder fail if it ignores the height of its place.
 * The hashes that shape stones and nuts are pinned to fixed values too.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { MeshKit } from '../../render/kit/MeshKit.ts';
import { addFloat, addNet, addRope } from '../litter/fishingGear.ts';
import { addBottle, addFlipFlop, addTyre } from '../litter/litter.ts';
import { addPlank } from '../litter/plank.ts';
import { addLumberPile, addWheelbarrow } from '../litter/yardGear.ts';
import { addCoconut, addHusk } from './coconut.ts';
import { addCoralPiece } from './coral.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { addDriftStick } from './driftStick.ts';
import { addFallenFrond } from './fallenFrond.ts';
import { addFallenLeaf } from './fallenLeaf.ts';
import { hash1, hash4 } from './hashes.ts';
import { addSeaweed } from './seaweed.ts';
import { addShell } from './shell.ts';
import { addStone } from './stone.ts';

// `hash1` and `hash4` also give coconuts and husks their form, so another result would reshape
// them as well. The negative argument is covered on purpose, since noise is sampled on both sides
// of zero.
it('gives every stone the same dents on every machine', () => {
  expect(hash1(1)).toBeCloseTo(0.104682, 5);
  expect(hash4(1, 2, 3, 4)).toBeCloseTo(0.351691, 6);
  expect(hash4(-1, 0, 5, 20)).toBeCloseTo(0.900409, 6);
});

/** A beach that rises by a metre in ten. */
const ground = (x: number, z: number) => 2 - 0.08 * z + 0.06 * x;

/**
 * Builders that need sizes are wrapped to fix them; the rest fit the signature as they are and
 * draw their own.
 */
const builders: [string, (site: DebrisSite, x: number, z: number) => void][] = [
  ['stone', (site, x, z) => addStone(site, x, z, [0.1, 0.06, 0.08])],
  ['driftwood', (site, x, z) => addDriftStick(site, x, z, 1, 1.5, 0.04)],
  ['coconut', addCoconut],
  ['husk', addHusk],
  ['frond', (site, x, z) => addFallenFrond(site, x, z, 2, 3)],
  ['leaf', addFallenLeaf],
  ['cockle', (site, x, z) => addShell(site, x, z, 0.08, 'cup')],
  ['turban shell', (site, x, z) => addShell(site, x, z, 0.08, 'turban')],
  ['coral', (site, x, z) => addCoralPiece(site, x, z, 0.15)],
  ['seaweed', (site, x, z) => addSeaweed(site, x, z, 0.4, 0.2, 0.3)],
  ['plank', (site, x, z) => addPlank(site, x, z, 0.7, [1.2, 0.15, 0.025])],
  ['bottle', addBottle],
  ['flip-flop', addFlipFlop],
  ['net', addNet],
  ['float', addFloat],
  ['rope', addRope],
  ['tangle', (site, x, z) => addRope(site, x, z, true)],
  ['tyre', addTyre],
  ['wheelbarrow', (site, x, z) => addWheelbarrow(site, x, z, 0)],
  ['boards', (site, x, z) => addLumberPile(site, x, z, 0)],
];

it.each(builders)('lays a %s on the slope, neither above it nor in it', (_name, add) => {
  // One stream runs through all twelve rounds, so each round gets other sizes, turns and variants.
  const rand = seededRandom(4);
  for (let k = 0; k < 12; k++) {
    // A fresh kit each round keeps the extremes to a single piece.
    const kit = new MeshKit();
    // The ground climbs by 0.34 m a round, from 2 m to 5.74 m.
    add({ kit, ground, rand }, 3 * k, -2 * k);
    let lowest = Infinity;
    let highest = -Infinity;
    for (const { channels } of kit.batches.values()) {
      const { view } = channels.position;
      for (let i = 0; i < view.length; i += 3) {
        const above = view[i + 1] - ground(view[i], view[i + 2]);
        lowest = Math.min(lowest, above);
        highest = Math.max(highest, above);
      }
    }
    // The lowest vertex may hover by 13 mm at most, and the next line wants something to show
    // above the ground.
    expect(lowest).toBeLessThan(0.013);
    expect(highest).toBeGreaterThan(0.002);
    // A piece may sink no deeper than it stands out, plus 6 cm. With its top at 0.01 m, a depth of
    // 0.05 m passes and one of 0.1 m fails.
    expect(-lowest).toBeLessThan(highest + 0.06);
  }
});
