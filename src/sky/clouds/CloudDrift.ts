import { Vector2 } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { clamp } from '../../math/numbers.ts';
import type { SkyCloudFrame, SkyCloudSettings } from './cloudBlocks.ts';
import { SKY_CLOUDS_CONFIG, SKY_CLOUDS_TRACING } from './skyCloudsConfig.ts';

const { speed, evolutionSpeed } = SKY_CLOUDS_CONFIG.wind;
/** A drift this far through the noise makes other clouds (m). */
const RENEWAL = 100;

/** Carries the weather with the wind, and the shapes through their noise. */
export class CloudDrift {
  /** Metres since the start. */
  readonly offset = new Vector2();
  private _evolution = 0;
  private readonly _step = new Vector2();

  update(dt: number, frame: SkyCloudFrame, settings: SkyCloudSettings) {
    const seconds = clamp(dt, 0, 0.1);
    const step = this._step.copy(sharedUniforms.windDir.value).normalize();
    const { wind } = settings.values;
    wind.x = step.x;
    wind.y = step.y;

    this.offset.add(step.multiplyScalar(speed * seconds));
    this._evolution += evolutionSpeed * seconds;
    const { values } = frame;
    values.wind.set(this.offset.x, this.offset.y, this._evolution, 0);
    values.windDelta.set(step.x, step.y, 0, 0);
    const renewed = Math.min(1, (evolutionSpeed * seconds) / RENEWAL);
    values.temporal.set(SKY_CLOUDS_TRACING.historyWeight, renewed, 0, 0);
  }
}
