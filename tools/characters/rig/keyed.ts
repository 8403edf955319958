import { lerp } from '../../../src/math/numbers.ts';

export type Key<Values extends readonly number[]> = readonly [time: number, values: Values];

/**
 * Values at time `t` on a smooth way through all keys, which eases into every turning point and never overshoots.
 * With a `period` the way closes: the first key follows the last one.
 */
export function keyed<Values extends readonly number[]>(
  keys: readonly Key<Values>[],
  t: number,
  period?: number,
): Values {
  const keyAt = (i: number): Key<Values> => {
    const wrapped = ((i % keys.length) + keys.length) % keys.length;
    const [time, values] = keys[wrapped];
    return period === undefined
      ? keys[Math.min(Math.max(i, 0), keys.length - 1)]
      : [time + period * Math.floor(i / keys.length), values];
  };
  const start = keys[0][0];
  const now = period === undefined ? t : start + ((((t - start) % period) + period) % period);
  let i = 0;
  while (i < keys.length - 1 && keys[i + 1][0] <= now) i++;
  const around = [keyAt(i - 1), keyAt(i), keyAt(i + 1), keyAt(i + 2)] as const;
  const [, [from, first], [to, second]] = around;
  const length = to - from;
  if (length <= 0) return first;
  const u = Math.min(Math.max((now - from) / length, 0), 1);
  return first.map((value, c) => {
    const leaving = slopeAt(around[0], around[1], around[2], c) * length;
    const arriving = slopeAt(around[1], around[2], around[3], c) * length;
    const u2 = u * u;
    const u3 = u2 * u;
    return lerp(value, second[c], 3 * u2 - 2 * u3) + leaving * (u3 - 2 * u2 + u) + arriving * (u3 - u2);
  }) as unknown as Values;
}

/** The harmonic mean of both sides' slopes; level where the way turns. */
function slopeAt(
  [before, a]: Key<readonly number[]>,
  [here, b]: Key<readonly number[]>,
  [after, c]: Key<readonly number[]>,
  component: number,
): number {
  if (here <= before || after <= here) return 0;
  const left = (b[component] - a[component]) / (here - before);
  const right = (c[component] - b[component]) / (after - here);
  return left * right <= 0 ? 0 : (2 * left * right) / (left + right);
}
