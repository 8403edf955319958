/** Metres up to which each level is drawn; the last one has no end. */
const LIMITS = [48, 170];
/** Share by which she must pass a limit, so that levels don't flicker at it. */
const MARGIN = 0.08;
/** She is not drawn beyond these: from anywhere, from under water, and from above when she is deep. */
const FARTHEST = 1800;
const FARTHEST_IN_WATER = 120;
const FARTHEST_DEEP = 70;
const DEEP = 7;

/** The level for a distance, coming from the last one. */
export function chooseWhaleLevel(last: number, distance: number): number {
  let level = last;
  while (level < LIMITS.length && distance > (1 + MARGIN) * LIMITS[level]) level++;
  while (level > 0 && distance < (1 - MARGIN) * LIMITS[level - 1]) level--;
  return level;
}

/** Whether water or distance hides her; `backDepth` is the water over her back. */
export function isWhaleHidden(distance: number, isEyeInWater: boolean, backDepth: number): boolean {
  if (distance > FARTHEST) return true;
  return isEyeInWater ? distance > FARTHEST_IN_WATER : backDepth > DEEP && distance > FARTHEST_DEEP;
}
