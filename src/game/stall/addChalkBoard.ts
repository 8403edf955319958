import type { Matrix4 } from 'three';
import type { BoxLook, StallBuilder } from './StallBuilder.ts';
import { stallMatrix } from './stallShapes.ts';
import { SIGN_RECTS, STALL_LAYERS } from './stallTables.ts';

const LEAN = 0.24;
/** From the middle to each board's foot: their tops meet. */
const FOOT = 0.21;

/** Two boards that lean on each other, one of them with the prices. `look` is that of their frames. */
export function addChalkBoard(builder: StallBuilder, matrix: Matrix4, look: BoxLook): void {
  for (const [yaw, writing] of [
    [0, SIGN_RECTS.prices],
    [Math.PI, SIGN_RECTS.blank],
  ] as const) {
    const board = matrix
      .clone()
      .multiply(stallMatrix(0, 0, 0, yaw))
      .multiply(stallMatrix(0, 0, FOOT, 0, -LEAN));
    const at = (x: number, y: number) => board.clone().multiply(stallMatrix(x, y, 0));
    for (const y of [0.86, 0.05]) builder.box(0.62, 0.035, 0.025, at(0, y), { ...look, along: 'x' });
    for (const x of [-0.29, 0.29]) builder.box(0.035, 0.88, 0.025, at(x, 0.44), { ...look, along: 'y' });
    builder.box(0.55, 0.78, 0.012, at(0, 0.455), { layer: STALL_LAYERS.CHALK, uv2Rect: writing });
  }
}
