import { addVillageLights } from '../../light/lampPlaces.ts';
import { FishProps } from '../../reef/fish/display/FishProps.ts';
import { RenderLayer } from '../../render/drawing/SceneRenderer.ts';
import { Village } from '../../village/Village.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The village and its harbour. It levels the ground that it stands on, so all that reads the heights comes later. */
export function buildVillage(app: App) {
  const village = new Village({
    scene: app.scene,
    terrain: required(app.terrainData, 'terrain data'),
    colliders: required(app.colliders, 'colliders'),
    fish: new FishProps(),
  });
  app.village = village;
  if (app.localLights) addVillageLights(app.localLights, village);
  for (const material of Object.values(village.materials)) material.underwaterLighting = 'lite';
  for (const { name, layers } of village.meshes) {
    if (name === 'village_fabric' || name === 'village_nets') layers.set(RenderLayer.TRANSPARENT);
  }
}
