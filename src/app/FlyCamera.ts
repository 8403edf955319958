import { type PerspectiveCamera, Vector3 } from 'three';
import type { Input } from '../input/Input.ts';
import { readMoveKeys } from '../input/readMoveKeys.ts';
import { approach, clamp } from '../math/numbers.ts';
import { LOOK_RATE } from '../player/playerBody.ts';

const MAX_PITCH = 1.55;
const SHIFT_PACE = 6;
/** Per second: how fast the velocity follows the keys. */
const FOLLOW_RATE = 8;

const forward = new Vector3();
const right = new Vector3();
const wish = new Vector3();

/** Flies the camera freely through the world, detached from the player. */
export class FlyCamera {
  yaw = 0;
  pitch = 0;
  /** Metres per second at normal pace. */
  speed = 8;
  enabled = true;
  readonly velocity = new Vector3();

  constructor(
    readonly camera: PerspectiveCamera,
    readonly input: Pick<Input, 'down' | 'consumeLook'>,
  ) {}

  setPose(position: Vector3, yaw: number, pitch: number) {
    this.camera.position.copy(position);
    this.yaw = yaw;
    this.pitch = pitch;
    this.apply();
  }

  /** Yaw about the world's vertical axis, then pitch about the camera's own: no roll. */
  apply() {
    this.camera.rotation.set(this.pitch, this.yaw, 0, 'YXZ');
  }

  update(dt: number) {
    if (!this.enabled) return;
    const look = this.input.consumeLook();
    this.yaw -= look.x * LOOK_RATE;
    this.pitch = clamp(this.pitch - look.y * LOOK_RATE, -MAX_PITCH, MAX_PITCH);
    this.apply();

    this._readWish();
    this.velocity.lerp(wish, approach(FOLLOW_RATE, dt));
    this.camera.position.addScaledVector(this.velocity, dt);
  }

  private _readWish() {
    const { camera, input } = this;
    forward.set(0, 0, -1).applyQuaternion(camera.quaternion);
    right.crossVectors(forward, camera.up).normalize();
    readMoveKeys(input, forward, right, wish.set(0, 0, 0));
    if (input.down('KeyE') || input.down('Space')) wish.y += 1;
    if (input.down('KeyQ') || input.down('KeyC')) wish.y -= 1;
    const hurried = input.down('ShiftLeft') || input.down('ShiftRight');
    wish.setLength(this.speed * (hurried ? SHIFT_PACE : 1));
  }
}
