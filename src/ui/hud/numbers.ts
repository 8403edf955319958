/** A gauge counts what isn't a number as 0. */
export function numberOr0(value: number | undefined): number {
  return typeof value === 'number' && Number.isFinite(value) ? value : 0;
}
