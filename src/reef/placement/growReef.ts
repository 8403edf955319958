/*
 * Runs all planting stages on one shared site and gathers what they leave there. The stages draw
 * from the site's single random stream, so moving, adding or dropping one changes everything
 * planted after it. Fish anchors come last, since they are chosen from the finished hard items.
 */
import type { ReefVariants } from '../organisms/buildReefVariants.ts';
import { findFishAnchors } from './findFishAnchors.ts';
import { plantBay } from './plantBay.ts';
import { plantMeadows } from './plantMeadows.ts';
import { plantFramework, plantLayer } from './plantReef.ts';
import type { ReefFloor } from './ReefFloor.ts';
import type { ReefItem } from './ReefItem.ts';
import type { ReefTerrain } from './ReefPlacer.ts';
import { ReefSite } from './ReefSite.ts';
import { reefLayers } from './reefLayers.ts';

export interface GrownReef {
  /** By the batch that draws them. */
  items: Record<'hard' | 'soft', readonly ReefItem[]>;
  floor: ReefFloor;
  /** Where fish gather. */
  anchors: readonly [x: number, z: number][];
  counts: Readonly<Record<string, number>>;
  /** Milliseconds by stage. */
  timings: Readonly<Record<string, number>>;
}

/** Plants the reef and the bay, the same at every start. */
export function growReef(terrain: ReefTerrain, models: ReefVariants['models']): GrownReef {
  const timings: Record<string, number> = {};
  // Runs the stage at once and passes its result through. The time is stored by stage name, so a
  // second stage of the same name would overwrite the first.
  const timed = <T>(stage: string, run: () => T): T => {
    const start = performance.now();
    const result = run();
    timings[stage] = performance.now() - start;
    return result;
  };
  const site = timed('skip', () => new ReefSite(terrain, models));
  timed('framework', () => plantFramework(site));
  for (const layer of reefLayers) timed(layer.mode, () => plantLayer(site, layer));
  timed('bay', () => plantBay(site));
  timed('meadows', () => plantMeadows(site));
  const { items } = site.placer;
  return { items, floor: site.floor, anchors: findFishAnchors(items.hard), counts: site.counts, timings };
}
