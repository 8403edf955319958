/*
 * Runs the planting passes one after another over one shared `PlantScatter` and gathers their
 * lists into a single `PlantRecords`.
 */
import type { VegetationSite } from '../VegetationSite.ts';
import type { PlantRecord, PlantRecords } from './PlantRecord.ts';
import { PlantScatter } from './PlantScatter.ts';
import { scatterShrubs, scatterTrees } from './scatterCanopy.ts';
import { scatterBayPalms, scatterHillPalms, scatterVillagePalms, spreadPalms } from './scatterPalms.ts';
import { scatterUnderstory } from './scatterUnderstory.ts';
import { understoryRules } from './understoryRules.ts';

/** Places every plant of the island. All draw from one stream, so each pass depends on those before it. */
export function scatterPlants(site: VegetationSite, seed = 99): PlantRecords {
  const scatter = new PlantScatter(site, seed);
  const trees = scatterTrees(scatter);
  const palms: PlantRecord[] = [];
  scatterBayPalms(scatter, palms);
  const villagePalms = scatterVillagePalms(scatter, palms);
  scatterHillPalms(scatter, palms);
  // Works on the palms of all three passes together, so it has to follow the last of them.
  spreadPalms(palms);
  const records: PlantRecords = {
    palms,
    trees,
    bananas: [],
    shrubs: scatterShrubs(scatter),
    youngPalms: [],
    ferns: [],
    monsteras: [],
    elephantEars: [],
    heliconias: [],
    strelitzias: [],
    villagePalms,
  };
  // Each rule gets the same scatter, so plants of an earlier rule hold their room against later
  // ones.
  for (const rule of understoryRules) records[rule.list] = scatterUnderstory(scatter, rule);
  return records;
}
