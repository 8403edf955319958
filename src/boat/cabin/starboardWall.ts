/*
 * Mounts an extinguisher, pinned papers and a torch along the starboard side, where larger x leads
 * into the cabin. Each takes its place from the hull's lining or the wall's inner face:
 * extinguisher and torch are built in a local frame and moved by a shared matrix, while the papers
 * are bent to the wall corner by corner.
 */
import { type BufferGeometry, CylinderGeometry, PlaneGeometry } from 'three';
import { composeMatrix, type PartOptions } from '../../render/parts/partKit.ts';
import { boxPart, lathePart, rodBetween, torusPart, tubePart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { innerHalfBreadth } from '../deckShapes.ts';
import { PATTERN } from '../partPatterns.ts';
import { wallInnerX } from '../wheelhouse.ts';
import { wallFrame } from './wallFrame.ts';

const { stainless, black } = FINISH;

/**
 * Radius and height over the foot.
 */
const BOTTLE = [
  [0, 0],
  [0.058, 0],
  [0.062, 0.02],
  [0.062, 0.3],
  [0.05, 0.35],
  [0.018, 0.37],
  [0, 0.37],
] as const;

/** Strapped to the hull's lining, and leaning out with it. */
export const buildExtinguisher: BoatBuilder = (parts, lines) => {
  const z = -0.18;
  const foot = 0.55;
  const hull = (y: number) => innerHalfBreadth(lines, lines.tAtSheerZ(z), y);
  // A lining that widens by 35 mm over these 0.35 m gives about 0.1 radians, and a positive turn
  // about z carries the top outboard on this side.
  const lean = Math.atan2(hull(foot + 0.35) - hull(foot), 0.35);
  // x leads from the lining into the cabin, y up the bottle.
  const matrix = composeMatrix(-hull(foot), foot, z, 0, 0, lean);
  const add = (part: BufferGeometry, look: PartOptions) => parts.add('fittings', part, { ...look, matrix });
  // With the bottle's radius of 0.062 this leaves 13 mm to the lining, room for the steel plate
  // and the bands.
  const x = 0.075;

  add(lathePart(BOTTLE, 18).translate(x, 0, 0), { color: 0xb3150f, rough: 0.35 });
  add(boxPart(0.03, 0.05, 0.05).translate(x, 0.39, 0), { color: 0x1a1a1a, rough: 0.4 });
  const lever = rodBetween([x, 0.41, 0], [x + 0.02, 0.42, 0.09], 0.007, 6);
  add(lever, { color: 0x8c8f93, rough: 0.3, metal: 1 });
  const hose = [
    [x, 0.38, 0.02],
    [x + 0.03, 0.3, 0.07],
    [x + 0.05, 0.15, 0.06],
    [x + 0.06, 0.08, 0.03],
  ] as const;
  add(tubePart(hose, 0.008, 12, 5), { color: 0x141414, rough: 0.6 });
  for (const y of [0.12, 0.26]) {
    add(
      torusPart(0.064, 0.004, 4, 20)
        .rotateX(Math.PI / 2)
        .translate(x, y, 0),
      stainless,
    );
  }
  add(boxPart(0.006, 0.3, 0.07).translate(0.003, 0.19, 0), stainless);
  // Half a millimetre outside the bottle, so that the two do not share a surface. The arc is
  // centred on z, and the quarter turn makes it face the cabin. It spans 0.14 to 0.24, between the
  // bands at 0.12 and 0.26.
  const label = new CylinderGeometry(0.0625, 0.0625, 0.1, 18, 1, true, -0.9, 1.8).rotateY(Math.PI / 2);
  add(label.translate(x, 0.19, 0), { pattern: PATTERN.fittings.label });
};

const { photo, page } = PATTERN.fittings;
const TAPE: PartOptions = { color: 0xd8cfa8, rough: 0.8 };

/** What has been pinned up over the years: place, size, tilt and look. */
const NOTICES: readonly {
  at: [z: number, y: number];
  size: [number, number];
  tilt: number;
  look: PartOptions;
}[] = [
  { at: [0.02, 1.47], size: [0.1, 0.13], tilt: 0.06, look: { rough: 0.3, pattern: photo, anim: 0.15 } },
  { at: [0.15, 1.42], size: [0.12, 0.09], tilt: -0.1, look: { rough: 0.3, pattern: photo, anim: 0.7 } },
  { at: [0.36, 1.36], size: [0.19, 0.25], tilt: 0.02, look: { rough: 0.9, pattern: page } },
  { at: [0.27, 1.48], size: [0.05, 0.018], tilt: 0.5, look: TAPE },
  { at: [0.45, 1.48], size: [0.05, 0.018], tilt: 0.5, look: TAPE },
];

export const buildNotices: BoatBuilder = (parts, lines) => {
  for (const { at, size, tilt, look } of NOTICES) {
    const [z, y] = at;
    const sheet = new PlaneGeometry(...size)
      .rotateY(Math.PI / 2)
      .rotateX(tilt)
      .translate(0, y, z);
    const { position } = sheet.attributes;
    for (let i = 0; i < position.count; i++) {
      // The sheet has to be turned and moved to its z and y first, as the wall is measured at each
      // corner's final place. This overwrites x and keeps the paper 12 mm inside the wall.
      position.setX(i, wallInnerX(lines, -1, position.getZ(i), position.getY(i)) + 0.012);
    }
    parts.add('fittings', sheet, look);
  }
};

/** A torch in its clips, within the helmsman's reach. */
export const buildTorch: BoatBuilder = (parts, lines) => {
  // Leaves 15 mm between barrel and wall, and 9 mm behind the thicker head.
  const x = 0.035;
  const wall = wallFrame(lines, -1, 0.85, 1.3);
  const add = (part: BufferGeometry, look: PartOptions) =>
    parts.add('fittings', part, { ...look, matrix: wall });
  add(rodBetween([x, 0, -0.1], [x, 0, 0.1], 0.02, 12), { color: 0xf2c21b, rough: 0.45 });
  add(rodBetween([x, 0, 0.1], [x, 0, 0.13], 0.026, 12), { color: 0x1a1a1a, rough: 0.4 });
  for (const z of [-0.06, 0.05]) {
    const clip = torusPart(0.023, 0.003, 4, 12, 1.3 * Math.PI);
    add(clip.applyMatrix4(composeMatrix(x, 0, z, 0, Math.PI / 2, -0.65)), black);
  }
};
