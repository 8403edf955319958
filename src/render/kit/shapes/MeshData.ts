export type Point = readonly [x: number, y: number, z: number];

/** A shape in its own frame. The cache shares it between all who ask: never write to it. */
export interface MeshData {
  /** Positions, three a vertex. */
  readonly p: Float32Array;
  /** Unit normals. */
  readonly n: Float32Array;
  /** Texture coordinates in metres, so that textures keep their scale on every part. */
  readonly uv: Float32Array;
  /** Triangles, counter-clockwise seen from where the normals point. */
  readonly idx: number[];
  readonly vertexCount: number;
}

/** Added to u on a box's faces across the grain: materials show end grain there. */
export const END_FACE_U = 1000;

/** Added to u on the caps of cylinders. Other coordinates stay below 500. */
export const CAP_U = 2000;

type Numbers = Float32Array | readonly number[];

export function meshData(p: Numbers, n: Numbers, uv: Numbers, idx: number[]): MeshData {
  const floats = (values: Numbers) => (values instanceof Float32Array ? values : Float32Array.from(values));
  return { p: floats(p), n: floats(n), uv: floats(uv), idx, vertexCount: p.length / 3 };
}

const shapes = new Map<string, MeshData>();

/** A plank of a given size is built once, however many are nailed to the island. */
export function cachedShape(key: string, make: () => MeshData): MeshData {
  let shape = shapes.get(key);
  if (!shape) shapes.set(key, (shape = make()));
  return shape;
}

/** The factor that makes a texture of length `repeat` close without a seam around `length`. */
export function repeatSnap(length: number, repeat: number): number {
  if (repeat <= 0) return 1;
  return (Math.max(1, Math.round(length / repeat)) * repeat) / length;
}
