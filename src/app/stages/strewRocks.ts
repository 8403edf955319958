import { Rocks } from '../../debris/rocks/Rocks.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The rocks keep off the village and its walks, and debris gathers round them later. */
export function strewRocks(app: App) {
  const { scene, village, colliders, rockSites: instances } = app;
  const terrain = required(app.terrain, 'terrain');
  const rocks = new Rocks({ scene, terrain, village, colliders, instances });
  rocks.material.appliesHillShadow = true;
  rocks.material.localLightsCheap = true;
  app.rocks = rocks;
}
