/** A share from 0 to 1 as the panel writes it. */
export function percent(share: number): string {
  return `${Math.round(share * 100)}%`;
}
