/** Longer frames count as this long (s), so that a stall throws nothing about. */
const LONGEST = 0.1;
const STEPS_PER_SECOND = 120;

const steps = { count: 1, h: 0 };

/** How many equal steps a frame's motion takes, each no longer than 1/120 s. The next frame writes over the answer. */
export function subSteps(dt: number): Readonly<typeof steps> {
  const time = Math.min(dt, LONGEST);
  steps.count = Math.max(1, Math.ceil(time * STEPS_PER_SECOND));
  steps.h = time / steps.count;
  return steps;
}
