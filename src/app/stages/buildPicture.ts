/*
 * Assembles the post-processing from the parts that earlier stages left on the app, then sets
 * exposure and resolution and registers GPU kernels with the profiler. The underwater view and the
 * haze are made first, because PostFX takes both in its constructor. Parts that were never built
 * are passed on as absent, so the same code serves a view without sea or clouds.
 */
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { UnderwaterView } from '../../ocean/underwater/UnderwaterView.ts';
import { Haze } from '../../post/haze/Haze.ts';
import { PostFX } from '../../post/PostFX.ts';
import type { App } from '../App.ts';
import { GpuProfiler } from '../GpuProfiler.ts';
import { required } from '../required.ts';
import { installViewHooks } from '../viewHooks.ts';

/** The last touches: the picture, and the tools that watch them. */
export function buildPicture(app: App) {
  const { settings, qs, engine, camera } = app;
  const sceneRenderer = required(app.sceneRenderer, 'scene renderer');
  const depthTexture = required(sceneRenderer.sceneRT.depthTexture, 'depth of the scene');
  const { query, caustics } = app;
  // The water query comes with the sea; a stand without water has none and gets no underwater
  // view.
  if (query) {
    const maskTexture = sceneRenderer.waterMaskTexture;
    app.underwater = new UnderwaterView({ depthTexture, maskTexture, query, caustics });
  }
  if (app.atmosphere && !qs.has('noHaze')) {
    app.haze = new Haze({
      depthTexture,
      atmosphere: app.atmosphere,
      sky: app.sky,
      clouds: app.clouds,
      terrain: app.terrainGPU,
    });
  }
  app.post = new PostFX(engine, {
    sceneRenderer,
    camera,
    underwater: app.underwater,
    haze: app.haze,
    clouds: app.clouds,
    sunDir: app.atmosphere?.sunDir,
  });

  sharedUniforms.exposure.value = settings.exposure;
  // A missing, zero or non-numeric scale counts as false here and falls back to the setting: no
  // parameter gives Number(null) = 0, while scale=0.5 wins.
  app.setRenderScale(Number(qs.get('scale')) || settings.renderScale);

  const profiler = new GpuProfiler();
  // The kernels are looked up with ?. since a view without sea has no fft; track then receives
  // undefined.
  profiler.track('fft rows', app.fft?.rowKernel);
  profiler.track('fft columns', app.fft?.columnKernel);
  profiler.track('sky view', app.atmosphere?.skyViewKernel);
  profiler.track('motion blur tiles', app.post.motionBlur.tileKernel);
  profiler.track('motion blur neighbours', app.post.motionBlur.neighborKernel);
  profiler.track('flare visibility', app.post.flare?.kernel);
  app.profiler = profiler;

  app.updateSun();
  installViewHooks(app);
}
