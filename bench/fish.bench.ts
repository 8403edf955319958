/*
 * Times the building of fish, ray and turtle geometry in three separate blocks and prints one
 * figure for each. The geometries are dropped: only the time counts.
 */
import { propGeometry } from '../src/reef/fish/display/propGeometry.ts';
import { type BonyFish, fishShapes } from '../src/reef/fish/fishShapes.ts';
import { buildFishGeometry } from '../src/reef/fish/mesh/buildFishGeometry.ts';
import { buildRayGeometry } from '../src/reef/fish/mesh/buildRayGeometry.ts';
import { buildTurtleGeometry } from '../src/reef/fish/mesh/buildTurtleGeometry.ts';
import { print } from './measure.ts';

/** What the models of all fish add to the start of the game; once and cold, as there. */
export default function fish() {
  // One variable serves all three blocks, so it has to be set anew after each print, or the next
  // figure would include the work before it.
  let start = performance.now();
  for (const shape of Object.values(fishShapes)) {
    for (const lod of [0, 1, 2, 3] as const) buildFishGeometry(shape, { lod });
  }
  print('18 species that swim, in 4 levels of detail', performance.now() - start, 'ms');
  start = performance.now();
  // Two levels with three calls each: six geometries go into this one figure.
  for (const lod of [0, 1]) {
    buildRayGeometry({ lod });
    buildRayGeometry({ lod, eagle: true });
    buildTurtleGeometry({ lod });
  }
  print('rays and turtle', performance.now() - start, 'ms');
  start = performance.now();
  for (const model of Object.keys(fishShapes) as BonyFish[]) {
    for (const lod of [0, 1] as const) propGeometry('whole', model, lod);
  }
  print('18 species on display, in 2', performance.now() - start, 'ms');
}
