/*
 * Gathers 16, 10 or 6 thin blades into one mesh, adding front and back faces without a rim. Since
 * drawing a blade ignores the level, coarser levels keep the first blades of the finest one.
 * Normals are computed once, after the last blade.
 */
import type { BufferGeometry } from 'three';
import { addSheetFaces, type SheetShape } from '../kit/addSheet.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';

const COUNT = [16, 10, 6] as const;
const GRID = [
  [6, 3],
  [3, 1],
  [2, 1],
] as const;

/** Lettuce coral: a cluster of thin, twisted, ruffled blades. */
export function buildReefLettuce(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const builder = new ReefMeshBuilder();
  for (let blade = 0; blade < COUNT[lod]; blade++) addSheetFaces(builder, columns, rows, drawBlade(rng));
  builder.recomputeNormals();
  return builder.build({ radius: 0.06, strength: 0.8 });
}

function drawBlade(rng: Random): SheetShape {
  const azimuth = 2 * Math.PI * rng();
  const distance = Math.sqrt(rng()) * 0.2;
  const x = distance * Math.cos(azimuth);
  const z = distance * Math.sin(azimuth);
  const yaw = Math.PI * rng();
  const width = randRange(rng, 0.08, 0.16);
  // Outer blades are lower: at the greatest distance, 0.2, the height falls to 70%.
  const height = randRange(rng, 0.1, 0.24) * (1 - 1.5 * distance);
  const noise = sineNoise3(rng, 3, 12, 28);
  const twist = randRange(rng, -0.9, 0.9);
  const rnd = rng();
  return (u, v, side, out) => {
    const a = (u - 0.5) * width;
    const s = Math.abs(u - 0.5) * 2;
    const h =
      v * height * (0.8 + 0.2 * noise(a, 0, 0)) * (0.45 + 0.55 * Math.sqrt(Math.max(0, 1 - s ** 2.5)));
    // The blade turns about its own upright axis as it rises, by up to 0.9 radians at the top.
    const turned = yaw + twist * v;
    // Half the thickness, then a curl that grows towards the upper corners, then the ruffles.
    const o = side * 0.005 * (1 - 0.5 * v) + 0.04 * s * s * v + 0.01 * noise(4 * a, 4 * h, 0);
    out.set(
      x + a * Math.cos(turned) - o * Math.sin(turned),
      h - 0.01,
      z + a * Math.sin(turned) + o * Math.cos(turned),
    );
    return [v, v > 0.8 ? 1 : 0, rnd];
  };
}
