import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { PostFX } from '../../post/PostFX.ts';
import type { App } from '../App.ts';
import { GpuProfiler } from '../GpuProfiler.ts';
import { required } from '../required.ts';
import { installViewHooks } from '../viewHooks.ts';

/** The last touches: the picture, sound, the game itself, and the tools that watch them. */
export function buildPicture(app: App) {
  const { settings, qs, engine, camera } = app;
  app.post = new PostFX(engine, { sceneRenderer: required(app.sceneRenderer, 'scene renderer'), camera });

  sharedUniforms.exposure.value = settings.exposure;
  app.setRenderScale(Number(qs.get('scale')) || settings.renderScale);

  engine.canvas.addEventListener('click', () => {
    if (window.__ui?.isPointerOverUI) return;
    app.input.requestLock();
    app.audio?.resume();
  });

  const profiler = new GpuProfiler();
  profiler.track('fft rows', app.fft?.rowKernel);
  profiler.track('fft columns', app.fft?.columnKernel);
  profiler.track('sky view', app.atmosphere?.skyViewKernel);
  app.profiler = profiler;

  app.updateSun();
  installViewHooks(app);
}
