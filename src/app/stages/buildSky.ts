import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { RenderLayer } from '../../render/SceneRenderer.ts';
import { SunShadowMaps } from '../../render/SunShadowMaps.ts';
import type { App } from '../App.ts';

/** Atmosphere, sky, clouds, sun shadows and the light of the surroundings. */
export function buildSky(app: App) {
  const shadows = new SunShadowMaps({
    size: 2048,
    splits: [10, 60, 400],
    lightMargin: 200,
    normalBias: [0.015, 0.06, 0.3],
    bias: 2e-5,
  });
  // The sea itself casts none.
  shadows.layerMask = (1 << RenderLayer.OPAQUE) | (1 << RenderLayer.TRANSPARENT);
  app.csm = shadows;
  app.shadows = shadows;

  // A fair day's light, as long as there is no atmosphere to measure it.
  sharedUniforms.sunColor.value.setRGB(9, 8.2, 7);
  sharedUniforms.skyIrradiance.value.setRGB(0.5, 0.7, 1.1);
  sharedUniforms.horizonColor.value.setRGB(0.9, 1.1, 1.4);
}
