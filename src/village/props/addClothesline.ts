/*
 * Hangs washing on a sagging line. The curve is computed once and serves both the rope and the
 * places of the cloths, so they stay on it. All variation comes from the stream, and the order of
 * its draws decides the result: an added draw changes what follows.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { poseMatrix } from '../../render/kit/poseMatrix.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import type { RandomStream } from '../RandomStream.ts';
import { sagCurve } from '../sagCurve.ts';

/** Three to five pieces of washing on a line from `a` to `b`. */
export function addClothesline(
  kit: MeshKit,
  a: Point,
  b: Point,
  stream: RandomStream,
  colors: readonly Rgb[],
) {
  const line = sagCurve(a, b, 0.18, 10);
  kit.tube('rope', line, 0.006, { radial: 3, tint: propPalette.white, data: [stream.next(), 0, 0, 0] });
  // The quarter turn lays the cloth's own x along the line: for a line toward +x the heading is 0.
  const heading = Math.atan2(b[0] - a[0], b[2] - a[2]) - Math.PI / 2;
  const count = stream.int(3, 5);
  for (let i = 0; i < count; i++) {
    // Picks one of the curve's points 0 to 10 and keeps off the ends: five pieces get 1, 3, 5, 7
    // and 8.
    const { x, y, z } = line[Math.round(((i + 0.7) / (count + 0.6)) * 10)];
    const width = stream.range(0.4, 0.75);
    const drop = stream.range(0.45, 0.8);
    const cloth = gridShape(3, 4, (column, row) => {
      const across = (column / 3 - 0.5) * width;
      const down = (row / 4) * drop;
      return {
        p: [across, -down, 0.02 * Math.sin(1.9 * column + row)],
        n: [0, 0, 1],
        uv: [across + width / 2, down],
      };
    });
    const seed = stream.next();
    const tint = stream.pick(colors);
    // The second value grows from 0 at the line to 1 at a drop of 0.8, the longest there is.
    kit.add('cloth', cloth, poseMatrix(x, y + 0.01, z, heading), tint, (_x, height) => [
      seed,
      Math.min(1, -height / 0.8),
      0,
      0,
    ]);
  }
}
