import type { Vector4 } from 'three';
import type { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import type { CloudsParams } from './cloudBlocks.ts';

/** Texels along a side of the shadow map. */
export const CLOUD_SHADOW_SIZE = 256;
/** The map is renewed in so many frames, each of which takes every so many rows. */
const PHASES = 4;
/** The map moves in steps of so many texels. */
const STEP = 4;

/** Keeps the map of the clouds' shadows around the camera, and renews a part of it in every frame. */
export class CloudShadowRows {
  /** The whole map is due. */
  isDue = true;

  constructor(
    private readonly _kernel: ComputeKernel,
    private readonly _params: CloudsParams,
    /** Centre, size and rows (every fourth from here, or all when negative), as the kernel reads them. */
    private readonly _window: Vector4,
  ) {}

  update({ x, z }: { x: number; z: number }, frame: number) {
    const { shadowCenter: center, shadowSize: size } = this._params.values;
    const phase = frame % PHASES;
    if (phase === 0 || this.isDue) {
      const cell = (size / CLOUD_SHADOW_SIZE) * STEP;
      const centerX = Math.round(x / cell) * cell;
      const centerZ = Math.round(z / cell) * cell;
      // Rows around the old centre would lie in the wrong place.
      if (centerX !== center.x || centerZ !== center.y) this.isDue = true;
      center.set(centerX, centerZ);
    }
    const rows = this.isDue ? CLOUD_SHADOW_SIZE : CLOUD_SHADOW_SIZE / PHASES;
    this._window.set(center.x, center.y, size, this.isDue ? -1 : phase);
    this._kernel.dispatch(this._kernel.groups(CLOUD_SHADOW_SIZE, rows));
    this.isDue = false;
  }
}
