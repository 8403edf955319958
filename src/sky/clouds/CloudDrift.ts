import { Vector2 } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { clamp } from '../../math/numbers.ts';

/** Speed of the wind at the clouds' height (m/s). */
export const CLOUD_SPEED = 12;

/** Carries the clouds with the wind. */
export class CloudDrift {
  /** Unit vector of the wind in the x-z plane. */
  readonly direction = new Vector2();
  /** Metres since the start. */
  readonly offset = new Vector2();
  /** Metres of the last frame. */
  readonly step = new Vector2();
  /** Seconds of the last frame. */
  seconds = 0;

  update(dt: number) {
    this.seconds = clamp(dt, 0, 0.1);
    this.direction.copy(sharedUniforms.windDir.value).normalize();
    this.step.copy(this.direction).multiplyScalar(CLOUD_SPEED * this.seconds);
    this.offset.add(this.step);
  }
}
