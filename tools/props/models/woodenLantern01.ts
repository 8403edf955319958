/*
 * Assembles a lantern from a body with four equal sides and parts that occur once. `build` lays
 * the base and ceiling, then describes the side that faces +z and repeats it by quarter turns,
 * pane included. `addRoof` and `addFittings` then add the metal parts and the wooden grip. The
 * heights are plain numbers that fit each other across these functions, so whoever moves one part
 * must move what rests on it.
 */
import { Matrix4, Vector3 } from 'three';
import { colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { dirt } from '../materials/dirt.ts';
import { lanternGlass } from '../materials/lanternGlass.ts';
import { metal } from '../materials/metal.ts';
import { nailed } from '../materials/nailed.ts';
import { wood } from '../materials/wood.ts';
import type { Prop } from '../Prop.ts';
import { type PropModel, placed, type Triple } from '../PropModel.ts';
import type { Shape } from '../Shape.ts';
import { lathe } from '../shapes/lathe.ts';
import { tube } from '../shapes/tube.ts';

const teak = wood({
  young: colour('87532f'),
  dark: colour('392114'),
  grey: colour('9c8a76'),
  weathered: 0.3,
  year: 0.009,
  knots: 0,
  fine: 2.2,
  depth: 0.0003,
});
const frame = nailed(teak, { inset: 0.011, across: 1, radius: 0.0018 });
const tin = metal({ bright: colour('55534f'), dull: colour('232426'), rust: 0.42, rubbed: 0.8 });
const brass = metal({ bright: colour('bf9a55'), dull: colour('6b4f2a'), rust: 0 });
/**
 * `paint` hands the same `finish` to one texel after another, so a material has to write all six
 * values, or those of the texel before would stay.
 */
const soot: Material = (_, finish) => {
  Object.assign(finish, { r: 0.006, g: 0.005, b: 0.005, roughness: 0.95, metalness: 0, height: 0 });
};
const WALL = 0.094;

/** A ship's lantern: a teak frame under a tin roof, with a door to the front. Its panes are apart from the rest. */
export const woodenLantern01: Prop = {
  min: [-0.1105, -0.0104, -0.1106],
  max: [0.1105, 0.5185, 0.124],
  weather: dirt({ splash: 0.02, amount: 0.6 }),
  build(model) {
    const fine = { rough: 0.0004, bow: 0, worn: 0.002, cuts: 0 };
    for (const x of [-1, 1]) model.board([0.07 * x, -0.004, 0], [0.03, 0.0128, 0.19], teak, fine);
    // Steps of 0.0735 for boards 0.0722 wide leave joints of 1.3 mm.
    for (const x of [-1, 0, 1])
      model.board([0.0735 * x, 0.0115, 0], [0.0722, 0.019, 0.2206], teak, { ...fine, worn: 0.003 });
    model.board([0, 0.3125, 0], [0.216, 0.014, 0.214], teak, { ...fine, worn: 0.003 });
    for (let turn = 0; turn < 4; turn++) {
      const around = new Matrix4().makeRotationY((turn * Math.PI) / 2);
      const spun = ([x, y, z]: Triple): Triple => {
        const point = new Vector3(x, y, z).applyMatrix4(around);
        return [point.x, point.y, point.z];
      };
      // Extents have no direction, so they aren't rotated: x and z just swap at odd turns. A rail
      // of 0.142 × 0.028 × 0.015 becomes 0.015 × 0.028 × 0.142.
      const size = ([x, y, z]: Triple): Triple => (turn % 2 ? [z, y, x] : [x, y, z]);
      const bar = (middle: Triple, extent: Triple, material = frame, worn = 0.002) =>
        model.board(spun(middle), size(extent), material, { ...fine, worn });
      // One post a turn is enough, as the quarter turns take this corner to the other three.
      bar([WALL - 0.011, 0.163, WALL - 0.011], [0.024, 0.284, 0.024]);
      // The rails fill the space between the posts: 2 × (0.083 − 0.012) = 0.142.
      bar([0, 0.035, WALL - 0.009], [0.142, 0.028, 0.015]);
      bar([0, 0.292, WALL - 0.009], [0.142, 0.026, 0.015]);
      // Glazing bars stand before the glass.
      bar([0, 0.166, 0.0875], [0.009, 0.26, 0.008], teak, 0.0012);
      bar([0, 0.164, 0.0875], [0.142, 0.009, 0.007], teak, 0.0012);
      // The pane is a shape rather than a board, so it takes the whole rotation. `LAYERS` has two
      // texture sets for the lantern, numbered 0 and 1.
      model.add(pane(), lanternGlass, { at: around, set: 1 });
    }
    addRoof(model);
    addFittings(model);
  },
};

/** A hipped roof with a vented chimney, and the handle above it. */
function addRoof(model: PropModel) {
  // An eighth of a turn brings the flat sides of the four-sided roof in line with the body. A
  // radius of 0.149 at the corners is then 0.149 × cos 45° ≈ 0.105 at the sides.
  const diagonal = placed([0, 0, 0], [0, Math.PI / 4, 0]);
  model.add(
    lathe(
      [
        [0, 0.318],
        [0.147, 0.3185],
        [0.149, 0.3225],
        [0.142, 0.327],
        [0.075, 0.371],
        [0.064, 0.376],
        [0, 0.376],
      ],
      4,
    ),
    tin,
    { at: diagonal },
  );
  model.add(
    lathe(
      [
        [0, 0.372],
        [0.052, 0.372],
        [0.052, 0.378],
        [0.042, 0.382],
        [0.042, 0.404],
        [0.052, 0.406],
        [0.058, 0.41],
        [0.057, 0.414],
        [0.048, 0.42],
        [0.028, 0.43],
        [0.01, 0.435],
        [0, 0.4355],
      ],
      20,
    ),
    tin,
  );
  // The profile starts at the rim and not on the axis, so the back stays open; it is sunk into the
  // chimney's wall.
  const vent = lathe(
    [
      [0.0052, -0.001],
      [0.0052, 0.0008],
      [0, 0.0008],
    ],
    8,
  );
  // The circle's radius of 0.042 is that of the chimney wall between y 0.382 and 0.404, and 0.393
  // is halfway up.
  for (let i = 0; i < 10; i++) {
    const angle = (i / 10) * 2 * Math.PI;
    model.add(vent, soot, {
      at: placed([0.042 * Math.sin(angle), 0.393, 0.042 * Math.cos(angle)], [Math.PI / 2, 0, -angle]),
    });
  }
  const arch = Array.from({ length: 13 }, (_, i) => {
    const angle = (i / 12) * Math.PI;
    // An exponent below 1 lifts the shoulders of the arch: at 30° it makes 0.5 into 0.57. The
    // angle must stay within 0 to π, because a negative sine would give NaN.
    return new Vector3(0.083 * Math.cos(angle), 0.348 + 0.161 * Math.sin(angle) ** 0.8, 0);
  });
  model.add(tube(arch, 0.003, { sides: 6, steps: 22 }), tin);
  for (const side of [-1, 1]) {
    const stud = lathe(
      [
        [0, -0.009],
        [0.008, -0.007],
        [0.009, 0],
        [0.0065, 0.005],
        [0, 0.006],
      ],
      12,
    );
    model.add(stud, tin, { at: placed([0.081 * side, 0.35, 0], [0, 0, (-side * Math.PI) / 2]) });
  }
  const grip = lathe(
    [
      [0, -0.038],
      [0.0062, -0.038],
      [0.0082, -0.033],
      [0.0096, 0],
      [0.0082, 0.033],
      [0.0062, 0.038],
      [0, 0.038],
    ],
    14,
  );
  // 0.509 is the peak of the arch, 0.348 + 0.161, so the two must move together.
  model.add(grip, teak, { at: placed([0, 0.509, 0], [0, 0, Math.PI / 2]) });
}

/** Hinges and a latch. */
function addFittings(model: PropModel) {
  for (const y of [0.09, 0.24]) {
    model.board([-0.083, y, 0.0955], [0.03, 0.014, 0.003], brass, {
      worn: 0.0008,
      rough: 0,
      bow: 0,
      cuts: 0,
    });
    const pin = lathe(
      [
        [0, -0.01],
        [0.0034, -0.01],
        [0.0034, 0.01],
        [0, 0.01],
      ],
      10,
    );
    model.add(pin, brass, { at: placed([-0.0995, y, 0.0955]) });
  }
  model.board([0.083, 0.165, 0.0965], [0.014, 0.034, 0.004], brass, {
    worn: 0.0008,
    rough: 0,
    bow: 0,
    cuts: 0,
  });
  // The hook starts just inside the plate, whose face is at z 0.0985, and ends within the knob
  // added below.
  const hook = [
    [0.083, 0.165, 0.098],
    [0.083, 0.165, 0.11],
    [0.079, 0.162, 0.1165],
    [0.068, 0.16, 0.118],
  ];
  model.add(
    tube(
      hook.map(point => new Vector3(...point)),
      0.0028,
      { steps: 8 },
    ),
    brass,
  );
  const knob = lathe(
    [
      [0, -0.005],
      [0.005, -0.004],
      [0.0062, 0],
      [0.005, 0.004],
      [0, 0.005],
    ],
    12,
  );
  model.add(knob, brass, { at: placed([0.066, 0.16, 0.1178], [Math.PI / 2, 0, 0]) });
}

/** A single sheet: nobody sees its back. */
function pane(): Shape {
  const [x, low, high, z] = [0.076, 0.0525, 0.28, 0.083];
  // They run anticlockwise as seen from +z, which makes that the front by three's convention.
  const corners = [
    [-x, low],
    [x, low],
    [x, high],
    [-x, high],
  ];
  // Faces name their points by index; mapping both from `corners` keeps the two in step.
  return {
    points: corners.map(([u, v]) => new Vector3(u, v, z)),
    charts: [{ faces: [corners.map(([u, v], point) => ({ point, u, v }))] }],
  };
}
