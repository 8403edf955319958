/**
 * Where pebbles lie: a square map of the island, rows along z, four bytes a texel. Red is the density of small
 * pebbles, green of cobbles, blue of shell grit; alpha tells the share of pale stones.
 */
export interface PebbleMask {
  readonly data: Uint8Array<ArrayBuffer>;
  readonly res: number;
  /** Metres. */
  readonly texel: number;
}
