/*
 * Stacks the parts of a hanging scale along one vertical line through x and z: rod, ring, case
 * with dial and needle, lower rod, and a pan on three chains. The heights are fixed, so parts that
 * touch have to be moved together.
 */
import { chainGeometry } from './chainGeometry.ts';
import type { GeometryLook, StallBuilder } from './StallBuilder.ts';
import { stallMatrix, stallShapes } from './stallShapes.ts';
import { SIGN_RECTS, STALL_LAYERS } from './stallTables.ts';

const { PLAIN, FLOAT } = STALL_LAYERS;
const STEEL: GeometryLook = { color: [0.52, 0.53, 0.52], params: [0.38, 1] };
const BEZEL: GeometryLook = { color: [0.62, 0.6, 0.56], params: [0.36, 1] };
const PAN: GeometryLook = { color: [0.72, 0.72, 0.7], params: [0.5, 1] };
const PAN_PROFILE = [
  [0, 0],
  [0.12, 0.008],
  [0.15, 0.035],
  [0.155, 0.04],
] as const;

/** A scale that hangs from the roof, its dial toward the customers. */
export function addScale(builder: StallBuilder, x: number, z: number): void {
  const { cylinder, torus, lathe } = stallShapes;
  const at = (y: number, yaw = 0, pitch = 0) => stallMatrix(x, y, z, yaw, pitch);
  builder.geometry(cylinder(0.004, 0.004, 0.5, 6), at(2.06), STEEL);
  builder.geometry(torus(0.018, 0.004, 6, 14), at(1.82, Math.PI / 2), STEEL);
  builder.geometry(cylinder(0.1, 0.1, 0.05, 28), at(1.7, 0, Math.PI / 2), {
    layer: FLOAT,
    color: [0.55, 0.1, 0.07],
  });
  builder.geometry(torus(0.093, 0.009, 8, 32), stallMatrix(x, 1.7, z + 0.026), BEZEL);
  // The case is 0.05 deep and ends at z + 0.025, so the dial lies 1.5 mm in front of it and the
  // needle a little further out.
  builder.disc(0.088, stallMatrix(x, 1.7, z + 0.0265), { uv2Rect: SIGN_RECTS.dial });
  // Turned first and then shifted by 0.03, so the needle swings about the dial's centre: it
  // reaches from -0.0075 to 0.0675 along its own length.
  const needle = stallMatrix(x, 1.7, z + 0.032, 0, 0, -0.9).multiply(stallMatrix(0, 0.03, 0));
  builder.box(0.005, 0.075, 0.003, needle, { layer: PLAIN, color: [0.08, 0.07, 0.06], params: [0.4, 0] });
  builder.geometry(cylinder(0.003, 0.003, 0.1, 6), at(1.6), STEEL);
  builder.geometry(lathe(PAN_PROFILE, 24), at(1.43), PAN);
  // Turned the other way round the same profile is the pan's inside.
  builder.geometry(lathe([...PAN_PROFILE].reverse(), 24), at(1.431), PAN);
  // A third of a turn apart, from the lower rod's end at 1.55 to the rim's height, 1.43 + 0.04 =
  // 1.47.
  for (let i = 0; i < 3; i++) {
    const angle = (i / 3) * 2 * Math.PI;
    const rim = [x + 0.145 * Math.cos(angle), 1.47, z + 0.145 * Math.sin(angle)] as const;
    builder.geometry(chainGeometry([x, 1.55, z], rim), stallMatrix(0, 0, 0), STEEL);
  }
}
