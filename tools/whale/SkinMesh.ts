import { SHOULDER } from './flipper.ts';
import { MAP_HEIGHT, MAP_WIDTH, type Part } from './parts.ts';

/** Triangles, counter-clockwise from outside, with all that a vertex of hers holds. */
export interface SkinMesh {
  /** Three numbers a vertex: the smooth shape, without the relief of the skin. */
  positions: Float32Array;
  normals: Float32Array;
  /** Two numbers a vertex. */
  uvs: Float32Array;
  /** Four numbers a vertex: the station of the spine that carries it, its flipper, how far out on that, and 0. */
  rig: Float32Array;
  indices: Uint32Array;
}

/** The whole grid of a part. */
export function meshPart({ surface, island, rings, spokes, flipper }: Part): SkinMesh {
  const count = (rings + 1) * (spokes + 1);
  const positions = new Float32Array(3 * count);
  const uvs = new Float32Array(2 * count);
  const rig = new Float32Array(4 * count);
  const indices: number[] = [];
  for (let i = 0; i <= rings; i++) {
    const along = i / rings;
    const ring = surface.ring(along);
    for (let j = 0; j <= spokes; j++) {
      const vertex = i * (spokes + 1) + j;
      // Seam and ends lie on the middles of texels, where both sides read the same relief.
      const around = j / spokes;
      const u = (island.left + 0.5 + along * (island.width - 1)) / MAP_WIDTH;
      const v = (island.top + 0.5 + around * (island.height - 1)) / MAP_HEIGHT;
      // Whole hundredths of a millimetre, so that what should meet has the same numbers (and no −0).
      const point = ring(j === spokes ? 0 : around).map(metres => Math.round(1e5 * metres) / 1e5 + 0);
      positions.set(point, 3 * vertex);
      uvs.set([u, v], 2 * vertex);
      rig.set(flipper ? [SHOULDER[2], flipper, along, 0] : [point[2], 0, 0, 0], 4 * vertex);
      if (i === rings || j === spokes) continue;
      const next = vertex + spokes + 1;
      indices.push(vertex, next, vertex + 1, vertex + 1, next, next + 1);
    }
  }
  const mesh = { positions, uvs, rig, indices: Uint32Array.from(indices), normals: positions };
  if (volume(mesh) < 0) mesh.indices.reverse();
  return { ...mesh, normals: smoothNormals(mesh) };
}

function volume({ positions: p, indices }: SkinMesh): number {
  let sum = 0;
  for (let t = 0; t < indices.length; t += 3) {
    const [a, b, c] = [3 * indices[t], 3 * indices[t + 1], 3 * indices[t + 2]];
    sum += p[a] * (p[b + 1] * p[c + 2] - p[b + 2] * p[c + 1]);
    sum += p[a + 1] * (p[b + 2] * p[c] - p[b] * p[c + 2]);
    sum += p[a + 2] * (p[b] * p[c + 1] - p[b + 1] * p[c]);
  }
  return sum;
}

/** Normals that run on over seams and ends: vertices in one place share theirs. */
export function smoothNormals({ positions: p, indices }: SkinMesh): Float32Array {
  const places = new Map<string, number>();
  const placeOf = Uint32Array.from({ length: p.length / 3 }, (_, vertex) => {
    const key = `${p[3 * vertex]},${p[3 * vertex + 1]},${p[3 * vertex + 2]}`;
    const place = places.get(key) ?? places.size;
    places.set(key, place);
    return place;
  });
  const sums = new Float64Array(3 * places.size);
  for (let t = 0; t < indices.length; t += 3) {
    const [a, b, c] = [3 * indices[t], 3 * indices[t + 1], 3 * indices[t + 2]];
    const [ux, uy, uz] = [p[b] - p[a], p[b + 1] - p[a + 1], p[b + 2] - p[a + 2]];
    const [vx, vy, vz] = [p[c] - p[a], p[c + 1] - p[a + 1], p[c + 2] - p[a + 2]];
    for (let corner = t; corner < t + 3; corner++) {
      const to = 3 * placeOf[indices[corner]];
      sums[to] += uy * vz - uz * vy;
      sums[to + 1] += uz * vx - ux * vz;
      sums[to + 2] += ux * vy - uy * vx;
    }
  }
  const normals = new Float32Array(p.length);
  placeOf.forEach((place, vertex) => {
    const [x, y, z] = sums.subarray(3 * place, 3 * place + 3);
    const length = Math.hypot(x, y, z) || 1;
    normals.set([x / length, y / length, z / length], 3 * vertex);
  });
  return normals;
}

export function joinMeshes(meshes: readonly SkinMesh[]): SkinMesh {
  const join = (pick: (mesh: SkinMesh) => Float32Array) => {
    const whole = new Float32Array(meshes.reduce((sum, mesh) => sum + pick(mesh).length, 0));
    let at = 0;
    for (const mesh of meshes) {
      whole.set(pick(mesh), at);
      at += pick(mesh).length;
    }
    return whole;
  };
  let first = 0;
  const indices = meshes.flatMap(mesh => {
    const own = Array.from(mesh.indices, index => index + first);
    first += mesh.positions.length / 3;
    return own;
  });
  return {
    positions: join(mesh => mesh.positions),
    normals: join(mesh => mesh.normals),
    uvs: join(mesh => mesh.uvs),
    rig: join(mesh => mesh.rig),
    indices: Uint32Array.from(indices),
  };
}
