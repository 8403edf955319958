/*
 * Sets the throttle box, the compass and the two screens on top of the console. Their heights are
 * fixed numbers that start from the dark mat, whose top is at 1.41, so a change to the mat has to
 * be repeated here. The throttle box also leaves its pivot in the rig.
 */
import { PlaneGeometry, Vector3 } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import {
  boxPart,
  cylinderPart,
  lathePart,
  roundedBoxPart,
  spherePart,
} from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH, type RigBuilder } from '../boatParts.ts';
import { PATTERN } from '../partPatterns.ts';

const { stainless, black } = FINISH;

/** The throttle's box at the helmsman's right hand. */
export const buildThrottleBox: RigBuilder = (parts, _lines, rig) => {
  const x = -0.93;
  const z = 1.24;
  parts.add('fittings', roundedBoxPart(0.1, 0.075, 0.15, 0.015, 1).translate(x, 1.4475, z), black);
  parts.add('fittings', boxPart(0.085, 0.004, 0.13).translate(x, 1.487, z), stainless);
  // One millimetre above the steel plate, whose top is at 1.489.
  rig.throttlePivot = new Vector3(x, 1.49, z);
};

/**
 * Radius and height over the mat. Beginning and ending on the axis closes the body below and
 * above.
 */
const COMPASS = [
  [0, 0],
  [0.07, 0],
  [0.072, 0.02],
  [0.062, 0.045],
  [0, 0.045],
] as const;

/** Straight ahead of the helmsman, under its dome. */
export const buildCompass: BoatBuilder = parts => {
  const x = -0.55;
  const z = 1.3;
  parts.add('fittings', lathePart(COMPASS, 20).translate(x, 1.41, z), black);
  parts.add('fittings', cylinderPart(0.05, 0.05, 0.01, 20).translate(x, 1.46, z), { color: 0x2c2c2a });
  parts.add('fittings', boxPart(0.004, 0.02, 0.008).translate(x, 1.47, 1.345), { color: 0xd0402a });
  const dome = spherePart(0.058, 20, 8, 0, 2 * Math.PI, 0, Math.PI / 2);
  // The rim sits 2 mm below the top of the base at 1.455, so no slit shows under the glass.
  parts.add('glass', dome.translate(x, 1.453, z));
};

/** Radar and chart plotter. */
export const buildScreens: BoatBuilder = parts => {
  for (const [x, pattern] of [
    [-0.06, PATTERN.glow.radar],
    [0.38, PATTERN.glow.plotter],
  ]) {
    const matrix = composeMatrix(x, 1.575, 1.29, 0.3);
    parts.add('fittings', roundedBoxPart(0.36, 0.27, 0.07, 0.018, 1), { ...black, matrix });
    parts.add('fittings', boxPart(0.1, 0.05, 0.08).translate(x, 1.435, 1.3), black);
    // Turned to face aft before it is moved; in the other order the offset of −0.037 would land on
    // the forward side. The casing is 0.035 deep on either side of its middle, so the picture
    // stands 2 mm proud.
    const screen = new PlaneGeometry(0.31, 0.21).rotateY(Math.PI).translate(0, 0.012, -0.037);
    parts.add('glow', screen, { rough: 0.15, pattern, matrix });
  }
};
