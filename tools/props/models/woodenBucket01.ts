/*
 * Builds a pail from separate staves set in a circle, then adds the bottom, hoops, rivets and
 * handle. Nearly everything is measured from `radiusAt`, so the hoops follow the same widening as
 * the wood. `stave` returns each board twice over, as bent rings for the model and as straight
 * places for the grain, and the two must keep the same order of points.
 */
import { Vector3 } from 'three';
import { colour } from '../../picture/colour.ts';
import { dirt } from '../materials/dirt.ts';
import { metal } from '../materials/metal.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import type { Shape } from '../Shape.ts';
import { lathe } from '../shapes/lathe.ts';
import { loft } from '../shapes/loft.ts';
import { tube } from '../shapes/tube.ts';

/**
 * Has to be even: the ears are the staves at 0 and STAVES / 2, and an odd number would leave just
 * one.
 */
const STAVES = 16;
const oak = wood({ young: colour('a1784c'), grey: colour('a99c8c'), year: 0.007, knots: 0.4, fine: 1.5 });
const iron = metal({ bright: colour('6d6a66'), rust: 0.62 });

/** Outer radius at a height: it widens upward. */
const radiusAt = (y: number) => 0.138 + 0.085 * y;

/** A coopered pail with two hoops; its handle hangs in two longer staves. */
export const woodenBucket01: Prop = {
  min: [-0.1843, -0.0001, -0.1696],
  max: [0.1825, 0.55, 0.1723],
  weather: dirt({ splash: 0.08 }),
  build(model) {
    for (let i = 0; i < STAVES; i++) {
      const isEar = i % (STAVES / 2) === 0;
      const top = isEar ? 0.378 : 0.322 + 0.004 * model.random();
      model.add(stave((i / STAVES) * 2 * Math.PI, top, isEar, model.random), oak);
    }
    // The disc reaches radius 0.132, while the staves' inner face is at about 0.124 here, so its
    // edge is buried in the wood as in a groove.
    model.add(
      lathe(
        [
          [0, 0.02],
          [0.132, 0.02],
          [0.132, 0.034],
          [0, 0.034],
        ],
        24,
      ),
      oak,
    );
    for (const [y, height] of [
      [0.05, 0.024],
      [0.245, 0.026],
    ]) {
      const [low, high] = [radiusAt(y), radiusAt(y + height)];
      // The band repeats its first point to close the section. Its inner side lies 0.001 under the
      // nominal surface, deeper than the 0.0008 by which a stave may sit back, so no gap shows.
      const band = [
        [low - 0.001, y],
        [low + 0.0022, y],
        [high + 0.0022, y + height],
        [high - 0.001, y + height],
        [low - 0.001, y],
      ] as const;
      model.add(lathe(band, 40), iron);
      const rivet = lathe(
        [
          [0, -0.001],
          [0.005, -0.001],
          [0.0035, 0.0018],
          [0, 0.0025],
        ],
        8,
      );
      for (const lift of [0.007, 0.018]) {
        const r = radiusAt(y + lift) + 0.0022;
        // The angle 0.5 occurs in the position and again in the turn, which points the rivet's
        // axis straight out from the pail. Change them together.
        model.add(rivet, iron, {
          at: placed([r * Math.sin(0.5), y + lift, r * Math.cos(0.5)], [Math.PI / 2, 0, -0.5]),
        });
      }
    }
    const arch = Array.from({ length: 13 }, (_, i) => {
      const angle = (i / 12) * Math.PI;
      // A power below 1 lifts the shoulders of the arch: at 30 degrees the factor is 0.55 instead
      // of 0.5. The angle stays between 0 and π, since a negative sine would give NaN.
      return new Vector3(0.174 * Math.cos(angle), 0.352 + 0.186 * Math.sin(angle) ** 0.85, 0);
    });
    model.add(tube(arch, 0.0032, { sides: 7, steps: 26 }), iron);
    for (const side of [-1, 1]) {
      const pin = lathe(
        [
          [0, -0.016],
          [0.006, -0.016],
          [0.006, 0.012],
          [0.01, 0.012],
          [0.008, 0.016],
          [0, 0.017],
        ],
        10,
      );
      // Shares the height 0.352 with the ends of the arch. The opposite turns point both heads
      // outward, and the wire at 0.174 fits between the stave and the head.
      model.add(pin, iron, { at: placed([0.1665 * side, 0.352, 0], [0, 0, (-side * Math.PI) / 2]) });
    }
    const grip = lathe(
      [
        [0, -0.055],
        [0.009, -0.055],
        [0.0115, -0.05],
        [0.0135, -0.02],
        [0.0135, 0.02],
        [0.0115, 0.05],
        [0.009, 0.055],
        [0, 0.055],
      ],
      14,
    );
    model.add(grip, oak, { at: placed([0, 0.5375, 0], [0, 0, Math.PI / 2]) });
  },
};

/** A board bent round the pail: its place in the wood is that of a straight one. */
function stave(turn: number, top: number, isEar: boolean, random: () => number): Shape {
  // Takes 0.004 off each side, which leaves a narrow joint of 0.008 radians between neighbours.
  const half = Math.PI / STAVES - 0.004;
  // Heights must rise. An ear gets extra rings so that it can narrow to 0.82 at 0.35 and to half
  // its width at the top.
  const heights = isEar ? [0, 0.006, 0.16, 0.32, 0.35, 0.37, top] : [0, 0.006, 0.16, top - 0.005, top];
  const proud = 0.0016 * (random() - 0.5);
  const places: Vector3[][] = [];
  const rings = heights.map((y, i) => {
    const isEnd = i === 0 || i === heights.length - 1;
    const narrow = isEar && y > 0.34 ? (y > 0.375 ? 0.5 : 0.82) : 1;
    // The end rings draw in by 0.002 on both faces, which bevels the ends from 0.016 thick to
    // about 0.012.
    const outside = radiusAt(y) + proud - (isEnd ? 0.002 : 0);
    const inside = radiusAt(y) - 0.016 + (isEnd ? 0.002 : 0);
    // Goes once round the board, as shares of the half width with a radius. The steps near 1 and
    // -1 bevel the long edges.
    const section = [
      [-0.86, inside],
      [0, inside],
      [0.86, inside],
      [1, inside + 0.002],
      [1, outside - 0.0018],
      [0.88, outside],
      [0, outside],
      [-0.88, outside],
      [-1, outside - 0.0018],
      [-1, inside + 0.002],
    ];
    // Unrolls the bend: the angle times the radius gives a flat width, about 0.0265 to either side
    // at the foot, and depth is counted from the nominal surface.
    places.push(
      section.map(([share, r]) => new Vector3(y, share * narrow * half * radiusAt(y), r - radiusAt(y))),
    );
    return section.map(([share, r]) => {
      const angle = turn + share * narrow * half;
      return new Vector3(r * Math.cos(angle), y, r * Math.sin(angle));
    });
  });
  return { ...loft(rings, { places }), texelRatio: 0.7 };
}
