/*
 * Lays out sample poses in a grid, to be looked at on a stand. `place` builds the records once,
 * and the `update` it returns sends all of them to the batch on every frame, with a contact shadow
 * where one is due. Only the phase of the walkers changes in between. Batch and shadows must both
 * begin before the loop and commit after it.
 */
import { Quaternion } from 'three';
import type { Stand } from '../../testing/Stand.ts';
import { ContactShadows } from '../contactShadows/ContactShadows.ts';
import { CritterBatch } from './CritterBatch.ts';
import type { CritterInstanceRecord } from './CritterInstanceRecord.ts';
import { CritterKind } from './CritterKind.ts';
import { sinkToFeet } from './sinkToFeet.ts';

const { GHOST, HERMIT, BURROW } = CritterKind;
const SPACING = 0.16;

/**
 * An empty pose leaves a gap in its row.
 */
type Pose = Partial<CritterInstanceRecord>;

/** Rows from front to back, each from left to right. */
const rows: readonly (readonly Pose[])[] = [
  [
    { species: GHOST, lift: 0.32 },
    { species: GHOST, lift: 0.4, stride: 0.7 },
    { species: GHOST, lift: 0.32, claws: 1 },
    { species: GHOST, lift: 0.26, eyes: 0.3 },
    { species: GHOST, lift: 0.3, out: 0.45 },
  ],
  [
    { species: HERMIT, lift: 0.14, seed: 0.05 },
    { species: HERMIT, lift: 0.14, seed: 0.1, stride: 0.6 },
    { species: HERMIT, lift: 0.14, seed: 0.2, claws: 0.8 },
    { species: HERMIT, lift: 0.05, seed: 0.3, out: 0.35, eyes: 0.35 },
    { species: HERMIT, lift: 0, seed: 0.4, out: 0, eyes: 0 },
  ],
  [{ species: BURROW }, {}, { species: BURROW, seed: 0.7 }, {}, { species: BURROW, seed: 0.2 }],
];
/**
 * Metres per model unit for each kind.
 */
const scales = { [GHOST]: 0.048, [HERMIT]: 0.036, [BURROW]: 0.05 };

/** Ghost crabs, hermit crabs and burrows in every pose; the second of each kind walks on the spot. */
export default {
  size: 0.5,
  lookAt: [0, 0.015, 0],
  place({ scene, spot }) {
    const batch = new CritterBatch();
    const shadows = new ContactShadows();
    scene.add(batch.mesh, shadows.mesh);
    // Gaps yield no record, yet still count in `i`, so their neighbours keep their columns.
    const records = rows.flatMap((row, back) =>
      row.flatMap((pose, i): CritterInstanceRecord[] => {
        if (pose.species === undefined) return [];
        // Five columns run from -0.32 to 0.32 m about the spot, three rows from 0.08 back to -0.24
        // m.
        const x = spot.x + (i - 2) * SPACING;
        const z = spot.z + (0.5 - back) * SPACING;
        const scale = scales[pose.species];
        // The fallbacks must agree with `common` below, which isn't merged in yet.
        const y = spot.y - sinkToFeet(pose.species, pose.lift ?? 0, pose.out ?? 1) * scale;
        const common = { phase: 0, pPhase: 0, stride: 0, lift: 0, out: 1, eyes: 1, claws: 0.1, seed: 0.5 };
        const place = {
          x,
          y,
          z,
          px: x,
          py: y,
          pz: z,
          q: new Quaternion(),
          pq: new Quaternion(),
        };
        // Later entries win, so a pose overrides the common values; the species is repeated
        // because here it is known to be defined.
        return [{ ...common, ...place, ...pose, species: pose.species, scale }];
      }),
    );
    return {
      update(dt) {
        batch.begin();
        shadows.begin();
        for (const record of records) {
          record.pPhase = record.phase;
          // At 8 radians a second a gait cycle takes about 0.79 s.
          if (record.stride > 0) record.phase += 8 * dt;
          batch.write(record);
          const { x, z, scale, lift, species } = record;
          // A burrow or a crab more than half hidden casts none: the ghost crab with `out` 0.45
          // goes without. The shadow lies at `spot.y`, as the record's own `y` is lowered by the
          // sink.
          if (species !== BURROW && record.out > 0.5)
            shadows.add(x, spot.y, z, 0.75 * scale, (lift + 0.12) * scale);
        }
        batch.commit();
        shadows.commit();
      },
    };
  },
} satisfies Stand;
