import { BoatController } from '../../boat/BoatController.ts';
import { BoatModel } from '../../boat/BoatModel.ts';
import { BoatSpray } from '../../boat/spray/BoatSpray.ts';
import { Wake } from '../../boat/wake/Wake.ts';
import { addBoatLights } from '../../light/lampPlaces.ts';
import { PlayerAboard } from '../../player/PlayerAboard.ts';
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

const OPEN_SEA = { heightAt: () => -500 };

/** Floats her at the pier, with spray and wake, and lets the player aboard. The sea must not have been drawn yet. */
export function launchBoat(app: App) {
  const { boat, player, surface, spray, terrainGPU, colliders, audio } = app;
  if (!boat) return;
  const boatCtl = new BoatController({
    model: boat,
    query: required(app.query, 'water query'),
    terrain: app.terrainData ?? OPEN_SEA,
    colliders,
  });
  boatCtl.onSlam = strength => audio?.hullSlap(strength);
  app.boatCtl = boatCtl;
  if (spray) app.boatSpray = new BoatSpray({ boat: boatCtl, spray });
  app.wake = new Wake({ boat: boatCtl, terrainGPU, colliders });
  if (surface) surface.wake = app.wake;
  if (player) player.aboard = new PlayerAboard(player, boatCtl);
}
