import { type Matrix4, Vector3 } from 'three';
import { alignYMatrix } from '../../render/parts/partKit.ts';
import type { Axis, StallBuilder } from './StallBuilder.ts';
import type { Triple } from './StallVertices.ts';
import { stallMatrix } from './stallShapes.ts';
import { type SignRect, STALL_LAYERS } from './stallTables.ts';

/** How high the ground lies beside a stall, in the stall's own frame. */
export type GroundHeight = (x: number, z: number) => number;

/** Yaw, pitch and roll. */
type Turn = readonly [yaw: number, pitch?: number, roll?: number];

export interface StallBoard {
  size: Triple;
  at: Triple;
  turn?: Turn;
  /** By how much it may be out of true, to both sides together. */
  crooked?: Turn;
  /** The way of its grain. */
  along: Axis;
  layer?: number;
  uv2Rect?: SignRect;
}

export interface PlacedProp {
  prop: string;
  at: Triple;
  turn?: Turn;
}

/** Each board gets a tint of its own. `frame` is that of something they belong to. */
export function addBoards(
  builder: StallBuilder,
  boards: readonly StallBoard[],
  tint: (builder: StallBuilder) => Triple,
  frame?: Matrix4,
): void {
  for (const { size, at, turn = [0], crooked = [0], along, layer = STALL_LAYERS.DECK, uv2Rect } of boards) {
    const [yaw, pitch, roll] = [0, 1, 2].map(i => {
      const amount = crooked[i] ?? 0;
      return (turn[i] ?? 0) + (amount ? builder.jit(amount) : 0);
    });
    const matrix = stallMatrix(...at, yaw, pitch, roll);
    if (frame) matrix.premultiply(frame);
    builder.box(...size, matrix, { layer, along, color: uv2Rect ? undefined : tint(builder), uv2Rect });
  }
}

export function addProps(builder: StallBuilder, props: readonly PlacedProp[]): void {
  for (const { prop, at, turn = [0] } of props) builder.prop(prop, stallMatrix(...at, ...turn));
}

/** The frame of something that stands loose at a place: it leans with the slope. */
export function onGround(ground: GroundHeight, x: number, z: number, yaw = 0): Matrix4 {
  const reach = 0.2;
  const up = new Vector3(
    ground(x - reach, z) - ground(x + reach, z),
    2 * reach,
    ground(x, z - reach) - ground(x, z + reach),
  );
  return alignYMatrix(new Vector3(x, ground(x, z), z), up).multiply(stallMatrix(0, 0, 0, yaw));
}

export interface GroundProp {
  prop: string;
  x: number;
  z: number;
  /** Above the ground, on another prop. */
  up?: number;
  yaw: number;
}

export function addGroundProps(
  builder: StallBuilder,
  props: readonly GroundProp[],
  ground: GroundHeight,
): void {
  for (const { prop, x, z, up = 0, yaw } of props) {
    builder.prop(prop, onGround(ground, x, z, yaw).multiply(stallMatrix(0, up, 0)));
  }
}
