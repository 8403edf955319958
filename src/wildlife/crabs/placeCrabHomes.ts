import { smoothstep } from '../../math/numbers.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { CrabGround } from './CrabGround.ts';
import type { CrabBurrow, HermitHome } from './CrabHomes.ts';

const { beach, pier } = WorldLayout;

const BURROW_STEP = 1.7;
/** No two burrows lie closer than this, along x and along z. */
const BURROW_GAP = 2.2;
/** How far the sand lies that a crab has thrown out of its hole (m). */
const MOUND = 0.25;
const HERMIT_HOMES = 60;

/** Burrows are dug into dry sand just above the reach of the waves. */
export function placeBurrows(ground: CrabGround, random: () => number): CrabBurrow[] {
  const burrows: CrabBurrow[] = [];
  for (let latticeX = beach.xMin + 4; latticeX < beach.xMax - 4; latticeX += BURROW_STEP) {
    for (let latticeZ = -110; latticeZ < -40; latticeZ += BURROW_STEP) {
      const x = latticeX + (random() * 2 - 1) * 0.8;
      const z = latticeZ + (random() * 2 - 1) * 0.8;
      const y = ground.heightAt(x, z);
      if (y < 1 || y > 4.5 || ground.sandAt(x, z) < 0.75 || Math.abs(x - pier.x) < 4.5) continue;
      const chance = 0.16 * smoothstep(1, 1.4, y) * (1 - 0.6 * smoothstep(2.5, 4.5, y));
      if (random() >= chance || !ground.isOpen(x, z, MOUND)) continue;
      const isCrowded = burrows.some(
        other => Math.abs(other.x - x) < BURROW_GAP && Math.abs(other.z - z) < BURROW_GAP,
      );
      if (isCrowded) continue;
      burrows.push({
        x,
        y,
        z,
        yaw: 2 * Math.PI * random(),
        seed: random(),
        size: 0.85 + 0.35 * random(),
        resident: random() < 0.75,
        crab: undefined,
        q: undefined,
        distance: 0,
      });
    }
  }
  return burrows;
}

/** Hermit crabs live round the palms, and along the upper beach where there are few. */
export function placeHermitHomes(ground: CrabGround, random: () => number): HermitHome[] {
  const homes: HermitHome[] = [];
  const add = (x: number, z: number) => homes.push({ x, z, seed: random(), crab: undefined });

  for (const palm of ground.palms) {
    if (palm.x < beach.xMin || palm.x > beach.xMax || palm.z < -130 || palm.z > -50) continue;
    if (palm.y < 1 || palm.y > 9 || random() < 0.45) continue;
    const angle = 2 * Math.PI * random();
    const away = 0.8 + 2.2 * random();
    const x = palm.x + Math.cos(angle) * away;
    const z = palm.z + Math.sin(angle) * away;
    if (ground.isOpen(x, z)) add(x, z);
  }

  for (let tries = 0; tries < 40 && homes.length < HERMIT_HOMES; tries++) {
    const x = beach.xMin + 10 + random() * (beach.xMax - beach.xMin - 20);
    let z = -100;
    while (z < -45 && ground.heightAt(x, z) >= 3.2) z++;
    z -= 2 + 4 * random();
    if (Math.abs(x - pier.x) >= 5 && ground.isOpen(x, z)) add(x, z);
  }
  return homes;
}
