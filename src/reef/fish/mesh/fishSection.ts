import { clamp, lerp } from '../../../math/numbers.ts';
import { type FishShape, sampleProfile } from '../FishShape.ts';

/**
 * A cut across a body: a superellipse whose halves over and under the midline have heights of their own. Angles
 * start at the back and run down the +x side.
 */
export interface FishSection {
  upperHeight: number;
  lowerHeight: number;
  halfWidth: number;
  /** 1 is an ellipse, less is boxier. */
  exponent: number;
}

const CHORDS = 64;

export function fishSection({ top, bot, wid, sec }: FishShape, u: number): FishSection {
  return {
    upperHeight: sampleProfile(top, u),
    lowerHeight: sampleProfile(bot, u),
    halfWidth: sampleProfile(wid, u),
    exponent: 2 / sec,
  };
}

export function sectionPoint(section: FishSection, angle: number): [x: number, y: number] {
  const { upperHeight, lowerHeight, halfWidth, exponent } = section;
  const s = Math.sin(angle);
  const c = Math.cos(angle);
  const height = c >= 0 ? upperHeight : lowerHeight;
  return [
    halfWidth * Math.sign(s) * Math.abs(s) ** exponent,
    height * Math.sign(c) * Math.abs(c) ** exponent,
  ];
}

/** Measures the way along the outline from the back: lengths by angle, from 0 to π. */
export function sectionArcLengths(section: FishSection): (angle: number) => number {
  const lengths = new Float64Array(CHORDS + 1);
  let [x, y] = sectionPoint(section, 0);
  for (let k = 1; k <= CHORDS; k++) {
    const [nextX, nextY] = sectionPoint(section, (Math.PI * k) / CHORDS);
    lengths[k] = lengths[k - 1] + Math.hypot(nextX - x, nextY - y);
    x = nextX;
    y = nextY;
  }
  return angle => {
    const at = clamp(angle / Math.PI, 0, 1) * CHORDS;
    const k = Math.min(Math.floor(at), CHORDS - 1);
    return lerp(lengths[k], lengths[k + 1], at - k);
  };
}

export function sectionHalfWidth(section: FishSection, y: number): number {
  const { upperHeight, lowerHeight, halfWidth, exponent } = section;
  const height = y >= 0 ? upperHeight : lowerHeight;
  const share = Math.min(1, Math.abs(y) / Math.max(height, 0.0001));
  return halfWidth * Math.max(0, 1 - share ** (2 / exponent)) ** (exponent / 2);
}

/** Keeps off the midlines, where an outline of its own could not begin. */
export function sectionAngleAtHeight(section: FishSection, y: number): number {
  const { upperHeight, lowerHeight, exponent } = section;
  const height = y >= 0 ? upperHeight : lowerHeight;
  const share = clamp(Math.abs(y) / Math.max(height, 0.0001), 0, 0.97);
  return Math.acos((y >= 0 ? 1 : -1) * share ** (1 / exponent));
}
