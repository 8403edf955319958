import { type Object3D, Quaternion, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { approach, clamp } from '../math/numbers.ts';

/** Faster than this the boat was moved, and did not sail (m/s). */
const JUMP = 30;
/** Wind that holds the ensign flat (m/s). */
const FULL_WIND = 9;

const place = new Vector3();
const moved = new Vector3();
const wind = new Vector3();
const turn = new Quaternion();

/** The wind that one feels aboard: what blows, less the boat's own way. */
export class ApparentWind {
  /** Where it blows to, level in the boat's frame. */
  readonly direction = new Vector3(0, 0, -1);
  /** From still air, 0, to 1. */
  strength = 0.5;
  /** Of the boat, smoothed (m/s). */
  readonly velocity = new Vector3();
  private readonly _last = new Vector3();
  private _known = false;

  /** Follows the boat, whose world matrix must be fresh. */
  update(boat: Object3D, dt: number) {
    place.setFromMatrixPosition(boat.matrixWorld);
    if (this._known) {
      moved.subVectors(place, this._last).divideScalar(dt);
      if (moved.lengthSq() < JUMP ** 2) this.velocity.lerp(moved, approach(4, dt));
    }
    this._known = true;
    this._last.copy(place);

    const { x, y } = sharedUniforms.windDir.value;
    wind.set(x, 0, y).multiplyScalar(sharedUniforms.windSpeed.value).sub(this.velocity);
    wind.applyQuaternion(turn.setFromRotationMatrix(boat.matrixWorld).invert()).setY(0);
    const speed = wind.length();
    if (speed > 0.001) this._turn(wind.divideScalar(speed), dt);
    this.strength += (clamp(speed / FULL_WIND, 0, 1) - this.strength) * approach(2, dt);
  }

  private _turn(to: Vector3, dt: number) {
    this.direction.lerp(to, approach(3, dt));
    // Halfway between opposite winds there is no direction.
    if (this.direction.lengthSq() < 1e-4) this.direction.copy(to);
    this.direction.normalize();
  }
}
