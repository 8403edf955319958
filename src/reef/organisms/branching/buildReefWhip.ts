/*
 * Sweeps a handful of unbranched tubes that all rise from the same point, each with its own lean,
 * length and bend. There is no forking, so no queue is needed, and the mesh is built without baked
 * shading.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const SIDES = [6, 4, 3] as const;
const STEPS = [10, 5, 3] as const;
const WIDER = [1, 1, 1.8] as const;

/** A few long, thin, nearly straight sea whips. */
export function buildReefWhip(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  // Three to six whips; the number is drawn once, before the loop.
  for (let whips = 3 + Math.floor(4 * rng()); whips > 0; whips--) {
    const azimuth = 2 * Math.PI * rng();
    const lean = randRange(rng, 0.05, 0.4);
    const direction = new Vector3(Math.cos(azimuth) * lean, 1, Math.sin(azimuth) * lean);
    // Drawn once per whip, so that every step bends the same way and gives a smooth curve instead
    // of a wobble.
    const drift = randRange(rng, -0.06, 0.06);
    const length = randRange(rng, 0.6, 1.1);
    const path = stepPolyline(new Vector3(0, -0.02, 0), direction, length, STEPS[lod], (_, heading) => {
      heading.x += drift;
      heading.y += 0.02;
    });
    const radius = randRange(rng, 0.006, 0.009) * WIDER[lod];
    const rnd = rng();
    sweepTube(builder, path, taper(STEPS[lod], radius, 0.6 * radius), {
      sides: SIDES[lod],
      cap: true,
      // Height in metres serves as growth; whatever stands above 1 m stays at 1.
      data: k => [clamp(path[k].y, 0, 1), 0, rnd],
    });
  }
  return builder.build();
}
