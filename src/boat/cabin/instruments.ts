import { BoxGeometry, type BufferGeometry, CircleGeometry, Matrix4 } from 'three';
import { alignYMatrix, type PartOptions } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, rodBetween, torusPart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH, type RigBuilder } from '../boatParts.ts';
import { PATTERN } from '../partPatterns.ts';
import { dashFace, wheelhouseDims } from '../wheelhouse.ts';

const { along, normal } = dashFace;
const { stainless } = FINISH;

/** Across the boat, and as a share of the slope. */
const GAUGES = [
  [-0.76, 0.72],
  [-0.34, 0.72],
  [-0.55, 0.9],
  [-0.12, 0.5],
  [0.02, 0.5],
] as const;

const SWITCHES = 6;
const ON = 0x33ff66;
const OFF = 0xff5522;

/**
 * Turns a part that looks along z toward the helmsman, and lays it onto the instrument face: `up` and `off`
 * are metres along the slope and away from it.
 */
function onFace(x: number, share: number, up: number, off: number): Matrix4 {
  const place = dashFace.at(x, share).addScaledVector(along, up).addScaledVector(normal, off);
  // Toward the helmsman's right.
  const right = along.clone().cross(normal);
  return new Matrix4().makeBasis(right, along, normal).setPosition(place);
}

/** Gauges round the wheel, and the switches beside them. */
export const buildInstruments: BoatBuilder = parts => {
  for (const [x, share] of GAUGES) {
    parts.add('fittings', torusPart(0.043, 0.006, 6, 32), {
      ...stainless,
      matrix: onFace(x, share, 0, 0.012),
    });
    parts.add('glow', new CircleGeometry(0.042, 32), {
      rough: 0.2,
      pattern: PATTERN.glow.gauge,
      matrix: onFace(x, share, 0, 0.013),
    });
  }
  buildSwitches(parts);
};

function buildSwitches(parts: BoatParts) {
  const add = (
    bucket: 'fittings' | 'glow',
    part: BufferGeometry,
    look: PartOptions,
    x = 0,
    up = 0,
    off = 0,
  ) => parts.add(bucket, part, { ...look, matrix: onFace(0.55 + x, 0.45, up, 0.012 + off) });
  const { wrinkled, label } = PATTERN.fittings;
  add('fittings', boxPart(0.34, 0.1, 0.008), { color: 0x2d3036, pattern: wrinkled });
  // Labels take the library's own uv, from 0 to 1.
  add('fittings', new BoxGeometry(0.3, 0.014, 0.002), { pattern: label }, 0, -0.038, 0.005);
  for (let k = 0; k < SWITCHES; k++) {
    const x = 0.052 * k - 0.13;
    add('fittings', boxPart(0.03, 0.045, 0.015), { color: 0x111214, rough: 0.4 }, x, 0, 0.008);
    const color = k % 3 === 0 ? ON : OFF;
    const lamp = { color, rough: 0.3, pattern: PATTERN.glow.display };
    add('glow', boxPart(0.008, 0.008, 0.004), lamp, x, 0.035, 0.006);
  }
}

/** The shaft that carries the wheel, and the box of the throttle. */
export const buildHelm: RigBuilder = (parts, _lines, rig) => {
  const foot = dashFace.at(wheelhouseDims.helmX, 0.45);
  const off = (distance: number) => foot.clone().addScaledVector(normal, distance);
  rig.wheelCenter = off(0.14);
  rig.wheelAxis = normal.clone().negate();
  parts.add('fittings', rodBetween(off(-0.01), off(0.11), 0.02, 10), stainless);
  parts.add('fittings', cylinderPart(0.05, 0.055, 0.025, 16), {
    color: 0x2b2d30,
    matrix: alignYMatrix(off(0.008), normal),
  });
};
