/*
 * Sweeps one or two thin tubes from the origin and twists their headings step by step. Many steps
 * are spent on length because the curl needs them, few sides on the round. The mesh is built
 * without baked shading.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const SIDES = [4, 3, 3] as const;
const STEPS = [24, 12, 6] as const;
const WIDER = [1, 1, 1.8] as const;
const UP = new Vector3(0, 1, 0);

/** Wire coral: one or two very long wires that curl in their upper half. */
export function buildReefWire(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  for (let wires = rng() < 0.3 ? 2 : 1; wires > 0; wires--) {
    const azimuth = 2 * Math.PI * rng();
    const lean = randRange(rng, 0.3, 0.8);
    const direction = new Vector3(Math.cos(azimuth) * lean, 1, Math.sin(azimuth) * lean);
    const length = randRange(rng, 1.1, 1.8);
    // The sign picks the sense of the curl.
    const curl = randRange(rng, 0.25, 0.45) * (rng() < 0.5 ? -1 : 1);
    const path = stepPolyline(new Vector3(0, -0.01, 0), direction, length, STEPS[lod], (step, heading) => {
      const along = step / STEPS[lod];
      heading.y += 0.02;
      // The turn per step starts at zero and increases, so the curl sets in without a kink. At
      // step 18 of 24 with a curl of 0.4 it is 0.4 · 0.3 · 2 = 0.24 rad.
      if (along > 0.45) heading.applyAxisAngle(UP, curl * (along - 0.45) * 2);
    });
    const radius = 0.0045 * WIDER[lod];
    const rnd = rng();
    sweepTube(builder, path, taper(STEPS[lod], radius, radius / 2), {
      sides: SIDES[lod],
      cap: true,
      data: (_, along) => [along, 0, rnd],
    });
  }
  return builder.build();
}
