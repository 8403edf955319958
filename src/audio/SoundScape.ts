import { clamp } from '../math/numbers.ts';
import { Ambience } from './Ambience.ts';
import type { AudioFrameState } from './AudioFrameState.ts';
import { BoatSounds } from './BoatSounds.ts';
import { createWarner } from './createWarner.ts';
import { Hearing } from './Hearing.ts';
import { ReelSounds } from './ReelSounds.ts';
import { SeabirdCalls } from './SeabirdCalls.ts';
import { Songbirds } from './Songbirds.ts';
import { SoundCues } from './SoundCues.ts';
import { createSoundKit, type MixStep } from './SoundKit.ts';
import type { SoundWorld } from './SoundWorld.ts';
import { SurfSounds } from './SurfSounds.ts';
import { finite } from './Surroundings.ts';
import { preloadSounds } from './soundBank.ts';
import { steer } from './steer.ts';
import { WhaleSounds } from './WhaleSounds.ts';

/** Seconds between two mixes, at least, and the longest that one may make up for. */
const MIX_INTERVAL = 1 / 30;
const LONGEST_STEP = 0.25;
/** Seconds that a browser gets to let the sound begin. */
const PATIENCE = 1.5;

export interface SoundScapeOptions {
  /** Folder of the recordings. */
  baseUrl?: string;
  /** What makes sounds of its own. It is looked at anew with every mix: its parts may come later. */
  world?: SoundWorld;
}

/** Everything that one hears. It is silent until the player's first click, and for good where there is no sound. */
export class SoundScape extends SoundCues {
  private readonly _baseUrl: string;
  private readonly _world: SoundWorld;
  private readonly _warn = createWarner();
  private _context: AudioContext | undefined;
  private _steps: readonly MixStep[] = [];
  private _failed = false;
  private _muted = false;
  /** The context may not have heard of it yet. */
  private _isPaused = false;
  private _volume = 0.8;
  /** Seconds since the last mix. */
  private _elapsed = 0;

  constructor({ baseUrl = './audio/', world = {} }: SoundScapeOptions = {}) {
    super();
    this._baseUrl = baseUrl;
    this._world = world;
  }

  get enabled(): boolean {
    return !this._failed && this._context?.state === 'running';
  }

  get muted(): boolean {
    return this._muted;
  }

  setMuted(muted: boolean) {
    this._muted = muted;
    this._applyVolume();
  }

  get volume(): number {
    return this._volume;
  }

  /** 0 to 1. */
  setMasterVolume(volume: number) {
    this._volume = clamp(finite(volume, this._volume), 0, 1);
    this._applyVolume();
  }

  /** Browsers let sound begin only with a click of the player. True when there is sound. */
  async resume(): Promise<boolean> {
    if (!this._failed && !this._context) this._start();
    const context = this._context;
    if (this._failed || !context) return false;
    if (context.state === 'suspended' || this._isPaused) {
      this._isPaused = false;
      const patience = new Promise(done => setTimeout(done, 1000 * PATIENCE));
      await Promise.race([context.resume().catch(this._warn), patience]);
    }
    return this.enabled;
  }

  /** Holds all sound where it is until `resume`. */
  pause() {
    if (this._failed || !this._context) return;
    this._isPaused = true;
    this._context.suspend().catch(this._warn);
  }

  /** Hears a frame, and mixes at most thirty times a second. */
  update(dt: number, frame: Partial<AudioFrameState> = {}) {
    if (this._failed || !this._context) return;
    try {
      this.env.read(frame);
      if (!this.enabled) return;
      this._elapsed += clamp(finite(dt, 1 / 60), 0, LONGEST_STEP);
      if (this._elapsed < MIX_INTERVAL) return;
      const step = Math.min(LONGEST_STEP, this._elapsed);
      this._elapsed = 0;
      for (const part of this._steps) part.update(step);
    } catch (error) {
      this._warn(error);
    }
  }

  /** Ends all sound for good. */
  dispose() {
    this._failed = true;
    this._context?.close().catch(() => {});
  }

  private _start() {
    // No sound on this machine is no fault.
    if (!globalThis.AudioContext) {
      this._failed = true;
      return;
    }
    try {
      const context = new AudioContext({ latencyHint: 'balanced' });
      const { env, _baseUrl: baseUrl, _world: world, _warn: warn } = this;
      const kit = createSoundKit({ context, baseUrl, env, world, warn });
      this._steps = [
        new Hearing(kit),
        new Ambience(kit),
        new BoatSounds(kit, this._controls),
        new SurfSounds(kit),
        new SeabirdCalls(kit),
        new Songbirds(kit),
        new WhaleSounds(kit),
        new ReelSounds(kit, this._reel),
      ];
      this._kit = kit;
      this._context = context;
    } catch (error) {
      this._failed = true;
      this._warn(error);
      return;
    }
    this._applyVolume();
    this._kit.clips.request(preloadSounds);
  }

  private _applyVolume() {
    if (!this._kit) return;
    const { context, master } = this._kit.graph;
    steer(context, master.gain, this._muted ? 0 : this._volume ** 2, 0.05);
  }
}
