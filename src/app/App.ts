import { GPU } from '../gpu/GPU.ts';
import { Input } from '../input/Input.ts';
import { clamp } from '../math/numbers.ts';
import { Engine } from '../render/Engine.ts';
import { type AppSettings, createAppSettings } from './AppSettings.ts';
import { buildAudioFrameState } from './buildAudioFrameState.ts';
import { FlyCamera } from './FlyCamera.ts';
import { runFrame } from './frame.ts';
import { dropPlayerAtCamera, switchFreeCamera } from './freeCamera.ts';
import type { GpuProfiler } from './GpuProfiler.ts';
import { nextDisplay } from './nextDisplay.ts';
import { precompile } from './precompile.ts';
import { applyAtmosphereReadback, updateSun } from './skyLight.ts';
import { type Progress, STAGES } from './stages.ts';
import { World } from './World.ts';

/** Game hours per second when the clock is started for the first time. */
const FIRST_TIME_SPEED = 0.05;
/** The frame rate is an average over at least this time (s). */
const FPS_WINDOW = 0.5;
const CPU_SMOOTHING = 0.05;

/** The game: builds everything that stands in the world, and runs its frames. */
export class App extends World {
  readonly settings: AppSettings = createAppSettings();
  /** The page's switches: a name counts as soon as it is there. */
  readonly qs = new URLSearchParams(location.search);
  readonly gpu = GPU;
  readonly engine = new Engine(findContainer());
  readonly scene = this.engine.scene;
  readonly camera = this.engine.camera;
  readonly input = new Input(this.engine.canvas);
  readonly fly = new FlyCamera(this.camera, this.input);
  profiler?: GpuProfiler;
  /** Milliseconds that each stage of start-up took. */
  readonly timings: Record<string, number> = {};

  /** True while the free camera drives the view. */
  freeCam = this.qs.has('fly');
  /** Height of the water at the camera; unset until the first measurement has arrived. */
  cameraWaterHeight?: number;
  fps?: number;
  /** Milliseconds since the frame before. */
  frameMs?: number;
  /** Smoothed CPU time of a frame in milliseconds. */
  cpuMs?: number;

  private _pausedSpeed = FIRST_TIME_SPEED;
  private _frameAt?: number;
  private _fpsSince = performance.now();
  private _fpsFrames = 0;

  /** Builds the world stage by stage; fails with the first error of any stage. */
  async init(progress: Progress = () => {}, stages = STAGES) {
    for (const { value, text, target, unless, build } of stages) {
      if (unless && this.qs.has(unless)) continue;
      progress(value, text, target);
      await nextDisplay();
      const start = performance.now();
      await build(this);
      this.timings[text] = Math.round(performance.now() - start);
    }
  }

  start() {
    this.engine.start(dt => this.frame(dt));
  }

  frame(dt: number) {
    const start = performance.now();
    runFrame(this, dt);
    const took = performance.now() - start;
    this.cpuMs = this.cpuMs === undefined ? took : this.cpuMs + (took - this.cpuMs) * CPU_SMOOTHING;
  }

  precompile() {
    return precompile(this);
  }

  updateSun() {
    updateSun(this);
  }

  applyAtmosphereReadback() {
    applyAtmosphereReadback(this);
  }

  /** Lets the soundscape hear the frame, once the player's first click has woken it. */
  updateAudio(dt: number) {
    if (this.audio?.enabled) this.audio.update(dt, buildAudioFrameState(this));
  }

  /** By the wall clock: the seconds of a frame are capped. */
  updateFPS() {
    const now = performance.now();
    if (this._frameAt !== undefined) this.frameMs = now - this._frameAt;
    this._frameAt = now;
    this._fpsFrames++;
    const elapsed = (now - this._fpsSince) / 1000;
    if (elapsed < FPS_WINDOW) return;
    this.fps = this._fpsFrames / elapsed;
    this._fpsSince = now;
    this._fpsFrames = 0;
  }

  /** Shows a message, in English here, once there is an interface to show it. */
  toast(text: string) {
    this.ui?.ui.toast(text);
  }

  /** As the player asks for it: who fights a fish has to stay with it. */
  toggleFreeCam() {
    if (!this.freeCam && this.game?.isFighting) this.toast('Land the fish before you fly');
    else this.setFreeCam(!this.freeCam);
  }

  setFreeCam(on: boolean) {
    switchFreeCamera(this, on);
  }

  dropPlayerAtCamera() {
    dropPlayerAtCamera(this);
  }

  /** Starts or stops the clock of the day. */
  toggleTime() {
    const { settings, ui } = this;
    if (settings.timeSpeed) {
      this._pausedSpeed = settings.timeSpeed;
      settings.timeSpeed = 0;
    } else {
      settings.timeSpeed = this._pausedSpeed;
    }
    if (!ui) return;
    ui.followClock();
    this.toast(settings.timeSpeed ? 'Time running' : 'Time paused');
  }

  /** Sets the share of the window's resolution in which the world is drawn. */
  setRenderScale(scale: number) {
    const snapped = clamp(Math.round(scale * 20) / 20, 0.5, 1);
    this.settings.renderScale = snapped;
    this.post?.setScale(snapped);
    if (this.clouds) this.clouds.resolutionScale = snapped;
  }
}

function findContainer(): HTMLElement {
  const container = document.getElementById('app');
  if (!container) throw new Error('App: the page has no element #app');
  return container;
}
