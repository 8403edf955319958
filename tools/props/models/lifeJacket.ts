/*
 * Builds a padded jacket by cutting a flat outline, sewing front and back together and letting
 * inflateCloth fill the cover. The filled numbers become one list of points, which is drawn in at
 * the belt and then shared by the cover, its binding and the loops that place belt and cord. So
 * the drawing in has to come before all of these. The materials find their seams and tape in the
 * coordinates of the flat cloth, not on the filled shape.
 */
import { Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../../../src/math/numbers.ts';
import { blend, colour } from '../../picture/colour.ts';
import { cutSheet } from '../cutSheet.ts';
import { inflateCloth } from '../inflateCloth.ts';
import type { Material, Spot } from '../Material.ts';
import { cloth } from '../materials/cloth.ts';
import { plastic } from '../materials/plastic.ts';
import { rope } from '../materials/rope.ts';
import { noise } from '../noise.ts';
import type { Prop } from '../Prop.ts';
import type { Shape } from '../Shape.ts';
import { around, belt } from '../shapes/belt.ts';
import { tube } from '../shapes/tube.ts';
import { toRoundedBox } from '../toRoundedBox.ts';
import { binding, CELL, CLOTH, MIDDLE, outline, ROWS, sew } from './lifeJacketCover.ts';

const BELT = -0.235;

const nylon = cloth({
  dye: colour('b8400f'),
  faded: colour('d98a5a'),
  thread: colour('e6d3b0'),
  pucker: 0.0022,
  stitch: 0.011,
  weave: 0.0022,
  roughness: 0.74,
  // Gives the distance to the nearest seam and the position along it. Adding MIDDLE turns `across`
  // into the height that `outline` and ROWS use. Stitches run 0.013 and 0.032 to either side of a
  // sewn row, and 0.018 inside the rim, where `outline` is negative. At 0.02 from a row the nearer
  // line is 0.007 away.
  seam: ({ along, across }) => {
    const y = across + MIDDLE;
    const fromRow = Math.min(...ROWS.map(height => Math.abs(y - height)));
    const row = Math.min(Math.abs(fromRow - 0.013), Math.abs(fromRow - 0.032));
    const rim = Math.abs(outline(along, y) + 0.018);
    return row < rim ? [row, along] : [rim, 0.28 * Math.atan2(y - 0.05, along) + y];
  },
});
const webbing = cloth({
  dye: colour('17191c'),
  faded: colour('44464a'),
  thread: colour('6b6c6c'),
  weave: 0.003,
  seam: ({ across, halfWidth, along }) => [Math.abs(halfWidth - Math.abs(across) - 0.004), along],
});
const buckle = plastic({ tone: colour('131415'), faded: colour('3c3d40') });

/** A life jacket: slabs of foam in orange nylon, round the neck and down the chest, with a belt. */
export const lifeJacket: Prop = {
  min: [-0.354, -0.4631, -0.0889],
  max: [0.3421, 0.53, 0.0953],
  hidden: [0, 0, -1],
  triangles: 4000,
  build(model) {
    const sheet = cutSheet(outline, CELL, CLOTH);
    const cover = sew(sheet);
    const filled = inflateCloth(cover.cloth, { pressure: 2, halfThickness: 0.076, steps: 400 });
    const points = Array.from({ length: filled.length / 3 }, (_, i) =>
      new Vector3().fromArray(filled, 3 * i),
    );
    // Draws the cloth in under the belt by changing the shared points in place. Depth shrinks to
    // 0.66 at BELT, to about 0.87 at 0.045 above or below it, and hardly at all further off.
    for (const point of points) point.z *= 1 - 0.34 * Math.exp(-(((point.y - BELT) / 0.045) ** 2));
    model.add({ ...cover.shape, points }, withTape(nylon));
    model.add(binding(sheet, points, cover.front), webbing, { detail: 0.7 });

    const loop = around(points, BELT, 0.028);
    model.add(belt(loop, BELT, 0.04), webbing, { detail: 0.9 });
    // The loop is a plan, so its y is the model's z. The frontmost point near the middle carries
    // the buckle; the boards and the tail are all set forward from this depth.
    const z = Math.max(...loop.filter(({ x }) => Math.abs(x) < 0.03).map(({ y }) => y)) + 0.004;
    const plain = { bow: 0, rough: 0, worn: 0.003, cuts: 0 };
    model.board([0.004, BELT, z + 0.007], [0.07, 0.05, 0.013], buckle, plain);
    model.board([0.004, BELT, z + 0.0145], [0.034, 0.034, 0.006], buckle, plain);
    model.board([-0.05, BELT, z + 0.006], [0.018, 0.05, 0.008], buckle, plain);

    // The end of the belt hangs from its buckle.
    const tail = [
      [0.04, 0, 0.008],
      [0.058, -0.03, 0.012],
      [0.066, -0.075, 0.012],
      [0.061, -0.12, 0.014],
      [0.07, -0.17, 0.01],
    ].map(([x, y, out]) => new Vector3(x, BELT + y, z + out));
    const strap = tube(tail, 0.019, { sides: 8, steps: 14 });
    // Must come before the strap is added, since it moves the points themselves. The radius of
    // 0.019 stays across the strap, while front to back it drops to about 0.0015.
    flattenTo(strap, tail, 0.08);
    model.add(strap, webbing);

    const chest = around(points, 0.07, 0.02);
    const tie = Math.max(...chest.filter(point => Math.abs(point.x) < 0.1).map(point => point.y));
    // The cord sags from 0.075 at its ends to 0.047 in the middle. The fourth power keeps it
    // forward across the chest and bends it back by 0.02 just at the ends.
    const cord = [-0.11, -0.08, -0.04, 0, 0.04, 0.08, 0.11].map(
      x =>
        new Vector3(
          x,
          0.075 - 0.028 * Math.cos((x / 0.11) * (Math.PI / 2)),
          tie - 0.02 * (Math.abs(x) / 0.11) ** 4 + 0.002,
        ),
    );
    model.add(tube(cord, 0.0038, { sides: 6, steps: 18 }), rope(0.0038, colour('cfc8b4')));
  },
};

/** Presses a tube along a path into a strap that lies flat to the front. */
function flattenTo(shape: Shape, path: Vector3[], share: number) {
  for (const point of shape.points) {
    let nearest = path[0].z;
    for (let i = 0; i + 1 < path.length; i++) {
      // The path has to descend at each step, as level neighbours would divide by zero. The last
      // segment that starts above the point wins, and the clamp holds the final depth below the
      // path's end.
      const t = clamp((point.y - path[i].y) / (path[i + 1].y - path[i].y), 0, 1);
      if (point.y <= path[i].y) nearest = lerp(path[i].z, path[i + 1].z, t);
    }
    point.z = nearest + share * (point.z - nearest);
  }
}

const SILVER = colour('9a9d9b');
const SOOT = colour('5b5c58');

/** Strips that shine back at a searchlight, sewn on the chest. */
function withTape(material: Material): Material {
  return (spot: Spot, finish) => {
    material(spot, finish);
    // Taking the absolute value mirrors one box into two strips, centred 0.2 to either side and at
    // height 0.145 in the outline. The distance is negative inside, so `tape` runs from 1 within
    // to 0 outside.
    const distance = toRoundedBox(
      Math.abs(spot.along) - 0.2,
      spot.across + MIDDLE - 0.145,
      0.078,
      0.026,
      0.004,
    );
    const tape = smoothstep(0.0006, -0.0006, distance);
    if (tape === 0) return;
    const [a, b] = [150 * (spot.along + spot.across), 150 * (spot.along - spot.across)];
    const cells = smoothstep(0.12, 0.02, Math.min(Math.abs((a % 1) - 0.5), Math.abs((b % 1) - 0.5)));
    const worn = smoothstep(
      0.15,
      0.6,
      noise(45 * spot.x, 45 * spot.y, 3) + 0.5 * noise(130 * spot.x, 130 * spot.y, 9),
    );
    // Wear both darkens the strip and roughens it, from 0.34 up to 0.64. The blue part is called
    // `bl` because `b` already holds a diagonal coordinate.
    const [r, g, bl] = blend(SILVER, SOOT, 0.25 * cells + 0.45 * worn);
    finish.r = lerp(finish.r, r, tape);
    finish.g = lerp(finish.g, g, tape);
    finish.b = lerp(finish.b, bl, tape);
    finish.roughness = lerp(finish.roughness, 0.34 + 0.3 * worn, tape);
    finish.height += 0.0006 * tape;
  };
}
