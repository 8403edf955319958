/** A unit sphere of triangles that look outward. Shared: never write to it. */
export interface Icosphere {
  /** Three numbers a vertex; each is also the vertex's normal. */
  readonly positions: Float64Array;
  /**
   * Corners run counter-clockwise seen from outside. Sixteen bits reach up to level 6 with its
   * 40,962 vertices; level 7 would have 163,842, and its indices would wrap.
   */
  readonly indices: Uint16Array;
}

const GOLDEN = (1 + Math.sqrt(5)) / 2;

/** (±1, ±φ, 0), (0, ±1, ±φ), (±φ, 0, ±1). */
const CORNERS = [
  [-1, GOLDEN, 0],
  [1, GOLDEN, 0],
  [-1, -GOLDEN, 0],
  [1, -GOLDEN, 0],
  [0, -1, GOLDEN],
  [0, 1, GOLDEN],
  [0, -1, -GOLDEN],
  [0, 1, -GOLDEN],
  [GOLDEN, 0, -1],
  [GOLDEN, 0, 1],
  [-GOLDEN, 0, -1],
  [-GOLDEN, 0, 1],
] as const;

/**
 * Each triple turns counter-clockwise seen from outside, and `split` hands that winding on to
 * every finer level.
 */
const FACES = [
  [0, 11, 5],
  [0, 5, 1],
  [0, 1, 7],
  [0, 7, 10],
  [0, 10, 11],
  [1, 5, 9],
  [5, 11, 4],
  [11, 10, 2],
  [10, 7, 6],
  [7, 1, 8],
  [3, 9, 4],
  [3, 4, 2],
  [3, 2, 6],
  [3, 6, 8],
  [3, 8, 9],
  [4, 9, 5],
  [2, 4, 11],
  [6, 2, 10],
  [8, 6, 7],
  [9, 8, 1],
] as const;

/**
 * Spheres built so far, by level. Callers get the cached object itself, and finer levels start
 * from it, so a write would spread.
 */
const levels: Icosphere[] = [];

/** The icosahedron with every face split in four, `level` times: 12, 42, 162, 642, 2562 vertices. */
export function icosphere(level: number): Icosphere {
  // Coarser levels are built and cached on the way: a first call for 2 also fills 0 and 1.
  levels[level] ??= level === 0 ? icosahedron() : split(icosphere(level - 1));
  return levels[level];
}

function icosahedron(): Icosphere {
  // Each corner holds 0, ±1 and ±φ in some order, so one length, about 1.902, fits all twelve.
  const length = Math.hypot(1, GOLDEN);
  return {
    positions: Float64Array.from(CORNERS.flat(), value => value / length),
    indices: Uint16Array.from(FACES.flat()),
  };
}

function split({ positions, indices }: Icosphere): Icosphere {
  const vertices = Array.from(positions);
  const midpoints = new Map<number, number>();
  const midpoint = (a: number, b: number) => {
    // Two neighbouring faces run along their shared edge in opposite directions; with the smaller
    // index first both find one key and share the vertex. Edge 11–5 gives 5 · 65,536 + 11 =
    // 327,691.
    const edge = Math.min(a, b) * 65_536 + Math.max(a, b);
    const known = midpoints.get(edge);
    if (known !== undefined) return known;
    const x = vertices[a * 3] + vertices[b * 3];
    const y = vertices[a * 3 + 1] + vertices[b * 3 + 1];
    const z = vertices[a * 3 + 2] + vertices[b * 3 + 2];
    const length = Math.hypot(x, y, z);
    const index = vertices.length / 3;
    // The sum needs no halving, since dividing by its length puts the point on the sphere anyway.
    vertices.push(x / length, y / length, z / length);
    midpoints.set(edge, index);
    return index;
  };
  const faces: number[] = [];
  for (let k = 0; k < indices.length; k += 3) {
    const [a, b, c] = indices.subarray(k, k + 3);
    const ab = midpoint(a, b);
    const bc = midpoint(b, c);
    const ca = midpoint(c, a);
    // Three corner triangles and the middle one, all wound like the face they replace.
    faces.push(a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca);
  }
  return { positions: Float64Array.from(vertices), indices: Uint16Array.from(faces) };
}
