import { type Vector2, Vector3 } from 'three';
import type { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { frameBlock } from '../../gpu/frameBlock.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { CloudCamera } from './CloudCamera.ts';
import { CloudDrift } from './CloudDrift.ts';
import { CloudLightWatch } from './CloudLightWatch.ts';
import type { CloudViewCamera } from './CloudRenderer.ts';
import { createCloudsParams } from './cloudBlocks.ts';

/** What every renderer of clouds follows, and what it tells of its pictures. */
export abstract class RenderedClouds {
  resolutionScale = 1;
  outputSize: { x: number; y: number } | null = null;

  protected readonly _params = createCloudsParams();
  readonly viewCam: CloudViewCamera = {
    right: this._params.fields.viewRight,
    up: this._params.fields.viewUp,
    fwd: this._params.fields.viewFwd,
    tan: this._params.fields.viewTan,
  };
  readonly viewValid: UniformHandle<number> = this._params.fields.viewValid;
  readonly shadowCenter: UniformHandle<Vector2> = this._params.fields.shadowCenter;
  readonly shadowSize: UniformHandle<number> = this._params.fields.shadowSize;
  readonly shadowStrength: UniformHandle<number> = this._params.fields.shadowStrength;

  protected readonly _drift = new CloudDrift();
  protected readonly _light = new CloudLightWatch();
  protected readonly _camera = new CloudCamera();
  protected readonly _lastCamera = new CloudCamera();
  /** Pixels of the screen, and the render scale. */
  protected readonly _lastSize = new Vector3();

  /** All that the clouds are drawn with. */
  protected abstract readonly _kernels: readonly ComputeKernel[];

  /** A slow card may still compile when the game begins: the sky stays clear until everything is there. */
  protected get _isCompiled(): boolean {
    return this._kernels.every(kernel => kernel.pipeline);
  }

  /** Whether the clouds' own pictures must take another size. */
  protected _followSize(): boolean {
    const { x, y } = this.outputSize ?? frameBlock.fields.outputResolution.value;
    const last = this._lastSize;
    if (x === last.x && y === last.y && this.resolutionScale === last.z) return false;
    last.set(x, y, this.resolutionScale);
    return true;
  }

  /** Tells that the newest picture shows the clouds as the camera sees them now. */
  protected _publishView() {
    this._camera.describe(this.viewCam);
    this.viewValid.value = 1;
  }
}
