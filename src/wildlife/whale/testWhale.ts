import type { WhaleManifest } from './WhaleManifest.ts';

/** Counts and byte offsets of a mesh of one triangle. */
const triangle = { vertices: 3, indices: 3, position: 0, normal: 48, uv: 80, uv1: 112, rig: 144, index: 192 };

/** What a test needs of her files: her measures, a spine that sinks toward the tail, no maps. */
export const testManifest: WhaleManifest = {
  levels: ['lod0', 'lod1', 'lod2'].map(name => ({ name, ...triangle })),
  centerline: { z: [5.8, 0, -8.3375], y: [0.5, 0.1, -0.4] },
  snoutZ: 5.8,
  notchZ: -8.7,
  pectoral: { left: { origin: [1.1, -0.29, 1.189] }, right: { origin: [-1.1, -0.29, 1.189] } },
  blowhole: [0, 1.15, 3.016],
};

const meshes = new ArrayBuffer(204);
new Float32Array(meshes, 0, 9).set([0, 1, 0, 1, 0, 0, -1, 0, 0]);
// She faces up.
new Int16Array(meshes, 48, 9).set([0, 32767, 0, 0, 32767, 0, 0, 32767, 0]);
new Uint32Array(meshes, 192, 3).set([0, 1, 2]);

export const testFiles: Readonly<Record<string, ArrayBuffer>> = {
  'humpback.json': new TextEncoder().encode(JSON.stringify(testManifest)).buffer,
  'humpback.bin': meshes,
};
