/*
 * Builds a plain object in the shape of a running game, with fixed numbers and no renderer behind
 * them. Each call makes new objects, so what one test changes doesn't reach the next. Most tunable
 * values sit in `{ value }` holders that are written in place, and the two setters change the same
 * objects a test can look at.
 */
import { PerspectiveCamera, type Vector3 } from 'three';
import type { ShownPlayer, TunableGame } from '../ui/settings/TunableGame.ts';

const amount = (value: number) => ({ value });

/** Holds what the settings panel tunes and the HUD shows, at the game's own start values. */
export function standInGame() {
  // Lifts `readonly` so that tests can assign `mode` or `camMode`, and keeps the declared types,
  // so 'walk' isn't the only mode allowed.
  const player: { -readonly [K in keyof ShownPlayer]: ShownPlayer[K] } = {
    mode: 'walk',
    camMode: 'third',
    prompt: { key: 'E', text: 'Board boat' },
  };
  const settings = { timeOfDay: 16.2, sunAzimuth: 0, timeSpeed: 0, exposure: 0.55, renderScale: 1 };
  const post = {
    scale: 1,
    aaMode: 'taa',
    taau: { jitterPhaseOverride: 4 },
    params: {
      aoStrength: amount(1),
      bloom: amount(0.05),
      vignette: amount(0.28),
      saturation: amount(1.06),
      contrast: amount(1.04),
      grain: amount(0.012),
      sharpen: amount(0.45),
    },
    motionBlur: { shutter: amount(0.5) },
    flare: { strength: amount(1) },
  };
  const game = {
    settings,
    player,
    post,
    camera: new PerspectiveCamera(62),
    freeCam: false,
    fps: 60,
    frameMs: 16.7,
    cpuMs: 4.31,
    cameraWaterHeight: 0,
    // Goes through `game` and not `this`, so it still works when taken out of the object, and then
    // flips the flag here, not in the copy.
    toggleFreeCam: () => {
      game.freeCam = !game.freeCam;
    },
    setRenderScale: (scale: number) => {
      post.scale = scale;
    },
    fft: {
      local: { scale: 1, windSpeed: 7, windDirection: 25, fetch: 120 },
      swell: { scale: 0.48, windSpeed: 6, windDirection: 5, fetch: 1200 },
      choppiness: amount(0.9),
      foamBias: amount(0.58),
      foamDecay: amount(0.35),
      updateSpectrumUniforms() {},
    },
    shore: { amplitude: amount(0.34), period: amount(9), gamma: amount(0.78), curl: amount(1) },
    breakers: { params: { spray: amount(1), sheet: amount(1) } },
    wake: { amplitude: amount(1), foamGain: amount(0.35) },
    caustics: { strength: amount(0.75) },
    clouds: { coverage: amount(0.49) },
    haze: { density: amount(1.6), shafts: amount(1) },
    airMotes: { intensity: amount(1) },
    groundBounce: { strength: amount(1) },
    sceneRenderer: { width: 1440, height: 900 },
    shadows: { enabled: true },
    waterMaterial: { params: { ssr: amount(1) } },
    boatCtl: {
      throttle: 0.62,
      rpm: 0.71,
      speed: 6.4,
      forward: (out: Vector3) => out.set(0.6, 0, -0.8),
    },
  };
  // Checks the shape without widening the type: callers can use `game.fft` without asking whether
  // it is there.
  return game satisfies TunableGame;
}
