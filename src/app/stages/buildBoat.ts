import { BoatController } from '../../boat/BoatController.ts';
import { BoatModel } from '../../boat/BoatModel.ts';
import { PlayerAboard } from '../../game/PlayerAboard.ts';
import { addBoatLights } from '../../post/lampPlaces.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The boat as one sees her, with her lamps, and dry inside. */
export function buildBoat(app: App) {
  const boat = new BoatModel();
  app.scene.add(boat.group);
  required(app.sceneRenderer, 'scene renderer').addHullMask(boat.createHullVolumeGeometry(), boat.group);
  if (app.localLights) addBoatLights(app.localLights, boat);
  app.boat = boat;
}

/** Floats her at the pier, and lets the player aboard. */
export function launchBoat(app: App) {
  const { boat, player } = app;
  if (!boat) return;
  app.boatCtl = new BoatController({
    model: boat,
    query: required(app.query, 'water query'),
    terrain: required(app.terrainData, 'terrain data'),
    colliders: app.colliders,
  });
  if (player) player.aboard = new PlayerAboard(player, app.boatCtl);
}
