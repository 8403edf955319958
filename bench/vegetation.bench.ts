import { PerspectiveCamera, Scene } from 'three';
import { Rocks } from '../src/world/rocks/Rocks.ts';
import { TerrainData } from '../src/world/terrain/TerrainData.ts';
import { scatterPlants } from '../src/world/vegetation/scatter/scatterPlants.ts';
import { VegetationSite } from '../src/world/vegetation/VegetationSite.ts';
import { median, print } from './measure.ts';

/** What covering the island adds to the start of the game, once and cold as there, and to a frame. */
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
  const rocks = new Rocks({ scene: new Scene(), terrain: { data: terrain } });
  print('rocks', performance.now() - start, 'ms');
  const camera = new PerspectiveCamera(60, 16 / 9, 0.1, 5000);
  const updates = Array.from({ length: 200 }, (_, k) => {
    camera.position.set(2 * k - 200, 30, 250);
    camera.updateMatrixWorld();
    start = performance.now();
    rocks.update(camera);
    return performance.now() - start;
  });
  print(`choosing among ${rocks.instances.length} rocks while walking`, median(updates), 'ms');
}
