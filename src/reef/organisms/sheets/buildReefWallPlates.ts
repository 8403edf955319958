/*
 * Grows one or two broad partial discs and then the stalk that carries them, whose height follows
 * from their number. Each plate is a shape function handed to the sheet helpers for its faces and
 * outer rim, and the normals are computed once at the end.
 */
import type { BufferGeometry } from 'three';
import { addSheetFaces, addSheetRim, type SheetShape } from '../kit/addSheet.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addLatheRings } from '../kit/surfaces.ts';

const GRID = [
  [16, 5],
  [9, 3],
  [6, 1],
] as const;

/** One or two broad, gently rising plates on a thick stalk, as they grow down the deep wall. */
export function buildReefWallPlates(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const builder = new ReefMeshBuilder();
  const tiers = rng() < 0.55 ? 2 : 1;
  for (let tier = 0; tier < tiers; tier++) {
    const [shape, rnd] = drawTier(rng, tier);
    addSheetFaces(builder, columns, rows, shape);
    addSheetRim(builder, columns, shape, 1, rnd);
  }
  // With two plates the stalk's shoulder rises from 0.14 to 0.30, into the range of the upper
  // plate, 0.24 to 0.32.
  const raised = 0.16 * (tiers - 1);
  addLatheRings(
    builder,
    [
      { radius: 0.13, y: -0.03 },
      { radius: 0.1, y: 0.06, data: [0.1, 0, 0] },
      { radius: 0.07, y: 0.14 + raised, data: [0.2, 0, 0] },
      { radius: 0.002, y: 0.16 + raised, data: [0.2, 0, 0] },
    ],
    lod === 0 ? 9 : 6,
  );
  builder.recomputeNormals();
  return builder.build({ radius: 0.12, strength: 1 });
}

function drawTier(rng: Random, tier: number): [SheetShape, rnd: number] {
  const radius = randRange(rng, 0.4, 0.62) * (1 - 0.3 * tier);
  // The lower plate also takes this draw, but multiplied by 0 it stays at 0.1.
  const height = 0.1 + tier * randRange(rng, 0.14, 0.22);
  const centre = 2 * Math.PI * rng();
  const arc = randRange(rng, 2.6, 3.8);
  const slope = randRange(rng, 0, 0.12);
  const noise = sineNoise3(rng, 4, 2, 5);
  const rnd = rng();
  const shape: SheetShape = (u, v, side, out) => {
    const angle = centre + (u - 0.5) * arc;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    const narrowed = 1 - 0.3 * (Math.abs(u - 0.5) * 2) ** 2;
    // Begins at 0.03, well inside the stalk, so no gap shows between them.
    const r = 0.03 + v * radius * narrowed * (1 + 0.1 * noise(cos, 0, sin));
    // The cubed droop acts mainly near the rim: with radius 0.5 and slope 0.1, the rise there is
    // 0.05 − 0.04 before the noise.
    const rise = v * radius * slope - 0.08 * v ** 3 * radius + 0.03 * v * v * noise(3 * cos, 2, 3 * sin);
    out.set(r * cos, height + rise + side * 0.005 * (1 - 0.6 * v), r * sin);
    return [v, side > 0 ? 1 : 0, rnd];
  };
  return [shape, rnd];
}
