import { seededRandom } from '../../math/numbers.ts';
import { bestCandidatePoints } from '../../placement/bestCandidatePoints.ts';
import { addCreeper } from './addCreeper.ts';
import { addOats } from './addOats.ts';
import { GrassBladeKind, GrassMeshBuilder } from './GrassMeshBuilder.ts';
import { GRASS_CELL, type GrassSlot } from './grassSlots.ts';

/** Height fractions of a blade's vertices in each level of detail. */
const PROFILES = [
  [0, 0.3, 0.62, 1],
  [0, 0.55, 1],
  [0, 1],
] as const;

const BLADE_WIDTH = 0.012;
const OATS = 12;
const CREEPERS = 28;

/** The grass of one 8 m square: level 0 is for the ground at one's feet, 2 for afar. */
export function buildGrassPatch(level: 0 | 1 | 2, slots: readonly GrassSlot[], seed = 7): GrassMeshBuilder {
  const mesh = new GrassMeshBuilder();
  for (const { x, z, slotRand, blades } of slots) {
    for (const blade of blades) {
      if (blade.tier > 2 - level) continue;
      mesh.blade([x, z, slotRand, 0], GrassBladeKind.GRASS, PROFILES[level], BLADE_WIDTH, blade);
    }
  }
  if (level === 2) return mesh;

  bestCandidatePoints(seededRandom(seed + 2), OATS, GRASS_CELL).forEach(([x, z], i) => {
    addOats(mesh, x, z, seededRandom(seed * 7919 + i * 131 + 17), level === 0);
  });
  if (level === 1) return mesh;

  bestCandidatePoints(seededRandom(seed + 3), CREEPERS, GRASS_CELL).forEach(([x, z], i) => {
    addCreeper(mesh, x, z, seededRandom(seed * 3571 + i * 197 + 5));
  });
  return mesh;
}
