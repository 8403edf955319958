import { CylinderGeometry, LatheGeometry, type Matrix4, SphereGeometry, TorusGeometry, Vector2 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';

/** Turned by yaw, then pitch, then roll, as one would place a thing by hand. */
export function stallMatrix(
  x: number,
  y: number,
  z: number,
  yaw = 0,
  pitch = 0,
  roll = 0,
  scale = 1,
): Matrix4 {
  return composeMatrix(x, y, z, pitch, yaw, roll, scale, scale, scale, 'YXZ');
}

/** The library's own geometries: their uv run from 0 to 1. */
export const stallShapes = {
  cylinder: (topRadius: number, bottomRadius: number, height: number, segments = 16, isOpen = false) =>
    new CylinderGeometry(topRadius, bottomRadius, height, segments, 1, isOpen),
  torus: (radius: number, tube: number, radialSegments = 8, tubularSegments = 24) =>
    new TorusGeometry(radius, tube, radialSegments, tubularSegments),
  sphere: (radius: number, widthSegments = 14, heightSegments = 10) =>
    new SphereGeometry(radius, widthSegments, heightSegments),
  lathe: (profile: readonly (readonly [radius: number, y: number])[], segments = 16) =>
    new LatheGeometry(
      profile.map(([radius, y]) => new Vector2(radius, y)),
      segments,
    ),
};
