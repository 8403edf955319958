/*
 * Lathes one continuous wall that climbs the outside, turns over the rim and runs down the inside
 * to a nearly closed floor. The order of the rings makes the surface, and a ring's index tells the
 * shaping callback which side it is on.
 */
import type { BufferGeometry } from 'three';
import { smoothstep } from '../../../math/numbers.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addLatheRings, type LatheRing } from '../kit/surfaces.ts';

const SEGMENTS = [48, 24, 12] as const;

/** A wide, ridged barrel sponge, open at the top. */
export function buildReefBarrel(rng: Random, lod: number): BufferGeometry {
  const ridges = 9 + Math.floor(6 * rng());
  const phase = 2 * Math.PI * rng();
  const noise = sineNoise3(rng, 5, 8, 16);
  const height = randRange(rng, 0.65, 0.9);
  const rim = randRange(rng, 0.28, 0.34);

  let profile: [radius: number, fraction: number][] = [
    [0.16, -0.02],
    [0.24, 0.1],
    [0.33, 0.3],
    [0.35, 0.5],
    [rim + 0.01, 0.75],
    [rim, 1],
  ];
  // The coarsest level keeps the outer rings at -0.02, 0.3, 0.75 and 1 of the height.
  if (lod === 2) profile = [profile[0], profile[2], profile[4], [rim, 1]];
  const outside = profile.map(([radius, f]): LatheRing => ({ radius, y: f * height, data: [f, 0, 0] }));
  const inside: LatheRing[] = [
    { radius: rim - 0.035, y: height - 0.01, data: [1, 1, 0] },
    { radius: rim - 0.06, y: 0.7 * height, data: [0.7, 1, 0] },
    { radius: rim - 0.1, y: 0.35 * height, data: [0.35, 1, 0] },
    { radius: 0.02, y: 0.18 * height, data: [0.2, 1, 0] },
  ];
  if (lod === 2) inside.splice(2, 1);

  const builder = new ReefMeshBuilder();
  addLatheRings(builder, [...outside, ...inside], SEGMENTS[lod], (angle, ring) => {
    // Rings from `profile.length` on belong to the inner wall, which stays round.
    if (ring >= profile.length) return 1;
    const f = profile[ring][1];
    // Halving the angle under `abs` gives `ridges` crests a turn and meets itself after a full
    // circle even when the number is odd.
    const ridge = 0.1 * Math.abs(Math.cos((angle * ridges) / 2 + phase)) ** 2.5 - 0.04;
    return 1 + ridge * smoothstep(0.05, 0.3, f) + 0.04 * noise(Math.cos(angle), 2 * f, Math.sin(angle));
  });
  builder.recomputeNormals();
  return builder.build({ radius: 0.2, strength: 1.2 });
}
