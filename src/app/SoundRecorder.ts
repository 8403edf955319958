import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { PLAYER_EYE_HEIGHT } from '../player/playerBody.ts';
import type { App } from './App.ts';
import { LISTENING_PLACES, type ListeningPlace } from './listeningPlaces.ts';
import { required } from './required.ts';
import { goToView } from './viewHooks.ts';
import type { World } from './World.ts';

const RATE = 48000;
const FRAME = 1 / 20;
/** Seconds in which the place before dies away and the new one comes up. */
const ARRIVAL = 6;

/** What only pictures need: without it a frame takes a twentieth of the time. */
const PICTURE = [
  ...['sceneRenderer', 'post', 'csm', 'clouds', 'environment', 'caustics', 'marineSnow', 'airMotes'],
  ...['underwaterLighting', 'shoreSim', 'breakers', 'spray', 'wake', 'oceanLOD', 'seaDetail'],
  ...['terrain', 'rocks', 'debris', 'reef', 'schools', 'village', 'vegetation', 'localLights'],
] as const satisfies readonly (keyof World)[];

/** Records what is heard in the running game, frame by frame, however slowly these are drawn. */
export class SoundRecorder {
  constructor(private readonly _app: App) {}

  /** Sends the sound of each place to `url`: its two channels one after the other, as 32-bit numbers. */
  async record(names: readonly string[], seconds: number, url: string) {
    const app = this._app;
    app.engine.stop();
    for (const part of PICTURE) app[part] = undefined;
    const span = ARRIVAL + seconds;
    const context = new OfflineAudioContext(2, names.length * span * RATE, RATE);
    lendToGame(context);
    await app.audio?.resume();
    for (let i = 0; i < names.length; i++) {
      const place = LISTENING_PLACES[names[i]];
      const from = i * span;
      this._at(context, from, () => this._goTo(place));
      for (let t = FRAME; t < span; t += FRAME) this._at(context, from + t, () => this._live(place));
    }
    const sound = await context.startRendering();
    for (let i = 0; i < names.length; i++) {
      const from = (i * span + ARRIVAL) * RATE;
      const channels = [0, 1].map(c => sound.getChannelData(c).slice(from, from + seconds * RATE));
      await fetch(url + names[i], { method: 'POST', body: new Blob(channels) });
    }
  }

  private _at(context: OfflineAudioContext, time: number, act: () => Promise<void>) {
    // The sound stands still meanwhile.
    context.suspend(time).then(async () => {
      try {
        await act();
      } finally {
        context.resume();
      }
    });
  }

  private async _frame() {
    this._app.frame(FRAME);
    await GPU.requireDevice().queue.onSubmittedWorkDone();
  }

  private async _goTo(place: ListeningPlace) {
    const app = this._app;
    const { player, shore, input } = app;
    const aboard = player?.aboard;
    input.keys.clear();
    input.mouseDown = false;
    if (player?.mode === 'boat') aboard?.leaveHelm();
    // Whoever stays aboard would be heard there in the next place, too.
    if (player) player.mode = 'walk';
    sharedUniforms.windSpeed.value = place.wind ?? 7;
    if (shore) shore.amplitude.value = place.surf ?? 0.34;
    const [x, y, z] = place.p;
    const ground = required(app.terrainData, 'terrain data').heightAt(x, z);
    goToView(app, { ...place, p: [x, y || ground + PLAYER_EYE_HEIGHT, z] });
    await this._frame();
    if (!place.player) return;
    app.setFreeCam(false);
    if ((place.player !== 'steer' && place.player !== 'idle') || !player || !app.boatCtl) return;
    app.boatCtl.position.set(x, 0, z);
    aboard?.enterBoat();
    player.camMode = 'first';
  }

  private async _live({ player }: ListeningPlace) {
    if (player === 'fish') this._fish();
    else if (player === 'walk' || player === 'steer') this._app.input.keys.add('KeyW');
    await this._frame();
  }

  /** Casts, hooks whatever is there at once, and reels while the line bears it. */
  private _fish() {
    const { input, game } = this._app;
    if (!game) return;
    const { rod, angling } = game;
    if (!rod.equipped) input.pressed.add('KeyR');
    else if (rod.state === 'windup') input.mouseDown = rod.power < 0.8;
    else if (rod.state === 'floating') {
      angling.bite = { phase: 'take', t: 2, species: 'barracuda', kg: 4 };
      input.mouseDown = !input.mouseDown;
    } else if (angling.fight) input.mouseDown = angling.fight.tension < 0.85;
    else input.mouseDown = rod.state === 'idle' && !input.mouseDown;
  }
}

/** The game opens its sound on this context, and takes it for a running one even while it waits. */
function lendToGame(context: OfflineAudioContext) {
  Object.defineProperty(context, 'state', { value: 'running' });
  Object.assign(globalThis, {
    AudioContext: function AudioContext() {
      return context;
    },
  });
}
