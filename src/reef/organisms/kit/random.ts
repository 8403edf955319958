import { Vector3 } from 'three';
import { lerp } from '../../../math/numbers.ts';

/** Uniform draws from [0, 1). Which draw follows which decides what grows. */
export type Random = () => number;

export function randRange(rng: Random, a: number, b: number): number {
  return lerp(a, b, rng());
}

/** Evenly spread over all directions. */
export function randomUnitVector(rng: Random, out: Vector3): Vector3 {
  const y = 2 * rng() - 1;
  const angle = 2 * Math.PI * rng();
  const around = Math.sqrt(1 - y * y);
  return out.set(around * Math.cos(angle), y, around * Math.sin(angle));
}

export type Noise3 = (x: number, y: number, z: number) => number;

/** A smooth random field with a variance of about 1: `count` waves of `fMin` to `fMax` radians a metre. */
export function sineNoise3(rng: Random, count: number, fMin: number, fMax: number): Noise3 {
  const waves = new Float64Array(5 * count);
  const direction = new Vector3();
  let power = 0;
  for (let k = 0; k < count; k++) {
    randomUnitVector(rng, direction)
      .multiplyScalar(randRange(rng, fMin, fMax))
      .toArray(waves, 5 * k);
    const amplitude = 1 / (1 + 0.5 * k);
    waves[5 * k + 3] = 2 * Math.PI * rng();
    waves[5 * k + 4] = amplitude;
    power += amplitude * amplitude;
  }
  const scale = 1 / Math.sqrt(0.5 * power);
  return (x, y, z) => {
    let sum = 0;
    for (let k = 0; k < waves.length; k += 5) {
      sum += waves[k + 4] * Math.sin(waves[k] * x + waves[k + 1] * y + waves[k + 2] * z + waves[k + 3]);
    }
    return scale * sum;
  };
}
