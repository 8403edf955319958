import { type Camera, Matrix4, Vector3 } from 'three';
import { frameBlock } from '../gpu/frameBlock.ts';

/** Nobody moves so far in a frame (m), or turns so far (cosine). */
const FARTHEST_MOVE = 10;
const FARTHEST_TURN = 0.6;

const axis = new Vector3();
const lastAxis = new Vector3();
const position = new Vector3();

/** The frame before as the camera saw it, from which this one measures its motion. */
export class LastView {
  readonly viewProj = new Matrix4();
  readonly cameraPos = new Vector3();
  private readonly _pose = new Matrix4();
  private _exists = false;

  /** Whether the camera has come here from there, and not jumped. */
  leadsTo(camera: Camera): boolean {
    if (!this._exists) return false;
    axis.setFromMatrixColumn(camera.matrixWorld, 2);
    lastAxis.setFromMatrixColumn(this._pose, 2);
    position.setFromMatrixPosition(camera.matrixWorld);
    return position.distanceTo(this.cameraPos) < FARTHEST_MOVE && axis.dot(lastAxis) > FARTHEST_TURN;
  }

  /** Takes over the view that has just been drawn. */
  keep() {
    const { viewProjNoJitter, cameraPos, invView } = frameBlock.fields;
    this.viewProj.copy(viewProjNoJitter.value);
    this.cameraPos.copy(cameraPos.value);
    this._pose.copy(invView.value);
    this._exists = true;
  }
}
