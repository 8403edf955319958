import { BufferAttribute, BufferGeometry } from 'three';

/** One of the meshes that a batch draws: a level of detail, or a stand-in that only casts shadows. */
export interface BatchKind {
  /** Indexed triangles with `position`, `normal` and optionally `aData`, four floats a vertex. */
  geometry: BufferGeometry;
  /** Drawn in shadow passes. */
  shadow?: boolean;
  /** Not drawn in main passes. */
  shadowOnly?: boolean;
  /** Written by the batch. */
  triangles?: number;
  vertices?: number;
}

/** Where a kind's triangles lie in the merged geometry. */
export interface KindRange {
  firstIndex: number;
  indexCount: number;
  baseVertex: number;
  triangles: number;
  shadow: boolean;
  shadowOnly: boolean;
}

const ATTRIBUTES = { position: 3, normal: 3, aData: 4 } as const;

/** Joins the kinds' vertices and indices; `aKind` tells the vertices of one kind from another's. */
export function mergeKinds(name: string, kinds: readonly BatchKind[]) {
  const ranges: KindRange[] = [];
  let vertexCount = 0;
  let indexCount = 0;
  for (const kind of kinds) {
    const { index } = kind.geometry;
    if (!index) throw new Error(`InstanceBatch ${name}: kind ${ranges.length} has no index`);
    kind.triangles = index.count / 3;
    kind.vertices = kind.geometry.getAttribute('position').count;
    ranges.push({
      firstIndex: indexCount,
      indexCount: index.count,
      baseVertex: vertexCount,
      triangles: kind.triangles,
      shadow: kind.shadow ?? false,
      shadowOnly: kind.shadowOnly ?? false,
    });
    vertexCount += kind.vertices;
    indexCount += index.count;
  }

  const geometry = new BufferGeometry();
  for (const [attribute, itemSize] of Object.entries(ATTRIBUTES)) {
    const merged = new Float32Array(vertexCount * itemSize);
    kinds.forEach((kind, k) => {
      const source = kind.geometry.getAttribute(attribute);
      if (!source) return;
      const first = ranges[k].baseVertex * itemSize;
      for (let i = 0; i < source.count; i++) {
        for (let c = 0; c < itemSize; c++) merged[first + i * itemSize + c] = source.getComponent(i, c);
      }
    });
    geometry.setAttribute(attribute, new BufferAttribute(merged, itemSize));
  }
  const aKind = new Float32Array(vertexCount);
  const indices = new Uint32Array(indexCount);
  kinds.forEach((kind, k) => {
    const { baseVertex, firstIndex } = ranges[k];
    aKind.fill(k, baseVertex, baseVertex + (kind.vertices ?? 0));
    if (kind.geometry.index) indices.set(kind.geometry.index.array, firstIndex);
  });
  geometry.setAttribute('aKind', new BufferAttribute(aKind, 1));
  geometry.setIndex(new BufferAttribute(indices, 1));
  return { geometry, ranges };
}
