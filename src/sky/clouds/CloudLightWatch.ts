import { Vector3 } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';

/** Cosine of the angle that the key light moves at most while the clouds keep their picture. */
const SAME_LIGHT = 0.999;

/** Notices when the light jumps, as at another hour: pictures of the clouds would show both at once. */
export class CloudLightWatch {
  /** The key light stands elsewhere: at nightfall the moon takes over from the sun. */
  keyJumped = false;
  /**
   * The sky's own light has changed at once. After a jump in the hour it follows some frames later, when it has
   * been measured. Pictures that are renewed in parts would show old and new side by side.
   */
  skyJumped = false;
  private readonly _key = new Vector3();
  private _sky = 0;

  update() {
    const key = sharedUniforms.sunDir.value;
    const sky = sharedUniforms.skyIrradiance.value.g;
    this.keyJumped = key.dot(this._key) < SAME_LIGHT;
    this.skyJumped = Math.abs(sky - this._sky) > 0.002 + 0.1 * this._sky;
    this._key.copy(key);
    this._sky = sky;
  }
}
