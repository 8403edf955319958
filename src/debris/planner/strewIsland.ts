import type { PebbleMask } from '../pebbles/PebbleMask.ts';
import { paintPebbleMask } from '../pebbles/paintPebbleMask.ts';
import type { ScanPlacement } from '../scanned/scanAssets.ts';
import { DebrisScatter, type ScatterOptions } from './DebrisScatter.ts';
import { beachBoats } from './stages/beachBoats.ts';
import { clutterVillage } from './stages/clutterVillage.ts';
import { strewCoves } from './stages/strewCoves.ts';
import { strewLogs } from './stages/strewLogs.ts';
import { strewPalmLitter } from './stages/strewPalmLitter.ts';
import { strewTreeLitter } from './stages/strewTreeLitter.ts';
import { strewWrack } from './stages/strewWrack.ts';

export interface StrewnIsland {
  scanned: readonly ScanPlacement[];
  mask: PebbleMask;
  /** Milliseconds of each stage. */
  timings: Record<string, number>;
}

/** Who comes first takes the best places: people, then the storm, the palms, the tide and the coves. Leaves fall on all that. */
const STAGES = {
  village: clutterVillage,
  boats: beachBoats,
  logs: strewLogs,
  palms: strewPalmLitter,
  wrack: strewWrack,
  coves: strewCoves,
  trees: strewTreeLitter,
} as const;

/** Strews all clutter of the island, the same at every start. */
export function strewIsland(options: ScatterOptions): StrewnIsland {
  const timings: Record<string, number> = {};
  const timed = <T>(name: string, run: () => T): T => {
    const start = performance.now();
    const result = run();
    timings[name] = performance.now() - start;
    return result;
  };
  const scatter = timed('obstacles', () => new DebrisScatter(options));
  for (const [name, strew] of Object.entries(STAGES)) timed(name, () => strew(scatter));
  const mask = timed('mask', () => paintPebbleMask(scatter));
  return { scanned: scatter.scanned, mask, timings };
}
