/*
 * Creates caustics, underwater lighting and the drifting particles from the waves of the given
 * surface. It needs the water query, so buildWater sets that first, and it takes shore and
 * simulation as buildShore left them, which may mean absent.
 */
import { Caustics } from '../../ocean/caustics/Caustics.ts';
import { AirMotes } from '../../ocean/motes/AirMotes.ts';
import { MarineSnow } from '../../ocean/motes/MarineSnow.ts';
import { createUnderwaterLighting } from '../../ocean/underwater/createUnderwaterLighting.ts';
import type { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The light below the waves, and what drifts in the water and in the air above it. */
export function buildUnderwater(app: App, surface: WaterSurface) {
  const { scene, qs, clouds, terrainGPU: terrain, shore, shoreSim, seaDetail } = app;
  const { fft } = surface;
  const query = required(app.query, 'water query');
  if (!qs.has('noCaustics')) {
    app.caustics = new Caustics(fft);
    app.caustics.detail = seaDetail;
  }
  // Read only now: taken with the others above, it would miss the caustics just created. With
  // noCaustics the lighting gets whatever the app held before.
  const { caustics } = app;
  app.underwaterLighting = createUnderwaterLighting({
    fft,
    surface,
    caustics,
    clouds,
    terrain,
    shore,
    shoreSim,
  });
  app.marineSnow = new MarineSnow({ fft, query });
  app.airMotes = new AirMotes({ terrain, clouds });
  scene.add(app.marineSnow.mesh, app.airMotes.mesh);
}
