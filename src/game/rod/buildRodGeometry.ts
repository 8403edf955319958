/*
 * Builds the whole rod as one merged geometry. Two tables of turned profiles and sleeves, a
 * tapered blank, the guides and the reel all go through one `add` callback, which looks up the
 * material, prepares the part and pushes it to a shared list. addGuides and addReel receive that
 * same callback and return nothing, so the merge has to come after them. Heights are metres along
 * the rod, measured from the butt.
 */
import type { BufferGeometry, Matrix4 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { composeMatrix, mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { cylinderPart, lathePart } from '../../render/parts/partShapes.ts';
import { addGuides } from './rodGuides.ts';
import { REEL_MOTION, ROD_MATERIALS, type RodMaterial } from './rodMaterials.ts';
import { addReel } from './rodReel.ts';
import { BLANK_START, blankRadius } from './rodShape.ts';

/** Outline of a turned part. */
export type Profile = readonly (readonly [radius: number, height: number])[];

/** Adds a part of a material to the rod; `motion` is one of the reel's. */
export type AddRodPart = (
  material: RodMaterial,
  geometry: BufferGeometry,
  matrix?: Matrix4,
  motion?: number,
) => void;

/** Turned parts from the butt to the blank. */
const LATHES: readonly (readonly [RodMaterial, segments: number, Profile])[] = [
  [
    'rubber',
    24,
    [
      [0, 0],
      [0.012, 0.001],
      [0.0152, 0.006],
      [0.0156, 0.016],
      [0.0149, 0.022],
    ],
  ],
  [
    'grip',
    24,
    [
      [0.0147, 0.022],
      [0.0151, 0.07],
      [0.0152, 0.13],
      [0.0144, 0.2],
      [0.0131, 0.248],
    ],
  ],
  [
    'gold',
    20,
    [
      [0.0131, 0.248],
      [0.0128, 0.252],
      [0.0098, 0.256],
    ],
  ],
  [
    'metal',
    20,
    [
      [0.0105, 0.354],
      [0.0118, 0.358],
      [0.0121, 0.372],
      [0.0112, 0.38],
    ],
  ],
  [
    'metal',
    20,
    [
      [0.0112, 0.43],
      [0.0121, 0.438],
      [0.0118, 0.448],
      [0.0102, 0.452],
    ],
  ],
  [
    'grip',
    20,
    [
      [0.0102, 0.452],
      [0.0118, 0.462],
      [0.0112, 0.5],
      [0.0095, 0.53],
    ],
  ],
  [
    'gold',
    16,
    [
      [0.0095, 0.53],
      [0.0095, 0.533],
      [0.0078, 0.536],
    ],
  ],
];

/** Sleeves on the blank: radii at top and bottom, length, sides and middle. */
const SLEEVES: readonly (readonly [RodMaterial, number, number, number, number, number])[] = [
  ['blank', 0.0086, 0.009, 0.074, 16, 0.293],
  ['goldWrap', 0.0093, 0.0093, 0.006, 16, 0.305],
  ['nut', 0.0128, 0.0128, 0.024, 24, 0.342],
  ['seat', 0.0104, 0.0104, 0.056, 20, 0.405],
  ['wrap', blankRadius(0.6) + 0.0004, blankRadius(0.56) + 0.0004, 0.05, 12, 0.585],
  ['goldWrap', blankRadius(0.61) + 0.0006, blankRadius(0.61) + 0.0006, 0.003, 12, 0.612],
  ['wrap', blankRadius(0.572) + 0.0005, blankRadius(0.572) + 0.0005, 0.012, 10, 0.572],
  ['guide', 0.0014, 0.0016, 0.012, 8, 2.124],
];

/**
 * The blank stops 4 mm short of ROD_LENGTH, inside the last 'guide' sleeve, which spans 2.118 to
 * 2.130.
 */
const BLANK_TOP = 2.126;
/**
 * 71 rings make 70 steps of about 23 mm (1.591 / 70). The blank can bend only at its rings, so
 * fewer of them would show as kinks.
 */
const BLANK_RINGS = 71;

/** The rod with its reel and guides, from the butt at the origin to the tip. */
export function buildRodGeometry(): BufferGeometry {
  const parts: BufferGeometry[] = [];
  // A part added without a motion counts as fixed, which is why only the reel and the line name
  // one.
  const add: AddRodPart = (material, geometry, matrix, motion = REEL_MOTION.fixed) => {
    parts.push(preparePart(geometry, { ...ROD_MATERIALS[material], anim: motion, matrix }));
  };
  // These profiles already hold heights on the rod, so they need no matrix.
  for (const [material, segments, profile] of LATHES) add(material, lathePart(profile, segments));
  // A sleeve is centred on `middle`: the first, 0.074 long around 0.293, spans 0.256 to 0.330,
  // from the gold ring below it to the nut above.
  for (const [material, top, bottom, length, sides, middle] of SLEEVES) {
    add(material, cylinderPart(top, bottom, length, sides), composeMatrix(0, middle, 0));
  }
  // Dividing by one less than the number of rings puts the first exactly on BLANK_START and the
  // last on BLANK_TOP.
  const blank = Array.from({ length: BLANK_RINGS }, (_, i) => {
    const height = lerp(BLANK_START, BLANK_TOP, i / (BLANK_RINGS - 1));
    return [blankRadius(height), height] as const;
  });
  add('blank', lathePart(blank, 12));
  addGuides(add);
  addReel(add);
  return mergeParts(parts);
}
