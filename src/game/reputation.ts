export const reputationTiers = [
  { points: 0, label: 'Newcomer' },
  { points: 200, label: 'Local' },
  { points: 800, label: 'Trusted' },
  { points: 2000, label: 'Old hand' },
  { points: 5000, label: 'Master' },
] as const;

/** The standing that so many points give, with its place from 0 to 4. */
export function reputationTier(points: number) {
  const index = Math.max(
    0,
    reputationTiers.findLastIndex(tier => points >= tier.points),
  );
  return { ...reputationTiers[index], index };
}

/** Points earned by selling one fish. */
export function saleReputation(kg: number, value: number): number {
  const bonus = kg >= 10 ? 8 : kg >= 5 ? 3 : kg >= 1 ? 1 : 0;
  return Math.round(value * kg) + bonus;
}
