import { clamp } from '../math/numbers.ts';
import { type Weather, weatherIds } from './bites.ts';
import type { DailyOrder, FishRun, LegendaryRun } from './dailyRolls.ts';
import { fishLengthCm, fishValue } from './fishMeasures.ts';
import { isSpecies, type SpeciesKey, speciesKeys, speciesTable } from './species.ts';
import { defaultUpgradeLevels, ownedLevel, type UpgradeLevels, upgradeTracks } from './upgrades.ts';
import type { Friends } from './vendorTalk.ts';
import type { ZoneDays } from './zones.ts';

export const SAVE_KEY = 'saltmere.save.v1';

/** One fish in the hold. */
export interface InventoryItem {
  id: number;
  species: SpeciesKey;
  kg: number;
  cm: number;
  /** What it was worth raw when caught; prices are always worked out anew. */
  value: number;
  /** Hour of the day. */
  caughtAt: number;
  /** It beat the best of its species. */
  record: boolean;
  cooked: boolean;
}

export interface LogEntry {
  count: number;
  bestKg: number;
  bestCm?: number;
}

export type CatchLog = Partial<Record<SpeciesKey, LogEntry>>;

export interface ForagePick {
  id: string | number;
  kind: string;
  /** Day of the pick-up. */
  at: number;
}

export interface Explored {
  /** Zone to the day of the first visit, and of its opening. */
  visited: ZoneDays;
  unlocked: ZoneDays;
}

/** What is written to storage, as JSON. */
export interface SaveRecord {
  v: 1;
  money: number;
  inventory: InventoryItem[];
  log: CatchLog;
  upgrades: UpgradeLevels;
  /** Litres, or null for a full tank. */
  fuel: number | null;
  energy: number;
  day: number;
  dailyQuest: DailyOrder | null;
  weather: Weather;
  achievements: Record<string, true>;
  fishRun: FishRun | null;
  forageTaken: ForagePick[];
  friends: Friends;
  explore: Explored;
  reputation: number;
  legendary: LegendaryRun | null;
  nextId: number;
}

type Stored = Record<string, unknown>;

function isRecord(value: unknown): value is Stored {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function finite(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

function positive(value: unknown): number | undefined {
  const number = finite(value);
  return number !== undefined && number > 0 ? number : undefined;
}

/** A whole number of at least `least`, which also stands in for what is no number. */
function whole(value: unknown, least: number): number {
  return Math.max(least, Math.trunc(finite(value) ?? least));
}

/** Heavier fish come from a damaged save: they would sell for any sum. */
function isPossibleWeight(species: SpeciesKey, kg: unknown): kg is number {
  return finite(kg) !== undefined && Number(kg) > 0 && Number(kg) <= 2 * speciesTable[species].kg[1];
}

function readInventory(stored: unknown): InventoryItem[] {
  if (!Array.isArray(stored)) return [];
  const fish = stored.filter(
    (item): item is InventoryItem =>
      isRecord(item) && isSpecies(item.species) && isPossibleWeight(item.species, item.kg),
  );
  return fish.map(({ id, species, kg, cm, value, caughtAt, record, cooked }) => ({
    id,
    species,
    kg,
    cm: positive(cm) ?? Math.round(fishLengthCm(species, kg)),
    value: positive(value) ?? fishValue(species, kg),
    caughtAt: finite(caughtAt) ?? 12,
    record: record === true,
    cooked: cooked === true,
  }));
}

/** No game catches this many fish, and far above it numbers no longer differ by one. */
const MOST_IDS = 2 ** 40;

/** Fish without a whole number of their own get one; returns the number for the next catch. */
function completeIds(inventory: InventoryItem[], storedNextId: unknown): number {
  const taken = new Set<number>();
  const unnumbered = inventory.filter(({ id }) => {
    const isSound = Number.isInteger(id) && Math.abs(id) < MOST_IDS && !taken.has(id);
    if (isSound) taken.add(id);
    return !isSound;
  });
  const stored = whole(storedNextId, 1);
  let nextId = [...taken].reduce((next, id) => Math.max(next, id + 1), stored < MOST_IDS ? stored : 1);
  for (const item of unnumbered) item.id = nextId++;
  return nextId;
}

function readLog(stored: unknown): CatchLog {
  if (!isRecord(stored)) return {};
  // Fish that this game doesn't know stay in the save: another version may have caught them.
  const log: CatchLog = { ...stored };
  for (const key of speciesKeys) {
    const entry = Object.hasOwn(stored, key) ? stored[key] : undefined;
    if (!isRecord(entry)) {
      delete log[key];
      continue;
    }
    const bestKg = isPossibleWeight(key, entry.bestKg) ? entry.bestKg : 0;
    const length = bestKg > 0 ? Math.round(fishLengthCm(key, bestKg)) : undefined;
    log[key] = { ...entry, count: whole(entry.count, 0), bestKg, bestCm: positive(entry.bestCm) ?? length };
  }
  return log;
}

/** How many times the price Joe pays at most. */
const BEST_ORDER = 3;

function readOrder(stored: unknown): DailyOrder | undefined {
  if (!isRecord(stored) || !isSpecies(stored.species)) return undefined;
  const minKg = finite(stored.minKg);
  if (minKg === undefined) return undefined;
  const mult = clamp(finite(stored.mult) || 1.5, 1, BEST_ORDER);
  return {
    species: stored.species,
    minKg,
    mult,
    done: Boolean(stored.done),
    premium: Boolean(stored.premium),
  };
}

function readFishRun(stored: unknown): FishRun | null {
  if (!isRecord(stored) || !isSpecies(stored.species)) return null;
  const mult = positive(stored.mult);
  return mult === undefined ? null : { species: stored.species, mult };
}

function readLegendary(stored: unknown): LegendaryRun | undefined {
  if (!isRecord(stored) || !isSpecies(stored.species) || !speciesTable[stored.species].legendary)
    return undefined;
  const duration = finite(stored.duration);
  return duration === undefined ? undefined : { species: stored.species, duration: whole(duration, 1) };
}

function readFriends(stored: unknown): Friends {
  const points = (id: string) => {
    const friend = isRecord(stored) ? stored[id] : undefined;
    return whole(isRecord(friend) ? friend.points : 0, 0);
  };
  return { joe: { points: points('joe') }, marta: { points: points('marta') } };
}

function readUpgrades(stored: unknown): UpgradeLevels {
  const levels = { ...defaultUpgradeLevels(), ...(isRecord(stored) ? stored : {}) };
  for (const track of upgradeTracks) levels[track] = ownedLevel(levels, track);
  return levels;
}

function readZoneDays(stored: unknown): ZoneDays {
  const days = Object.entries(isRecord(stored) ? stored : {});
  return Object.fromEntries(days.map(([zone, day]) => [zone, whole(day, 1)]));
}

/**
 * Takes what is sound of a stored record, field by field; undefined when it is of no known version.
 * An order or a legendary that is absent or unsound is undefined: the new game's own roll stands.
 */
export function readSave(stored: unknown) {
  if (!isRecord(stored) || stored.v !== 1) return undefined;
  const inventory = readInventory(stored.inventory);
  const explore = isRecord(stored.explore) ? stored.explore : {};
  const energy = finite(stored.energy);
  const fuel = finite(stored.fuel);
  return {
    money: clamp(finite(stored.money) ?? 0, 0, Number.MAX_SAFE_INTEGER),
    inventory,
    log: readLog(stored.log),
    upgrades: readUpgrades(stored.upgrades),
    fuel: fuel === undefined ? null : Math.max(0, fuel),
    energy: energy === undefined ? 100 : clamp(energy, 0, 100),
    day: whole(stored.day, 1),
    dailyQuest: readOrder(stored.dailyQuest),
    weather: weatherIds.find(id => id === stored.weather) ?? 'clear',
    fishRun: readFishRun(stored.fishRun),
    achievements: (isRecord(stored.achievements) ? { ...stored.achievements } : {}) as Record<string, true>,
    forageTaken: (Array.isArray(stored.forageTaken)
      ? stored.forageTaken.filter(isRecord)
      : []) as unknown as ForagePick[],
    friends: readFriends(stored.friends),
    explore: {
      visited: readZoneDays(explore.visited),
      unlocked: { home: 1, ...readZoneDays(explore.unlocked) },
    },
    reputation: whole(stored.reputation, 0),
    legendary: readLegendary(stored.legendary),
    nextId: completeIds(inventory, stored.nextId),
  };
}
