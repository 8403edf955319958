/*
 * Walks a jittered grid and plants seagrass where a random chance falls below the local density,
 * now and then with an alga or urchin beside it. Density is the stronger of the painted mask and a
 * noise pattern, both faded by depth.
 */
import { smoothstep } from '../../math/numbers.ts';
import { TERRAIN_RES } from '../../terrain/WorldLayout.ts';
import { emptyHabitat } from './HabitatMap.ts';
import { isPierLane } from './pierWater.ts';
import type { ReefSite } from './ReefSite.ts';
import { isInside, REEF_ZONE } from './reefZones.ts';

const STEP = 1.5;
const here = emptyHabitat();

/** Seagrass where the sea floor is painted with it, and in patches beyond. */
export function plantMeadows(site: ReefSite) {
  const { rng, placer } = site;
  // Without a painted map the wild patches are left out too, and no random number is used.
  if (site.terrain.seagrass.length === 0) return;
  for (let row = -40; row < 210; row += STEP) {
    for (let column = -210; column < 130; column += STEP) {
      const x = column + (rng() - 0.5) * STEP;
      const z = row + (rng() - 0.5) * STEP;
      // Both numbers are drawn before the test, so a rejected cell always uses four draws.
      const chance = rng();
      const extra = rng();
      if (!isMeadow(site, x, z, chance)) continue;
      if (placer.place('meadow', x, z, rng, { layer: 3, allow: 0.45, onGround: true })) site.count('meadow');
      if (extra >= 0.07) continue;
      const nearX = x + (rng() - 0.5) * 1.2;
      const nearZ = z + (rng() - 0.5) * 1.2;
      // Of all meadow cells, 4.5% try halimeda, 1.7% penicillus and 0.8% an urchin, even if the
      // tuft itself found no room.
      const kind = extra < 0.045 ? 'halimeda' : extra < 0.062 ? 'penicillus' : 'urchin';
      if (placer.place(kind, nearX, nearZ, rng, { layer: 2, allow: 0.3, onGround: true })) {
        site.count('meadowAlgae');
      }
    }
  }
}

function isMeadow(site: ReefSite, x: number, z: number, chance: number): boolean {
  const { habitats, terrain } = site;
  const depth = -terrain.heightAt(x, z);
  if (depth < 2 || depth > 11 || isPierLane(x, z)) return false;
  const painted =
    smoothstep(0.2, 0.65, maskAt(site, x, z)) * smoothstep(2, 2.8, depth) * (1 - smoothstep(9, 11, depth));
  const wild =
    smoothstep(0.02, 0.3, habitats.noise.fbm(x / 24 + 5.3, z / 24 - 9.1, 3)) *
    smoothstep(3, 3.8, depth) *
    (1 - smoothstep(7, 9, depth));
  const thinned = 0.75 + 0.25 * habitats.noise2.noise(x / 5, z / 5);
  // With painted 0.6, wild 0.5 and thinning 0.75, the limit is 0.6 * 0.75 = 0.45.
  if (chance > Math.max(painted, 0.9 * wild) * thinned || site.isBuiltUp(x, z)) return false;
  return !(isInside(REEF_ZONE, x, z) && habitats.habitat(x, z, here).f > 0.15);
}

/** How much seagrass is painted there, 0 to 1. */
function maskAt({ terrain }: ReefSite, x: number, z: number): number {
  const { seagrass, origin } = terrain;
  const column = Math.floor(x - origin);
  const row = Math.floor(z - origin);
  // Without the column check, a place past the edge would read a cell of a neighbouring row.
  const isOutside = column < 0 || row < 0 || column >= TERRAIN_RES || row >= TERRAIN_RES;
  return isOutside ? 0 : seagrass[row * TERRAIN_RES + column] / 255;
}
