/*
 * Keeps heads greedily: solid items of radius above 1 within 42 of the reef's centre, largest
 * first, so a small head loses its place to a bigger one nearby.
 */
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { reefKinds } from './kinds/reefKinds.ts';
import type { ReefItem } from './ReefItem.ts';

const MOST = 40;
const APART = 7;
const REACH = 42;

/** The biggest heads of the reef, over which fish gather. */
export function findFishAnchors(items: readonly ReefItem[]): [x: number, z: number][] {
  const { center } = WorldLayout.reef;
  const heads = items
    .filter(({ name, radius, x, z }) => {
      return reefKinds[name].solid && radius > 1 && Math.hypot(x - center.x, z - center.z) < REACH;
    })
    .sort((a, b) => b.radius - a.radius);
  // The sort above ran on the filter's new array, so `items` keeps its order.
  const anchors: [x: number, z: number][] = [];
  for (const { x, z } of heads) {
    if (anchors.length === MOST) break;
    if (anchors.every(([ax, az]) => Math.hypot(ax - x, az - z) >= APART)) anchors.push([x, z]);
  }
  return anchors;
}
