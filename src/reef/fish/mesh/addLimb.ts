import { Vector3 } from 'three';
import { pathTangents, tubeFrames } from '../../../render/shapes/tubeFrames.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';

/** A place along a limb with its half width there, and its height as a share of the width (1 by default). */
export type LimbPoint = readonly [x: number, y: number, z: number, halfWidth: number, flatness?: number];

export interface LimbOptions {
  sides: number;
  part: number;
  /** The last two channels of `aData`, by the way along the limb from 0 to 1. */
  data: (along: number) => readonly [s: number, t: number];
}

const UP = new Vector3(0, 1, 0);

/** Adds a round or flat tube with closed ends: a neck, a flipper, a tail, an eye. */
export function addLimb(
  builder: FishMeshBuilder,
  points: readonly LimbPoint[],
  { sides, part, data }: LimbOptions,
) {
  const path = points.map(([x, y, z]) => new Vector3(x, y, z));
  const tangents = pathTangents(path);
  const place = new Vector3();
  const add = (k: number) => {
    const [s, t] = data(k / (points.length - 1));
    return builder.v(place.x, place.y, place.z, 0.5 - place.z, part, s, t);
  };
  const rings = tubeFrames(tangents, UP, { fixed: true }).map(({ side: up, up: across }, k) => {
    const [, , , halfWidth, flatness = 1] = points[k];
    const ring = Array.from({ length: sides }, (_, j) => {
      const angle = (2 * Math.PI * j) / sides;
      place
        .copy(path[k])
        .addScaledVector(across, halfWidth * Math.cos(angle))
        .addScaledVector(up, -halfWidth * flatness * Math.sin(angle));
      return add(k);
    });
    return [...ring, ring[0]];
  });
  builder.rows(rings);
  // The ends bulge a little.
  for (const [k, out] of [
    [0, -0.4],
    [points.length - 1, 0.4],
  ]) {
    place.copy(path[k]).addScaledVector(tangents[k], out * points[k][3] * (points[k][4] ?? 1));
    builder.fan(add(k), k ? rings[k] : rings[k].toReversed());
  }
}
