import { Vector3 } from 'three';
import { SKY_CLOUDS_CONFIG, SKY_CLOUDS_TRACING } from './skyCloudsConfig.ts';

const TAPS = 8;
/** Each segment toward the light is longer than the one before. */
const GROWTH = 1.7;
const GOLDEN_ANGLE = 2.399963;
/** Radius of the cone around the light's direction, per metre of distance. */
const SPREAD = 0.05;

const side = new Vector3();
const across = new Vector3();

/**
 * Places the points at which the clouds' shadow on themselves is measured, from the shaded point toward the
 * light: offset and segment length go to `offsets`, mip levels of shape and erosion to `lods`.
 */
export function writeLightTaps(light: Vector3, offsets: Float32Array, lods: Float32Array) {
  const { stepMeters, lightTaps } = SKY_CLOUDS_TRACING;
  if (Math.abs(light.y) > 0.99) side.set(0, -light.z, light.y);
  else side.set(light.z, 0, -light.x);
  side.normalize();
  across.crossVectors(light, side);

  // The first one is the shaded point itself.
  offsets.fill(0);
  offsets[3] = stepMeters;
  lods.fill(0);
  for (let i = 1; i < TAPS; i++) {
    const growth = GROWTH ** i;
    const distance = stepMeters * ((growth - 1) / (GROWTH - 1) + 0.5 * growth);
    const radius = Math.sqrt((i + 0.5) / lightTaps) * SPREAD * distance;
    const u = radius * Math.cos(GOLDEN_ANGLE * i);
    const v = radius * Math.sin(GOLDEN_ANGLE * i);
    offsets[4 * i] = light.x * distance + side.x * u + across.x * v;
    offsets[4 * i + 1] = light.y * distance + side.y * u + across.y * v;
    offsets[4 * i + 2] = light.z * distance + side.z * u + across.z * v;
    offsets[4 * i + 3] = stepMeters * growth;

    const { baseScale, erosionScaleBaseMultiplier } = SKY_CLOUDS_CONFIG.shape;
    const texels = 64 * 0.1 * distance;
    lods[4 * i] = Math.max(0, Math.log2(texels / baseScale));
    lods[4 * i + 1] = Math.max(0, Math.log2(texels / (baseScale * erosionScaleBaseMultiplier)));
  }
}
