/*
 * Assembles a closed box from two pressings, a body that stands upright and a lid drawn from its
 * end and turned to run along x. Latches, hinges, handle and bead are then placed from the shared
 * WIDTH, BACK, FRONT and RIM, so a change to one of these moves the fittings with the steel. Depth
 * is not centred on the origin, which is why `middle` recurs.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import { metal } from '../materials/metal.ts';
import { paintedSteel } from '../materials/paintedSteel.ts';
import { plastic } from '../materials/plastic.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';
import { pressing, rounded } from '../shapes/pressing.ts';
import { tube } from '../shapes/tube.ts';

const WIDTH = 0.392;
const BACK = -0.146;
const FRONT = 0.098;
/** Where lid and body meet. */
const RIM = 0.15;

/** The wire of a latch, from its lever over the hook of the lid and back. */
const BAIL = [
  [-0.0145, -0.012],
  [-0.0145, 0.004],
  [-0.014, 0.02],
  [-0.009, 0.025],
  [0.009, 0.025],
  [0.014, 0.02],
  [0.0145, 0.004],
  [0.0145, -0.012],
] as const;

const blue = paintedSteel({ paint: colour('2a5369'), faded: colour('64858f'), worn: 0.6 });
const zinc = metal({ bright: colour('d2d4d2'), dull: colour('9b9d9c'), roughness: 0.5, rust: 0.3 });
const rubber = plastic({ tone: colour('1b1b1b'), faded: colour('3f3e3b') });

/** A toolbox of folded steel, shut, its handle up. */
export const metalToolbox: Prop = {
  min: [-0.2, 0, -0.1567],
  max: [0.2, 0.3054, 0.114],
  triangles: 4495,
  build(model) {
    const middle = (BACK + FRONT) / 2;
    const deep = FRONT - BACK;
    // The body is 0.003 narrower than the lid on each side and reaches 0.004 above RIM, into the
    // lid, so no slit opens where they meet.
    const body = rounded(
      [
        [-WIDTH / 2 + 0.003, 0, 0.007],
        [WIDTH / 2 - 0.003, 0, 0.007],
        [WIDTH / 2 - 0.003, RIM + 0.004, 0.004],
        [-WIDTH / 2 + 0.003, RIM + 0.004, 0.004],
      ],
      0.0075,
    );
    const panel = (x: number, y: number) => {
      // How far a place lies within a rectangle that spans 0.17 to either side and heights 0.018
      // to 0.122. Outside it the value is negative and the steel stays flat; from 0.006 inside,
      // the panel has its full depth of 0.0035.
      const inside = Math.min(WIDTH / 2 - 0.026 - Math.abs(x), 0.052 - Math.abs(y - 0.07));
      return -0.0035 * smoothstep(0, 0.006, inside);
    };
    model.add(pressing(body, deep - 0.005, { round: 0.0035, relief: panel, rings: 36 }), blue, {
      at: placed([0, 0, middle]),
    });

    // The lid's outline lies in z and y.
    const lid = rounded(
      [
        [BACK, RIM, 0.002],
        [FRONT, RIM, 0.002],
        [FRONT, RIM + 0.03, 0.012],
        [FRONT - 0.05, RIM + 0.068, 0.014],
        [BACK + 0.05, RIM + 0.068, 0.014],
        [BACK, RIM + 0.03, 0.012],
      ],
      0.0075,
    );
    // A quarter turn about y carries the outline's first coordinate to z and the length of the
    // pressing to x. FRONT in the outline thus lands at the front of the model.
    model.add(pressing(lid, WIDTH, { round: 0.004, rings: 12 }), blue, {
      at: placed([0, 0, 0], [0, -Math.PI / 2, 0]),
    });
    for (const x of [-0.095, 0.095]) {
      // The plate is 0.003 thick and centred just above the lid's top at RIM + 0.068, so it stands
      // out by 0.002 and the rest is sunk.
      model.board([x, RIM + 0.0685, middle], [0.06, 0.003, 0.11], blue, { bow: 0, rough: 0, worn: 0.0012 });
    }

    // A bead of folded steel runs round the rim of the lid.
    const bead = rounded(
      [
        [-WIDTH / 2, BACK, 0.008],
        [WIDTH / 2, BACK, 0.008],
        [WIDTH / 2, FRONT, 0.008],
        [-WIDTH / 2, FRONT, 0.008],
      ],
      0.012,
    ).map(({ x, y }) => new Vector3(x, RIM + 0.003, y));
    // Uses as many steps as the outline has points, and closes the loop so that the bead has no
    // ends.
    model.add(tube(bead, 0.0032, { sides: 8, steps: bead.length, closed: true }), blue, { detail: 0.8 });

    // Each latch is layered outward from FRONT: a plate on the body, the hook on the lid, then the
    // lever and the wire. The wire spans the joint, from 0.012 below RIM to 0.025 above it, where
    // it crosses the hook.
    for (const x of [-0.115, 0.115]) {
      const plate = { bow: 0, rough: 0, worn: 0.0008, cuts: 0 };
      model.board([x, RIM - 0.026, FRONT + 0.0005], [0.03, 0.036, 0.003], zinc, plate);
      model.board([x, RIM + 0.019, FRONT + 0.002], [0.026, 0.018, 0.003], zinc, plate);
      model.board([x, RIM - 0.016, FRONT + 0.007], [0.024, 0.042, 0.0025], zinc, {
        ...plate,
        turn: [-0.09, 0, 0],
      });
      model.add(
        tube(
          BAIL.map(([side, up]) => new Vector3(x + side, RIM + up, FRONT + 0.0085)),
          0.0016,
          { sides: 6, steps: 16 },
        ),
        zinc,
      );
      // Turned on its side, the lathe's height runs along x. Starting 0.012 left of the latch, its
      // length of 0.024 matches the lever's width, and it sits at the lever's lower edge.
      const roll = placed([x - 0.012, RIM - 0.0375, FRONT + 0.0105], [0, 0, -Math.PI / 2]);
      model.add(
        lathe(
          [
            [0, 0],
            [0.003, 0],
            [0.003, 0.024],
            [0, 0.024],
          ],
          10,
        ),
        zinc,
        { at: roll },
      );
    }
    for (const x of [-0.12, 0.12]) {
      // Starts 0.028 to the left so that the barrel, 0.056 long, is centred on its hinge. Its axis
      // stands 0.005 behind BACK, just more than its radius, so it lies against the steel.
      const barrel = placed([x - 0.028, RIM + 0.002, BACK - 0.005], [0, 0, -Math.PI / 2]);
      model.add(
        lathe(
          [
            [0, 0],
            [0.0048, 0],
            [0.0048, 0.056],
            [0, 0.056],
          ],
          10,
        ),
        zinc,
        { at: barrel },
      );
    }

    const top = RIM + 0.068;
    for (const side of [-1, 1]) {
      model.board([0.082 * side, top + 0.0045, middle], [0.024, 0.008, 0.03], zinc, {
        bow: 0,
        rough: 0,
        worn: 0.002,
      });
    }
    // The feet end within the two blocks at 0.082. The handle leans back by 0.12 of its height,
    // which makes 0.0094 at the top.
    const bail = [
      [-0.082, 0.006],
      [-0.083, 0.04],
      [-0.074, 0.07],
      [-0.05, 0.078],
      [0.05, 0.078],
      [0.074, 0.07],
      [0.083, 0.04],
      [0.082, 0.006],
    ].map(([x, y]) => new Vector3(x, top + y, middle - 0.12 * y));
    model.add(tube(bail, 0.0036, { sides: 8, steps: 36 }), zinc);
    // Follows the straight top of the wire, with the same lean written out as 0.0094. If the
    // wire's height or lean changes, this must change too, or the wire leaves the rubber.
    const grip = [-0.052, -0.026, 0, 0.026, 0.052].map(x => new Vector3(x, top + 0.0785, middle - 0.0094));
    model.add(tube(grip, 0.0085, { sides: 14, steps: 12 }), rubber);
  },
};
