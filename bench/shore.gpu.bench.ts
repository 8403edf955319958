/*
 * Sets up terrain, shore waves and the beach simulation, then measures its first step apart from
 * twelve later ones. The update takes no arguments: time and step length are set in shared
 * uniforms beforehand.
 */
import { frameBlock, sharedUniforms } from '../src/gpu/frameBlock.ts';
import { GPU } from '../src/gpu/GPU.ts';
import { ShoreSim } from '../src/shore/sim/ShoreSim.ts';
import { ShoreWaves } from '../src/shore/waves/ShoreWaves.ts';
import { buildShoreField } from '../src/terrain/ShoreField.ts';
import { TerrainData } from '../src/terrain/TerrainData.ts';
import { TerrainGPU } from '../src/terrain/TerrainGPU.ts';
import { WorldLayout } from '../src/terrain/WorldLayout.ts';
import { measureGpu } from './measureGpu.ts';

/** The GPU's time for one step of the beach's foam and wet sand. */
export default async function () {
  await GPU.init();
  const terrain = new TerrainData();
  const { x, y } = WorldLayout.swellDir;
  const terrainGPU = new TerrainGPU(terrain, buildShoreField(terrain, { swellDir: [x, y] }));
  const sim = new ShoreSim({ terrainGPU, shore: new ShoreWaves(terrainGPU) });
  // Set once, since the step length stays the same throughout.
  frameBlock.fields.dt.value = 1 / 60;
  await measureGpu('first step of the beach', 1, () => sim.update());
  await measureGpu('one step of the beach', 12, () => {
    // Moved on before each update, so that the twelve steps cover 0.2 s and don't repeat one
    // moment.
    sharedUniforms.time.value += 1 / 60;
    sim.update();
  });
}
