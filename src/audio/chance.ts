/** Somewhere between `from` and `from + width`. */
export function spread(from: number, width: number): number {
  return from + width * Math.random();
}

/** Up to so many decibels louder or softer, as no two waves or steps are alike. */
export function jitter(db: number): number {
  return spread(-db, 2 * db);
}
