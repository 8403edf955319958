import { type SpeciesKey, speciesTable } from './species.ts';

/** Whole dollars; the heaviest 30 % of a species' range earn up to a quarter more. */
export function fishValue(key: SpeciesKey, kg: number, cooked = false): number {
  const { kg: range, price } = speciesTable[key];
  const [min, max] = range;
  const position = (kg - min) / Math.max(max - min, 0.000001);
  const trophy = 1 + (0.25 * Math.max(0, position - 0.7)) / 0.3;
  const raw = Math.max(1, Math.round(price * kg * trophy));
  return cooked ? Math.max(raw + 1, Math.round(raw * 1.3)) : raw;
}

/** Length in centimetres, not rounded. */
export function fishLengthCm(key: SpeciesKey, kg: number): number {
  const [a, b] = speciesTable[key].lw;
  return ((Math.max(kg, 0.001) * 1000) / a) ** (1 / b);
}

/** Energy points from eating the fish. */
export function fishEnergy(key: SpeciesKey, kg: number, cooked = false): number {
  const energy = (5 + 4 * kg) * (1 + 0.4 * (1 - speciesTable[key].rarity));
  return Math.round(cooked ? energy : energy * 0.5);
}
