/*
 * Models both boots as one solid part, each shaped around its ankle and mirrored for its side.
 * `boot` melts leg, heel and toes together, then trims, creases and soles them. The order of these
 * steps matters, since each cut works on what has been added up to then.
 */
import { mirror, type Physique, SIDES, signOf } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import { add, turned } from '../kit/Frame.ts';
import type { Paint, Part, Spot } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import { blendMax, type Shape } from '../kit/Shape.ts';
import { capsule, ellipsoid, tube, union } from '../kit/solids.ts';

/** Height of the sole's upper edge. */
export const SOLE = 2.5;

export interface BootsOptions {
  physique: Physique;
  triangles: number;
  detail: number;
  isHidden?: Part['isHidden'];
  paint(spot: Spot): Paint;
}

/** A pair of rubber boots. */
export function boots({ physique, ...options }: BootsOptions): Part {
  return {
    ...options,
    name: 'boots',
    shape: union(SIDES.map(side => ({ shape: boot(physique, side), width: 0 }))),
    cell: 0.3,
    side([x], [nx, ny]) {
      // Undersides get a panel per foot. The rest is split into outer and inner faces, shared by
      // both boots: at x = −9 a normal with nx = −0.8 gives a positive product, so 2.
      if (ny < -0.7) return x > 0 ? 0 : 1;
      return nx * x > 0 ? 2 : 3;
    },
  };
}

function boot({ ankle, leg: [, , radius] }: Physique, side: 'Left' | 'Right'): Shape {
  const s = signOf(side);
  const joint = mirror(ankle, side);
  const toesOut = turned(0, 9 * s);
  const top = joint[1] + 23;
  // The last of the 21 points falls on the first, which closes the ring.
  const rim = Array.from({ length: 21 }, (_, i): Point => {
    const angle = (i * Math.PI) / 10;
    return add(joint, [0.95 * radius * Math.sin(angle), 22.4, 1 + 0.95 * radius * Math.cos(angle)]);
  });
  const track = capsule([joint[0], 1.2, -2.6], [joint[0] + 1.9 * s, 1.2, 10.8], 5, 5.75);
  const sole: Shape = {
    ...track,
    // Asking the capsule at a fixed height turns its outline into upright walls; the second
    // distance limits them to heights from 0 to 2.6.
    distance: (x, y, z) => blendMax(track.distance(x, 1.2, z), Math.abs(y - 1.3) - 1.3, 0.4),
  };
  // The shaft is cut level before the rim goes on, and the foot is cut flat before the sole is
  // added, so neither addition is trimmed.
  return (
    new Sculpture()
      .add(capsule(add(joint, [0, 24, 1]), add(joint, [0, 3, 0]), 0.98 * radius, 0.74 * radius))
      .add(ellipsoid(add(joint, [0, -3.4, -0.5]), [4.7, 6.2, 5.4]), 3)
      .add(ellipsoid(add(joint, [1.2 * s, -4.6, 8.5]), [5.2, 5.4, 10.2], toesOut), 4)
      .add(ellipsoid(add(joint, [1.6 * s, -5, 13]), [4.9, 4.6, 5.2], toesOut), 2.5)
      .keep((_, y) => y - top, 0.4)
      .add(tube(rim, 0.75), 0.3)
      // Rubber creases where the ankle bends.
      .cut(tube(arc(joint, 1.5, 6.3), 0.25), 1.4)
      .cut(tube(arc(joint, 4.4, 6.1), 0.2), 1.2)
      .keep((_, y) => 1.2 - y, 0.5)
      .add(sole, 0.15)
  );
}

/** A crease over the front of the ankle. */
function arc(joint: Point, height: number, radius: number): Point[] {
  return Array.from({ length: 9 }, (_, i) => {
    // Runs from −80 to 80 degrees, with 0 at the front, where the crease is highest.
    const angle = ((i - 4) * Math.PI) / 9;
    return add(joint, [radius * Math.sin(angle), height + 1.6 * Math.cos(angle), radius * Math.cos(angle)]);
  });
}
