import { debrisStand } from '../../testing/debrisStand.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { driftLogGeometry } from './driftLog.ts';
import { addDriftStick } from './driftStick.ts';
import { addFallenFrond } from './fallenFrond.ts';

/** Fronds, sticks and logs, all pointing away. */
export default debrisStand(1.3, [
  (site, x, z) => addFallenFrond(site, x, z + 1.2, Math.PI / 2, 3, { dry: 0.4 }),
  (site, x, z) => addFallenFrond(site, x, z + 1.2, Math.PI / 2, 3, { dry: 0.9 }),
  (site, x, z) => addDriftStick(site, x, z, Math.PI / 2 + 0.3, 1.7, 0.04),
  ...[0, 1].map(
    variant =>
      ({ kit, ground }: Parameters<typeof addDriftStick>[0], x: number, z: number) =>
        kit.part('nature', driftLogGeometry(variant), x, ground(x, z) + 0.08, z, {
          ry: 1.2,
          sx: 2.6,
          sy: 0.28,
          sz: 0.28,
          tint: [0.86, 0.82, 0.77],
          data: debrisData(0.4, DebrisKind.DRIFT, 0.1, 0.28),
        }),
  ),
]);
