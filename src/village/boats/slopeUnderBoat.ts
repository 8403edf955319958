/** Half the distances along and across a boat over which she rests. */
const ALONG = 1.6;
const ACROSS = 0.5;

/** By how much a boat that was drawn up leans with the ground: her bow down, and to her side. */
export function slopeUnderBoat(
  heightAt: (x: number, z: number) => number,
  x: number,
  z: number,
  yaw: number,
): { rx: number; rz: number } {
  const sin = Math.sin(yaw);
  const cos = Math.cos(yaw);
  const stern = heightAt(x - ALONG * sin, z - ALONG * cos);
  const bow = heightAt(x + ALONG * sin, z + ALONG * cos);
  const left = heightAt(x - ACROSS * cos, z + ACROSS * sin);
  const right = heightAt(x + ACROSS * cos, z - ACROSS * sin);
  return { rx: Math.atan2(stern - bow, 2 * ALONG), rz: Math.atan2(right - left, 2 * ACROSS) };
}
