/*
 * Goes through the recorded palms and drops nuts, husks and fronds around those that stand on open
 * ground near the village. Distance from the village's middle decides whether a palm counts and
 * how much falls from it. Nuts test for room and claim it, husks just test for it, and fronds are
 * checked at points along their length.
 */
import { WorldLayout } from '../../../terrain/WorldLayout.ts';
import { addCoconut, addHusk } from '../../builders/coconut.ts';
import { addFallenFrond } from '../../builders/fallenFrond.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';

const FARTHEST = 300;
/** Up to here people look closely. */
const NEAR = 160;
const VILLAGE = 75;

const isPalm = (tag: string) => tag === 'palm';

/** What palms drop: nuts downhill, husks and fronds all around. */
export function strewPalmLitter(scatter: DebrisScatter) {
  const { center } = WorldLayout.village;
  for (const { x, z } of scatter.surroundings.vegetation?.records.palms ?? []) {
    const away = Math.hypot(x - center.x, z - center.z);
    const h = scatter.ground(x, z);
    if (away > FARTHEST || h < 0.9 || h > 30) continue;
    // The largest of the three decides, so within 75 metres of the village's middle a palm passes
    // even on overgrown ground.
    const openness = Math.max(scatter.sand(x, z), scatter.trodden(x, z), away < VILLAGE ? 1 : 0);
    if (openness < 0.3) continue;
    const amount = away < NEAR ? 1 : 0.6;
    dropCoconuts(scatter, x, z, amount);
    dropHusk(scatter, x, z, amount);
    dropFronds(scatter, x, z, amount);
  }
}

function dropCoconuts(scatter: DebrisScatter, x: number, z: number, amount: number) {
  const { rand } = scatter;
  const { dx, dz } = scatter.downhill(x, z);
  // Either none or one to five, mostly few: draws of 0.5 and 0.6 make 5 * 0.3 = 1.5, hence two
  // nuts.
  const count = rand() < 0.6 * amount ? 1 + Math.floor(5 * rand() * rand()) : 0;
  for (let i = 0; i < count; i++) {
    // Up to 1.1 radians to either side of straight downhill.
    const angle = Math.atan2(dz, dx) + (rand() - 0.5) * 2.2;
    const away = 0.45 + 1.8 * rand();
    const px = x + away * Math.cos(angle);
    const pz = z + away * Math.sin(angle);
    if (!scatter.clear(px, pz, 0.12, { path: 0.15, spacing: 0.9 })) continue;
    // Three in ten are young, below 0.3; the others start at 0.35, so no nut has an age in
    // between.
    addCoconut(scatter, px, pz, { age: rand() < 0.3 ? 0.3 * rand() : 0.35 + 0.65 * rand() });
    scatter.take(px, pz, 0.11);
  }
}

function dropHusk(scatter: DebrisScatter, x: number, z: number, amount: number) {
  const { rand } = scatter;
  if (rand() >= 0.35 * amount) return;
  const angle = 2 * Math.PI * rand();
  const away = 0.6 + 1.5 * rand();
  const px = x + away * Math.cos(angle);
  const pz = z + away * Math.sin(angle);
  if (scatter.clear(px, pz, 0.1, { path: 0.15 })) addHusk(scatter, px, pz);
}

function dropFronds(scatter: DebrisScatter, x: number, z: number, amount: number) {
  const { rand } = scatter;
  // Squaring the amount thins fronds faster than nuts: the chance is 0.45 close by but 0.162
  // farther out.
  const count = rand() < 0.45 * amount * amount ? 1 + Math.floor(1.5 * rand()) : 0;
  for (let i = 0; i < count; i++) {
    const angle = 2 * Math.PI * rand();
    const length = 2.4 + 1.6 * rand();
    const px = x + 0.5 * Math.cos(angle);
    const pz = z + 0.5 * Math.sin(angle);
    const yaw = -angle + (rand() - 0.5) * 0.4;
    // Palms are left out because a frond starts half a metre from the middle of its own trunk. One
    // 3 metres long is tested 0.9, 1.8 and 2.85 metres from its base.
    const isFree = [0.3, 0.6, 0.95].every(share => {
      const fx = px + share * length * Math.cos(angle);
      const fz = pz + share * length * Math.sin(angle);
      return scatter.obstacles.dist(fx, fz, isPalm) >= 0.3 && scatter.pathDistance(fx, fz) >= 0.4;
    });
    if (isFree) addFallenFrond(scatter, px, pz, yaw, length, { dry: 0.35 + 0.65 * rand() });
  }
}
