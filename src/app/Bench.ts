import { Quaternion, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { readTexture } from '../gpu/readTexture.ts';
import type { PostFX } from '../post/PostFX.ts';
import type { App } from './App.ts';
import { PassTimes } from './PassTimes.ts';
import { required } from './required.ts';
import { goToView, visitView } from './viewHooks.ts';
import { findView, type View } from './views.ts';

const DEFAULT_VIEWS = ['beach', 'pier', 'sunGlitter', 'village', 'underwater', 'aerial', 'palms', 'boatFish'];
/** The development server that keeps results and captures. */
const SERVER = 'http://127.0.0.1:5190/';
/** Seconds of run time at which every job starts, so that the waves are the same. */
const START_TIME = 1000;

/** Where the boat lies for the two boat views. */
const MOORING = new Vector3(30, 0, 150);
const MOORING_HEADING = 0.6;
const BOAT_HOUR = 16.2;

const position = new Vector3();

export interface ViewTimes {
  /** Milliseconds a frame, by the clock on the wall. */
  wall: number;
  gpu: number;
  gpuMedian: number;
  cpu: number;
  /** The longest first. */
  passes: [label: string, ms: number][];
}
export type BenchTotal = Pick<ViewTimes, 'wall' | 'gpu'>;
/** The times of every view, and their sums under `total`. */
export type BenchRecord = Record<string, ViewTimes | BenchTotal>;
type TimesByView = Record<string, ViewTimes>;

/** A place that stands in no table. */
export interface NamedView extends View {
  name: string;
}

export interface RunOptions {
  views?: readonly string[];
  /** Frames before the measured ones. */
  warm?: number;
  frames?: number;
  dt?: number;
  /** How many passes to list. */
  top?: number;
  size?: Size;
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

export interface ShotOptions extends PictureOptions {
  tag?: string;
  url?: string;
}

type Size = readonly [width: number, height: number];
const DEFAULT_SIZE: Size = [2560, 1267];

/** Measures and photographs the game at fixed places. It drives every frame itself. */
export class Bench {
  /** The latest timings. */
  result?: BenchRecord;
  private readonly _times = GPU.hasTimestamp ? new PassTimes() : undefined;
  private _output?: GpuTexture;

  constructor(private readonly _app: App) {}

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

  /** Times every pass of the game. Without timestamps on this GPU only the wall clock counts. */
  async run(options: RunOptions = {}): Promise<BenchRecord> {
    const times = await this._timeViews(options);
    this.result = { ...times, total: totalOf(times) };
    return this.result;
  }

  /** Sends pictures of the views to the development server. */
  async shots(
    views: readonly (string | NamedView)[] = DEFAULT_VIEWS,
    options: ShotOptions = {},
  ): Promise<string> {
    const { tag = 'shot', url = SERVER, seq = 1 } = options;
    sharedUniforms.time.value = START_TIME;
    for (const view of views) {
      let count = 0;
      for await (const { data, width, height } of this.pictures(view, options)) {
        const number = seq > 1 ? `-${count++}` : '';
        const name = `${tag}-${typeof view === 'string' ? view : view.name}${number}.bgra`;
        await send(url + name, new Blob([new Uint32Array([width, height]), data]));
      }
    }
    return tag;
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
      await this._frames(settling, dt);
      this._renewSkyLight();
      await this._frames(1, dt);
      this._adaptEye(post);
      // Edges would keep the light of another hour for a while: at night, those of the day glittered.
      post.taau.restart();
      await this._frames(frames - settling + 1, dt);
      for (let k = 0; k < seq; k++) {
        if (k > 0) await this._frames(every, dt);
        yield await readTexture(output);
      }
    } finally {
      post.outputTexture = null;
    }
  }

  /** Pictures first, then the best of several timings of each view; both go to the server. */
  async auto(
    tag: string,
    { url = SERVER, runs = 1 }: { url?: string; runs?: number } = {},
  ): Promise<BenchTotal> {
    const views = [...DEFAULT_VIEWS, 'boatHelm'];
    await this.shots(views, { tag, url });
    const best: TimesByView = {};
    for (let run = 0; run < runs; run++) {
      const times = await this._timeViews({ views, top: 60 });
      for (const view of views) {
        if (!best[view] || times[view].gpu < best[view].gpu) best[view] = times[view];
      }
    }
    const total = totalOf(best);
    this.result = { ...best, total };
    await send(`${url}bench-${tag}.json`, JSON.stringify(this.result));
    return total;
  }

  private async _timeViews(options: RunOptions): Promise<TimesByView> {
    const { views = DEFAULT_VIEWS, warm = 90, frames = 120, dt = 1 / 60, top = 40, size } = options;
    this._app.engine.stop();
    this.setSize(size);
    const times: TimesByView = {};
    for (const view of views) {
      this.pose(view);
      sharedUniforms.time.value = START_TIME;
      await this._frames(warm, dt);
      times[view] = await this._measure(frames, dt, top);
    }
    return times;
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

  /** Runs frames with the GPU at most one behind. */
  private async _frames(count: number, dt: number) {
    const { queue } = GPU.requireDevice();
    let previous = Promise.resolve<undefined>(undefined);
    for (let frame = 0; frame < count; frame++) {
      this._times?.watchFrame();
      this._app.frame(dt);
      const done = queue.onSubmittedWorkDone();
      await previous;
      previous = done;
    }
    await previous;
  }

  private async _measure(count: number, dt: number, top: number): Promise<ViewTimes> {
    const times = this._times;
    if (times) {
      times.frames = [];
      times.capturing = true;
    }
    const start = performance.now();
    await this._frames(count, dt);
    const wall = (performance.now() - start) / count;
    if (times) times.capturing = false;
    for (let wait = 0; wait < 20 && times?.busy; wait++) await new Promise(done => setTimeout(done, 20));

    const frames = times?.frames ?? [];
    const spans = frames.map(({ gpu }) => gpu).sort((a, b) => a - b);
    const sums = new Map<string, number>();
    for (const { passes } of frames) {
      for (const [label, ms] of passes) sums.set(label, (sums.get(label) ?? 0) + ms / frames.length);
    }
    return {
      wall: rounded(wall),
      gpu: rounded(spans.reduce((sum, ms) => sum + ms, 0) / (spans.length || 1)),
      gpuMedian: rounded(spans[Math.floor(spans.length / 2)] ?? 0),
      cpu: rounded(this._app.cpuMs ?? 0),
      passes: [...sums]
        .sort((a, b) => b[1] - a[1])
        .slice(0, top)
        .map(([label, ms]) => [label, rounded(ms)]),
    };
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
    await this._frames(2, dt);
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

function totalOf(views: TimesByView): BenchTotal {
  const sum = (key: keyof BenchTotal) =>
    rounded(Object.values(views).reduce((total, times) => total + times[key], 0));
  return { wall: sum('wall'), gpu: sum('gpu') };
}

function rounded(ms: number): number {
  return Math.round(ms * 1000) / 1000;
}

/** The server lives at another address: a plain body needs no permission asked first. */
async function send(url: string, body: Blob | string) {
  await fetch(url, { method: 'POST', mode: 'no-cors', body });
}
