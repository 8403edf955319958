import { clamp } from '../../math/numbers.ts';
import type { GlbAnimation } from './skinnedGlb.ts';

/** A clip that plays, on its way in or out. */
export interface ClipLayer {
  clip: GlbAnimation;
  /** Seconds into the clip. */
  time: number;
  weight: number;
  /** 1 while the clip is wanted, 0 while it fades out. */
  target: 0 | 1;
  /** Seconds for a whole change of weight. */
  fade: number;
  loop: boolean;
  speed: number;
  ended: boolean;
}

export interface PlayOptions {
  fade?: number;
  loop?: boolean;
  speed?: number;
  from?: number;
}

const NO_WEIGHT = 1e-4;

/** Plays one clip at a time and fades from each to the next. */
export class ClipPlayer {
  /** Oldest first. */
  readonly layers: ClipLayer[] = [];
  onClipEnd: ((name: string) => void) | undefined;

  /** Fades a clip in and all others out; a clip that is wanted already plays on. */
  play(clip: GlbAnimation, options: PlayOptions = {}): ClipLayer {
    const playing = this.layers.find(layer => layer.clip === clip && layer.target === 1);
    if (playing) return playing;
    const { loop = true, speed = 1, from = 0 } = options;
    const fade = Math.max(options.fade ?? 0.4, 0.001);
    const weight = this.layers.length === 0 ? 1 : 0;
    for (const layer of this.layers) {
      layer.target = 0;
      layer.fade = fade;
    }
    const layer: ClipLayer = { clip, time: from, weight, target: 1, fade, loop, speed, ended: false };
    this.layers.push(layer);
    return layer;
  }

  get current(): string | undefined {
    return this.layers.find(layer => layer.target === 1)?.clip.name;
  }

  update(dt: number) {
    const { layers } = this;
    // `onClipEnd` may append a layer, which then moves on with the others.
    for (let i = 0; i < layers.length; i++) this._advance(layers[i], dt);

    let kept = 0;
    let sum = 0;
    for (const layer of layers) {
      if (layer.target === 0 && layer.weight <= NO_WEIGHT) continue;
      layers[kept++] = layer;
      sum += layer.weight;
    }
    layers.length = kept;
    if (sum > NO_WEIGHT) for (const layer of layers) layer.weight /= sum;
  }

  private _advance(layer: ClipLayer, dt: number) {
    const { duration, name } = layer.clip;
    layer.time += dt * layer.speed;
    if (layer.time >= duration) {
      if (layer.loop && duration > 0) layer.time %= duration;
      else {
        layer.time = duration;
        if (!layer.ended) {
          layer.ended = true;
          if (layer.target === 1) this.onClipEnd?.(name);
        }
      }
    }
    const step = dt / layer.fade;
    layer.weight += clamp(layer.target - layer.weight, -step, step);
  }
}
