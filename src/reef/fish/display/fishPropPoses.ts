import { Matrix4, Vector3 } from 'three';

const pose = (...axes: readonly (readonly [x: number, y: number, z: number])[]) => {
  const [x, y, z] = axes.map(axis => new Vector3(...axis));
  return new Matrix4().makeBasis(x, y, z);
};

/** Where a fish's side, back and head point before it is placed. */
export const fishPropPoses = {
  /** On its flank, head toward +x. */
  side: pose([0, 1, 0], [0, 0, 1], [1, 0, 0]),
  sideFlip: pose([0, -1, 0], [0, 0, -1], [1, 0, 0]),
  /** Hangs head down. */
  tail: pose([0, 0, 1], [-1, 0, 0], [0, -1, 0]),
  tailFlat: pose([1, 0, 0], [0, 0, 1], [0, -1, 0]),
  /** Hangs head up. */
  gill: pose([0, 0, 1], [1, 0, 0], [0, 1, 0]),
  /** Upright, head toward +x. */
  flat: pose([0, 0, -1], [0, 1, 0], [1, 0, 0]),
} as const;

export type FishPropPose = keyof typeof fishPropPoses;
