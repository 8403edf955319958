import { Vector3 } from 'three';

const UP = new Vector3(0, 1, 0);

/** The upper half of the directions unfolded onto the square from −1 to 1; its edge is the horizon. */
export function octDecode(u: number, v: number): Vector3 {
  const x = (u - v) / 2;
  const z = (u + v) / 2;
  return new Vector3(x, 1 - Math.abs(x) - Math.abs(z), z).normalize();
}

/** The axes of a picture taken from direction `d`. */
export function viewBasis(d: Vector3): { right: Vector3; up: Vector3 } {
  const right = new Vector3().crossVectors(UP, d);
  if (right.lengthSq() < 1e-8) right.set(1, 0, 0);
  right.normalize();
  return { right, up: new Vector3().crossVectors(d, right).normalize() };
}
