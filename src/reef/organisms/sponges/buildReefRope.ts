/*
 * Sweeps two to five tubes from a common root, each along a path whose heading sinks as it grows.
 * The step callback draws from `rng` too, so the number of steps at a `lod` affects what later
 * ropes draw.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const SIDES = [6, 4, 3] as const;
const STEPS = [8, 4, 2] as const;

/** Rope sponges, which arch up and droop back to the floor. */
export function buildReefRope(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  for (let ropes = 2 + Math.floor(4 * rng()); ropes > 0; ropes--) {
    const azimuth = 2 * Math.PI * rng();
    const direction = new Vector3(Math.cos(azimuth), randRange(rng, 0.6, 1.4), Math.sin(azimuth));
    const length = randRange(rng, 0.3, 0.6);
    const path = stepPolyline(new Vector3(0, -0.01, 0), direction, length, STEPS[lod], (_, heading) => {
      heading.y -= 0.18;
      heading.x += (rng() - 0.5) * 0.3;
      heading.z += (rng() - 0.5) * 0.3;
    });
    // Done once the path is complete: whatever drooped below 0.01 is lifted to that height, so the
    // rest of the rope lies along the floor.
    for (const point of path) point.y = Math.max(point.y, 0.01);
    const radius = randRange(rng, 0.014, 0.022);
    const rnd = rng();
    sweepTube(builder, path, taper(STEPS[lod], radius, radius), {
      sides: SIDES[lod],
      cap: true,
      data: (_, along) => [along, 0, rnd],
    });
  }
  return builder.build({ radius: 0.06, strength: 1 });
}
