/*
 * Times the covering of the island stage by stage, from scattered plants and rocks to meshes and
 * grass, and then two camera paths. On one the plant lists are refreshed in a flight, on the other
 * the grass is culled along a walk. The site and the scattered records are passed on from stage to
 * stage, so their order matters.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { placeRocks } from '../src/debris/rocks/placeRocks.ts';
import { Material } from '../src/render/materials/Material.ts';
import { TerrainData } from '../src/terrain/TerrainData.ts';
import { type CellList, GrassCells } from '../src/vegetation/grass/GrassCells.ts';
import { buildGroundcoverMask } from '../src/vegetation/grass/groundcoverMask.ts';
import { createPlantTypes } from '../src/vegetation/plantTypes.ts';
import { refreshTypes } from '../src/vegetation/refreshTypes.ts';
import { scatterPlants } from '../src/vegetation/scatter/scatterPlants.ts';
import { VegetationSite } from '../src/vegetation/VegetationSite.ts';
import { median, print } from './measure.ts';

const STEPS = 600;
/** A metre a frame: fast flight, low over the forest. */
const PACE = 1;

/** What covering the island adds to the start of the game, once and cold, and what the plants cost in flight. */
export default function vegetation() {
  const terrain = new TerrainData();
  const site = new VegetationSite(terrain);
  const records = timed('scatter', () => scatterPlants(site));
  for (const [list, plants] of Object.entries(records)) {
    // Only the lists among the records have a count to print.
    if (Array.isArray(plants)) print(`  ${list}`, plants.length, '');
  }
  // The argument is evaluated first, so the time of the rocks is printed above their number.
  print('  rocks', timed('rocks', () => placeRocks(terrain)).length, '');
  const material = new Material();
  const types = timed('meshes and instances', () =>
    createPlantTypes(records, { leaf: material, canopy: material, impostor: material }),
  );

  timeGrass(terrain, site);

  const camera = new Vector3(0, 60, -100);
  // Filled once before the loop, so that this first list doesn't count as a frame of the flight.
  timed('first list of near plants', () => refreshTypes(types, camera));
  const frames: number[] = [];
  for (let i = 0; i < STEPS; i++) {
    // Over all steps the camera flies from z = -100 to z = -700.
    camera.z -= PACE;
    const start = performance.now();
    refreshTypes(types, camera);
    frames.push(performance.now() - start);
  }
  // A frame of 0.02 ms or less counts as one without a refill. If 30 of the 600 are longer, the
  // share below is 5 %.
  const busy = frames.filter(ms => ms > 0.02);
  print('refill, in frames that have one', median(busy), 'ms');
  print('  the longest', Math.max(...frames), 'ms');
  print('  share of the frames', (100 * busy.length) / STEPS, '%');
}

/** A walk through the meadow beside the village. */
function timeGrass(terrain: TerrainData, site: VegetationSite) {
  const mask = timed('groundcover mask', () => buildGroundcoverMask(site));
  const cells = timed('grass cells', () => new GrassCells(terrain, mask));
  // Four floats for each entry: the near list of 48 holds 192. The arrays are made once and used
  // again in every frame.
  const list = (max: number): CellList => ({ corners: new Float32Array(4 * max), max, count: 0 });
  const lists = { near: list(48), mid: list(160), far: list(420) };
  const camera = new PerspectiveCamera(62, 16 / 9, 0.1, 5000);
  const frames: number[] = [];
  for (let i = 0; i < STEPS; i++) {
    // A tenth of a metre a frame takes x from -80 to about -20.
    camera.position.set(-80 + 0.1 * i, 12, -200);
    const start = performance.now();
    cells.list(camera, lists);
    frames.push(performance.now() - start);
  }
  print('grass cull', median(frames), 'ms');
}

function timed<T>(what: string, run: () => T): T {
  const start = performance.now();
  const result = run();
  print(what, performance.now() - start, 'ms');
  return result;
}
