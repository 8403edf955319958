/*
 * Creates the shore waves and, unless noSim is set, the simulation behind foam and wet sand, and
 * ties them to the water surface and the terrain. It runs between buildWaves and buildWater, which
 * passes the finished surface on to its material.
 */
import type { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import { SurfFoam } from '../../shore/foam/SurfFoam.ts';
import { ShoreSim } from '../../shore/sim/ShoreSim.ts';
import { ShoreWaves } from '../../shore/waves/ShoreWaves.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The surf, and the memory of the beach: foam on the water, wet sand. */
export function buildShore(app: App, surface: WaterSurface) {
  const { terrain } = app;
  const terrainGPU = required(app.terrainGPU, 'terrain textures');
  const shore = new ShoreWaves(terrainGPU);
  app.shore = shore;
  surface.shore = shore;
  if (app.qs.has('noSim')) return;

  const shoreSim = new ShoreSim({ terrainGPU, shore });
  const surfFoam = new SurfFoam({ shoreSim });
  app.shoreSim = shoreSim;
  app.surfFoam = surfFoam;
  surface.shoreSim = shoreSim;
  // A closure, so the shading is made when the surface asks for it.
  surface.foamShading = () => surfFoam.shading();
  if (!terrain) return;
  // Wetness goes in before the material is finalized, the same order as in keepIslandDry.
  terrain.wetness = shoreSim.terrainWetness;
  terrain.finalizeMaterial();
}
