import type { Chance } from '../kit/Chance.ts';
import { leak } from '../kit/filter.ts';
import { boil, type Spectrum } from '../kit/noise.ts';
import { mix, shape } from '../kit/samples.ts';

/** What one stage of a breaking wave sounds like. */
export interface Stage {
  /** Seconds by which it lags and smears the stage before. */
  time: number;
  loud: number;
  tone: Spectrum;
  /** What remains of it between waves. */
  rest?: number;
  /** How far it boils, in dB. */
  depth?: number;
}

/**
 * A wave as a chain: the blows of its falling lip feed the roar, the roar leaves foam, the foam runs out on
 * the sand. Each stage is the one before, smeared.
 */
export function breakers(
  blows: Float32Array,
  blow: number,
  stages: readonly Stage[],
  dice: Chance,
  loop = false,
): Float32Array {
  let flow = leak(leak(blows, blow, loop), blow, loop);
  const layers = stages.map(({ time, loud, tone, rest = 0, depth = 2 }, i) => {
    flow = leak(flow, time, loop);
    const top = flow.reduce((most, value) => Math.max(most, value), 1e-9);
    const water = boil(blows.length, tone, dice, { depth, low: 1, high: 4 * 2 ** i });
    return [
      loud,
      shape(
        water,
        flow.map(value => rest + value / top),
      ),
    ] as const;
  });
  return mix(...layers);
}
