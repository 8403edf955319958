import type { Curve } from './samples.ts';

/** Runs through points of time and value, level at each of them. */
export function through(...points: readonly (readonly [time: number, value: number])[]): Curve {
  return t => {
    if (t <= points[0][0]) return points[0][1];
    for (let i = 1; i < points.length; i++) {
      const [to, end] = points[i];
      if (t >= to) continue;
      const [from, start] = points[i - 1];
      const x = (t - from) / (to - from);
      return start + (end - start) * x * x * (3 - 2 * x);
    }
    return points[points.length - 1][1];
  };
}

/** Rises within `attack` seconds and falls to a third every `decay` seconds. */
export function strike(attack: number, decay: number, start = 0): Curve {
  return t => (t < start ? 0 : (1 - Math.exp((-3 * (t - start)) / attack)) * Math.exp(-(t - start) / decay));
}
