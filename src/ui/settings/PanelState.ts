import type { TunableGame } from './TunableGame.ts';

/** Game hours per second when the clock first runs. */
const TIME_SPEED = 0.05;

export type PanelState = ReturnType<typeof createPanelState>;

/**
 * What most controls are bound to: their change handlers carry the value on into the game. It starts
 * with what the components hold; the numbers here stand in for those that are absent.
 */
export function createPanelState(game: TunableGame) {
  const { fft, shore, breakers, wake, clouds, haze, post, settings } = game;
  const params = post?.params;
  return {
    wind: fft?.local.windSpeed ?? 7,
    windDir: fft?.local.windDirection ?? 25,
    fetch: fft?.local.fetch ?? 120,
    chop: fft?.choppiness.value ?? 0.9,
    swell: fft?.swell.scale ?? 0.48,
    whitecaps: 0.5,
    clarity: 1,

    surf: shore?.amplitude.value ?? 0.34,
    period: shore?.period.value ?? 9,
    gamma: shore?.gamma.value ?? 0.78,
    curl: shore?.curl.value ?? 1,
    spray: breakers?.params.spray.value ?? 1,
    lip: breakers?.params.sheet.value ?? 1,
    wakeHeight: wake?.amplitude.value ?? 1,
    wakeFoam: wake?.foamGain.value ?? 0.35,
    caustics: game.caustics?.strength.value ?? 1,

    advance: settings.timeSpeed !== 0,
    timeSpeed: settings.timeSpeed || TIME_SPEED,
    clouds: clouds?.coverage.value ?? 0.45,
    cirrus: clouds?.cirrus?.value ?? 0.5,
    haze: haze?.density.value ?? 1.6,
    shafts: haze?.shafts.value ?? 1,
    air: game.airMotes?.intensity.value ?? 1,
    /** in stops around the exposure the game starts with */
    exposure: 0,

    fov: game.camera.fov,

    ao: params?.aoStrength.value ?? 1,
    bounce: game.groundBounce?.strength.value ?? 1,
    sharpen: params?.sharpen.value ?? 0.45,
    motionBlur: post?.motionBlur?.shutter.value ?? 0.5,
    bloom: params?.bloom.value ?? 0.05,
    flare: post?.flare?.strength.value ?? 1,
    saturation: params?.saturation.value ?? 1.06,
    contrast: params?.contrast.value ?? 1.04,
    vignette: params?.vignette.value ?? 0.28,
    grain: params?.grain.value ?? 0.012,

    renderScale: settings.renderScale,
    aa: post && post.aaMode !== 'none' ? post.taau.jitterPhaseOverride : 0,
    shadows: true,
    ssr: true,
  };
}
