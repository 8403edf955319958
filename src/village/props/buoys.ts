import { Matrix4 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { type Placement, partMatrix } from '../../render/kit/poseMatrix.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { cutShape } from '../../render/kit/shapes/cutShape.ts';
import { latheShape, type Profile } from '../../render/kit/shapes/latheShape.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';
import { sagCurve } from '../sagCurve.ts';

const POT: Profile = [
  [0, 0],
  [0.08, 0.025],
  [0.112, 0.065],
  [0.125, 0.12],
  [0.121, 0.19],
  [0.1, 0.25],
  [0.04, 0.305],
  [0, 0.31],
];

const SPAR: Profile = [
  [0, 0],
  [0.05, 0],
  [0.09, 0.08],
  [0.09, 0.32],
  [0.05, 0.4],
  [0, 0.4],
];

const FLOAT: Profile = [
  [0, 0],
  [0.05, 0.008],
  [0.08, 0.03],
  [0.096, 0.075],
  [0.09, 0.12],
  [0.06, 0.17],
  [0.025, 0.195],
  [0, 0.2],
];

/** 0: a pot buoy with an eye on top; 1: a spar on a stick; 2: a net's float. */
export type BuoyShape = 0 | 1 | 2;

/** A buoy that stands on (x, y, z), in two colours of paint. */
export function addBuoy(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  colorA: Rgb,
  colorB: Rgb,
  shape: BuoyShape = 0,
  seed = 0.5,
  turn: Pick<Placement, 'rx' | 'ry' | 'rz'> = {},
) {
  const data = hardData(seed, 0, 0, 0.42);
  kit.push(partMatrix(x, y, z, turn));
  if (shape === 0) {
    const [lower, upper] = cutShape(latheShape(POT, 12, undefined, 1), 0.15);
    kit.part('hard', lower, 0, 0, 0, { tint: colorB, data });
    kit.part('hard', upper, 0, 0, 0, { tint: colorA, data });
    kit.torus('hard', 0, 0.335, 0, 0.025, 0.008, {
      rx: Math.PI / 2,
      radial: 3,
      tubular: 6,
      tint: propPalette.black,
      data,
    });
  } else if (shape === 1) {
    const [foot, rest] = cutShape(latheShape(SPAR, 8, undefined, 1), 0.14);
    const [belt, head] = cutShape(rest, 0.26);
    kit.part('hard', foot, 0, 0, 0, { tint: colorA, data });
    kit.part('hard', belt, 0, 0, 0, { tint: colorB, data });
    kit.part('hard', head, 0, 0, 0, { tint: colorA, data });
    const stick = { segs: 5, data: woodData(seed, 0.8) };
    kit.cyl('wood', 0, 0.38, 0, 0.012, 0.014, 0.5, stick);
    kit.cyl('wood', 0, -0.12, 0, 0.014, 0.012, 0.14, { ...stick, capBot: true });
  } else kit.lathe('hard', 0, 0, 0, FLOAT, { segs: 12, tint: colorA, data });
  kit.pop();
}

const { orange, white, red, yellow, black, blue, green } = propPalette;

const PAINTS: readonly (readonly [Rgb, Rgb])[] = [
  [orange, white],
  [red, white],
  [yellow, black],
  [white, blue],
  [green, yellow],
  [orange, orange],
];

/** Buoys hang this far below their line, measured at their foot. */
const HANG = 0.34;
/** Height of a float's top, from which a string has to reach the line. */
const FLOAT_TOP = 0.2;

/** A line from `a` to `b` with old buoys on it, as they hang on a fisherman's wall. */
export function addBuoyString(
  kit: MeshKit,
  a: Point,
  b: Point,
  count: number,
  stream: RandomStream,
  sag = 0.25,
) {
  const line = sagCurve(a, b, sag, 10);
  const look = { tint: propPalette.rope, data: [stream.next(), 0, 0, 0] } as const;
  kit.tube('rope', line, 0.01, { ...look, radial: 4 });
  for (let i = 0; i < count; i++) {
    const at = line[Math.round(((i + 0.5) / count) * 10)];
    const [colorA, colorB] = stream.pick(PAINTS);
    const shape = stream.chance(0.5) ? 0 : 2;
    const seed = stream.next();
    // It swings about the line, not about its foot.
    kit.push(new Matrix4().makeRotationZ(stream.range(-0.15, 0.15)).setPosition(at));
    addBuoy(kit, 0, -HANG, 0, colorA, colorB, shape, seed);
    if (shape === 2)
      kit.rod('rope', [0, FLOAT_TOP - HANG - 0.01, 0], [0, 0, 0], 0.005, 0.005, { ...look, segs: 4 });
    kit.pop();
  }
}
