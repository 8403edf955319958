import type { ClipLoader } from './ClipLoader.ts';
import { dbToGain, monoTrim } from './loudness.ts';
import type { SoundGraph } from './SoundGraph.ts';
import { type LoopName, soundBank } from './soundBank.ts';
import { steer } from './steer.ts';

interface Bed {
  readonly source: AudioBufferSourceNode;
  readonly gain: GainNode;
  readonly trim: number;
}

export interface BedsOptions {
  graph: SoundGraph;
  clips: ClipLoader;
}

/** The sounds that go on. Once begun they never end: those that nobody should hear play at gain 0. */
export class Beds {
  private readonly _graph: SoundGraph;
  private readonly _clips: ClipLoader;
  private readonly _playing = new Map<LoopName, Bed>();

  constructor({ graph, clips }: BedsOptions) {
    this._graph = graph;
    this._clips = clips;
  }

  isPlaying(name: LoopName): boolean {
    return this._playing.has(name);
  }

  /** Steers a bed to a loudness in dB, times `share`. It begins when it is first heard and its recording is there. */
  play(name: LoopName, level: number, share: number, tau = 0.25, rate = 1) {
    const { context, rod } = this._graph;
    const gain = share * dbToGain(level - soundBank[name].lufs);
    let bed = this._playing.get(name);
    let fade = tau;
    if (!bed) {
      bed = gain >= 1e-4 ? this._begin(name, rate) : undefined;
      if (!bed) return;
      // The reel answers the hand at once; all else fades in.
      if (this._graph.beds[name] !== rod) fade = Math.max(0.8, tau);
    }
    steer(context, bed.gain.gain, gain * bed.trim, fade);
    steer(context, bed.source.playbackRate, rate, 0.15);
  }

  private _begin(name: LoopName, rate: number): Bed | undefined {
    const { context, beds } = this._graph;
    const buffer = this._clips.want(name);
    if (!buffer) return undefined;
    const source = context.createBufferSource();
    source.buffer = buffer;
    source.loop = true;
    source.playbackRate.value = rate;
    const gain = context.createGain();
    gain.gain.value = 0;
    source.connect(gain);
    gain.connect(beds[name]);
    // From anywhere, so that no two days begin with the same gust.
    source.start(context.currentTime + 0.02, Math.random() * buffer.duration);
    const bed = { source, gain, trim: monoTrim(buffer) };
    this._playing.set(name, bed);
    return bed;
  }
}
