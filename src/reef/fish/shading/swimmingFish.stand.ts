/*
 * Sets up a test scene with one instance for each row of `SWIMMERS`. `place` builds a geometry per
 * row, fills the batch's data once and adds a single mesh; `update` then advances the motion and
 * submits all instances again each frame. Row number, kind number and data slot are the same `k`
 * throughout.
 */
import { InstanceBatch } from '../../../render/batch/InstanceBatch.ts';
import type { Stand } from '../../../testing/Stand.ts';
import { FishModelId } from '../FishModelId.ts';
import { fishShapes } from '../fishShapes.ts';
import { buildFishGeometry } from '../mesh/buildFishGeometry.ts';
import { buildRayGeometry } from '../mesh/buildRayGeometry.ts';
import { buildTurtleGeometry } from '../mesh/buildTurtleGeometry.ts';
import { createFishMaterial } from './createFishMaterial.ts';

/** Place, length, model, seed and amplitude of the tail beat. Above, one fish at its four levels of detail. */
const SWIMMERS = [
  [-0.75, 1.6, 0.45, 'grunt', 0.05, 0.08, 0],
  [-0.25, 1.6, 0.45, 'grunt', 0.05, 0.08, 1],
  [0.25, 1.6, 0.45, 'grunt', 0.05, 0.08, 2],
  [0.75, 1.6, 0.45, 'grunt', 0.05, 0.08, 3],
  [-0.75, 1.3, 0.45, 'grunt', 0.5, 0.08, 0],
  [-0.25, 1.3, 0.45, 'wrasse', 0.02, 0.08, 0],
  [0.25, 1.3, 0.45, 'parrot', 0.02, 0.05, 0],
  [0.75, 1.3, 0.45, 'angel', 0.5, 0.05, 0],
  [-0.9, 0.6, 1.1, 'stingray', 0.5, 0.05, 0],
  [0.1, 0.6, 1.1, 'eagleRay', 0.5, 0.13, 0],
  [1, 0.6, 0.9, 'turtle', 0.5, 0, 0],
] as const;

/** Swimmers as the schools draw them, and those without bones. */
export default {
  size: 1.7,
  lookAt: [0, 0.95, 0],
  place({ scene, spot }) {
    const kinds = SWIMMERS.map(([, , , model, , , lod]) => {
      if (model === 'turtle') return { geometry: buildTurtleGeometry(), shadow: true };
      if (model === 'stingray' || model === 'eagleRay') {
        return { geometry: buildRayGeometry({ eagle: model === 'eagleRay' }), shadow: true };
      }
      return { geometry: buildFishGeometry(fishShapes[model], { lod }), shadow: true };
    });
    const batch = new InstanceBatch('StandFish', kinds, { maxInstances: kinds.length });
    // Quaternion (x, y, z, w) of a quarter turn about y.
    const turn = [0, Math.SQRT1_2, 0, Math.SQRT1_2];
    /** Tilted, to show its back. */
    const tilted = [0.35, 0.35, -0.35, 0.79];
    SWIMMERS.forEach(([x, y, length, model, seed, amplitude], k) => {
      const id = FishModelId[model];
      // Relies on the numbering in `FishModelId`: models from the stingray upward are tilted.
      const rotation = id >= FishModelId.stingray ? tilted : turn;
      const place = [spot.x + x, spot.y + y, spot.z, length];
      // Sixteen floats per instance: place and length, rotation, then motion and looks. The seed
      // is scaled by 0.9 so that it stays in the fraction: 0.5 adds 0.45, and the whole part is
      // still the model.
      batch.data.set([...place, ...rotation, k, amplitude, 0, id + 0.9 * seed, 0, 0, 0, 0], 16 * k);
    });
    scene.add(batch.createMesh(createFishMaterial(batch), { castShadow: true }));
    return {
      update(dt) {
        for (let k = 0; k < SWIMMERS.length; k++) {
          // Float 8 runs on by 8 per second from its start at `k`, which keeps the swimmers out of
          // step; float 15 holds the advance of this frame alone.
          batch.data[16 * k + 8] += 8 * dt;
          batch.data[16 * k + 15] = 8 * dt;
        }
        batch.upload();
        batch.begin();
        for (let k = 0; k < SWIMMERS.length; k++) batch.add(k, k);
        batch.commit();
      },
    };
  },
} satisfies Stand;
