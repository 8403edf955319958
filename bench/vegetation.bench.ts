import { placeRocks } from '../src/world/rocks/placeRocks.ts';
import { TerrainData } from '../src/world/terrain/TerrainData.ts';
import { scatterPlants } from '../src/world/vegetation/scatter/scatterPlants.ts';
import { VegetationSite } from '../src/world/vegetation/VegetationSite.ts';
import { print } from './measure.ts';

/** What covering the island adds to the start of the game; once and cold, as there. */
export default function vegetation() {
  const terrain = new TerrainData();
  const site = new VegetationSite(terrain);
  let start = performance.now();
  const records = scatterPlants(site);
  print('scatter', performance.now() - start, 'ms');
  for (const [list, plants] of Object.entries(records)) {
    if (Array.isArray(plants)) print(`  ${list}`, plants.length, '');
  }
  start = performance.now();
  const rocks = placeRocks(terrain);
  print('rocks', performance.now() - start, 'ms');
  print('  placed', rocks.length, '');
}
