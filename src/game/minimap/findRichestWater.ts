import { habitatSum } from '../habitat.ts';
import { habitatAtPoint } from '../habitatAt.ts';

const RINGS = 3;
const POINTS_PER_RING = 12;
const LEAST_DEPTH = 1;
/** Sum of the habitats' weights from which on fish gather. */
const RICH = 0.7;
/** Between two places that are shown (m). */
const SPACING = 25;
const MOST = 2;

export interface RichPlace {
  x: number;
  z: number;
  richness: number;
}

/** The best fishing water within a range, the best place first. */
export function findRichestWater(
  terrain: { heightAt(x: number, z: number): number },
  x: number,
  z: number,
  range: number,
): RichPlace[] {
  const places: RichPlace[] = [];
  for (let ring = 1; ring <= RINGS; ring++) {
    for (let i = 0; i < POINTS_PER_RING; i++) {
      const angle = (2 * Math.PI * i) / POINTS_PER_RING + 0.4 * ring;
      const px = x + (Math.cos(angle) * range * ring) / RINGS;
      const pz = z + (Math.sin(angle) * range * ring) / RINGS;
      const depth = -terrain.heightAt(px, pz);
      if (depth < LEAST_DEPTH) continue;
      const richness = habitatSum(habitatAtPoint(px, pz, depth));
      if (richness > RICH) places.push({ x: px, z: pz, richness });
    }
  }
  places.sort((a, b) => b.richness - a.richness);
  const chosen: RichPlace[] = [];
  for (const place of places) {
    const isNew = chosen.every(other => Math.hypot(other.x - place.x, other.z - place.z) > SPACING);
    if (isNew) chosen.push(place);
    if (chosen.length === MOST) break;
  }
  return chosen;
}
