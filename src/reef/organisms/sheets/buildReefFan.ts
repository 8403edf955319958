/*
 * Bends a grid into a fan, u running across the angle and v outward from the root, and adds a
 * short stalk. The draws precede any use of the grid, so the levels share one outline.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addReefGrid } from '../kit/surfaces.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const GRID = [
  [18, 10],
  [10, 5],
  [6, 3],
] as const;

/** A sea fan in the x-y plane. It radiates from (0, 0.06, 0), where the shader lets its veins begin. */
export function buildReefFan(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const halfAngle = randRange(rng, 1, 1.25);
  const edge = sineNoise3(rng, 5, 2, 6);
  const waves = sineNoise3(rng, 4, 3, 7);
  const cup = randRange(rng, -0.25, 0.25);
  const rnd = rng();
  const builder = new ReefMeshBuilder();
  addReefGrid(builder, columns, rows, (u, v, out) => {
    const angle = 2 * halfAngle * (u - 0.5);
    const rim =
      0.8 *
      (0.88 + 0.12 * edge(Math.sin(angle), Math.cos(angle), 0)) *
      (1 - 0.22 * (Math.abs(angle) / halfAngle) ** 3);
    // Starts at 0.02 rather than 0, so that the innermost row keeps some width.
    const r = 0.02 + v * (rim - 0.02);
    const x = 1.1 * r * Math.sin(angle);
    const y = 0.06 + r * Math.cos(angle);
    out.set(x, y, cup * x * x + 0.03 * v * waves(2 * x, 2 * y, 0));
    return [v, 0, rnd];
  });
  // The stalk ends at y = 0.08, just where the fan's inner edge begins in the middle (0.06 +
  // 0.02).
  sweepTube(builder, [new Vector3(0, -0.02, 0), new Vector3(0, 0.08, 0)], [0.018, 0.012], {
    sides: lod === 0 ? 5 : 3,
    data: () => [0, 1, rnd],
  });
  return builder.build();
}
