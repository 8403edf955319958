import {
  Box3,
  BufferAttribute,
  InstancedBufferAttribute,
  InstancedBufferGeometry,
  Sphere,
  Vector3,
} from 'three';

/** Columns drawn together, so that a row's vertices are still in the vertex cache for the next row. */
const STRIP = 8;
const EVERYWHERE = 1e7;

/** The unit square that every quadtree node is drawn with; `nodes` holds one record per instance. */
export function createCdlodGeometry(gridSize: number, nodes: Float32Array): InstancedBufferGeometry {
  const side = gridSize + 1;
  const positions = new Float32Array(3 * side * side);
  for (let row = 0; row < side; row++) {
    for (let column = 0; column < side; column++) {
      const at = 3 * (row * side + column);
      positions[at] = column / gridSize;
      positions[at + 2] = row / gridSize;
    }
  }
  const geometry = new InstancedBufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(positions, 3));
  geometry.setAttribute('nodeData', new InstancedBufferAttribute(nodes, 4));
  geometry.setIndex(new BufferAttribute(gridIndices(gridSize), 1));
  geometry.instanceCount = 0;
  // The vertex shader places the nodes, so no bounds test may ever drop them.
  geometry.boundingSphere = new Sphere(new Vector3(), EVERYWHERE);
  geometry.boundingBox = new Box3(new Vector3().setScalar(-EVERYWHERE), new Vector3().setScalar(EVERYWHERE));
  return geometry;
}

/** Diagonals alternate like a checkerboard, which keeps ridges from leaning one way. */
function gridIndices(gridSize: number): Uint32Array {
  const side = gridSize + 1;
  const indices = new Uint32Array(6 * gridSize * gridSize);
  let at = 0;
  for (let strip = 0; strip < gridSize; strip += STRIP) {
    const end = Math.min(strip + STRIP, gridSize);
    for (let row = 0; row < gridSize; row++) {
      for (let column = strip; column < end; column++) {
        const a = row * side + column;
        const b = a + 1;
        const c = a + side;
        const d = c + 1;
        indices.set((row + column) % 2 === 0 ? [a, c, b, b, c, d] : [a, c, d, a, d, b], at);
        at += 6;
      }
    }
  }
  return indices;
}
