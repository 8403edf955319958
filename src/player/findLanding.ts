import { Vector3 } from 'three';
import type { PlayerAboard } from './PlayerAboard.ts';
import type { PlayerController } from './PlayerController.ts';

/** Steps out from the boat's side at which ground is looked for. */
const REACHES = [0.9, 1.4, 2];
/** Ground may lie this much above the rail, below it, and below the sea. */
const HIGHEST = 1.7;
const LOWEST = -1.2;
const WADING = 0.3;

/** Where one can step from the boat onto land or a pier. */
export interface Landing {
  /** In the world, at the height of the rail. */
  point: Vector3;
  ground: number;
  /** The place at the rail, in the boat's frame. */
  exit: Vector3;
}

const outward = new Vector3();
const rail = new Vector3();

/** A ladder is for swimmers: from the boat one steps onto the pier itself. */
function isRung({ colliders }: PlayerController, x: number, z: number, ground: number): boolean {
  return colliders.boxes.some(
    ({ tag, top, center, radius }) =>
      tag === 'ladder' && top === ground && Math.hypot(x - center.x, z - center.z) <= radius,
  );
}

/** The landing beside the hull that is the easiest to take, if there is any. */
export function findLanding({ player, boat }: PlayerAboard): Landing | null {
  const sea = player.query.cpuValid ? player.query.cpu[0] : 0;
  outward.set(1, 0, 0).applyQuaternion(boat.quaternion).setY(0).normalize();
  let best: Landing | null = null;
  let least = Infinity;
  for (const exit of boat.model.exitPoints) {
    boat.toWorld(exit, rail);
    const side = exit.x < 0 ? -1 : 1;
    for (const reach of REACHES) {
      const x = rail.x + outward.x * side * reach;
      const z = rail.z + outward.z * side * reach;
      const ground = player.groundAt(x, z, rail.y + 2.5);
      const rise = ground - rail.y;
      if (rise > HIGHEST || rise < LOWEST || ground < sea - WADING) continue;
      if (isRung(player, x, z, ground)) continue;
      const effort = Math.abs(rise) + 0.2 * reach;
      if (effort >= least) continue;
      least = effort;
      best = { point: new Vector3(x, rail.y, z), ground, exit };
    }
  }
  return best;
}
