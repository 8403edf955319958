import type { Profile } from '../characters/kit/profile.ts';

/** A smooth line through the given places, which never swings beyond them. Outside them it stays. */
export function curve(profile: Profile): (at: number) => number {
  const last = profile.length - 1;
  const rises = Array.from({ length: last }, (_, i) => {
    return (profile[i + 1][1] - profile[i][1]) / (profile[i + 1][0] - profile[i][0]);
  });
  // Harmonic means of the neighbouring slopes keep each piece monotone.
  const slopes = profile.map((_, i) => {
    const [before, after] = [rises[Math.max(0, i - 1)], rises[Math.min(i, last - 1)]];
    return before * after > 0 ? (2 * before * after) / (before + after) : 0;
  });
  return at => {
    if (at <= profile[0][0]) return profile[0][1];
    const next = profile.findIndex(([place]) => place > at);
    if (next < 0) return profile[last][1];
    const [[from, a], [to, b]] = [profile[next - 1], profile[next]];
    const gap = to - from;
    const t = (at - from) / gap;
    const s = 1 - t;
    const bow = s * s * t * slopes[next - 1] - s * t * t * slopes[next];
    return a * s * s * (1 + 2 * t) + b * t * t * (3 - 2 * t) + gap * bow;
  };
}
