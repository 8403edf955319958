/*
 * Describes, purely as types, the parts of the running game that the settings tabs read and
 * change. The tabs test an optional partner before they add its controls, then write through the
 * handles found on it. Those references are readonly while the handle's value is not, so a slider
 * changes a number in place and never swaps the object. Wind and swell are plain numbers instead,
 * and the ocean tab follows a change to them with a call.
 */
import type { PerspectiveCamera, Vector3 } from 'three';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';

type Amount = UniformHandle<number>;

export interface TunableWaves {
  scale: number;
  windSpeed: number;
  /** degrees */
  windDirection: number;
  /** km */
  fetch: number;
}

export interface TunableOcean {
  readonly local: TunableWaves;
  readonly swell: TunableWaves;
  readonly choppiness: Amount;
  readonly foamBias: Amount;
  readonly foamDecay: Amount;
  /**
   * Called after local and swell have been written, as they are plain numbers and not uniform
   * handles.
   */
  updateSpectrumUniforms(): void;
}

export interface TunableSurf {
  readonly amplitude: Amount;
  readonly period: Amount;
  readonly gamma: Amount;
  readonly curl: Amount;
}

export type PostParam = 'aoStrength' | 'bloom' | 'vignette' | 'saturation' | 'contrast' | 'grain' | 'sharpen';

export interface TunablePost {
  readonly scale: number;
  readonly params: Readonly<Record<PostParam, Amount>>;
  /**
   * The panel writes 'taa' or 'none' and reads 'none' as off; jitterPhaseOverride keeps its last
   * count meanwhile.
   */
  aaMode: string;
  readonly taau: { jitterPhaseOverride: number };
  readonly motionBlur?: { readonly shutter: Amount };
  readonly flare?: { readonly strength: Amount };
}

export interface ShownPlayer {
  readonly mode: 'walk' | 'swim' | 'deck' | 'boat';
  camMode: 'first' | 'third';
  readonly prompt?: { readonly key: string; readonly text: string } | null;
}

export interface ShownBoat {
  readonly throttle: number;
  readonly rpm: number;
  /** m/s */
  readonly speed: number;
  forward(out: Vector3): Vector3;
}

/**
 * The running game as the settings panel tunes it and as the HUD reports it. A partner that is absent
 * leaves its controls out.
 */
export interface TunableGame {
  readonly settings: {
    timeOfDay: number;
    sunAzimuth: number;
    /**
     * Game hours per second. Zero means a stopped clock, and the panel then starts with its
     * advance switch off.
     */
    timeSpeed: number;
    exposure: number;
    /**
     * Readonly here, so a change has to go through setRenderScale.
     */
    readonly renderScale: number;
  };
  readonly camera: PerspectiveCamera;
  readonly freeCam: boolean;
  readonly fps?: number;
  readonly frameMs?: number;
  readonly cpuMs?: number;
  readonly cameraWaterHeight?: number;
  toggleFreeCam(): void;
  setRenderScale(scale: number): void;

  readonly fft?: TunableOcean;
  readonly shore?: TunableSurf;
  readonly breakers?: { readonly params: { readonly spray: Amount; readonly sheet: Amount } };
  readonly wake?: { readonly amplitude: Amount; readonly foamGain: Amount };
  readonly caustics?: { readonly strength: Amount };
  readonly clouds?: { readonly coverage: Amount; readonly cirrus?: Amount };
  readonly haze?: { readonly density: Amount; readonly shafts: Amount };
  readonly airMotes?: { readonly intensity: Amount };
  readonly groundBounce?: { readonly strength: Amount };
  readonly post?: TunablePost;
  readonly sceneRenderer?: { readonly width: number; readonly height: number };
  readonly shadows?: { enabled: boolean };
  readonly waterMaterial?: { readonly params: { readonly ssr: Amount } };
  readonly player?: ShownPlayer;
  readonly boatCtl?: ShownBoat;
}
