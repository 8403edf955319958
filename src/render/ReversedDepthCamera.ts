import { PerspectiveCamera } from 'three';

/** A perspective camera with depth 1 at the near plane and 0 at the far one: precise out to the horizon. */
export class ReversedDepthCamera extends PerspectiveCamera {
  override get reversedDepth(): boolean {
    return true;
  }
}
