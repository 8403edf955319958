/*
 * Lays a bent, tapering stick along the ground, with thinner twigs at its sides. One walk over the
 * joints samples the ground and yields the middle line; a tube is lofted over it, and twigs take
 * their roots and thickness from its points. Every draw comes from the site's `rand`, so
 * reordering draws changes the result.
 */
import { Vector3 } from 'three';
import { clamp } from '../../math/numbers.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { taperedTube } from './loftRings.ts';

/** Turns driftwood's silver into bark. */
const BARK: Rgb = [0.15, 0.105, 0.07];

interface StickOptions {
  tone?: Rgb;
  /** Drawn if left out. */
  twigs?: number;
  /** Fresh from a tree, with bark still on it. */
  fallen?: boolean;
}

/** A bent stick that lies along the ground, perhaps with twigs; returns the points of its middle line. */
export function addDriftStick(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  length: number,
  radius: number,
  { tone, twigs, fallen = false }: StickOptions = {},
): Vector3[] {
  const kind = fallen ? DebrisKind.TWIG : DebrisKind.DRIFT;
  const look = { tint: tone ?? (fallen ? BARK : undefined), data: debrisData(rand(), kind, 0.1, 2 * radius) };
  // About one segment per 0.18 m: a length of 0.5 gives 3, and 1.7 gives 9.
  const segments = clamp(Math.round(length / 0.18), 3, 10);
  const bend = (rand() - 0.5) * 0.6;
  const step = length / segments;
  const radii = Array.from({ length: segments + 1 }, (_, i) => radius * (1 - (0.7 * i) / segments));

  // Starting half the bend short of yaw and half the length back keeps the stick roughly centred
  // on (x, z).
  let heading = yaw - bend / 2;
  let px = x - (length / 2) * Math.cos(yaw);
  let pz = z + (length / 2) * Math.sin(yaw);
  const path = radii.map(r => {
    // The axis lies 0.7 of the radius up, so the underside sinks slightly into the ground.
    const point = new Vector3(px, ground(px, pz) + 0.7 * r, pz);
    heading += bend / segments + (rand() - 0.5) * 0.25;
    px += step * Math.cos(heading);
    pz -= step * Math.sin(heading);
    return point;
  });
  const add = (points: readonly Vector3[], thickness: readonly number[], radial: number) =>
    kit.part('nature', taperedTube(points, thickness, radial), 0, 0, 0, look);
  add(path, radii, radius > 0.03 ? 6 : 5);

  const count = twigs ?? Math.floor(3 * rand());
  for (let twig = 0; twig < count; twig++) {
    // Runs from 1 to segments - 1, so no twig springs from either end.
    const from = 1 + Math.floor(rand() * (segments - 1));
    const spread = 0.4 + 0.7 * rand();
    const away = heading + (rand() < 0.5 ? spread : -spread);
    const reach = length * (0.15 + 0.3 * rand());
    const thick = 0.5 * radii[from];
    const root = path[from];
    const pointAt = (share: number, lift: number) => {
      const tx = root.x + share * reach * Math.cos(away);
      const tz = root.z - share * reach * Math.sin(away);
      return new Vector3(tx, ground(tx, tz) + lift * thick, tz);
    };
    add([root, pointAt(0.5, 0.9), pointAt(1, 0.4)], [thick, 0.7 * thick, 0.3 * thick], 4);
  }
  return path;
}
