/*
 * Grows a single sheet whose shape function is sampled for both faces, the upper rim and the two
 * sides, so that all of them meet along the same edges. The random draws don't depend on the
 * level, which only sets the grid.
 */
import type { BufferGeometry } from 'three';
import { addSheetFaces, addSheetRim, addSheetSide, type SheetShape } from '../kit/addSheet.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';

const GRID = [
  [12, 7],
  [7, 4],
  [4, 2],
] as const;

/** The elephant-ear sponge: one thick, cupped sheet on a narrow foot. */
export function buildReefEar(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const width = randRange(rng, 0.65, 0.9);
  const height = randRange(rng, 0.55, 0.75);
  const thickness = randRange(rng, 0.025, 0.04);
  const edge = sineNoise3(rng, 4, 3, 8);
  const waves = sineNoise3(rng, 4, 4, 9);
  const cup = randRange(rng, 0.3, 0.8);
  const rnd = rng();
  const shape: SheetShape = (u, v, side, out) => {
    const i = 2 * (u - 0.5);
    // The foot has 18% of the width; the full width is reached at v = 1 / 1.4, about 0.71 of the
    // way up.
    const x = i * 0.5 * width * (0.18 + 0.82 * Math.sin((Math.min(1, 1.4 * v) * Math.PI) / 2));
    const arched = 0.55 + 0.45 * Math.sqrt(Math.max(0, 1 - i * i));
    const y = v * height * (0.8 + 0.2 * edge(x, 0, 0)) * arched;
    // A parabola cups the sheet, and half the thickness goes to either side.
    const z = cup * x * x + 0.05 * v * waves(2 * x, 2 * y, 0) + side * 0.5 * thickness * (1 - 0.4 * v);
    out.set(x, y - 0.02, z);
    return [v, 0, rnd];
  };
  const builder = new ReefMeshBuilder();
  addSheetFaces(builder, columns, rows, shape);
  addSheetRim(builder, columns, shape, 0, rnd);
  addSheetSide(builder, rows, shape, 0, rnd);
  addSheetSide(builder, rows, shape, 1, rnd);
  builder.recomputeNormals();
  return builder.build({ radius: 0.15, strength: 1 });
}
