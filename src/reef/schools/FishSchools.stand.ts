/*
 * Shows the grunts from a complete `FishSchools` whose floor is level at the height of the spot.
 * The whole simulation runs on each update, but the bounds frame this one group.
 */
import { Box3 } from 'three';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { Stand } from '../../testing/Stand.ts';
import { FishSchools } from './FishSchools.ts';

const { center } = WorldLayout.reef;

/** A school of grunts on the reef, over bare sand and without the water. */
export default {
  at: [center.x, center.z],
  ground: -6,
  place({ scene, spot }) {
    const schools = new FishSchools({ parent: scene, terrain: { heightAt: () => spot.y } });
    const grunts = schools.groups.find(({ name }) => name === 'grunt');
    if (!grunts) throw new Error('FishSchools: no grunts have settled');
    const { offset, count } = grunts;
    // Three numbers per fish, so the group's slice starts at 3 * offset; the box keeps the places
    // from before the first update.
    const bounds = new Box3().setFromArray(schools.fish.pos.subarray(3 * offset, 3 * (offset + count)));
    return { bounds, update: (dt, camera) => schools.update(dt, camera) };
  },
} satisfies Stand;
