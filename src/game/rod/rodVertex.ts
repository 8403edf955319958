import {
  BAIL_PIVOT_Y,
  BLANK_LENGTH,
  BLANK_START,
  CRANK_AXIS_Y,
  LINE_RADIUS,
  REEL_AXIS_Z,
  ROD_LENGTH,
} from './rodShape.ts';
import code from './rodVertex.wgsl?raw';

const MEASURES = {
  BAIL_PIVOT_Y,
  BLANK_LENGTH,
  BLANK_START,
  CRANK_AXIS_Y,
  LINE_RADIUS,
  REEL_AXIS_Z,
  ROD_LENGTH,
};

/** Moves the reel's parts and bends the blank. The rod's own measures stand in its text. */
export const rodVertex = Object.entries(MEASURES).reduce(
  (text, [name, metres]) => text.replaceAll(name, metres.toFixed(5)),
  code,
);
