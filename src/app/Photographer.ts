import { Quaternion, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { readTexture } from '../gpu/readTexture.ts';
import type { PostFX } from '../post/PostFX.ts';
import type { App } from './App.ts';
import { required } from './required.ts';
import { goToView, visitView } from './viewHooks.ts';
import { findView, type View } from './views.ts';

/** Where the boat lies for the two boat views. */
const MOORING = new Vector3(30, 0, 150);
const MOORING_HEADING = 0.6;
const BOAT_HOUR = 16.2;

const position = new Vector3();

/** A place that stands in no table. */
export interface NamedView extends View {
  name: string;
}

export interface PictureOptions {
  /** Frames before the first capture: simulations settle, and the picture's history fills. */
  frames?: number;
  dt?: number;
  /** Captures of each view, `every` frames apart. */
  seq?: number;
  every?: number;
  size?: Size;
  /** In place of the view's own. */
  hour?: number;
}

export type Size = readonly [width: number, height: number];
const DEFAULT_SIZE: Size = [2560, 1267];

/** Photographs the game at fixed places. It drives every frame itself. */
export class Photographer {
  private _output?: GpuTexture;

  /** `watchFrame` is called before every frame. */
  constructor(
    private readonly _app: App,
    private readonly _watchFrame: () => void = () => {},
  ) {}

  setSize([width, height]: Size = DEFAULT_SIZE) {
    const { canvas, camera } = this._app.engine;
    canvas.width = width;
    canvas.height = height;
    camera.aspect = width / height;
    camera.updateProjectionMatrix();
  }

  /** Visits a view, one of the two places on the boat, or a pose "x,y,z,yaw,pitch". */
  pose(name: string) {
    if (name === 'boatFish' || name === 'boatHelm') this._poseOnBoat(name === 'boatHelm');
    else if (!visitView(this._app, name) && !this._poseAt(name.split(',').map(Number))) {
      throw new Error(`Bench: unknown view ${name}`);
    }
  }

  /** Pictures of one view, taken when its light and the eye have settled. */
  async *pictures(view: string | NamedView, options: PictureOptions = {}) {
    const { frames = 64, dt = 0, seq = 1, every = 1, size, hour } = options;
    const app = this._app;
    app.engine.stop();
    this.setSize(size);
    const output = this._outputTexture();
    const post = required(app.post, 'post-processing');
    if (typeof view === 'string') this.pose(view);
    else goToView(app, view);
    if (hour !== undefined) app.settings.timeOfDay = hour;
    post.outputTexture = output;
    try {
      if (typeof view === 'string') await this._lookBesideSun(view, dt);
      const settling = Math.ceil(frames / 2);
      await this.frames(settling, dt);
      this._renewSkyLight();
      await this.frames(1, dt);
      this._adaptEye(post);
      // Edges would keep the light of another hour for a while: at night, those of the day glittered.
      post.taau.restart();
      await this.frames(frames - settling + 1, dt);
      for (let k = 0; k < seq; k++) {
        if (k > 0) await this.frames(every, dt);
        yield await readTexture(output);
      }
    } finally {
      post.outputTexture = null;
    }
  }

  /** Runs frames with the GPU at most one behind. */
  async frames(count: number, dt: number) {
    const { queue } = GPU.requireDevice();
    let previous = Promise.resolve<undefined>(undefined);
    for (let frame = 0; frame < count; frame++) {
      this._watchFrame();
      this._app.frame(dt);
      const done = queue.onSubmittedWorkDone();
      await previous;
      previous = done;
    }
    await previous;
  }

  /** The light of the surroundings follows the sun over many frames: a picture would show another hour's. */
  private _renewSkyLight() {
    GPU.beginFrame();
    this._app.environment?.update(0, true);
    GPU.submit();
  }

  /** Frames that take no time would keep the exposure and the flare of the view before. */
  private _adaptEye({ meter, flare }: PostFX) {
    GPU.beginFrame();
    sharedUniforms.dt.value = 60;
    meter.measure();
    if (flare) {
      flare.uniforms.fields.dt.value = 60;
      flare.kernel.dispatch(1);
    }
    GPU.submit();
  }

  private _outputTexture(): GpuTexture {
    const { width, height } = this._app.engine.canvas;
    this._output ??= new GpuTexture({
      label: 'bench output',
      width,
      height,
      format: GPU.format,
      usage: ['render', 'copySrc', 'sample'],
    });
    this._output.resize(width, height);
    return this._output;
  }

  private _poseAt([x, y, z, yaw, pitch]: number[]): boolean {
    if (![x, y, z, yaw, pitch].every(Number.isFinite)) return false;
    const { fly } = this._app;
    this._app.setFreeCam(true);
    fly.setPose(position.set(x, y, z), yaw, pitch);
    fly.velocity.set(0, 0, 0);
    return true;
  }

  /** Some views look at a place beside the sun, which is known after a frame. */
  private async _lookBesideSun(name: string, dt: number) {
    const offset = findView(name)?.lookSun;
    if (!offset) return;
    await this.frames(2, dt);
    const { fly, camera } = this._app;
    const sun = sharedUniforms.sunDir.value;
    const yaw = Math.atan2(-sun.x, -sun.z) + offset[0];
    fly.setPose(position.copy(camera.position), yaw, Math.asin(sun.y) + offset[1]);
  }

  private _poseOnBoat(atHelm: boolean) {
    const { settings, boatCtl: boat, player } = this._app;
    this._app.setFreeCam(false);
    const aboard = player?.aboard;
    if (!boat || !aboard) throw new Error('Bench: there is no boat yet');
    boat.moored = true;
    boat.position.copy(MOORING);
    boat.mooring.anchor.copy(MOORING);
    boat.mooring.heading = MOORING_HEADING;
    boat.quaternion.copy(new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), MOORING_HEADING));
    boat.velocity.set(0, 0, 0);
    boat.angular.set(0, 0, 0);
    settings.timeOfDay = BOAT_HOUR;
    if (atHelm) {
      if (player.mode !== 'boat') aboard.enterBoat();
      return;
    }
    if (player.mode === 'boat') aboard.leaveHelm();
    if (player.mode !== 'deck') aboard.boardBoat();
    aboard.deckYaw = 0.5 * Math.PI;
    player.pitch = -0.12;
  }
}
