/*
 * Blends the ellipsoids of chest, belly and hips into one trunk, then adds to each side a slope
 * from nape to shoulder and, where the physique has one, a bust.
 */
import type { Point } from '../Figure.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, union } from '../kit/solids.ts';
import { mirror, type Physique, SIDES } from './Physique.ts';

/** The trunk without head, arms and legs: what clothes are laid upon. */
export function torso({ chest, belly, hips, shoulder, trapezius, arm, bust }: Physique): Shape {
  const nape: Point = [0, shoulder[1] + 6.5, -2];
  return union([
    { shape: ellipsoid(chest.centre, chest.radii), width: 0 },
    { shape: ellipsoid(belly.centre, belly.radii), width: 7 },
    { shape: ellipsoid(hips.centre, hips.radii), width: 7 },
    ...SIDES.flatMap(side => {
      // Drawn in by 2 and down by 1.2 before mirroring, so both sides match.
      const joint = mirror([shoulder[0] - 2, shoulder[1] - 1.2, shoulder[2]], side);
      const parts = [{ shape: capsule(nape, joint, trapezius, arm[0] - 1.2), width: 5 }];
      if (bust) parts.push({ shape: ellipsoid(mirror(bust.centre, side), bust.radii), width: 5 });
      return parts;
    }),
  ]);
}
