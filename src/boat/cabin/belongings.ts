/*
 * Adds loose things to the wheelhouse: a clipboard, a mug in its ring, oilskins and a chart on the
 * bench, and a coil of rope. The builders share no state, and each hands its pieces to the
 * fittings bucket. Places are fixed numbers in the boat's frame, picked to meet the console and
 * bench, so they must follow when those move; the coil alone takes its height from the deck.
 */
import { CircleGeometry, PlaneGeometry } from 'three';
import { mapUV } from '../../render/parts/mapUV.ts';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, roundedBoxPart, torusPart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { flipFaces } from '../partFaces.ts';
import { PATTERN } from '../partPatterns.ts';

const { page, chart, fabric, rope } = PATTERN.fittings;

/** Longer than the console is deep: it leans on the wooden trim, before the port window. */
export const buildClipboard: BoatBuilder = parts => {
  // The pitch of 0.09 lifts the aft end. Over the wooden trim at z 1.171 the board's underside
  // comes to about 1.436, just clear of the trim's top at 1.435.
  const matrix = composeMatrix(0.74, 1.432, 1.242, 0.09, 0.1);
  parts.add('fittings', boxPart(0.23, 0.005, 0.31), { color: 0x6b4a2b, rough: 0.7, matrix });
  // Its head lies at the clip.
  const sheet = new PlaneGeometry(0.21, 0.28).rotateX(-Math.PI / 2).rotateY(Math.PI);
  parts.add('fittings', sheet.translate(0, 0.0035, 0.012), { rough: 0.9, pattern: page, matrix });
  const clip = boxPart(0.08, 0.014, 0.03).translate(0, 0.008, 0.14);
  parts.add('fittings', clip, { ...FINISH.stainless, matrix });
};

/** Coffee in a ring that keeps it through a swell. */
export const buildMug: BoatBuilder = parts => {
  const x = -0.76;
  const z = 1.34;
  const enamel = { color: 0x1f4a3a, rough: 0.25 };
  const ring = torusPart(0.05, 0.006, 6, 18).rotateX(Math.PI / 2);
  parts.add('fittings', ring.translate(x, 1.445, z), FINISH.black);
  parts.add('fittings', cylinderPart(0.042, 0.038, 0.095, 18, 1, true).translate(x, 1.458, z), enamel);
  const inside = flipFaces(cylinderPart(0.039, 0.036, 0.09, 18, 1, true));
  parts.add('fittings', inside.translate(x, 1.46, z), { color: 0xe9e4d8, rough: 0.25 });
  const rim = torusPart(0.0405, 0.002, 6, 18).rotateX(Math.PI / 2);
  parts.add('fittings', rim.translate(x, 1.505, z), enamel);
  const coffee = new CircleGeometry(0.039, 18).rotateX(-Math.PI / 2);
  // At this height the inner wall has a radius of about 0.0386 and the outer one 0.0414, so the
  // disc of 0.039 ends between them and leaves no gap round the coffee.
  parts.add('fittings', coffee.translate(x, 1.492, z), { color: 0x2a160b, rough: 0.1 });
  const bottom = new CircleGeometry(0.038, 18).rotateX(Math.PI / 2);
  parts.add('fittings', bottom.translate(x, 1.4105, z), { ...enamel, rough: 0.4 });
  const handle = torusPart(0.026, 0.006, 6, 12, Math.PI);
  parts.add('fittings', handle, { ...enamel, matrix: composeMatrix(-0.802, 1.458, z, 0, 0, Math.PI / 2) });
};

/** Folded oilskins and a chart on the bench. */
export const buildBenchClutter: BoatBuilder = parts => {
  for (let k = 0; k < 2; k++) {
    // Bundles are 0.05 thick and rise by 0.05, so the second rests exactly on the first; the small
    // shift and turn keep the pile from looking like one block.
    const matrix = composeMatrix(0.86, 0.845 + 0.05 * k, 0.28 + 0.02 * k, 0, 0.12 * k - 0.05);
    const bundle = roundedBoxPart(0.34, 0.05, 0.4, 0.02, 1);
    parts.add('fittings', bundle, { color: 0xe2531a, rough: 0.6, pattern: fabric, matrix });
    for (const z of [-0.08, 0.08]) {
      // Slightly larger than the bundle, by 2.5 mm at the sides and 1 mm above and below, so that
      // the strap shows on the cloth instead of sharing its faces.
      const strap = boxPart(0.345, 0.052, 0.025).translate(0, 0, z);
      parts.add('fittings', strap, { color: 0x151515, rough: 0.7, matrix });
    }
  }
  const matrix = composeMatrix(0.85, 0.822, 0.64, -Math.PI / 2, 0, 0.3);
  parts.add('fittings', new PlaneGeometry(0.3, 0.22), { rough: 0.85, pattern: chart, matrix });
};

/** A coil of rope on the sole. */
export const buildCoil: BoatBuilder = (parts, { deckY }) => {
  const radius = 0.011;
  for (let k = 0; k < 5; k++) {
    // Whole strands along each turn, and once round the rope.
    const turn = mapUV(torusPart(0.15 - 0.004 * k, radius, 6, 28), (u, v) => [
      0.94 * u,
      v / (2 * Math.PI * radius),
    ]);
    // Turns rise by 0.02, a little less than the rope's thickness of 0.022, and so press into each
    // other. The lowest has its underside at deckY + 0.009, which is the top of the planked sole.
    parts.add('fittings', turn, {
      color: 0x2c5a8c,
      rough: 0.8,
      pattern: rope,
      matrix: composeMatrix(
        0.62 + 0.004 * k,
        deckY + 0.02 + 0.02 * k,
        0.006 * k - 0.14,
        Math.PI / 2 + 0.06 * (k % 2),
      ),
    });
  }
};
