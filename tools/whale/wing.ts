/**
 * The outline of a fin's cross-section: from the trailing edge over the upper side to the leading edge, and back
 * below. `back` runs from 0 at the leading edge to 1, `up` is the height above the middle at a thickness of 1.
 */
export function wingSection(around: number): { back: number; up: number } {
  const back = (1 + Math.cos(2 * Math.PI * around)) / 2;
  const half =
    5 *
    (0.2969 * Math.sqrt(back) - 0.126 * back - 0.3516 * back ** 2 + 0.2843 * back ** 3 - 0.1036 * back ** 4);
  return { back, up: around < 0.5 ? half : -0.85 * half };
}
