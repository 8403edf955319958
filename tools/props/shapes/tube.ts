import { CatmullRomCurve3, Vector3 } from 'three';
import type { Shape } from '../Shape.ts';
import { loft } from './loft.ts';

export interface TubeOptions {
  sides?: number;
  /** Rings along it; by default one to each point of the path. */
  steps?: number;
  closed?: boolean;
  /** Its radius at the share `t` of its length. */
  radiusAt?: (t: number) => number;
}

/** A round bar or a rope along a smooth path. */
export function tube(path: Vector3[], radius: number, options: TubeOptions = {}): Shape {
  const { sides = 8, steps = path.length - 1, closed = false, radiusAt = () => radius } = options;
  const curve = new CatmullRomCurve3(path, closed);
  const length = curve.getLength();
  const { normals, binormals } = curve.computeFrenetFrames(steps, closed);
  const places: Vector3[][] = [];
  const rings = Array.from({ length: closed ? steps : steps + 1 }, (_, i) => {
    const center = curve.getPointAt(i / steps);
    const angles = Array.from({ length: sides }, (_, k) => (2 * Math.PI * k) / sides);
    const r = radiusAt(i / steps);
    places.push(angles.map(a => new Vector3((i / steps - 0.5) * length, r * Math.cos(a), r * Math.sin(a))));
    return angles.map(a =>
      center
        .clone()
        .addScaledVector(normals[i], r * Math.cos(a))
        .addScaledVector(binormals[i], r * Math.sin(a)),
    );
  });
  return loft(rings, { places, closed });
}
