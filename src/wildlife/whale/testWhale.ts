import type { WhaleManifest } from './WhaleManifest.ts';

/** One triangle on her back, in 128 bytes. */
const triangle = { name: 'lod0', vertices: 3, indices: 3 };

/** What a test needs of her files: her measures, a straight spine that sinks toward the tail, no maps. */
export const testManifest: WhaleManifest = {
  levels: [{ ...triangle, position: 0, normal: 48, uv: 80, uv1: 112, rig: 144, index: 192 }],
  centerline: { z: [5.8, 0, -8.3375], y: [0.5, 0.1, -0.4] },
  snoutZ: 5.8,
  notchZ: -8.7,
  pectoral: { left: { origin: [1.1, -0.29, 1.189] }, right: { origin: [-1.1, -0.29, 1.189] } },
  blowhole: [0, 1.15, 3.016],
};
