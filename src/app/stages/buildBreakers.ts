/*
 * Adds the breaking waves to the scene, once buildShore and buildWater have left the shore, the
 * simulation and the spray on the app.
 */
import type { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import { Breakers } from '../../shore/breakers/Breakers.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The lips and the spray of the surf. */
export function buildBreakers(app: App, surface: WaterSurface) {
  const { scene, shoreSim, spray, sky, clouds } = app;
  // The spray was made in buildWater without the simulation, so it gets it here; without a sky
  // there is no spray.
  if (spray) spray.shoreSim = shoreSim;
  app.breakers = new Breakers({
    surface,
    shore: required(app.shore, 'surf'),
    terrainData: required(app.terrainData, 'terrain data'),
    sky,
    spray,
    clouds,
  });
  scene.add(app.breakers.mesh);
}
