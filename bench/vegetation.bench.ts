import { TerrainData } from '../src/world/terrain/TerrainData.ts';
import { scatterPlants } from '../src/world/vegetation/scatter/scatterPlants.ts';
import { VegetationSite } from '../src/world/vegetation/VegetationSite.ts';
import { print } from './measure.ts';

/** What planting the island adds to the start of the game; once and cold, as in the game. */
export default function vegetation() {
  const site = new VegetationSite(new TerrainData());
  const start = performance.now();
  const records = scatterPlants(site);
  print('scatter', performance.now() - start, 'ms');
  for (const [list, plants] of Object.entries(records)) {
    if (Array.isArray(plants)) print(`  ${list}`, plants.length, '');
  }
}
