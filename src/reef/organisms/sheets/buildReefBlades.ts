/*
 * Grows nine upright blades, or six at the coarser level, as sheets with a front, a back and a
 * closed upper rim. Each blade's draws are fixed in a shape function, which the sheet helpers then
 * sample at their grid points. Drawing ignores the level, so the six are the first of the nine.
 */
import type { BufferGeometry } from 'three';
import { addSheetFaces, addSheetRim, type SheetShape } from '../kit/addSheet.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';

const COUNT = [9, 6] as const;
const GRID = [
  [6, 3],
  [4, 1],
] as const;

/** Fire coral: upright, slightly wavy blades in three preferred directions. */
export function buildReefBlades(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const builder = new ReefMeshBuilder();
  for (let blade = 0; blade < COUNT[lod]; blade++) {
    const [shape, rnd] = drawBlade(rng);
    addSheetFaces(builder, columns, rows, shape);
    addSheetRim(builder, columns, shape, 1, rnd);
  }
  builder.recomputeNormals();
  return builder.build({ radius: 0.05, strength: 0.6 });
}

function drawBlade(rng: Random): [SheetShape, rnd: number] {
  const x = randRange(rng, -0.16, 0.16);
  const z = randRange(rng, -0.16, 0.16);
  // One of 0, 60 or 120 degrees, give or take 0.2 radians.
  const yaw = (Math.floor(3 * rng()) / 3) * Math.PI + randRange(rng, -0.2, 0.2);
  const width = randRange(rng, 0.1, 0.18);
  const height = randRange(rng, 0.08, 0.2);
  const edge = sineNoise3(rng, 3, 10, 25);
  const waves = sineNoise3(rng, 2, 15, 30);
  const curl = randRange(rng, -0.03, 0.03);
  const rnd = rng();
  const shape: SheetShape = (u, v, side, out) => {
    const a = (u - 0.5) * width;
    const s = Math.abs(u - 0.5) * 2;
    // Full height in the middle, 40% at the sides. The clamp keeps rounding from putting a
    // negative number under the root.
    const h = v * height * (0.85 + 0.15 * edge(a, 0, 0)) * (0.4 + 0.6 * Math.sqrt(Math.max(0, 1 - s ** 3)));
    const thickness = 0.011 * (1 - 0.6 * v) * (1 - 0.5 * s * s);
    const o = side * thickness + curl * s * s + 0.012 * v * waves(3 * a, 3 * h, 0);
    out.set(x + a * Math.cos(yaw) - o * Math.sin(yaw), h - 0.01, z + a * Math.sin(yaw) + o * Math.cos(yaw));
    return [v, v > 0.8 ? 1 : 0, rnd];
  };
  return [shape, rnd];
}
