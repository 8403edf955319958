/*
 * Hangs the radio's box, the microphone with its cord, and a lamp overhead. Radio, display and
 * knobs are placed in the box's own frame and share its matrix, so they tilt with it; microphone,
 * cord and lamp have places in the boat's frame and must be moved by hand if the box moves.
 */
import { PlaneGeometry } from 'three';
import { composeMatrix } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, roundedBoxPart, tubePart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, FINISH } from '../boatParts.ts';
import { PATTERN } from '../partPatterns.ts';

const { stainless, black } = FINISH;

/** The radio in its box under the roof, its microphone, and the lamp of the cabin. */
export const buildOverhead: BoatBuilder = parts => {
  // The negative pitch turns the aft face downward, toward the helmsman.
  const matrix = composeMatrix(-0.15, 2.24, 1.02, -0.25);
  parts.add('fittings', roundedBoxPart(0.9, 0.13, 0.3, 0.02, 1), { color: 0x24262a, rough: 0.6, matrix });
  const radio = boxPart(0.2, 0.06, 0.02).translate(-0.18, 0, -0.155);
  parts.add('fittings', radio, { color: 0x111214, rough: 0.4, matrix });
  const display = new PlaneGeometry(0.09, 0.03).rotateY(Math.PI).translate(-0.2, 0.005, -0.168);
  parts.add('glow', display, { color: 0x7dff9a, rough: 0.2, pattern: PATTERN.glow.display, matrix });
  for (const x of [-0.06, 0.1, 0.26]) {
    const knob = cylinderPart(0.012, 0.012, 0.02, 10).rotateX(Math.PI / 2);
    parts.add('fittings', knob.translate(x, 0, -0.16), { ...stainless, matrix });
  }

  parts.add('fittings', roundedBoxPart(0.05, 0.08, 0.03, 0.01, 1).translate(-0.02, 2.04, 0.9), black);
  // Begins at the middle knob, whose x is 0.1 − 0.15 = −0.05, and ends at 2.08, the top of the
  // microphone.
  const cord = [
    [-0.05, 2.2, 0.87],
    [-0.08, 2.14, 0.88],
    [-0.04, 2.1, 0.89],
    [-0.02, 2.08, 0.9],
  ] as const;
  parts.add('fittings', tubePart(cord, 0.004, 16, 4), black);

  const lamp = { color: 0xffe6b8, rough: 0.4, pattern: PATTERN.glow.dome };
  parts.add('glow', cylinderPart(0.08, 0.085, 0.012, 20).translate(0, 2.304, 0.42), lamp);
};
