/*
 * Runs the grid's WGSL functions in a compute shader and compares their results with values worked
 * out by hand, for a vertex near the eye, one beyond its level's range, one halfway through its
 * morph, and a quarter node.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { CdlodGrid } from './CdlodGrid.ts';

beforeAll(() => GPU.init());

test('vertices snap to their level and slide onto the next one with distance', async () => {
  const grid = new CdlodGrid({ gridSize: 4, leafSize: 8, levels: 3, prefix: 'sea' });
  // Spacing 2 m at level 0 and 4 m at level 1; level 0 morphs from 13.2 to 20 m.
  const result = await computeFloats(
    `
    let near = seaMorph(vec4f(0.0, 0.0, 8.0, 0.0), vec2f(0.75, 0.5), vec3f(0.0), 0.0);
    let away = seaMorph(vec4f(0.0, 0.0, 8.0, 0.0), vec2f(0.75, 0.5), vec3f(0.0, 30.0, 0.0), 0.0);
    let half = seaMorph(vec4f(0.0, 0.0, 8.0, 0.0), vec2f(0.75, 0.0), vec3f(6.0, 16.6, 0.0), 0.0);
    let quarter = seaSnapped(vec4f(8.0, -8.0, 8.0, 1.0), vec2f(0.25, 0.75));
    result[0] = near.worldXZ.x; result[1] = near.worldXZ.y; result[2] = near.spacing;
    result[3] = away.worldXZ.x; result[4] = away.worldXZ.y; result[5] = away.spacing;
    result[6] = half.worldXZ.x; result[7] = half.morphK; result[8] = half.size;
    result[9] = quarter.x; result[10] = quarter.y;`,
    11,
    { modules: [grid.module] },
  );
  // In `half` the eye is 16.6 m above the vertex at x = 6: (16.6 - 13.2) / 6.8 = 0.5, so it is
  // halfway to the coarser lattice point at 4, at 5. The quarter node's point (10, -2) snaps down
  // to (8, -4) on level 1's 4 m spacing.
  [6, 4, 2, 4, 4, 4, 5, 0.5, 8, 8, -4].forEach((value, i) => {
    expect(result[i], `result ${i}`).toBeCloseTo(value, 4);
  });
});
