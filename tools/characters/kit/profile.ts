/** Places with the values that hold there, in rising order. */
export type Profile = readonly (readonly [at: number, value: number])[];

/** The value between the two nearest places; beyond the ends it stays. */
export function valueAt(profile: Profile, at: number): number {
  const next = profile.findIndex(([place]) => place > at);
  if (next <= 0) return profile[next < 0 ? profile.length - 1 : 0][1];
  const [[a, from], [b, to]] = [profile[next - 1], profile[next]];
  return from + ((to - from) * (at - a)) / (b - a);
}
