/**
 * Evenly strewn points in a square: each is the best of `tries` at keeping its distance from all before it. They
 * keep it across the borders too, so that squares of the same points lie side by side without a seam.
 */
export function bestCandidatePoints(
  random: () => number,
  count: number,
  size: number,
  tries = 10,
): [x: number, z: number][] {
  const points: [x: number, z: number][] = [];
  while (points.length < count) {
    let best: [x: number, z: number] = [0, 0];
    let widest = -1;
    for (let i = 0; i < (points.length ? tries : 1); i++) {
      const x = random() * size;
      const z = random() * size;
      const room = nearest2(points, x, z, size);
      if (room <= widest) continue;
      widest = room;
      best = [x, z];
    }
    points.push(best);
  }
  return points;
}

/** Squared distance to the nearest point, around the square's borders. */
function nearest2(points: readonly (readonly [x: number, z: number])[], x: number, z: number, size: number) {
  let nearest = Infinity;
  for (const [px, pz] of points) {
    const dx = Math.abs(px - x);
    const dz = Math.abs(pz - z);
    nearest = Math.min(nearest, Math.min(dx, size - dx) ** 2 + Math.min(dz, size - dz) ** 2);
  }
  return nearest;
}
