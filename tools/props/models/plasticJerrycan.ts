/*
 * Forms a canister from one pressing, whose outline is drawn from the side and turned into place,
 * with a tube for the handle and two turned caps. The caps and the handle are given directly in
 * model coordinates and do not take that turn. Broad shapes come from `relief`, which works in the
 * outline's coordinates, while the parting line, lettering and ribs are small heights added by the
 * plastics.
 */
import { Vector3 } from 'three';
import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import { lineWidth, toLetters } from '../lettering.ts';
import type { Spot } from '../Material.ts';
import { plastic } from '../materials/plastic.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';
import { pressing, rounded } from '../shapes/pressing.ts';
import { tube } from '../shapes/tube.ts';
import { toRoundedBox } from '../toRoundedBox.ts';

const DEPTH = 0.268;

const red = plastic({
  tone: colour('96180f'),
  faded: colour('b4513c'),
  // The two heights can simply be added, as the parting line ends 0.0022 from the middle and the
  // letters begin beyond 0.12.
  moulded: ({ x, y, z }) => parting(x) + letters(x, y, z),
});
const black = plastic({ tone: colour('17181a'), faded: colour('46474a'), moulded: grips });

/** A boat's fuel canister of blown plastic, with its handle moulded on. */
export const plasticJerrycan: Prop = {
  min: [-0.1347, -0.0001, -0.1665],
  max: [0.1333, 0.3183, 0.1741],
  triangles: 3000,
  build(model) {
    // Its outline lies in z and y.
    const side = placed([0, 0, 0], [0, -Math.PI / 2, 0]);
    const outline = rounded(
      [
        [-0.166, 0, 0.036],
        [0.172, 0, 0.036],
        [0.172, 0.196, 0.04],
        [0.092, 0.262, 0.037],
        [0.03, 0.232, 0.05],
        [-0.1, 0.232, 0.05],
        [-0.166, 0.256, 0.037],
      ],
      0.0075,
    );
    model.add(pressing(outline, DEPTH, { round: 0.034, relief, rings: 40 }), red, { at: side });

    // Both ends lie below the top of the body, so the handle grows out of it.
    const handle = [
      [0.088, 0.235],
      [0.074, 0.276],
      [0.045, 0.298],
      [-0.02, 0.3035],
      [-0.09, 0.301],
      [-0.132, 0.282],
      [-0.145, 0.235],
    ].map(([z, y]) => new Vector3(0, y, z));
    const grip = tube(handle, 0.0145, {
      sides: 14,
      steps: 30,
      // The sixth power keeps the grip near 0.0145 over most of its length and flares it to 0.0215
      // at both ends. A quarter of the way along it has gained only about 0.0001.
      radiusAt: t => 0.0145 + 0.007 * (2 * t - 1) ** 6,
    });
    // Widens the section to an oval. This works because the path lies at x = 0; elsewhere it would
    // shift the handle as well.
    for (const point of grip.points) point.x *= 1.35;
    model.add(grip, red);

    // The neck sits on the slanting edge between (0.172, 0.196) and (0.092, 0.262). Tilting by
    // atan(0.066 / 0.080), about 0.69, sets it square to that slope.
    const neck = placed([0.0, 0.226, 0.135], [0.69, 0, 0]);
    const stopper = [
      [0, 0],
      [0.036, 0],
      [0.036, 0.009],
      [0.031, 0.011],
      [0.031, 0.014],
      [0.0335, 0.015],
      [0.0335, 0.036],
      [0.031, 0.039],
      [0.014, 0.0395],
      [0.013, 0.037],
      [0, 0.037],
    ] as const;
    model.add(lathe(stopper, 32), black, { at: neck });
    const vent = [
      [0, 0],
      [0.013, 0],
      [0.013, 0.013],
      [0.011, 0.015],
      [0, 0.015],
    ] as const;
    // The top is level at 0.232 here, so the vent needs no tilt and its foot is sunk by 0.001.
    model.add(lathe(vent, 16), black, { at: placed([0.052, 0.231, -0.05]) });
  },
};

/** A sunken panel on either side, with two beads that stiffen it. */
function relief(x: number, y: number): number {
  const [px, py] = [x - 0.004, y - 0.112];
  const outside = toRoundedBox(px, py, 0.125, 0.072, 0.03);
  const beads = Math.max(...[-0.038, -0.016].map(at => smoothstep(0.0065, 0.002, Math.abs(py - at))));
  // Ends the beads at 0.111 from the centre, short of the panel's edge at 0.125.
  const ends = smoothstep(0.111, 0.101, Math.abs(px));
  // A bead rises 0.004 from a floor 0.005 deep, so it stays 0.001 below the surrounding wall.
  return -0.005 * smoothstep(0, -0.009, outside) + 0.004 * beads * ends;
}

/** Where the two halves of the mould met. */
function parting(x: number): number {
  return 0.0009 * smoothstep(0.0022, 0.0005, Math.abs(x));
}

const VOLUME = '20 L';
const TALL = 0.034;

function letters(x: number, y: number, z: number): number {
  if (Math.abs(x) < 0.12) return 0;
  // Seen from the side where x is positive, z grows to the left; on the other side it grows to the
  // right. The sign makes the text readable on both.
  const u = (-Math.sign(x) * z) / TALL + lineWidth(VOLUME) / 2;
  return 0.0012 * clamp((0.12 - toLetters(VOLUME, u, (y - 0.116) / TALL)) / 0.05, 0, 1);
}

/** Ribs round a cap. */
function grips({ across, deep, halfDepth, along }: Spot): number {
  const out = Math.hypot(across, deep) / halfDepth;
  // A whole number of ribs makes the pattern meet itself where the angle jumps from π to -π.
  const rib = smoothstep(-0.2, 0.5, Math.cos(28 * Math.atan2(deep, across)));
  // Ribs fade in between 0.86 and 0.9 of `halfDepth`, which keeps the middle of the top smooth.
  return 0.0011 * rib * smoothstep(0.86, 0.9, out) * smoothstep(-0.006, -0.002, along);
}
