import { Color, MathUtils, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { lerp, smoothstep } from '../math/numbers.ts';
import type { App } from './App.ts';
import { sunDirectionForHour } from './sunPath.ts';

const WORLD_UP = new Vector3(0, 1, 0);
/** Below this height of the sun the moon is the key light. */
const MOONLIGHT_BELOW = -0.07;
const SUN_STRENGTH = 11;
const MOON_TINT = new Color(0.6, 0.7, 1);
/**
 * Moonlight on level ground, as the moon takes over from the sun, and when dusk is over: then it alone must show the
 * way. It is the same all night long, or the night would grow brighter while the moon climbs.
 */
const FIRST_MOONLIGHT = 0.035;
const FULL_MOONLIGHT = 0.16;
const NIGHT_GLOW = 0.024;

const moon = new Vector3();

/** Places sun and moon for the hour. */
export function updateSun({ settings, atmosphere, sky }: App) {
  const sun = sunDirectionForHour(settings.timeOfDay);
  sun.applyAxisAngle(WORLD_UP, MathUtils.degToRad(settings.sunAzimuth));
  atmosphere?.sunDir.value.copy(sun);

  const night = smoothstep(0.02, 0.18, -sun.y);
  sharedUniforms.night.value = night;
  // The moon stands opposite the sun, always above the horizon.
  moon.set(-sun.x, Math.abs(sun.y) * 0.8 + 0.25, -sun.z).normalize();
  if (sky) {
    sky.starIntensity.value = night;
    sky.moonDir.value.copy(moon);
  }
  sharedUniforms.sunDir.value.copy(sun.y > MOONLIGHT_BELOW ? sun : moon);
}

/** Hands the light that the atmosphere has measured to every shader. */
export function applyAtmosphereReadback({ atmosphere }: App) {
  if (!atmosphere?.sunTransmittance || !atmosphere.skyIrradiance || !atmosphere.horizon) return;
  const { sunColor, skyIrradiance, horizonColor, night } = sharedUniforms;
  const sunHeight = atmosphere.sunDir.value.y;
  if (sunHeight > MOONLIGHT_BELOW) {
    const strength = SUN_STRENGTH * smoothstep(-0.03, 0.02, sunHeight);
    sunColor.value.fromArray(atmosphere.sunTransmittance).multiplyScalar(strength);
  } else {
    const strength = lerp(FIRST_MOONLIGHT, FULL_MOONLIGHT, smoothstep(0.23, 0.7, night.value));
    sunColor.value.copy(MOON_TINT).multiplyScalar((strength * night.value) / moon.y);
  }
  // It rises before the last of the sun's light has gone.
  const glow = NIGHT_GLOW * smoothstep(0.02, -0.07, sunHeight);
  const [r, g, b] = atmosphere.skyIrradiance;
  skyIrradiance.value.setRGB(r + glow * MOON_TINT.r, g + glow * MOON_TINT.g, b + glow * MOON_TINT.b);
  horizonColor.value.fromArray(atmosphere.horizon);
}
