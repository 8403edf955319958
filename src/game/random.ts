/** A source of uniform numbers in [0, 1). The game draws its luck from `Math.random`, tests from a fixed one. */
export type RandomSource = () => number;

export function pickUniformly<T>(list: readonly T[], random: RandomSource): T | undefined {
  return list[Math.floor(random() * list.length)];
}
