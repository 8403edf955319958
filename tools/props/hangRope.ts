import { Vector3 } from 'three';

/** Moves a point of the rope out of what it hangs on. */
export type Obstacle = (point: Vector3) => void;

const STEPS = 500;

/** Lets a rope sink until it rests, held at both ends of the path on which it starts. */
export function hangRope(start: Vector3[], length: number, push: Obstacle): Vector3[] {
  const path = start.map(point => point.clone());
  const before = path.map(point => point.clone());
  const link = length / (path.length - 1);
  const apart = new Vector3();
  for (let step = 0; step < STEPS; step++) {
    path.forEach((point, i) => {
      apart.subVectors(point, before[i]).multiplyScalar(0.96);
      before[i].copy(point);
      point.add(apart);
      point.y -= 9.81 / 120 ** 2;
    });
    for (let round = 0; round < 40; round++) {
      for (let i = 0; i + 1 < path.length; i++) {
        apart.subVectors(path[i + 1], path[i]);
        const distance = apart.length();
        apart.multiplyScalar((0.5 * (distance - link)) / distance);
        path[i].add(apart);
        path[i + 1].sub(apart);
      }
      path[0].copy(start[0]);
      path[path.length - 1].copy(start[start.length - 1]);
      path.forEach(push);
    }
  }
  return path;
}
