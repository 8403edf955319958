import { type BufferGeometry, Vector3 } from 'three';
import { mergeParts, preparePart } from '../../render/parts/partKit.ts';
import { cylinderPart } from '../../render/parts/partShapes.ts';
import { boatPalette } from '../boatPalette.ts';
import { FINISH } from '../boatParts.ts';
import { flipFaces, partVolume } from '../partFaces.ts';
import { fanCap, ringStrip } from '../partSurfaces.ts';

export const rudderSpec = {
  /** The stock's axis runs upright through it. */
  pivot: [0, -0.52, -3.58],
  /** Heights of the blade's edges. */
  top: -0.33,
  bottom: -0.72,
  /** How far the blade reaches before the stock, and behind it. */
  lead: 0.08,
  trail: -0.27,
  /** Radians at full helm. */
  maxAngle: 0.61,
} as const;

const ANTIFOULING = { color: boatPalette.antifouling, rough: 0.75 } as const;
const STATIONS = 12;

/** The rudder about its stock, which runs along y. */
export function buildRudder(): BufferGeometry {
  const pivotY = rudderSpec.pivot[1];
  const top = rudderSpec.top - pivotY;
  const bottom = rudderSpec.bottom - pivotY;
  const sections = [bladeSection(bottom, 0.92), bladeSection(top, 1)];
  const blade = ringStrip(sections, { closed: true });
  if (partVolume(blade) < 0) flipFaces(blade);
  return mergeParts([
    preparePart(blade, ANTIFOULING),
    preparePart(fanCap(sections[0], new Vector3(0, -1, 0)), ANTIFOULING),
    preparePart(fanCap(sections[1], new Vector3(0, 1, 0)), ANTIFOULING),
    preparePart(cylinderPart(0.022, 0.022, 0.3, 10).translate(0, top + 0.15, 0), FINISH.bronze),
    preparePart(cylinderPart(0.012, 0.012, 0.05, 8).translate(0, bottom - 0.015, 0), FINISH.bronze),
  ]);
}

/** A symmetric 14 % section by the NACA four-digit law, closed at its trailing edge. */
function bladeSection(y: number, scale: number): Vector3[] {
  const chord = (rudderSpec.lead - rudderSpec.trail) * scale;
  const port = Array.from({ length: STATIONS + 1 }, (_, u) => {
    const x = 0.5 - 0.5 * Math.cos((Math.PI * u) / STATIONS);
    const law = 0.2969 * Math.sqrt(x) - 0.126 * x - 0.3516 * x ** 2 + 0.2843 * x ** 3 - 0.1036 * x ** 4;
    return new Vector3(chord * 5 * 0.14 * law, y, rudderSpec.lead * scale - x * chord);
  });
  const starboard = port.slice(1, -1).map(({ x, z }) => new Vector3(-x, y, z));
  return [...port, ...starboard.reverse()];
}
