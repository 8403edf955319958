import { seededRandom } from '../../math/numbers.ts';
import { type Place, SchoolGroup, type SchoolZone } from './SchoolGroup.ts';
import type { SchoolWaters } from './SchoolWaters.ts';
import type { PlannedSchools } from './schoolPlan.ts';
import { schoolSpecies } from './schoolTable.ts';

const TRIES = 160;
/** Homes nearer to each other than this are less welcome (m). */
const APART = 10;
/** A group circles the piles within this distance of its home. */
const PILES_WITHIN = 5;

/** Gives every planned group a home; those that find none are left out. */
export function settleSchools(
  waters: SchoolWaters,
  plan: readonly PlannedSchools[],
  random: () => number,
): SchoolGroup[] {
  const groups: SchoolGroup[] = [];
  const homes: Place[] = [];
  let offset = 0;
  for (const schools of plan) {
    const { name, counts, homeless } = schools;
    const species = schoolSpecies[name];
    for (const count of counts) {
      let zone: SchoolZone = { band: species.band, ...schools.zone };
      if (!homeless) {
        const home = findHome(waters, schools, zone, homes, random);
        if (!home) continue;
        homes.push(home);
        zone = settle(zone, home, 1.5 * species.homeRadius + 4);
      }
      const own = seededRandom(Math.floor(random() * 1e9));
      groups.push(new SchoolGroup({ name, species, count, offset, zone, random: own }));
      offset += count;
    }
  }
  return groups;
}

/** The best of many places that suit the species: far from other homes, or just lucky. */
function findHome(
  waters: SchoolWaters,
  { name, anchors }: PlannedSchools,
  zone: SchoolZone,
  homes: readonly Place[],
  random: () => number,
): Place | undefined {
  let best: Place | undefined;
  let bestScore = -Infinity;
  for (let i = 0; i < TRIES; i++) {
    const anchor = anchors?.length ? anchors[Math.floor(random() * anchors.length)] : undefined;
    const angle = 2 * Math.PI * random();
    const distance = anchor ? 2 * random() : Math.sqrt(random()) * zone.r;
    const x = (anchor ? anchor[0] : zone.x) + distance * Math.cos(angle);
    const z = (anchor ? anchor[1] : zone.z) + distance * Math.sin(angle);
    if (!waters.fits(schoolSpecies[name], zone, x, z)) continue;
    let score = random();
    for (const [hx, hz] of homes) score -= 0.3 * Math.max(0, APART - Math.hypot(x - hx, z - hz));
    if (score <= bestScore) continue;
    bestScore = score;
    best = [x, z];
  }
  return best;
}

/** The part of a zone that lies round a home. */
function settle(zone: SchoolZone, [x, z]: Place, reach: number): SchoolZone {
  const near = zone.piles?.filter(pile => Math.hypot(pile[0] - x, pile[1] - z) <= PILES_WITHIN);
  const piles = near?.length === 0 ? [[x, z] as const] : near;
  return { ...zone, x, z, r: Math.min(zone.r, reach), piles };
}
