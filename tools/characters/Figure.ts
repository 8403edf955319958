import type { Picture } from '../picture/encodeJpeg.ts';

/** Metres: x to the figure's left, y up, z to the front. */
export type Point = readonly [x: number, y: number, z: number];

export type Side = 'Left' | 'Right';
export type Finger = 'thumb' | 'index' | 'middle' | 'ring' | 'little';

/** Where the joints are while the figure stands with its arms hanging a little away from the body. */
export type Landmark =
  | 'hips'
  | 'spine'
  | 'chest'
  | 'neck'
  | 'head'
  | 'jaw'
  /** The middle of the line between the lips, on the skin. */
  | 'mouth'
  /** The middle of an eyeball. */
  | `eye${Side}`
  /** The corners of the mouth. */
  | `mouth${Side}`
  /** Where the collar bone begins, and the joint of the upper arm. */
  | `collar${Side}`
  | `shoulder${Side}`
  | `elbow${Side}`
  | `wrist${Side}`
  /** The knuckle, the middle joint and the tip. */
  | `${Finger}${'Base' | 'Middle' | 'Tip'}${Side}`
  /** The joint of the thigh. */
  | `thigh${Side}`
  | `knee${Side}`
  | `ankle${Side}`;

/** What a sculptor hands to the rig: one skin of triangles with its maps, standing on y = 0 and facing +z. */
export interface Figure {
  name: string;
  landmarks: Readonly<Record<Landmark, Point>>;
  eyeRadius: number;
  /** Three floats a vertex. */
  positions: Float32Array;
  normals: Float32Array;
  /** Two floats a vertex; v runs down. */
  uvs: Float32Array;
  /** For each vertex its place in `partNames`. */
  parts: Uint8Array;
  /** Such as head, eyeLeft, teeth, beard, hat, sweater, trousers, apron, handLeft and boots. */
  partNames: readonly string[];
  /** Counter-clockwise from outside. */
  indices: Uint32Array;
  /** sRGB. */
  albedo: Picture;
  /** Tangent space, green up. */
  normal: Picture;
  /** Occlusion, roughness and metalness. */
  orm: Picture;
}
