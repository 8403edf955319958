import { isSpecies, type Species, type SpeciesKey, speciesTable } from './species.ts';

/** Fishing grounds, in the order in which they open; a point belongs to the first that holds it. */
export const zoneTable = {
  home: { label: 'The bay', x: 64, z: 30, radius: 80 },
  reef: { label: 'The reef', x: -78, z: 58, radius: 70 },
  bay: { label: 'Open bay', x: 0, z: 100, radius: 180 },
  open: { label: 'Open ocean', x: 0, z: 250, radius: 600 },
} as const;

export type ZoneId = keyof typeof zoneTable;

export const zoneIds = Object.keys(zoneTable) as ZoneId[];

/** Zone to the day on which it happened. */
export type ZoneDays = Partial<Record<ZoneId, number>>;

/** The part of the game's state that the zones look at. */
export interface Explorer {
  explore: { unlocked: ZoneDays };
}

export function zoneAt(x: number, z: number): ZoneId | null {
  const holds = (id: ZoneId) => Math.hypot(x - zoneTable[id].x, z - zoneTable[id].z) <= zoneTable[id].radius;
  return zoneIds.find(holds) ?? null;
}

export function zoneUnlocked(state: Explorer, id: ZoneId): boolean {
  return Object.hasOwn(state.explore.unlocked, id);
}

/** The ground a species belongs to: the farthest out that it likes. */
export function speciesZone(
  key: string,
  species: Species | undefined = isSpecies(key) ? speciesTable[key] : undefined,
): ZoneId | null {
  if (!species) return null;
  const { deep = 0, bay = 0, reef = 0 } = species.habitat;
  if (deep > 0.1) return 'open';
  if (bay > 0.1) return 'bay';
  return reef > 0.1 ? 'reef' : 'home';
}

/**
 * Whether a species may bite yet: those of the open grounds, and of the next one,
 * since a ground opens with the first catches that belong to it. Who goes farther out than that
 * finds the fish of the ground where the line is, and at home those that like a pier best, wherever else they live.
 */
export function speciesAllowed(key: SpeciesKey, state: Explorer, here: ZoneId | null = null): boolean {
  const zone = speciesZone(key);
  if (!zone || zone === here || zoneUnlocked(state, zone)) return true;
  if (here === 'home' && speciesTable[key].habitat.pier === 1) return true;
  return zone === zoneIds.find(id => !zoneUnlocked(state, id));
}
