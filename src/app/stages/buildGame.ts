/*
 * Puts up the places for trading, cooking and foraging, then hands them to one Game together with
 * the rod, the fish display and the loaded state. It has to run after buildSea, which brings the
 * player, the water query and the boat's controller, and after strewDebris, whose nature material
 * the forage borrows. Lamps are optional: without localLights the places still stand, and the list
 * of floodlights is empty.
 */
import { Color, Vector3 } from 'three';
import { FishDisplay } from '../../game/FishDisplay.ts';
import { FishPortrait } from '../../game/FishPortrait.ts';
import { Game } from '../../game/Game.ts';
import { GameState } from '../../game/GameState.ts';
import { Campfire } from '../../game/places/Campfire.ts';
import { Chandlery } from '../../game/places/Chandlery.ts';
import { FishStand } from '../../game/places/FishStand.ts';
import { Forage } from '../../game/places/Forage.ts';
import { QuestBoard } from '../../game/places/QuestBoard.ts';
import { FishingRod } from '../../game/rod/FishingRod.ts';
import { addCarriedLight } from '../../light/lampPlaces.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** Everything that makes the island a game: the rod, the places where one trades and cooks, and the rules. */
export function buildGame(app: App) {
  const { scene, camera, input, settings, colliders, localLights, boatCtl, audio } = app;
  const terrain = required(app.terrainData, 'terrain data');
  const query = required(app.query, 'water query');
  const player = required(app.player, 'player');

  const surroundings = { scene, terrain, colliders };
  const stand = new FishStand(surroundings);
  // The stand comes first because the chandlery is built with its material; a change to that
  // material concerns both.
  const chandlery = new Chandlery({ ...surroundings, material: stand.material });
  const campfire = new Campfire({ ...surroundings, sceneCopy: app.sceneRenderer?.opaqueCopy });
  for (const light of [campfire.light, stand.lantern, chandlery.lantern]) localLights?.add(light);
  const floodlights = addFloodlights(app);

  app.portrait = new FishPortrait();
  const state = new GameState();
  // Loaded before the Game is made, so that its constructor already receives the restored state.
  state.load();
  app.game = new Game({
    world: {
      settings,
      camera,
      input,
      terrain,
      player,
      boat: boatCtl,
      sounds: audio,
      // A function, not a value, as free camera and photo mode change during play. While there is
      // no app.ui, the free camera alone decides.
      isWatching: () => app.freeCam || (app.ui?.ui.photoMode ?? false),
    },
    state,
    rod: new FishingRod({ scene, camera, query, terrain, audio }),
    display: new FishDisplay({ scene, stall: stand.iceFish() }),
    places: {
      vendors: [stand.vendor, chandlery.vendor],
      campfire,
      questBoard: new QuestBoard(surroundings),
      forage: new Forage({ ...surroundings, material: required(app.debris, 'debris').materials.nature }),
    },
    // The lights exist from the start and are only scaled: Number(true) gives 1, Number(false)
    // gives 0. With an empty list this does nothing.
    setFloodlights(on) {
      for (const light of floodlights) light.scale = Number(on);
    },
  });
}

/** They look down on both sides of the stern, once the player owns them. */
function addFloodlights({ localLights, boat }: App) {
  if (!localLights || !boat) return [];
  // Mirrored by the sign of side: -1 puts a lamp at x = -0.8 leaning towards -x, 1 puts one at x =
  // 0.8 leaning towards +x. Scale 0 keeps both dark until setFloodlights(true).
  return [-1, 1].map(side =>
    addCarriedLight(localLights, boat.group, {
      at: new Vector3(0.8 * side, 2.25, -1),
      axis: new Vector3(0.2 * side, -0.75, -0.62).normalize(),
      color: new Color(1, 0.93, 0.8),
      intensity: 3.2,
      range: 14,
      kind: 'boatFlood',
      cosInner: 0.8,
      cosOuter: 0.45,
      scale: 0,
    }),
  );
}
