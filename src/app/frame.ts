/*
 * Runs a frame from the clock to the picture: time and keys, then bodies, sun and water, then
 * scenery, drawing, sound and interface. The steps return nothing and pass their results on
 * through the app and the shared uniforms. The water height, for one, is stored by measureWater
 * and read afterwards by scenery and drawing. The GPU frame opened at the start ends in a submit,
 * or is abandoned when a step throws.
 */
import { frameBlock, sharedUniforms, UW_STRADDLE } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import type { App } from './App.ts';

/** One frame of the game. The order is a contract: later steps read what earlier ones wrote. */
export function runFrame(app: App, dt: number) {
  GPU.beginFrame();
  frameBlock.fields.frameIndex.value = GPU.frame;
  try {
    advanceTime(app, dt);
    readGlobalKeys(app);
    moveBodies(app, dt);
    app.updateSun();
    app.atmosphere?.update(dt, app.camera.position.y);
    app.applyAtmosphereReadback();
    app.fft?.update(dt);
    app.seaDetail?.update(dt);
    measureWater(app);
    updateScenery(app, dt);
    draw(app, dt);
    GPU.submit();
    app.profiler?.update(dt);
    app.updateAudio(dt);
    app.ui?.update();
  } catch (error) {
    // The frame already begun is given up, not submitted, and the error still reaches the caller.
    GPU.abandonFrame();
    throw error;
  } finally {
    // A frame that fails must not leave its key hits to the next one.
    app.input.endFrame();
  }
}

function advanceTime(app: App, dt: number) {
  const { settings } = app;
  app.updateFPS();
  sharedUniforms.dt.value = dt;
  sharedUniforms.time.value += dt;
  // Adding 24 before the remainder lets time run backwards too: 0.1 with a step of -0.2 becomes
  // 23.9, and 23.9 with a step of 0.2 becomes 0.1. A speed of zero leaves the hour alone.
  if (settings.timeSpeed) settings.timeOfDay = (settings.timeOfDay + dt * settings.timeSpeed + 24) % 24;
}

function readGlobalKeys(app: App) {
  const { input, localLights, audio } = app;
  if (input.hit('KeyF')) app.toggleFreeCam();
  if (input.hit('KeyT')) app.toggleTime();
  if (input.hit('KeyL') && localLights) {
    app.toast(localLights.toggleFlashlight() ? 'Flashlight on' : 'Flashlight off');
  }
  if (input.hit('KeyM') && audio) {
    audio.setMuted(!audio.muted);
    app.toast(audio.muted ? 'Sound off' : 'Sound on');
  }
}

function moveBodies(app: App, dt: number) {
  app.boatCtl?.update(dt);
  app.boatSpray?.update(dt);
  app.wake?.update(dt);
  // In free flight the player stands still, while boat and game go on.
  if (app.freeCam) app.fly.update(dt);
  else app.player?.update(dt);
  app.game?.update(dt);
}

/** Asks for the water's height around the camera, and takes the newest answer. */
function measureWater(app: App) {
  const { query, boatCtl } = app;
  if (!query) return;
  const { x, y, z } = app.camera.position;
  // The camera's point and the boat's queries have to be in place before the update that handles
  // them.
  query.setCamera(x, z);
  boatCtl?.queueQueries();
  query.update();
  // Without a valid answer the last height stays. Before the first one it is undefined, and the
  // readers below take 0.
  if (!query.cpuValid) return;
  const height = query.cpu[0];
  sharedUniforms.cameraUnderwater.value = y < height - UW_STRADDLE ? 1 : 0;
  sharedUniforms.cameraWaterHeight.value = height;
  app.cameraWaterHeight = height;
}

function updateScenery(app: App, dt: number) {
  const { camera, cameraWaterHeight = 0 } = app;
  app.caustics?.update();
  app.marineSnow?.update(camera, cameraWaterHeight);
  app.airMotes?.update(dt, camera, cameraWaterHeight);
  app.shoreSim?.update();
  app.underwaterLighting?.update(camera);
  app.breakers?.update(camera);
  app.spray?.update();
  app.clouds?.update(dt, camera);
  app.environment?.update(dt);
  app.oceanLOD?.update(camera);
  app.terrain?.update(camera);
  app.rocks?.update(camera);
  app.debris?.update(camera);
  app.reef?.update(dt, camera);
  app.schools?.update(dt, camera);
  app.village?.update(dt);
  app.vegetation?.update(dt, camera);
  app.whale?.update(dt, camera);
  app.boat?.update(dt);
  // Under the free camera the wildlife gets null, as if no player were there.
  app.wildlife?.update(dt, camera, (!app.freeCam && app.player) || null);
  app.exhibit?.update(dt, camera);
  app.localLights?.update(camera, dt);
}

function draw(app: App, dt: number) {
  const { camera, cameraWaterHeight = 0, post, csm, sceneRenderer, engine } = app;
  const { y } = camera.position;
  sharedUniforms.exposure.value = app.settings.exposure;
  // The steps below read the camera's world matrix, which must match where this frame has put it.
  camera.updateMatrixWorld();
  post?.lens.update(dt, y < cameraWaterHeight);
  // The margin makes the two tests overlap: with water at 1 and the camera at 0.99, the lens
  // counts as under water while the flare still counts as above it.
  post?.flare?.update(camera, dt, { aboveWater: y > cameraWaterHeight - 0.02 });
  post?.beginFrame();
  // The argument is evaluated first, so the cascades are fitted to camera and light before they
  // are rendered.
  csm?.render(app.scene, engine.meshRenderer, csm.update(camera, sharedUniforms.sunDir.value));
  sceneRenderer?.render();
  post?.flare?.kernel.dispatch(1);
  post?.render();
  post?.endFrame();
}
