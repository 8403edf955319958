/** A point (x, z) of a line on the map. */
export type MapPoint = readonly [x: number, z: number];

/** Approximate signed distance to an axis-aligned ellipse, negative inside. */
export function ellipseDistance(
  x: number,
  z: number,
  cx: number,
  cz: number,
  rx: number,
  rz: number,
): number {
  const u = (x - cx) / rx;
  const v = (z - cz) / rz;
  return (Math.sqrt(u * u + v * v) - 1) * Math.min(rx, rz);
}

/** Distance to a polyline, and the length along it to the closest point. */
export function polylineDistance(
  pts: readonly MapPoint[],
  x: number,
  z: number,
): [distance: number, along: number] {
  let best = Number.POSITIVE_INFINITY;
  let along = 0;
  let walked = 0;
  for (let k = 1; k < pts.length; k++) {
    const p = pts[k - 1];
    const q = pts[k];
    const dx = q[0] - p[0];
    const dz = q[1] - p[1];
    const length2 = dx * dx + dz * dz;
    const t = Math.min(1, Math.max(0, ((x - p[0]) * dx + (z - p[1]) * dz) / length2));
    const ox = x - p[0] - t * dx;
    const oz = z - p[1] - t * dz;
    const d2 = ox * ox + oz * oz;
    const length = Math.sqrt(length2);
    if (d2 < best) {
      best = d2;
      along = walked + t * length;
    }
    walked += length;
  }
  return [Math.sqrt(best), along];
}
