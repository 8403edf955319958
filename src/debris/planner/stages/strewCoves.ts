/*
 * Walks a jittered grid along the shore and drops stones where the ground is low, rocky and not
 * too steep. The tests on the ground come first, then one draw against a chance, and last the
 * search for free room. A stone that is placed claims its room and is also noted in rockSpots with
 * its size.
 */
import { smoothstep } from '../../../math/numbers.ts';
import { WorldLayout } from '../../../terrain/WorldLayout.ts';
import { addStone } from '../../builders/stone.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';

const STEP = 1.2;
/** Metres from the village: full density, none, and where rounder stones are worth their triangles. */
const DENSE = 260;
const FARTHEST = 320;
const CLOSE = 200;

/** Stones that have broken off the rocks along the shore. */
export function strewCoves(scatter: DebrisScatter) {
  const { rand, noise, rockSpots } = scatter;
  const { center } = WorldLayout.village;
  for (let row = -200; row < 330; row += STEP) {
    for (let column = -520; column < 520; column += STEP) {
      const x = column + (rand() - 0.5) * STEP;
      const z = row + (rand() - 0.5) * STEP;
      const h = scatter.ground(x, z);
      if (h < -0.35 || h > 2.6) continue;
      const rocky = scatter.rockiness(x, z);
      if (rocky < 0.3) continue;
      const slope = scatter.slope(x, z);
      if (slope > 0.55) continue;
      const away = Math.hypot(x - center.x, z - center.z);
      const density = away >= FARTHEST ? 0 : away < DENSE ? 0.2 : 0.06;
      // The factors multiply, so any one of them at zero keeps the cell empty. Near the village on
      // level ground, with both steps at 1, it is 0.2, or one cell in five.
      const chance =
        density *
        smoothstep(-0.1, 0.5, noise.noise(x / 7, z / 7 + 11)) *
        smoothstep(0.3, 0.6, rocky) *
        (1 - slope);
      if (rand() > chance) continue;
      // The product of two draws favours small stones: sizes run from 0.1 to 0.44 but average
      // about 0.185.
      const size = 0.1 + 0.34 * rand() * rand();
      if (!scatter.clear(x, z, 1.1 * size, { path: 0.2, spacing: 0.9 })) continue;
      const half = [size * (1 + 0.5 * rand()), size * (0.55 + 0.3 * rand()), size] as const;
      addStone(scatter, x, z, half, {
        palette: 0.05 + 0.45 * rand(),
        sink: 0.3,
        tilt: 0.5,
        angular: 0.5 * rand(),
        detail: away < CLOSE ? 2 : 1,
      });
      scatter.take(x, z, size);
      rockSpots.push({ x, z, size });
    }
  }
}
