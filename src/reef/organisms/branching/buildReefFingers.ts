/*
 * Scatters separate fingers over a small disc and sweeps one tube for each. The distance from the
 * middle, drawn first, decides how far a finger leans and how long it gets. Coarser levels have
 * fewer fingers with fewer sides, and the coarsest makes them thicker.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const COUNT = [28, 14, 7] as const;
const SIDES = [6, 4, 3] as const;
const STEPS = [3, 1, 1] as const;
const WIDER = [1, 1, 1.4] as const;

/** A clump of short, club-shaped fingers; the outer ones lean out. */
export function buildReefFingers(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  for (let finger = 0; finger < COUNT[lod]; finger++) {
    const azimuth = 2 * Math.PI * rng();
    // The square root spreads fingers evenly over the disc's area; a plain random distance would
    // crowd them in the middle.
    const distance = Math.sqrt(rng()) * 0.15;
    // From 1.45 rad, nearly upright, in the middle to 0.9 at the rim, before the jitter.
    const elevation = 1.45 - (0.55 * distance) / 0.15 + randRange(rng, -0.15, 0.15);
    const direction = new Vector3(
      Math.cos(azimuth) * Math.cos(elevation),
      Math.sin(elevation),
      Math.sin(azimuth) * Math.cos(elevation),
    );
    const start = new Vector3(Math.cos(azimuth) * distance, -0.01, Math.sin(azimuth) * distance);
    // The factor falls from 1.15 in the middle to 0.775 at the rim, which rounds the clump.
    const length = randRange(rng, 0.08, 0.17) * (1.15 - 2.5 * distance);
    const path = stepPolyline(start, direction, length, STEPS[lod], (_, heading) => {
      heading.x += (rng() - 0.5) * 0.25;
      heading.z += (rng() - 0.5) * 0.25;
      heading.y += 0.05;
    });
    const radius = randRange(rng, 0.012, 0.018) * WIDER[lod];
    const rnd = rng();
    sweepTube(builder, path, taper(STEPS[lod], radius, 1.3 * radius), {
      sides: SIDES[lod],
      cap: true,
      data: (_, along) => [along, along > 0.75 ? 1 : 0, rnd],
    });
  }
  return builder.build({ radius: 0.06, strength: 1.2 });
}
