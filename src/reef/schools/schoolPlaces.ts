import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { Place } from './SchoolGroup.ts';
import type { SchoolWaters } from './SchoolWaters.ts';

const DIRECTIONS = 64;

/** Points along a reef's outer edge, where the floor falls to 11 m and more, by their direction from the centre. */
export function findDropOff(
  waters: SchoolWaters,
  { x, z }: { readonly x: number; readonly z: number },
  radius: number,
): Place[] {
  const path: Place[] = [];
  for (let i = 0; i < DIRECTIONS; i++) {
    const angle = (2 * Math.PI * i) / DIRECTIONS;
    for (let distance = 10; distance < 1.4 * radius; distance += 2) {
      const at: Place = [x + distance * Math.cos(angle), z + distance * Math.sin(angle)];
      const depth = waters.depthAt(...at);
      if (depth < 11) continue;
      if (depth < 18) path.push(at);
      break;
    }
  }
  return path;
}

/** The piles of the pier that stand in water deep enough for fish. */
export function findDeepPiles(waters: SchoolWaters): Place[] {
  const { x, zStart, zEnd, width, headWidth, headDepth } = WorldLayout.pier;
  const piles: Place[] = [];
  for (let z = zStart + 1.5; z < zEnd - headDepth; z += 3) {
    for (const side of [-1, 1]) piles.push([x + side * (width / 2 + 0.17), z]);
  }
  for (let i = 0; i < 5; i++) {
    const column = x - headWidth / 2 + 0.3 + (i * (headWidth - 0.6)) / 4;
    for (const z of [zEnd - headDepth + 0.25, zEnd - headDepth / 2, zEnd - 0.25]) piles.push([column, z]);
  }
  return piles.filter(pile => waters.depthAt(...pile) > 2.2);
}
