/** The effective gear. What a track's level does not give is absent. */
export interface GearStats {
  /** Breaking strain of the line in kilograms. */
  lineKg: number;
  /** Metres of line won per second. */
  reelSpeed: number;
  castM: number;
  holdKg: number;
  /** Size of the tank in litres. */
  fuelL: number;
  speedMul: number;
  finder: boolean;
  deckLights: boolean;
  plotter?: boolean;
  biteMul?: number;
  surgeMul?: number;
}

export interface UpgradeLevel extends Partial<GearStats> {
  label: string;
  /** Dollars. */
  cost: number;
  /** Reputation needed to buy it. */
  rep?: number;
}

interface UpgradeTrackEntry {
  name: string;
  levels: readonly UpgradeLevel[];
}

/** What Marta sells. Level 0 is what every new game owns. */
const table = {
  line: {
    name: 'Fishing line',
    levels: [
      { cost: 0, label: '8 lb mono', lineKg: 7 },
      { cost: 60, label: '15 lb mono', lineKg: 13 },
      { cost: 320, label: '30 lb braid', lineKg: 26 },
      { cost: 800, label: '60 lb braid', lineKg: 50 },
    ],
  },
  reel: {
    name: 'Reel',
    levels: [
      { cost: 0, label: 'Old spinning reel', reelSpeed: 1.1 },
      { cost: 90, label: 'Smooth spinning reel', reelSpeed: 1.6 },
      { cost: 600, label: 'Conventional reel', reelSpeed: 2.2 },
    ],
  },
  rod: {
    name: 'Rod',
    levels: [
      { cost: 0, label: 'Hand-me-down rod', castM: 22 },
      { cost: 75, label: '7 ft graphite rod', castM: 32 },
      { cost: 480, label: '9 ft surf rod', castM: 45 },
    ],
  },
  hold: {
    name: 'Fish hold',
    levels: [
      { cost: 0, label: 'Cooler', holdKg: 30 },
      { cost: 120, label: 'Ice chest', holdKg: 70 },
      { cost: 750, label: 'Insulated fish hold', holdKg: 160 },
    ],
  },
  fuel: {
    name: 'Fuel tank',
    levels: [
      { cost: 0, label: '40 L tank', fuelL: 40 },
      { cost: 150, label: '80 L tank', fuelL: 80 },
      { cost: 700, label: '150 L tank', fuelL: 150 },
    ],
  },
  engine: {
    name: 'Engine',
    levels: [
      { cost: 0, label: 'Tired diesel', speedMul: 1 },
      { cost: 300, label: 'Rebuilt diesel', speedMul: 1.15 },
      { cost: 1400, label: 'Turbo diesel', speedMul: 1.3 },
    ],
  },
  fishFinder: {
    name: 'Fish finder',
    levels: [
      { cost: 0, label: 'None', finder: false },
      { cost: 400, label: 'Fish finder (depth and fish on the HUD)', finder: true },
    ],
  },
  lights: {
    name: 'Boat lights',
    levels: [
      { cost: 0, label: 'Nav lights only', deckLights: false },
      { cost: 220, label: 'Deck floodlights for night fishing', deckLights: true },
    ],
  },
  bait: {
    name: 'Bait',
    levels: [
      { cost: 0, label: 'No bait' },
      { cost: 60, label: 'Salted shrimp', biteMul: 1.15 },
      { cost: 180, rep: 800, label: 'Cut fish strips', biteMul: 1.3 },
      { cost: 400, rep: 2000, label: 'Live bait bucket', biteMul: 1.5 },
    ],
  },
  tackle: {
    name: 'Tackle box',
    levels: [
      { cost: 0, label: 'Stock tackle' },
      { cost: 90, label: 'Treble hooks', surgeMul: 0.85 },
      { cost: 220, rep: 800, label: 'Carbon traces', surgeMul: 0.7 },
      { cost: 480, rep: 2000, label: 'Heavy roller rig', surgeMul: 0.55 },
    ],
  },
  plotter: {
    name: 'GPS plotter',
    levels: [
      { cost: 0, label: 'No plotter' },
      { cost: 320, rep: 800, label: 'GPS plotter', plotter: true },
    ],
  },
} satisfies Record<string, UpgradeTrackEntry>;

export type UpgradeTrack = keyof typeof table;
export type UpgradeLevels = Record<UpgradeTrack, number>;

export const upgradeTable: Readonly<Record<UpgradeTrack, UpgradeTrackEntry>> = table;

export const upgradeTracks = Object.keys(table) as UpgradeTrack[];

export function defaultUpgradeLevels(): UpgradeLevels {
  return Object.fromEntries(upgradeTracks.map(track => [track, 0])) as UpgradeLevels;
}

/** A stored level may be missing, no number or beyond the track. */
export function ownedLevel(levels: Partial<UpgradeLevels>, track: UpgradeTrack): number {
  const stored = levels[track];
  const whole = Number.isFinite(stored) ? Math.trunc(stored as number) : 0;
  return Math.min(Math.max(whole, 0), upgradeTable[track].levels.length - 1);
}

/** The level after the owned one, or null at the track's top. */
export function nextUpgrade(levels: Partial<UpgradeLevels>, track: UpgradeTrack) {
  const index = ownedLevel(levels, track) + 1;
  const level: UpgradeLevel | undefined = upgradeTable[track].levels[index];
  return level ? { ...level, index } : null;
}

/** What each level gives, without its label and its price. */
const gearTable = upgradeTracks.map(track =>
  upgradeTable[track].levels.map(({ label: _label, cost: _cost, rep: _rep, ...gear }) => gear),
);

/** Asked for several times a frame. */
export function upgradeStats(levels: Partial<UpgradeLevels>): GearStats {
  const stats: Partial<GearStats> = {};
  for (let i = 0; i < upgradeTracks.length; i++) {
    Object.assign(stats, gearTable[i][ownedLevel(levels, upgradeTracks[i])]);
  }
  return stats as GearStats;
}

/** Dollars a litre. */
export const DIESEL_PRICE = 1.5;

/** Litres a second at a fraction of the engine's speed. */
export function fuelBurnRate(speedFraction: number): number {
  return 0.0025 + 0.024 * speedFraction ** 2;
}
