import { createTestBoat } from '../src/boat/testBoat.ts';
import { Wake } from '../src/boat/wake/Wake.ts';
import { GPU } from '../src/gpu/GPU.ts';
import { measureGpu } from './measureGpu.ts';

/** The GPU's time for one step of the wake, with a track of white water behind the boat. */
export default async function () {
  await GPU.init();
  const { boat } = createTestBoat();
  const wake = new Wake({ boat });
  const sail = (dt: number) => {
    boat.position.z += boat.velocity.z * dt;
    wake.update(dt);
  };
  boat.velocity.set(0, 0, 8);
  await measureGpu('first step of the wake', 1, () => sail(1 / 30));
  await measureGpu('one step of the wake', 20, () => sail(1 / 30));
}
