import { seededRandom } from '../../../src/math/numbers.ts';
import { headFrame } from '../anatomy/Physique.ts';
import type { Point } from '../Figure.ts';
import { add } from '../kit/Frame.ts';
import type { Part } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { ellipsoid, tube, union } from '../kit/solids.ts';
import { flowOver, strand } from '../kit/strands.ts';
import { PHYSIQUE } from './build.ts';
import { hairRelief, KNOT, paintHair } from './hairColor.ts';
import { overHairline } from './hairline.ts';

/** The head with the hair that lies flat on it. */
const scalp = union([
  { shape: ellipsoid([0, 3.7, -1.8], [8.1, 9.4, 10]), width: 0 },
  { shape: ellipsoid([0, -0.8, -4.3], [5.7, 5.4, 4.6]), width: 3 },
]);

/** Combed back from all sides with the fingers, and wound into a knot. */
export const hair: Part = {
  name: 'hair',
  frame: headFrame(PHYSIQUE),
  shape: hairShape(),
  cell: 0.15,
  triangles: 4600,
  detail: 1.25,
  isHidden: ([x, y, z]) => scalp.distance(x, y, z) < -0.35,
  side([x, y, z], [nx, , nz]) {
    const toKnot = Math.hypot(x - KNOT[0], y - KNOT[1], z - KNOT[2]);
    if (toKnot < 3.9 && y > 11.4) return nz > 0 ? 3 : 4;
    return z > -3 ? 0 : nx > 0 ? 1 : 2;
  },
  relief: hairRelief,
  paint: paintHair,
};

function hairShape(): Shape {
  const random = seededRandom(11);
  const between = (a: number, b: number) => a + (b - a) * random();
  const mass = new Sculpture().add(scalp).keep((x, y, z) => -0.5 * overHairline([x, y, z]), 1.2);
  const comb = (from: Point, radius: number, lift: number) => {
    const phase = between(0, 6);
    const way = flowOver(scalp, {
      from,
      length: 0.98 * Math.hypot(...add(KNOT, from, -1)) + 1.6,
      // No lock finds the shortest way.
      towards: at => {
        const [dx, dy, dz] = add(KNOT, at, -1);
        const length = Math.hypot(dx, dy, dz) + 1;
        return [dx / length + 0.14 * Math.sin(0.5 * at[2] + phase), dy / length, dz / length];
      },
      height: t => -0.6 + lift * Math.sin(Math.PI * Math.min(1, 0.1 + 0.95 * t)),
      steps: 14,
    });
    // Roots are thin, so that the lock rises out of the skin.
    const radii = way.map((_, i) => radius * Math.min(1, 0.25 + 0.15 * i, 0.45 + 0.11 * (14 - i)));
    mass.add(tube(way, radii), 0.5);
  };
  const count = 38;
  for (let i = 0; i < count; i++) {
    const angle = (((i + between(0.1, 0.9)) / count) * 2 - 1) * 1.72;
    const [x, z] = [8.1 * Math.sin(angle), 8.6 * Math.cos(angle) - 0.3];
    const edge = -overHairline([x, 0, z]) + between(0.1, 1.3) + (i % 4 === 1 ? 1.6 : 0);
    comb([x, edge, z], between(0.5, 1.1), between(0.85, 1.25) + 0.35 * Math.cos(angle));
  }
  // Up from the nape.
  for (let i = 0; i < 18; i++) {
    const aside = ((i + between(0.1, 0.9)) / 18 - 0.5) * 2.6;
    const [x, z] = [6.4 * Math.sin(aside), -3 - 6.4 * Math.cos(aside)];
    comb([x, -overHairline([x, 0, z]) + between(-0.4, 0.7), z], between(0.5, 0.9), 0.8);
  }
  for (const coil of knot(between)) mass.add(coil, 0.2);
  return mass;
}

/** Coils that cross each other. */
function knot(between: (a: number, b: number) => number): Shape[] {
  const coils: Shape[] = [ellipsoid(KNOT, [2.6, 2.2, 2.5])];
  for (let i = 0; i < 9; i++) {
    const [tilt, turn, start] = [between(-0.5, 0.5), between(0, 6.3), between(0, 6.3)];
    const radius = between(2.1, 3) - 0.1 * i;
    const way = Array.from({ length: 15 }, (_, k): Point => {
      const angle = start + (k / 14) * 4.9;
      const [u, w] = [radius * Math.cos(angle), radius * Math.sin(angle)];
      const rise = -0.9 + 0.34 * i + tilt * (Math.cos(turn) * u + Math.sin(turn) * w);
      return add(KNOT, [u, rise + 0.25 * Math.sin(3 * angle), w]);
    });
    coils.push(strand(way, between(0.7, 1), 0.25));
  }
  return coils;
}
