/*
 * Floods the bay and then adds what needs water: sound, player, boat, whale and wildlife. The
 * order matters, as each step reads from the app what the previous ones stored there.
 */
import { SoundScape } from '../../audio/SoundScape.ts';
import { PlayerController } from '../../player/PlayerController.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';
import { launchBoat } from './buildBoat.ts';
import { buildWhale } from './buildWhale.ts';
import { buildWildlife } from './buildWildlife.ts';
import { flood } from './flood.ts';

/** Sea, shore, boat and animals. */
export async function buildSea(app: App) {
  flood(app);
  // The schools were built before there was any spray, so they get it now.
  if (app.schools) app.schools.spray = app.spray;
  app.audio = app.qs.has('noAudio') ? null : new SoundScape({ world: app });
  app.player = new PlayerController({
    camera: app.camera,
    input: app.input,
    terrain: required(app.terrainData, 'terrain data'),
    colliders: app.colliders,
    query: required(app.query, 'water query'),
    reef: app.reef,
    audio: app.audio,
  });
  // After the player, or nobody could be put aboard; after the audio, which the hull's slaps use.
  launchBoat(app);
  buildWhale(app);
  buildWildlife(app);
}
