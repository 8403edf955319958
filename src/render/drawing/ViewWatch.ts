import { type Camera, Quaternion, Vector3 } from 'three';

/** Turns (radians) below this change no list: what is culled keeps a wider margin. */
const STEADY = 0.002;

const eye = new Vector3();
const turn = new Quaternion();

/** Tells whether a camera sees something else than before, so that lists of what is in view are made anew. */
export class ViewWatch {
  /** Where the camera was when the view last changed. */
  readonly eye = new Vector3(Infinity, 0, 0);
  private readonly _turn = new Quaternion();
  private _focalX = 0;
  private _focalY = 0;

  /** `step` is how far (m) the camera may go unnoticed. */
  constructor(private readonly _step: number) {}

  /** Whether the camera has moved, turned, or widened its view since this last said so. */
  hasChanged(camera: Camera): boolean {
    camera.updateMatrixWorld();
    eye.setFromMatrixPosition(camera.matrixWorld);
    turn.setFromRotationMatrix(camera.matrixWorld);
    const focalX = camera.projectionMatrix.elements[0];
    const focalY = camera.projectionMatrix.elements[5];
    const isSteady = turn.angleTo(this._turn) < STEADY && focalX === this._focalX && focalY === this._focalY;
    if (isSteady && eye.distanceTo(this.eye) < this._step) return false;
    this.eye.copy(eye);
    this._turn.copy(turn);
    this._focalX = focalX;
    this._focalY = focalY;
    return true;
  }
}
