/** Longer frames count as this long (s), so that a stall throws nothing about. */
const LONGEST = 0.1;
const STEPS_PER_SECOND = 120;

/** How many equal steps a frame's swing takes, each no longer than 1/120 s. */
export function subSteps(dt: number): { count: number; h: number } {
  const time = Math.min(dt, LONGEST);
  const count = Math.max(1, Math.ceil(time * STEPS_PER_SECOND));
  return { count, h: time / count };
}
