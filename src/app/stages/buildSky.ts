/*
 * Builds the sky from the air outwards: atmosphere, sky, optional clouds, then shadow maps, an
 * empty set of local lights and the environment. Each part is made from the one before, and the
 * results are stored on the app for later stages. Clouds are awaited before the background is
 * read, so this stage is asynchronous.
 */
import { LocalLights } from '../../light/LocalLights.ts';
import { RenderLayer } from '../../render/drawing/SceneRenderer.ts';
import { SunShadowMaps } from '../../render/shadows/SunShadowMaps.ts';
import { Atmosphere } from '../../sky/air/Atmosphere.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import { castCloudShadows } from '../../sky/clouds/castCloudShadows.ts';
import { SkyClouds } from '../../sky/clouds/SkyClouds.ts';
import { SkyEnvironment } from '../../sky/environment/SkyEnvironment.ts';
import { Sky } from '../../sky/Sky.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** Atmosphere, sky, clouds, sun shadows and the light of the surroundings. */
export async function buildSky(app: App) {
  const { qs } = app;
  app.atmosphere = new Atmosphere();
  app.sky = new Sky(app.atmosphere);
  if (!qs.has('noClouds')) {
    const clouds = await createClouds(app.atmosphere, qs.has('oldClouds'));
    // Neither the sky nor the cloud shadows get the clouds until they report themselves ready.
    await clouds.ready;
    app.clouds = clouds;
    app.sky.clouds = clouds;
    castCloudShadows(clouds);
  }
  // Only now, as it draws the clouds that there are.
  required(app.sceneRenderer, 'scene renderer').background = app.sky.background;

  // Splits and normalBias run in parallel, three entries each: the split at 10 goes with 0.015,
  // the one at 400 with 0.3. Change their lengths together.
  const shadows = new SunShadowMaps({
    size: 2048,
    splits: [10, 60, 400],
    lightMargin: 200,
    normalBias: [0.015, 0.06, 0.3],
    bias: 2e-5,
  });
  // The sea itself casts none.
  shadows.layerMask = (1 << RenderLayer.OPAQUE) | (1 << RenderLayer.TRANSPARENT) | (1 << RenderLayer.SHADOW);
  // Both names hold the same object, so a change through one shows in the other.
  app.csm = shadows;
  app.shadows = shadows;

  // Whatever is built later may hang its lamps here.
  app.localLights = new LocalLights();
  app.environment = new SkyEnvironment(app.sky);
}

/**
 * The old clouds are imported on demand, so their module isn't loaded here unless oldClouds is
 * set.
 */
async function createClouds(atmosphere: Atmosphere, old: boolean): Promise<CloudRenderer> {
  if (!old) return new SkyClouds(atmosphere);
  const { OldClouds } = await import('../../sky/oldClouds/OldClouds.ts');
  return new OldClouds(atmosphere);
}
