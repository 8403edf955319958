import { GPU, type PassTimestamps } from '../gpu/GPU.ts';
import { chargePasses, PassClock, type PassSpan } from './PassClock.ts';

const MAX_PASSES = 512;

/** The GPU's time for one frame, in milliseconds. */
export interface FrameTimes {
  /** From the first pass's begin to the last one's end. */
  gpu: number;
  /** By label; passes that share one are added up. */
  passes: Map<string, number>;
}

/** Times every pass of the game while `capturing`. */
export class PassTimes {
  capturing = false;
  frames: FrameTimes[] = [];

  private _labels: string[] = [];
  private readonly _clock = new PassClock({ owner: 'bench', passes: MAX_PASSES, readings: 6 });

  constructor() {
    GPU.passTimer = label => this._time(label);
  }

  /** True while results of measured frames are on their way. */
  get busy(): boolean {
    return this._clock.busy;
  }

  /** To be called before each frame: its passes are read when it is submitted. */
  watchFrame() {
    if (!this.capturing) return;
    let read: (() => Promise<void>) | undefined;
    GPU.onSubmit(
      encoder => {
        read = this._take(encoder);
      },
      () => read?.(),
    );
  }

  private _time(label: string): PassTimestamps | undefined {
    if (!this.capturing || this._labels.length >= MAX_PASSES) return undefined;
    return this._clock.writes(this._labels.push(label) - 1);
  }

  /** Returns what keeps the frame's times once it is submitted; nothing when too many are on their way. */
  private _take(encoder: GPUCommandEncoder): (() => Promise<void>) | undefined {
    const labels = this._labels;
    this._labels = [];
    const read = labels.length ? this._clock.take(encoder, labels.length) : undefined;
    return read && (async () => this._keep(await read(), labels));
  }

  private _keep(spans: readonly PassSpan[], labels: readonly string[]) {
    if (!spans.length) return;
    const begin = Math.min(...spans.map(span => span.begin));
    const end = Math.max(...spans.map(span => span.end));
    const passes = new Map<string, number>();
    for (const [index, ms] of chargePasses(spans)) {
      const label = labels[index];
      passes.set(label, (passes.get(label) ?? 0) + ms);
    }
    this.frames.push({ gpu: end - begin, passes });
  }
}
