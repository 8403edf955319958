import { Debris } from '../../debris/Debris.ts';
import { campfireSite, chandlerySite, fishStandSite, questBoardSite } from '../../game/places/sites.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The game's own places are built later, but nothing may lie in them. */
const reserved = [
  { ...fishStandSite, r: 3 },
  { ...chandlerySite, r: 3 },
  { ...campfireSite, r: 1.6 },
  { ...questBoardSite, r: 1.6 },
];

/** What lies about: it comes last, as it gathers round all that stands. */
export function strewDebris(app: App) {
  const { scene, vegetation, rocks, colliders } = app;
  const terrain = required(app.terrain, 'terrain');
  const village = required(app.village, 'village');
  app.debris = new Debris({ scene, terrain, village, vegetation, rocks, colliders, reserved });
  for (const { material } of app.debris.meshes) {
    for (const one of [material].flat()) one.localLightsCheap = true;
  }
}
