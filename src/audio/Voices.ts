import type { Vector3Like } from 'three';
import { clamp } from '../math/numbers.ts';
import type { ClipLoader } from './ClipLoader.ts';
import { dbToGain, monoTrim } from './loudness.ts';
import type { SoundGraph } from './SoundGraph.ts';
import type { Surroundings } from './Surroundings.ts';
import { type SpriteName, soundBank } from './soundBank.ts';
import { steer } from './steer.ts';

/** How many of a kind may sound at once. */
const voiceLimits = {
  step: 3,
  swim: 2,
  splash: 3,
  trans: 2,
  hull: 3,
  gull: 2,
  crash: 7,
  wash: 5,
  back: 5,
  bird: 4,
  tern: 2,
  whale: 4,
  rod: 4,
  fish: 3,
  coin: 1,
} as const;
export type VoiceCategory = keyof typeof voiceLimits;

export interface Shot {
  category: VoiceCategory;
  /** Loudness that it shall have, in dB. */
  level: number;
  rate?: number;
  /** Seconds from now. */
  delay?: number;
  /** Otherwise chance takes one, but never the last one again. */
  slice?: number;
}

export interface PlacedShot extends Shot {
  /** Metres within which it is at its full level. */
  refDistance: number;
  rolloff?: number;
}

interface Voice {
  readonly source: AudioBufferSourceNode;
  readonly gain: GainNode;
  /** Seconds of the slice at its own rate. */
  readonly duration: number;
  /** Metres from the listener; 0 for what isn't placed in the world. */
  readonly distance: number;
}

export interface VoicesOptions {
  graph: SoundGraph;
  clips: ClipLoader;
  env: Surroundings;
}

/** The single sounds. One whose recording isn't there yet is dropped: late, it would be wrong. */
export class Voices {
  private readonly _graph: SoundGraph;
  private readonly _clips: ClipLoader;
  private readonly _env: Surroundings;
  /** The oldest first. */
  private readonly _sounding = new Map<VoiceCategory, Voice[]>();
  private readonly _lastSlice = new Map<SpriteName, number>();

  constructor({ graph, clips, env }: VoicesOptions) {
    this._graph = graph;
    this._clips = clips;
    this._env = env;
  }

  lastSlice(name: SpriteName): number | undefined {
    return this._lastSlice.get(name);
  }

  /** Plays one slice; nothing when it can't be heard. */
  play(name: SpriteName, bus: AudioNode, shot: Shot, distance = 0): Voice | undefined {
    const { context } = this._graph;
    if (context.state !== 'running') return undefined;
    const buffer = this._clips.want(name);
    if (!buffer || !this._makeRoom(shot.category, distance)) return undefined;

    const { slices, lufs } = soundBank[name];
    const slice = this._pickSlice(name, shot.slice);
    const [start, duration] = slices[slice];
    const source = context.createBufferSource();
    source.buffer = buffer;
    source.playbackRate.value = shot.rate ?? 1;
    const gain = context.createGain();
    gain.gain.value = dbToGain(clamp(shot.level - lufs[slice], -80, 24)) * monoTrim(buffer);
    source.connect(gain);
    gain.connect(bus);
    source.start(context.currentTime + Math.max(0.005, shot.delay ?? 0), start, duration);

    const voice = { source, gain, duration, distance };
    const voices = this._voicesOf(shot.category);
    voices.push(voice);
    source.addEventListener('ended', () => {
      const at = voices.indexOf(voice);
      if (at >= 0) voices.splice(at, 1);
      gain.disconnect();
    });
    return voice;
  }

  /** Plays one slice at a place in the world. It stays there, whoever made it. */
  playAt(name: SpriteName, at: Vector3Like, shot: PlacedShot): Voice | undefined {
    const { context, above } = this._graph;
    if (context.state !== 'running' || !this._clips.want(name)) return undefined;
    const { x, y, z } = at;
    const { refDistance, rolloff: rolloffFactor = 1 } = shot;
    const panner = this._graph.panner({ refDistance, rolloffFactor }, above);
    if (panner.positionX) {
      panner.positionX.value = x;
      panner.positionY.value = y;
      panner.positionZ.value = z;
    } else {
      panner.setPosition(x, y, z);
    }
    // The air swallows the highs of what is far.
    const air = context.createBiquadFilter();
    air.type = 'lowpass';
    const distance = this._env.distanceTo(at);
    air.frequency.value = clamp(18000 / (1 + distance / 45), 1500, 18000);
    air.connect(panner);
    const release = () => {
      air.disconnect();
      panner.disconnect();
    };

    const voice = this.play(name, air, shot, distance);
    if (voice) voice.source.addEventListener('ended', release);
    else release();
    return voice;
  }

  private _pickSlice(name: SpriteName, wanted = -1): number {
    const count = soundBank[name].slices.length;
    let slice = wanted;
    if (!(slice >= 0 && slice < count)) {
      slice = Math.floor(Math.random() * count);
      if (count > 1 && slice === this._lastSlice.get(name)) {
        slice = (slice + 1 + Math.floor(Math.random() * (count - 1))) % count;
      }
    }
    this._lastSlice.set(name, slice);
    return slice;
  }

  private _voicesOf(category: VoiceCategory): Voice[] {
    let voices = this._sounding.get(category);
    if (!voices) this._sounding.set(category, (voices = []));
    return voices;
  }

  /**
   * The farthest voice makes room, and of those at the same place the oldest. Otherwise the wash at the listener's
   * feet, which comes first, would be cut off by that of the far beach. False when the newcomer is the farthest.
   */
  private _makeRoom(category: VoiceCategory, distance: number): boolean {
    const voices = this._voicesOf(category);
    if (voices.length < voiceLimits[category]) return true;
    let farthest = voices[0];
    for (const voice of voices) if (voice.distance > farthest.distance) farthest = voice;
    if (distance > farthest.distance) return false;
    voices.splice(voices.indexOf(farthest), 1);
    const { context } = this._graph;
    steer(context, farthest.gain.gain, 0, 0.05);
    farthest.source.stop(context.currentTime + 0.3);
    return true;
  }
}
