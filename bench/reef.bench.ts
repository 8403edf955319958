/*
 * Times the reef's models, their placement and the noise in turn, and adds them up. Placement
 * needs the models of the first stage.
 */
import { buildReefVariants } from '../src/reef/organisms/buildReefVariants.ts';
import { growReef } from '../src/reef/placement/growReef.ts';
import { buildReefNoise } from '../src/reef/shading/buildReefNoise.ts';
import { TerrainData } from '../src/terrain/TerrainData.ts';
import { print } from './measure.ts';

/** What the reef adds to the start of the game; each stage runs once and cold. */
export default function reef() {
  const terrain = new TerrainData();
  let total = 0;
  const timed = <T>(what: string, run: () => T): T => {
    const start = performance.now();
    const result = run();
    const took = performance.now() - start;
    total += took;
    print(what, took, 'ms');
    return result;
  };
  const { models } = timed('models', buildReefVariants);
  const { items, timings } = timed('placement', () => growReef(terrain, models));
  // Parts of the placement's own time, so they don't go into the sum again.
  for (const [stage, took] of Object.entries(timings)) print(`  ${stage}`, took, 'ms');
  timed('noise', buildReefNoise);
  print('all', total, 'ms');
  // A count and not a time, hence the empty unit.
  print('items', items.hard.length + items.soft.length, '');
}
