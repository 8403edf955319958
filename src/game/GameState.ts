/*
 * Holds one player's game and carries out what changes it: catching, selling, buying, eating,
 * exploring and passing the days. Most operations work out their result with the helpers for
 * measures, prices and reputation, change the fields, and end in _changed, which writes to storage
 * and then calls the listeners. burn, drainEnergy and giveGift change their fields without either
 * step, and _recomputeExplore saves without notifying. save turns the state into text through
 * toJSON; load goes the other way through fromJSON, where readSave checks the record before a
 * field is touched. The constructor begins a new game, so a stored one appears only after load.
 */
import { type Achievement, earnedAchievements } from './achievements.ts';
import type { Weather } from './bites.ts';
import {
  type DailyOrder,
  type FishRun,
  type LegendaryRun,
  rollDailyOrder,
  rollFishRun,
  rollLegendary,
} from './dailyRolls.ts';
import { fishEnergy, fishLengthCm, fishValue } from './fishMeasures.ts';
import { reputationTier, saleReputation } from './reputation.ts';
import {
  type CatchLog,
  type Explored,
  type ForagePick,
  type InventoryItem,
  readSave,
  SAVE_KEY,
  type SaveRecord,
} from './saveRecord.ts';
import { type SpeciesKey, speciesKeys } from './species.ts';
import {
  DIESEL_PRICE,
  defaultUpgradeLevels,
  type GearStats,
  nextUpgrade,
  type UpgradeLevels,
  type UpgradeTrack,
  upgradeStats,
  upgradeTable,
} from './upgrades.ts';
import { type Friends, friendHearts, friendPoints, martaDiscount } from './vendorTalk.ts';
import { speciesZone, type ZoneId, zoneAt, zoneIds, zoneUnlocked } from './zones.ts';

/** The latest fish landed, as the catch card shows it. */
export interface CatchRecord {
  species: SpeciesKey;
  kg: number;
  cm: number;
  value: number;
  newSpecies: boolean;
  record: boolean;
  /**
   * Both are 0 for a first catch; they are read before the log takes in the new fish.
   */
  prevBestKg: number;
  prevBestCm: number;
  /** It fitted in the hold. */
  kept: boolean;
}

export interface SaleResult {
  /**
   * Already includes the bonus.
   */
  total: number;
  count: number;
  /** What the daily order paid on top. */
  bonus: number;
  questDone: { species: SpeciesKey; minKg: number; mult: number; bonus: number } | null;
  reputation: number;
  tieredUp: boolean;
  tierAfter: string;
}

type Listener = (state: GameState) => void;

/** The browser may forbid its storage; the game then plays on without saving. */
function pageStorage(): Storage | undefined {
  // Merely reading the property can throw, so the access itself has to stand inside the try. With
  // undefined, save does nothing and load returns false.
  try {
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}

/** Everything about a player's game that outlives a frame. Changes go through its operations, which save and notify. */
export class GameState {
  money = 0;
  /** The hold, in catch order. */
  inventory: InventoryItem[] = [];
  log: CatchLog = {};
  lastCatch: CatchRecord | null = null;
  upgrades: UpgradeLevels = defaultUpgradeLevels();
  /** Litres, or null for a full tank. */
  fuel: number | null = null;
  energy = 100;
  day = 1;
  dailyQuest: DailyOrder | null = null;
  fishRun: FishRun | null = null;
  legendary: LegendaryRun | null = null;
  weather: Weather = 'clear';
  achievements: Record<string, true> = {};
  /** Picked up today. */
  forageTaken: ForagePick[] = [];
  friends: Friends = { joe: { points: 0 }, marta: { points: 0 } };
  /**
   * Each zone maps to the day it was first visited or opened.
   */
  explore: Explored = { visited: {}, unlocked: { home: 1 } };
  reputation = 0;
  listeners: Listener[] = [];
  /**
   * Has to differ from the ids in the hold, since sell, eatFish and release pick fish by id.
   */
  _nextId = 1;

  constructor(readonly storage: Pick<Storage, 'getItem' | 'setItem'> | undefined = pageStorage()) {
    this._startNewGame();
  }

  get stats(): GearStats {
    return upgradeStats(this.upgrades);
  }

  get holdKg(): number {
    return this.inventory.reduce((sum, item) => sum + item.kg, 0);
  }

  get holdValue(): number {
    return this.inventory.reduce((sum, item) => sum + this.valueOf(item), 0);
  }

  get rawCount(): number {
    return this.inventory.filter(item => !item.cooked).length;
  }

  get fuelL(): number {
    const tank = this.stats.fuelL;
    // The cap keeps a stored amount larger than the tank from counting.
    return this.fuel === null ? tank : Math.min(this.fuel, tank);
  }

  // Without an argument the language itself asks, to print or compare the state.
  valueOf(): this;
  valueOf(item: Pick<InventoryItem, 'species' | 'kg' | 'cooked'>): number;
  valueOf(item?: Pick<InventoryItem, 'species' | 'kg' | 'cooked'>): number | this {
    // Priced from the fish as it is now, cooked or not; the item's own value field stays as it was
    // at the catch.
    return item ? fishValue(item.species, item.kg, item.cooked) : this;
  }

  fits(kg: number): boolean {
    // Weights in hundredths don't add up exactly in floating point (0.1 + 0.2 gives slightly more
    // than 0.3), and without the margin a fish that just fills the hold could be refused.
    return this.holdKg + kg <= this.stats.holdKg + 0.000001;
  }

  /** Logs a landed fish and puts it into the hold; null when it did not fit. */
  addFish(species: SpeciesKey, weight: number, caughtAt = 12): InventoryItem | null {
    // Rounded to 10 g before anything else, so that log, price, length and hold all work with the
    // same weight.
    const kg = Math.round(weight * 100) / 100;
    const cm = Math.round(fishLengthCm(species, kg));
    const entry = (this.log[species] ??= { count: 0, bestKg: 0 });
    // A stored entry with a count of 0 is treated as a new species too. This must be read before
    // count goes up.
    const newSpecies = entry.count === 0;
    const prevBestKg = entry.bestKg;
    // An entry may lack its length, which is then worked out from the best weight.
    const prevBestCm = entry.bestCm ?? (prevBestKg > 0 ? Math.round(fishLengthCm(species, prevBestKg)) : 0);
    // A first catch is no record, and neither is one that only equals the best.
    const record = !newSpecies && kg > prevBestKg;
    entry.count++;
    if (kg > prevBestKg) Object.assign(entry, { bestKg: kg, bestCm: cm });
    const value = fishValue(species, kg);
    const kept = this.fits(kg);
    this.lastCatch = { species, kg, cm, value, newSpecies, record, prevBestKg, prevBestCm, kept };
    if (newSpecies) this.reputation += 25;
    // The id is used up only if the fish is kept; a refused fish leaves _nextId as it is.
    const item = { id: this._nextId, species, kg, cm, value, caughtAt, record, cooked: false };
    if (kept) {
      this._nextId++;
      this.inventory.push(item);
    }
    this._changed();
    return kept ? item : null;
  }

  /** The order of the day, if it is open and asks for this fish. */
  orderFor({ species, kg }: InventoryItem): DailyOrder | null {
    const order = this.dailyQuest;
    // A fish of exactly minKg fills the order.
    return order && !order.done && order.species === species && kg >= order.minKg ? order : null;
  }

  /** What Joe pays on top for a fish that he has ordered. */
  orderBonus(item: InventoryItem): number {
    const order = this.orderFor(item);
    // The fish itself is paid for separately, so only the part above the plain price counts: a $5
    // fish at mult 2 brings $5 more, at mult 1 nothing.
    return order ? Math.round(this.valueOf(item) * (order.mult - 1)) : 0;
  }

  /** Sells to Joe the fish with these ids, or the whole hold. */
  sell(ids: readonly number[] | null = null): SaleResult {
    // Ids that are not in the hold are ignored. An empty list sells nothing, whereas null sells
    // everything.
    const sold = this.inventory.filter(item => !ids || ids.includes(item.id));
    const tierBefore = reputationTier(this.reputation).label;
    let total = 0;
    let questDone: SaleResult['questDone'] = null;
    for (const item of sold) {
      const value = this.valueOf(item);
      total += value;
      this.reputation += saleReputation(item.kg, value);
      const order = this.orderFor(item);
      if (!order) continue;
      // Has to come before done is set: orderBonus asks orderFor again, which returns null for a
      // finished order, and the bonus would be 0.
      const bonus = this.orderBonus(item);
      order.done = true;
      questDone = { species: order.species, minKg: order.minKg, mult: order.mult, bonus };
      total += bonus;
    }
    this.inventory = this.inventory.filter(item => !sold.includes(item));
    this.money += total;
    // Joe's points go by the sale and not by the fish: 2 for a plain one, 6 if it filled the
    // order.
    if (sold.length > 0) this.friends.joe.points += questDone ? 6 : 2;
    const tierAfter = reputationTier(this.reputation).label;
    this._changed();
    return {
      total,
      count: sold.length,
      bonus: questDone?.bonus ?? 0,
      questDone,
      reputation: this.reputation,
      tieredUp: tierAfter !== tierBefore,
      tierAfter,
    };
  }

  /** Buys a track's next level from Marta; null when it can't be had. */
  buy(track: UpgradeTrack) {
    // The own-property check turns away names such as "constructor", which a plain lookup would
    // find on the prototype.
    const next = Object.hasOwn(upgradeTable, track) ? nextUpgrade(this.upgrades, track) : null;
    if (!next || (next.rep ?? 0) > this.reputation) return null;
    // Read before Marta's points go up, so a purchase lowers the price of the next one and not its
    // own. With 5 percent off, 1400 becomes 1330.
    const discount = martaDiscount(this, 'marta');
    const cost = Math.max(1, Math.round(next.cost * (1 - discount)));
    if (cost > this.money) return null;
    this.money -= cost;
    this.upgrades[track] = next.index;
    // A number left here would keep the old litres in the new tank.
    if (track === 'fuel') this.fuel = null;
    this.friends.marta.points += 2;
    this._changed();
    return { ...next, cost, baseCost: next.cost, discount };
  }

  /** Dollars to fill the tank. */
  get refuelCost(): number {
    return Math.ceil((this.stats.fuelL - this.fuelL) * DIESEL_PRICE);
  }

  /** Fills the tank as far as the money goes; returns the litres bought. */
  refuel(): number {
    const tank = this.stats.fuelL;
    // Where money sets the limit, whole litres are sold; otherwise exactly what is missing,
    // fractions included.
    const litres = Math.min(tank - this.fuelL, Math.floor(this.money / DIESEL_PRICE));
    if (litres <= 0) return 0;
    const filled = this.fuelL + litres;
    this.money -= Math.ceil(litres * DIESEL_PRICE);
    // Anything within a thousandth of a litre of the brim becomes null, so rounding leaves no tank
    // that is almost full.
    this.fuel = tank - filled < 0.001 ? null : filled;
    this._changed();
    return litres;
  }

  burn(litres: number): number {
    // Starting from fuelL turns the null of a full tank into a number.
    this.fuel = Math.max(0, this.fuelL - litres);
    return this.fuel;
  }

  drainEnergy(points: number): number {
    this.energy = Math.max(0, this.energy - points);
    return this.energy;
  }

  gainEnergy(points: number): number {
    this.energy = Math.min(100, this.energy + points);
    this._changed();
    return this.energy;
  }

  eatFish(id: number) {
    const item = this.inventory.find(fish => fish.id === id);
    if (!item) return null;
    const { species, kg, cooked } = item;
    const gain = fishEnergy(species, kg, cooked);
    // The fish must be gone before gainEnergy runs, because that call saves and notifies. The gain
    // returned is the fish's own, even if the limit of 100 cuts off part of it.
    this.inventory = this.inventory.filter(fish => fish !== item);
    this.gainEnergy(gain);
    return { gain, cooked, species, kg };
  }

  cookAll(): number {
    const raw = this.inventory.filter(item => !item.cooked);
    for (const item of raw) item.cooked = true;
    if (raw.length > 0) this._changed();
    return raw.length;
  }

  release(id: number): void {
    this.inventory = this.inventory.filter(item => item.id !== id);
    this._changed();
  }

  takeForage(kind: string, id: ForagePick['id'], energy: number, value: number) {
    // Set here and not through gainEnergy, so energy, money and the picked item reach storage and
    // listeners in one step.
    this.energy = Math.min(100, this.energy + energy);
    this.money += value;
    this.forageTaken.push({ id, kind, at: this.day });
    this._changed();
    return { energy, value };
  }

  /** Returns the vendor's points; the caller saves. */
  giveGift(vendor: string, points: number): number {
    if (vendor !== 'joe' && vendor !== 'marta') return 0;
    const friend = this.friends[vendor];
    friend.points = Math.max(0, friend.points + points);
    return friend.points;
  }

  visit(x: number, z: number): void {
    const zone = zoneAt(x, z);
    // Only the first visit is noted; later ones, and places outside the zones, neither change nor
    // save anything.
    if (!zone || Object.hasOwn(this.explore.visited, zone)) return;
    this.explore.visited[zone] = this.day;
    this._changed();
  }

  advanceDay(): void {
    this.day++;
    this._rollDay();
    this.forageTaken = [];
    this._changed();
  }

  checkAchievements(): Achievement[] {
    const earned = earnedAchievements(this).filter(({ id }) => !Object.hasOwn(this.achievements, id));
    // Marked before the listeners run, so one that checks again gets nothing twice.
    for (const { id } of earned) this.achievements[id] = true;
    if (earned.length > 0) this._changed();
    return earned;
  }

  /** Opens the fishing grounds that the catches have earned, each after the one before it. */
  _recomputeExplore(): ZoneId[] {
    const caught = speciesKeys.filter(key => (this.log[key]?.count ?? 0) > 0);
    const opened: ZoneId[] = [];
    for (const zone of zoneIds) {
      if (zoneUnlocked(this, zone)) continue;
      const own = caught.filter(key => speciesZone(key) === zone).length;
      // Each ground needs a catch of its own species. Those between home and the open ground also
      // need three species in all.
      const earned = zone === 'home' || (own > 0 && (zone === 'open' || caught.length >= 3));
      // Stopping here keeps the order: a later ground stays shut even if its own condition is met.
      if (!earned) break;
      this.explore.unlocked[zone] = this.day;
      opened.push(zone);
    }
    if (opened.length > 0) this.save();
    return opened;
  }

  /** Returns a function that removes the listener again. */
  onChange(listener: Listener): () => void {
    this.listeners.push(listener);
    return () => {
      // Builds a new array, so an emit that is still walking the old one skips nobody. A listener
      // added twice loses both places at once.
      this.listeners = this.listeners.filter(other => other !== listener);
    };
  }

  emit(): void {
    for (const listener of this.listeners) listener(this);
  }

  /**
   * JSON.stringify calls this from save. The record shares its arrays and objects with the live
   * state, and apart from nextId its keys must match the field names, as fromJSON assigns them by
   * name.
   */
  toJSON(): SaveRecord {
    return {
      v: 1,
      money: this.money,
      inventory: this.inventory,
      log: this.log,
      upgrades: this.upgrades,
      fuel: this.fuel,
      energy: this.energy,
      day: this.day,
      dailyQuest: this.dailyQuest,
      weather: this.weather,
      achievements: this.achievements,
      fishRun: this.fishRun,
      forageTaken: this.forageTaken,
      friends: this.friends,
      explore: this.explore,
      reputation: this.reputation,
      legendary: this.legendary,
      nextId: this._nextId,
    };
  }

  /** Takes a stored record; false when it is refused. */
  fromJSON(stored: unknown): boolean {
    const record = readSave(stored);
    if (!record) return false;
    const { nextId, dailyQuest, legendary, ...fields } = record;
    Object.assign(this, fields);
    this._nextId = nextId;
    // Without a stored order the one already rolled stays.
    if (dailyQuest) this.dailyQuest = dailyQuest;
    this.legendary = legendary ?? rollLegendary();
    return true;
  }

  save(): void {
    try {
      this.storage?.setItem(SAVE_KEY, JSON.stringify(this));
    } catch (error) {
      // Storage may be full or forbidden: the game goes on and writes again at the next change.
      console.warn('GameState: the game was not saved', error);
    }
  }

  load(): boolean {
    try {
      const text = this.storage?.getItem(SAVE_KEY);
      return text ? this.fromJSON(JSON.parse(text)) : false;
    } catch (error) {
      console.warn("GameState: the saved game can't be read", error);
      return false;
    }
  }

  /** Starts a new game in place. */
  reset(): void {
    this._startNewGame();
    this._changed();
  }

  private _startNewGame(): void {
    this._rollDay();
    this.money = 0;
    this.inventory = [];
    this.log = {};
    this.upgrades = defaultUpgradeLevels();
    this.fuel = null;
    this.energy = 100;
    this.day = 1;
    this.weather = 'clear';
    this.achievements = {};
    this.forageTaken = [];
    this.friends = { joe: { points: 0 }, marta: { points: 0 } };
    this.explore = { visited: {}, unlocked: { home: 1 } };
    this.reputation = 0;
  }

  private _rollDay(): void {
    // Joe's hearts go into the roll. All three rolls replace the previous ones, even an order that
    // is still open.
    this.dailyQuest = rollDailyOrder(Math.random, friendHearts(friendPoints(this, 'joe')));
    this.fishRun = rollFishRun();
    this.legendary = rollLegendary();
  }

  private _changed(): void {
    // Saving comes first, so a listener that throws can't cost the player the change; save catches
    // its own errors, so the listeners hear of it even when storage fails.
    this.save();
    this.emit();
  }
}
