import type { StallProp, StallProps } from './StallKit.ts';

/** What replaces the file's values for each vertex of the lantern. */
export interface LanternSplit {
  layers: Float32Array;
  /** Pairs of metres in the plane of the pane, from the lantern's axis and its base. */
  paneUV: Float32Array;
}

const LANTERN = 'wooden_lantern_01';
const GLASS = 'wooden_lantern_01_1';
/** Vertices this near to each other are one (a tenth of a millimetre). */
const WELDS_PER_METRE = 10_000;
const PANE = { height: 0.2, bottom: 0.045, top: 0.3, thickness: 0.015 } as const;

/** Axis-aligned, over all vertices of a connected piece. */
interface Piece {
  min: [number, number, number];
  max: [number, number, number];
}

const splits = new WeakMap<StallProps, LanternSplit>();

/** Finds the lantern's panes by their shape, for the material to let them glow. Null for any other prop. */
export function splitLanternGlass(assets: StallProps, name: string, prop: StallProp): LanternSplit | null {
  const glass = assets.info.layers.indexOf(GLASS);
  if (name !== LANTERN || glass < 0) return null;
  let result = splits.get(assets);
  if (!result) splits.set(assets, (result = split(assets, prop, glass)));
  return result;
}

function split({ verts, index, info }: StallProps, prop: StallProp, glass: number): LanternSplit {
  const { vOff, vCount, iOff, iCount } = prop;
  const at = (vertex: number, float: number) => verts[(vOff + vertex) * info.vertexFloats + float];
  const rootOf = joinPieces(vCount, index.subarray(iOff, iOff + iCount), at);
  const pieces = new Map<number, Piece>();
  const pieceOf = Array.from({ length: vCount }, (_, i) => {
    const root = rootOf(i);
    const piece = pieces.get(root) ?? emptyPiece();
    pieces.set(root, piece);
    for (let axis = 0; axis < 3; axis++) {
      piece.min[axis] = Math.min(piece.min[axis], at(i, axis));
      piece.max[axis] = Math.max(piece.max[axis], at(i, axis));
    }
    return piece;
  });
  const layers = new Float32Array(vCount);
  const paneUV = new Float32Array(2 * vCount);
  for (let i = 0; i < vCount; i++) {
    const { min, max } = pieceOf[i];
    const [width, height, depth] = max.map((value, axis) => value - min[axis]);
    const isPane =
      height > PANE.height &&
      min[1] > PANE.bottom &&
      max[1] < PANE.top &&
      Math.min(width, depth) < PANE.thickness;
    layers[i] = isPane ? glass : at(i, 8);
    paneUV.set([at(i, width < depth ? 2 : 0), at(i, 1)], 2 * i);
  }
  return { layers, paneUV };
}

function emptyPiece(): Piece {
  return { min: [Infinity, Infinity, Infinity], max: [-Infinity, -Infinity, -Infinity] };
}

/** Joins vertices that lie together or share a triangle; the result names each vertex's piece. */
function joinPieces(
  count: number,
  triangles: Uint32Array,
  at: (vertex: number, float: number) => number,
): (vertex: number) => number {
  const parents = Uint32Array.from({ length: count }, (_, i) => i);
  const rootOf = (vertex: number) => {
    let i = vertex;
    while (parents[i] !== i) {
      parents[i] = parents[parents[i]];
      i = parents[i];
    }
    return i;
  };
  const join = (a: number, b: number) => {
    parents[rootOf(b)] = rootOf(a);
  };
  const firstAt = new Map<string, number>();
  for (let i = 0; i < count; i++) {
    const key = [0, 1, 2].map(axis => Math.round(at(i, axis) * WELDS_PER_METRE)).join();
    const first = firstAt.get(key);
    if (first === undefined) firstAt.set(key, i);
    else join(first, i);
  }
  for (let i = 0; i < triangles.length; i += 3) {
    join(triangles[i], triangles[i + 1]);
    join(triangles[i], triangles[i + 2]);
  }
  return rootOf;
}
