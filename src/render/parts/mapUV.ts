import type { BufferGeometry } from 'three';

/** Gives a part other texture coordinates, made from those that it has. */
export function mapUV(
  geometry: BufferGeometry,
  map: (u: number, v: number) => readonly [u: number, v: number],
): BufferGeometry {
  const uv = geometry.getAttribute('uv');
  for (let i = 0; i < uv.count; i++) uv.setXY(i, ...map(uv.getX(i), uv.getY(i)));
  return geometry;
}

/** Lays the grain of a turned pole along it. */
export function alongPole(geometry: BufferGeometry): BufferGeometry {
  return mapUV(geometry, (u, v) => [v, u]);
}
