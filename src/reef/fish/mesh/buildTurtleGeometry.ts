/*
 * Puts a turtle together from two domed shell halves and a set of limbs: neck, flippers, tail and,
 * at the fine level, eyes. The parts share no vertices; they overlap instead, with the limbs
 * rooted inside the shell's outline. Head and +z point the same way, and the shell's constants set
 * both its outline and the coordinates stored with its vertices.
 */
import type { BufferGeometry } from 'three';
import { FishPart } from '../FishPart.ts';
import { addLimb, type LimbPoint } from './addLimb.ts';
import { FishMeshBuilder } from './FishMeshBuilder.ts';

/** Half of the shell's width and length, and the place of its middle along z. */
const HALF_WIDTH = 0.28;
const HALF_LENGTH = 0.36;
const CENTER = -0.02;

/**
 * The first point lies inside the shell, whose front rim is at z 0.354. Moving it forward past the
 * rim would open a gap.
 */
const neck: readonly LimbPoint[] = [
  [0, 0, 0.26, 0.075, 0.75],
  [0, 0.01, 0.36, 0.065, 0.8],
  [0, 0.02, 0.44, 0.07, 0.85],
  [0, 0.02, 0.5, 0.06, 0.8],
  [0, 0, 0.54, 0.03, 0.7],
];

/**
 * Starts inside the shell too: the rear rim is at z -0.337.
 */
const tail: readonly LimbPoint[] = [
  [0, -0.02, -0.3, 0.04, 0.6],
  [0, -0.03, -0.46, 0.004, 0.6],
];

/** On the +x side: root, direction, length and half width. Front flippers have the first numbers. */
const flippers = [
  { x: 0.2, z: 0.18, out: 1.2 * Math.SQRT1_2, ahead: 0.2 * Math.SQRT1_2, length: 0.48, width: 0.07 },
  { x: 0.13, z: -0.26, out: 0.8, ahead: -0.6, length: 0.24, width: 0.06 },
] as const;

const DETAIL = [
  { around: 30, rings: 7, neckSides: 9, flipperParts: 8, flipperSides: 7, tailSides: 5 },
  { around: 14, rings: 3, neckSides: 5, flipperParts: 4, flipperSides: 4, tailSides: 3 },
] as const;

/** A sea turtle, at the fine level 0 or a coarse one for all others. */
export function buildTurtleGeometry({ lod = 0 } = {}): BufferGeometry {
  const detail = DETAIL[lod ? 1 : 0];
  const builder = new FishMeshBuilder();
  // Both halves follow one outline, and no strip joins them. The upper rim is at y -0.02 and the
  // lower at -0.015, so they overlap by 0.005; raising one or lowering the other would open a
  // slit.
  addShell(builder, detail, true);
  addShell(builder, detail, false);
  const skin = { part: FishPart.SKIN, data: () => [0, 1] as const };
  addLimb(builder, neck, { ...skin, sides: detail.neckSides });
  if (!lod) addEyes(builder);
  flippers.forEach((flipper, pair) => {
    for (const side of [1, -1]) {
      // Front flippers are 0 on the +x side and 1 on the other, rear ones 2 and 3.
      const number = 2 * pair + (side > 0 ? 0 : 1);
      addLimb(builder, flipperPoints(flipper, side, detail.flipperParts), {
        sides: detail.flipperSides,
        part: FishPart.FLIPPER,
        data: along => [along, number],
      });
    }
  });
  addLimb(builder, tail, { ...skin, sides: detail.tailSides });
  return builder.build();
}

/** Adds the arched upper shell or the flat lower one. */
function addShell(builder: FishMeshBuilder, { around, rings }: (typeof DETAIL)[number], isUpper: boolean) {
  const part = isUpper ? FishPart.CARAPACE : FishPart.SKIN;
  const middle = builder.v(0, isUpper ? 0.2 : -0.07, CENTER, 0.52, part, 0, isUpper ? 0 : 2);
  const circles = Array.from({ length: rings }, (_, i) => {
    const share = (i + 1) / rings;
    return Array.from({ length: around }, (_, j) => {
      // The lower half goes around the other way, so that its faces point down.
      const angle = ((isUpper ? 2 : -2) * Math.PI * j) / around;
      const radius = shellRadius(angle) * share;
      const x = radius * Math.sin(angle);
      const ahead = radius * Math.cos(angle);
      // The exponent keeps the arch full far out: at a share of 0.6, straight to the side, it
      // still stands at 0.146 of the 0.2 on top. The cosine lowers the front and raises the rear
      // by a tenth.
      const y = isUpper
        ? 0.2 * (1 - share * share) ** 0.6 * (1 - 0.1 * Math.cos(angle)) - 0.02 * share * share
        : -0.07 * (1 - share ** 3) - 0.015;
      const z = CENTER + ahead;
      // On the upper shell the last two numbers place the vertex within the outline, roughly from
      // -1 to 1. The lower half stores 2 as the last one, which the upper never reaches.
      return builder.v(x, y, z, 0.5 - z, part, x / HALF_WIDTH, isUpper ? ahead / HALF_LENGTH : 2);
    });
  });
  builder.dome(middle, circles);
}

/** An ellipse that narrows toward the tail; the angle starts at the head. */
function shellRadius(angle: number): number {
  const across = Math.sin(angle) / HALF_WIDTH;
  const along = Math.cos(angle) / HALF_LENGTH;
  const ahead = Math.cos(angle);
  // Stretches the front to 0.36 × 1.04 = 0.374 and shortens the rear to 0.36 × 0.88 = 0.317;
  // straight to the sides the radius stays at 0.28.
  const taper = (1 - 0.12 * Math.max(0, -ahead) ** 3) * (1 + 0.04 * Math.max(0, ahead));
  return taper / Math.hypot(across, along);
}

/**
 * Places points from the root out along a line that bends back with the square of the way, by a
 * quarter of the length at the tip. A negative side mirrors x.
 */
function flipperPoints(
  { x, z, out, ahead, length, width }: (typeof flippers)[number],
  side: number,
  parts: number,
): LimbPoint[] {
  return Array.from({ length: parts + 1 }, (_, k) => {
    const t = k / parts;
    // Widest a little over a third of the way out. The cap holds the sine at 0 near the tip, where
    // it would turn negative, so a front flipper ends at 0.07 × 0.55 × 0.3 = 0.012.
    const swell = 0.55 + 0.9 * Math.sin(Math.PI * Math.min(1, 0.15 + 0.95 * t));
    return [
      side * (x + out * length * t),
      -0.03 - 0.02 * t,
      z + ahead * length * t - 0.25 * length * t * t,
      width * swell * (1 - 0.7 * t * t),
      0.22,
    ];
  });
}

function addEyes(builder: FishMeshBuilder) {
  for (const side of [1, -1]) {
    const bead: LimbPoint[] = [
      [0.052 * side, 0.035, 0.482, 0.004],
      [0.05616 * side, 0.037, 0.47, 0.013],
      [0.052 * side, 0.035, 0.458, 0.004],
    ];
    addLimb(builder, bead, { sides: 6, part: FishPart.EYE, data: () => [0, 0] });
  }
}
