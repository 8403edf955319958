import { smoothstep } from '../math/numbers.ts';

/** How eagerly the birds sing at an hour; 1 on an ordinary morning. */
export function birdActivity(hour: number): number {
  const dawn = smoothstep(5, 5.8, hour) * (1 - smoothstep(6.6, 7.9, hour));
  const evening = smoothstep(17.2, 18.6, hour);
  return birdDay(hour) * Math.max(0, 1 + 2.5 * dawn - 0.6 * middayLull(hour) - 0.55 * evening);
}

/** The chorus in which all sing together, 0 to 1. */
export function dawnChorus(hour: number): number {
  return birdDay(hour) * smoothstep(5, 5.8, hour) * (1 - smoothstep(6.6, 7.9, hour));
}

/** In the heat only the doves go on. */
export function middayLull(hour: number): number {
  return smoothstep(10.5, 12, hour) * (1 - smoothstep(14.5, 16, hour));
}

function birdDay(hour: number): number {
  return smoothstep(4.9, 5.7, hour) * (1 - smoothstep(18.2, 19.3, hour));
}
