/*
 * Sweeps the beach in half-metre cells and works out how near each sandy cell is to the lines of
 * the last tide and the last storm. Those weights first decide about seaweed and then, with a
 * single draw, which other thing lies there, if any. Things are placed a little downhill of the
 * cell that was weighed. Their chances, sizes and builders come from the table of wrack items.
 */
import { seededRandom, smoothstep } from '../../../math/numbers.ts';
import type { DebrisSite } from '../../builders/DebrisSite.ts';
import { addSeaweed } from '../../builders/seaweed.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';
import { moveDown } from './strewLogs.ts';
import { WRACK_KINDS, type WrackWeights, wrackItems } from './wrackItems.ts';

const WEED_SEED = 5152;

/** Below this the sea has left nothing. */
const NOTHING = 0.02;

/** What the last tide and the one of the last storm have left along the beach. */
export function strewWrack(scatter: DebrisScatter) {
  const { rand, noise } = scatter;
  // Seaweed draws from a stream of its own: more or less of it moves nothing else.
  const weed: DebrisSite = { ...scatter, ground: scatter.ground, rand: seededRandom(WEED_SEED) };
  // One object is refilled for every cell that passes the beach test, so nothing may keep it for
  // later.
  const weights: WrackWeights = { fresh: 0, old: 0, patchy: 0, wash: 0 };
  for (let column = -200; column < 200; column += 0.5) {
    for (let row = -90; row < -25; row += 0.5) {
      const x = column + (rand() - 0.5) * 0.5;
      const z = row + (rand() - 0.5) * 0.5;
      const h = scatter.ground(x, z);
      if (h < 0.3 || h > 2.6 || scatter.sand(x, z) < 0.5 || scatter.rockiness(x, z) > 0.35) continue;
      // The floor keeps the divisions below finite on level sand and stops the lines from growing
      // endlessly wide there.
      const slope = Math.max(0.025, scatter.slope(x, z));
      const freshLine = 1.5 + 0.22 * noise.noise(x / 19, z / 19);
      const oldLine = 2.15 + 0.25 * noise.noise(x / 31 + 7, z / 31);
      // Height over slope gives metres along the beach. At 0.09 above the line on a slope of 0.1
      // that is 0.9 metres, and the weight falls to exp(-1), about 0.37.
      weights.fresh = Math.exp(-((Math.abs(h - freshLine) / slope / 0.9) ** 2));
      weights.old = 0.6 * Math.exp(-((Math.abs(h - oldLine) / slope / 1.6) ** 2));
      weights.patchy = weights.fresh * smoothstep(-0.35, 0.45, noise.noise(x / 8.5, z / 8.5 + 3));
      weights.wash = smoothstep(0.35, 0.6, h) * smoothstep(1.15, 0.9, h);
      const isWeed = weed.rand() < 1.5 * weights.fresh ** 2 * weights.patchy + 0.03 * weights.old;
      if (isWeed) dropSeaweed(scatter, weed, x, z, weights);
      // Drawn before the cell can be skipped, so the lines' weights don't change how many numbers
      // this step uses.
      let draw = rand();
      if (weights.patchy < NOTHING && weights.old < NOTHING && weights.wash < NOTHING) continue;
      // The kinds' chances are taken off the draw in turn, and the first to bring it below zero
      // wins. With patchy 1 and the rest 0, a draw of 0.03 passes the conch (0.026 left) and stops
      // at scanBranch.
      const kind = WRACK_KINDS.find(name => (draw -= wrackItems[name].chance(weights)) < 0);
      if (!kind) continue;
      const { radius, place } = wrackItems[kind];
      const spot = moveDown(scatter, { x, z });
      if (!scatter.clear(spot.x, spot.z, radius, { path: 0.2, spacing: 0.8 })) continue;
      scatter.take(spot.x, spot.z, place(scatter, spot.x, spot.z));
    }
  }
}

/** Waves leave it in heaps that lie along their line. */
function dropSeaweed(scatter: DebrisScatter, site: DebrisSite, x: number, z: number, weights: WrackWeights) {
  const { rand } = site;
  const spot = moveDown(scatter, { x, z });
  const radius = 0.06 + 0.3 * rand() * rand();
  const { dx, dz } = scatter.downhill(x, z);
  const yaw = Math.atan2(dx, dz) + (rand() - 0.5) * 0.8;
  const dry = 0.2 + 0.35 * rand() + 0.3 * weights.old;
  // Twice the radius and a bit more, as heaps claim no room and rely on this test alone.
  const reach = 2 * radius + 0.1;
  if (scatter.obstacles.dist(spot.x, spot.z) < reach || scatter.pathDistance(spot.x, spot.z) < reach) return;
  addSeaweed(site, spot.x, spot.z, yaw, radius, dry);
}
