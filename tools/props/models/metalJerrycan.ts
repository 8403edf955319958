/*
 * Presses the can's body from a rounded outline, then adds three tube handles, a turned cap and a
 * wire lever. Cap and lever are drawn upright around the origin and carried to the slanting corner
 * by one matrix, `neck`. The functions below supply surface detail: `relief` shapes the pressing
 * itself, while `stencil` and `weld` are called through the green paint with places on the
 * surface.
 */
import { Vector3 } from 'three';
import { clamp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import { lineWidth, toLetters } from '../lettering.ts';
import type { Spot } from '../Material.ts';
import { paintedSteel } from '../materials/paintedSteel.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';
import { pressing, rounded } from '../shapes/pressing.ts';
import { tube } from '../shapes/tube.ts';
import { toRoundedBox } from '../toRoundedBox.ts';

const DEPTH = 0.162;
/** The middle of the pressed panel, and its half sizes. */
const PANEL = { x: 0, y: 0.195, width: 0.128, height: 0.152 };

/**
 * `stencil` reads CARGO and TALL, which are set further down, so it must not be called until the
 * module has run to its end.
 */
const green = paintedSteel({ paint: colour('46502f'), faded: colour('7f8467'), stencil, pressed: weld });
const cap = paintedSteel({ paint: colour('414b2d'), faded: colour('747a5e'), worn: 0.75 });

/** Twenty litres in pressed steel, with three handles and a cap under a lever. */
export const metalJerrycan: Prop = {
  min: [-0.1881, 0, -0.0859],
  max: [0.1724, 0.4999, 0.0859],
  triangles: 3497,
  build(model) {
    const outline = rounded(
      [
        [-0.172, 0, 0.034],
        [0.172, 0, 0.034],
        [0.172, 0.426, 0.05],
        [-0.075, 0.44, 0.03],
        [-0.172, 0.355, 0.04],
      ],
      0.0085,
    );
    model.add(pressing(outline, DEPTH, { round: 0.026, relief, rings: 44 }), green);

    for (const z of [-0.052, 0, 0.052]) {
      // Both ends start below the top of the body, so no gap shows at the joints. Below a height
      // of 0.44 the outer handles lean inward: at 0.42 the factor is 0.96, and 0.052 becomes about
      // 0.05.
      const path = [
        [-0.06, 0.425],
        [-0.056, 0.462],
        [-0.034, 0.489],
        [0.04, 0.4905],
        [0.11, 0.487],
        [0.132, 0.462],
        [0.136, 0.42],
      ].map(([x, y]) => new Vector3(x, y, z * (1 - 2 * Math.max(0, 0.44 - y))));
      model.add(tube(path, 0.0095, { sides: 10, steps: 26 }), green, { detail: 0.8 });
    }

    // The neck stands on the slanting corner.
    const neck = placed([-0.126, 0.392, 0], [0, 0, Math.atan2(0.097, 0.085)]);
    // Pairs of radius and height. The profile begins and ends at radius 0, which closes it, and
    // starts at -0.004 so that its foot is sunk in the body.
    const bottle = [
      [0, -0.004],
      [0.034, -0.004],
      [0.034, 0.004],
      [0.027, 0.008],
      [0.027, 0.022],
      [0.034, 0.023],
      [0.036, 0.026],
      [0.036, 0.036],
      [0.033, 0.04],
      [0.02, 0.043],
      [0, 0.0435],
    ] as const;
    model.add(lathe(bottle, 28), cap, { at: neck });
    // The lever turns on two ears, lies over the cap and is closed in front of it.
    const plate = { bow: 0, rough: 0, worn: 0.001, cuts: 0 };
    const half = [
      [0.044, 0.01, 0.036],
      [0.034, 0.026, 0.0385],
      [0.008, 0.044, 0.039],
      [-0.02, 0.046, 0.038],
      [-0.042, 0.036, 0.03],
      [-0.05, 0.03, 0.012],
    ] as const;
    // The second half is the first one mirrored in z and walked backwards, so the wire goes from
    // one ear over the cap, across the front and back to the other ear.
    const lever = [...half, ...half.toReversed().map(([x, y, z]) => [x, y, -z] as const)];
    const wire = lever.map(point => new Vector3(...point));
    model.add(tube(wire, 0.0036, { sides: 7, steps: 34 }), cap, { at: neck, detail: 0.7 });
    // The boards are laid out in the neck's coordinates and moved there afterwards. Remembering
    // the count picks out just the pieces added from here on; anything else added before the move
    // would be carried along too.
    const parts = model.pieces.length;
    model.board([-0.004, 0.0465, 0], [0.017, 0.0045, 0.078], cap, plate);
    for (const z of [-0.0335, 0.0335]) model.board([0.042, 0.006, z], [0.016, 0.022, 0.004], cap, plate);
    for (const { points } of model.pieces.slice(parts)) for (const point of points) point.applyMatrix4(neck);
  },
};

/** A sunken panel, crossed by two ribs. */
function relief(x: number, y: number): number {
  const [px, py] = [x - PANEL.x, y - PANEL.y];
  const sunken = smoothstep(0, -0.011, toRoundedBox(px, py, PANEL.width, PANEL.height, 0.03));
  // Distance from each diagonal of the panel, as a cross product divided by the diagonal's length.
  // It is 0 at the centre for both, and about 0.098 halfway up a side.
  const ribs = [-1, 1].map(slant => {
    const [dx, dy] = [PANEL.width, slant * PANEL.height];
    return Math.abs(px * dy - py * dx) / Math.hypot(dx, dy);
  });
  const rib = Math.max(...ribs.map(distance => smoothstep(0.017, 0.006, distance)));
  // Where a rib is full the sinking is cancelled, so ribs lie level with the steel round the
  // panel. Taking the larger rib above keeps their crossing from counting twice.
  return -0.0065 * sunken * (1 - rib);
}

const CARGO = 'DIESEL';
const TALL = 0.03;

function stencil(x: number, y: number, z: number): number {
  // The faces lie near 0.081 from the middle, less 0.0065 in the panel, so this leaves out the
  // side walls but keeps the sunken steel.
  if (Math.abs(z) < 0.06 || y > 0.42) return 0;
  // The sign of z turns the text round on the back, so that it reads from left to right on both
  // faces.
  const u = (Math.sign(z) * x) / TALL + lineWidth(CARGO) / 2;
  const v = (y - 0.278) / TALL;
  return clamp((0.11 - toLetters(CARGO, u, v)) / 0.03, 0, 1);
}

/** The two halves are welded together all round. */
function weld({ z, x, y, ny }: Spot): number {
  // Leaves the broad faces without a seam. The test of the normal spares the slanting corner,
  // which partly falls within these limits but has a normal that points well upward, about 0.75.
  const inside = Math.abs(x) < 0.15 && y > 0.02 && y < 0.4 && Math.abs(ny) < 0.5;
  return inside ? 0 : 0.0016 * smoothstep(0.0055, 0.0035, Math.abs(z));
}
