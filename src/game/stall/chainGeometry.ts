/*
 * Lines up small stretched rings between two points and merges them into one geometry; however
 * short the way, there are at least two.
 */
import type { BufferGeometry } from 'three';
import { alignYMatrix, mergeParts } from '../../render/parts/partKit.ts';
import { type Place, toVector } from '../../render/parts/partShapes.ts';
import { stallShapes } from './stallShapes.ts';

/**
 * The spacing aimed for, less than a link's full length of 2 * 1.6 * 0.0075 = 0.024, so neighbours
 * reach into each other.
 */
const LINK_LENGTH = 0.018;

/** Every other link of a chain stands across its neighbours. */
export function chainGeometry(from: Place, to: Place): BufferGeometry {
  const start = toVector(from);
  const way = toVector(to).clone().sub(start);
  const count = Math.max(2, Math.round(way.length() / LINK_LENGTH));
  const links = Array.from({ length: count }, (_, i) => {
    const middle = start.clone().addScaledVector(way, (i + 0.5) / count);
    return stallShapes
      .torus(0.006, 0.0015, 4, 8)
      .scale(1, 1.6, 1)
      .applyMatrix4(alignYMatrix(middle, way, i % 2 ? Math.PI / 2 : 0));
  });
  return mergeParts(links);
}
