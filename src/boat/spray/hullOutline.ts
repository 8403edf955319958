import { Vector3 } from 'three';
import { clamp, lerp } from '../../math/numbers.ts';
import type { SprayBodyShape } from '../../shore/spray/SprayParticles.ts';
import type { BoatCollider } from '../boatColliders.ts';
import type { HullLines } from '../HullLines.ts';

const STEP = 0.05;
/** Where the sides reach this share of the greatest beam the bow begins. */
const SHOULDER = 0.95;

/** Half the greatest breadth of the waterline. */
export function waterlineHalfBeam(lines: HullLines): number {
  let widest = 0;
  for (let z = lines.wlStart; z <= lines.wlEnd; z += STEP) widest = Math.max(widest, lines.halfBeamAt(z));
  return widest;
}

/** The first place, from `start` aft, where a breadth is reached; `end` where it never is. */
export function firstAft(start: number, end: number, breadthAt: (z: number) => number, wanted: number) {
  for (let z = start; z > end; z -= STEP) if (breadthAt(z) >= wanted) return z;
  return end;
}

/** The boat as spray meets her: hull, bow and wheelhouse. */
export function hullOutline(lines: HullLines, colliders: readonly BoatCollider[]): SprayBodyShape {
  const { zAft, zBow, wlStart, wlEnd } = lines;
  const sheerBreadth = (z: number) => lines.sheerX(lines.tAtSheerZ(z));
  let widest = 0;
  for (let i = 0; i <= 200; i++) widest = Math.max(widest, lines.sheerX(i / 200));
  const wlWidest = waterlineHalfBeam(lines);
  const house = colliders.filter(({ tag }) => tag === 'houseWall' || tag === 'roof');
  const boxMin = new Vector3(0, -10, 0);
  const boxMax = new Vector3(0, -10, 0);
  if (house.length) {
    boxMin.setScalar(Number.POSITIVE_INFINITY);
    boxMax.setScalar(Number.NEGATIVE_INFINITY);
  }
  for (const { center, half } of house) {
    boxMin.min(center.clone().sub(half));
    boxMax.max(center.clone().add(half));
  }
  return {
    zAft,
    zShoulder: firstAft(zBow, zAft, sheerBreadth, SHOULDER * widest),
    zStem: zBow,
    halfBeam: widest + 0.02,
    wlShoulder: firstAft(wlEnd - 0.02, wlStart, z => lines.halfBeamAt(z), SHOULDER * wlWidest),
    wlStem: wlEnd,
    wlHalfBeam: wlWidest + 0.01,
    ySheerAft: lines.sheerY(0) + 0.04,
    ySheerStem: lines.sheerY(1) + 0.04,
    yBottom: -0.8,
    boxMin,
    boxMax,
  };
}

/** Half the outline's breadth at a height: straight sides, and an elliptic bow. */
export function outlineHalfBreadth(shape: SprayBodyShape, z: number, y: number): number {
  const along = clamp((z - shape.zAft) / (shape.zStem - shape.zAft), 0, 1);
  const up = clamp(y / Math.max(lerp(shape.ySheerAft, shape.ySheerStem, along), 0.1), 0, 1);
  const stem = lerp(shape.wlStem, shape.zStem, up);
  if (z >= stem) return 0;
  const shoulder = lerp(shape.wlShoulder, shape.zShoulder, up);
  const e = clamp((z - shoulder) / Math.max(stem - shoulder, 0.01), 0, 1);
  return lerp(shape.wlHalfBeam, shape.halfBeam, up) * Math.sqrt(Math.max(1 - e * e, 0.02));
}
