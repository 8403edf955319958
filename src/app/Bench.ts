import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import type { App } from './App.ts';
import { PassTimes } from './PassTimes.ts';
import { type NamedView, Photographer, type PictureOptions, type Size } from './Photographer.ts';

const DEFAULT_VIEWS = ['beach', 'pier', 'sunGlitter', 'village', 'underwater', 'aerial', 'palms', 'boatFish'];
/** The development server that keeps results and captures. */
const SERVER = 'http://127.0.0.1:5190/';
/** Seconds of run time at which every job starts, so that the waves are the same. */
const START_TIME = 1000;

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

export interface ShotOptions extends PictureOptions {
  tag?: string;
  url?: string;
}

/** Measures the game at fixed places. */
export class Bench {
  /** The latest timings. */
  result?: BenchRecord;
  readonly photographer: Photographer;
  private readonly _times = GPU.hasTimestamp ? new PassTimes() : undefined;

  constructor(private readonly _app: App) {
    this.photographer = new Photographer(_app, () => this._times?.watchFrame());
  }

  /** For whoever drives the bench from the browser's console. */
  setSize(size?: Size) {
    this.photographer.setSize(size);
  }

  pose(name: string) {
    this.photographer.pose(name);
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
      for await (const { data, width, height } of this.photographer.pictures(view, options)) {
        const number = seq > 1 ? `-${count++}` : '';
        const name = `${tag}-${typeof view === 'string' ? view : view.name}${number}.bgra`;
        await send(url + name, new Blob([new Uint32Array([width, height]), data]));
      }
    }
    return tag;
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
      await this.photographer.frames(warm, dt);
      times[view] = await this._measure(frames, dt, top);
    }
    return times;
  }

  private async _measure(count: number, dt: number, top: number): Promise<ViewTimes> {
    const times = this._times;
    if (times) {
      times.frames = [];
      times.capturing = true;
    }
    const start = performance.now();
    await this.photographer.frames(count, dt);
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
