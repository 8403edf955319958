import { type BufferGeometry, Vector3 } from 'three';

/** What a crown's pictures must hold, with a little room around it. */
export interface CrownBounds {
  center: Vector3;
  radius: number;
  /** Half the crown's width and height. */
  rh: number;
  hv: number;
}

/** Measures a plant that stands on the origin. */
export function crownBounds(geometry: BufferGeometry): CrownBounds {
  const { position } = geometry.attributes;
  const point = new Vector3();
  let low = Infinity;
  let high = -Infinity;
  let wide = 0;
  for (let i = 0; i < position.count; i++) {
    point.fromBufferAttribute(position, i);
    low = Math.min(low, point.y);
    high = Math.max(high, point.y);
    wide = Math.max(wide, Math.hypot(point.x, point.z));
  }
  const center = new Vector3(0, (low + high) / 2, 0);
  let radius = 0;
  for (let i = 0; i < position.count; i++) {
    radius = Math.max(radius, point.fromBufferAttribute(position, i).distanceTo(center));
  }
  return { center, radius: 1.02 * radius, rh: 1.03 * wide, hv: (1.03 * (high - low)) / 2 };
}
