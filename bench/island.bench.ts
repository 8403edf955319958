/*
 * Builds the terrain first and then what derives from it, each stage run through one local helper
 * that times it, prints it and adds it to a sum. The later stages take the finished terrain as
 * input, so it has to come first.
 */
import { bakeTerrainMaps } from '../src/terrain/bakeTerrainMaps.ts';
import { buildShadowHeights } from '../src/terrain/buildShadowHeights.ts';
import { drawTerrainDetail } from '../src/terrain/drawTerrainDetail.ts';
import { buildShoreField } from '../src/terrain/ShoreField.ts';
import { TerrainData } from '../src/terrain/TerrainData.ts';
import { WorldLayout } from '../src/terrain/WorldLayout.ts';
import { print } from './measure.ts';

/** What the player waits for while the island is made; each stage runs once and cold, as in the game. */
export default function island() {
  let total = 0;
  const timed = <T>(what: string, build: () => T): T => {
    const start = performance.now();
    const built = build();
    const took = performance.now() - start;
    total += took;
    print(what, took, 'ms');
    return built;
  };
  const terrain = timed('heights and masks', () => new TerrainData());
  // These stages are parts of the figure just printed, so they are shown indented and stay out of
  // the sum.
  for (const [stage, took] of Object.entries(terrain.timings)) {
    if (stage !== 'total') print(`  ${stage}`, took, 'ms');
  }
  const swellDir = WorldLayout.swellDir.toArray();
  timed('shore field', () => buildShoreField(terrain, { swellDir }));
  timed('normal, splat and occlusion maps', () => bakeTerrainMaps(terrain));
  timed('shadow heights', () => buildShadowHeights(terrain));
  timed('detail texture', () => drawTerrainDetail(512));
  print('all', total, 'ms');
}
