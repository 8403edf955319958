import { PerspectiveCamera, Vector3 } from 'three';
import type { Stand } from '../../testing/Stand.ts';
import { FishingRod } from './FishingRod.ts';

/** The rod as a player holds it who stands before the camera, with its line out. */
export default {
  size: 1.2,
  lookAt: [0, 1.5, -0.6],
  place({ scene, spot }) {
    const holder = new PerspectiveCamera();
    holder.position.copy(spot).add(new Vector3(0, 1.62, 0));
    const query = { cpu: new Float32Array(8), cpuValid: false, allocate: () => 1, setPoint() {} };
    const rod = new FishingRod({ scene, camera: holder, query, terrain: { heightAt: () => spot.y } });
    rod.equip(true);
    for (let frame = 0; frame < 120; frame++) rod.update(1 / 60, { visible: true });
    rod.startWindup();
    return { update: dt => rod.update(dt, { visible: true }) };
  },
} satisfies Stand;
