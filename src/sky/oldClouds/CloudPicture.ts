import { Vector3 } from 'three';
import type { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { catmullRomModule } from '../../gpu/catmullRomModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { CloudCamera } from '../clouds/CloudCamera.ts';
import { createCloudKernel, createCloudTexture, fillTexture } from '../clouds/cloudPasses.ts';
import { samplingSlots } from '../clouds/samplingSlots.ts';
import boxCode from './cloudBox.wgsl?raw';
import highTraceCode from './cloudHighTrace.wgsl?raw';
import resolveCode from './cloudResolve.wgsl?raw';
import traceCode from './cloudTrace.wgsl?raw';
import viewCode from './cloudView.wgsl?raw';
import { type CloudLayer, createCloudTrace } from './oldCloudBlocks.ts';

/** Side of the blocks of which one pixel is traced at a time. */
const BLOCK = 4;
const SLOTS = samplingSlots(BLOCK);
/** Traces in a frame while the picture is new. */
const TRACES = 4;
/** The picture has this share of the render resolution. */
const SCALE = 0.75;
/** The least share that a fresh sample has in the end. */
const FRESH = 0.12;
/** A camera that turns by more in a frame (radians) gets a second trace. */
const TURNING = 0.003;

/** The clouds of the main view. Few pixels are traced in each frame; the picture gathers them. */
export class CloudPicture {
  /** Two pictures take turns: one is read as the history of the other. */
  readonly pictures = [createCloudTexture('view A', BLOCK), createCloudTexture('view B', BLOCK)];
  /** Radiance, and in alpha the transmittance. */
  current = this.pictures[0];
  /** Traces since the picture began anew, up to one for each pixel of a block. */
  traced = 0;

  private readonly _traced = createCloudTexture('trace', 1);
  private readonly _depth = createCloudTexture('trace depth', 1);
  private readonly _high = createCloudTexture('high trace', 1);
  private readonly _motion = createCloudTexture('motion', 1);
  private readonly _boxMin = createCloudTexture('box min', 1);
  private readonly _boxMax = createCloudTexture('box max', 1);
  readonly kernels: readonly ComputeKernel[];
  /** One for each trace of a frame: all dispatches of a frame see the last values that a block got in it. */
  private readonly _blocks = Array.from({ length: TRACES }, (_, index) => createCloudTrace(index));
  private _block = this._blocks[0];

  private _hasHistory = false;
  /** Frames since the picture was complete. */
  private _age = 0;
  private _frame = 0;
  private _count = 0;

  constructor(
    march: ShaderModule,
    private readonly _layer: CloudLayer,
  ) {
    const view = new ShaderModule({
      name: 'cloudsTrace',
      deps: [march, catmullRomModule],
      bindings: { cloudsTrace: { uniformBuffer: () => this._block.upload(), wgslType: 'CloudTrace' } },
      code: this._block.wgsl + viewCode,
    });
    const [traceTex, traceDepth, highTrace] = [this._traced, this._depth, this._high].map(texture => ({
      texture,
    }));
    this.kernels = [
      createCloudKernel('Clouds Trace', view, traceCode, {
        traceOut: { storageTexture: this._traced },
        depthOut: { storageTexture: this._depth },
      }),
      createCloudKernel('Clouds High Trace', view, highTraceCode, {
        traceDepth,
        highOut: { storageTexture: this._high },
        motionOut: { storageTexture: this._motion },
      }),
      createCloudKernel('Clouds Box', view, boxCode, {
        traceTex,
        highTrace,
        minOut: { storageTexture: this._boxMin },
        maxOut: { storageTexture: this._boxMax },
      }),
      createCloudKernel('Clouds Resolve', view, resolveCode, {
        motionTex: { texture: this._motion },
        traceTex,
        highTrace,
        boxMin: { texture: this._boxMin },
        boxMax: { texture: this._boxMax },
        srcHistory: { texture: () => this.current },
        dstHistory: { storageTexture: () => this._other },
      }),
    ];
  }

  /** The picture that is drawn next. */
  private get _other() {
    return this.pictures[this.current === this.pictures[0] ? 1 : 0];
  }

  /** For a screen of this size in rendered pixels. */
  resize(width: number, height: number) {
    const viewWidth = Math.max(BLOCK, Math.round(width * SCALE));
    const viewHeight = Math.max(BLOCK, Math.round(height * SCALE));
    const { values } = this._layer;
    values.viewSize.set(viewWidth, viewHeight);
    values.displayH = Math.max(BLOCK, height);
    for (const picture of this.pictures) picture.resize(viewWidth, viewHeight);
    for (const texture of [this._traced, this._depth, this._high, this._motion, this._boxMin, this._boxMax]) {
      texture.resize(Math.ceil(viewWidth / BLOCK), Math.ceil(viewHeight / BLOCK));
    }
    this.reset();
  }

  reset() {
    this.traced = 0;
    this._age = 0;
    this._hasHistory = false;
  }

  /** `moved` and `movedHigh` tell how far the camera has come among the clouds and among the cirrus. */
  update(last: CloudCamera, now: CloudCamera, moved: Vector3, movedHigh: Vector3) {
    if (this.traced < SLOTS.length) {
      for (let i = 0; i < TRACES; i++) {
        const isFirst = i === 0;
        this._trace(
          i,
          this.traced,
          isFirst ? last : now,
          isFirst ? moved : STILL,
          isFirst ? movedHigh : STILL,
        );
        this.traced++;
      }
    } else {
      const cycle = 1 + Math.floor(this._age / SLOTS.length);
      // First a plain mean of all samples, then one that forgets.
      for (const { values } of this._blocks) values.minAlpha = Math.max(FRESH, 1 / (cycle + 1));
      this._age++;
      this._trace(0, this._frame, last, moved, movedHigh);
      if (now.turnFrom(last) > TURNING) this._trace(1, this._frame + 8, now, STILL, STILL);
    }
    this._frame++;
  }

  private _trace(index: number, turn: number, last: CloudCamera, moved: Vector3, movedHigh: Vector3) {
    this._block = this._blocks[index];
    const { values } = this._block;
    const slot = SLOTS[turn % SLOTS.length];
    values.slot.set(slot.x, slot.y);
    // Every time that all pixels have had their turn, the rays move on, evenly spread.
    const cycle = Math.floor(this._count / SLOTS.length) + 1;
    values.subPixel.set(spread(cycle * 0.7548776662), spread(cycle * 0.569840291));
    values.frameNoise = (cycle * 0.6180339887) % 1;
    values.rebuildK = this.traced < SLOTS.length ? this.traced : -1;
    values.historyValid = Number(this._hasHistory);
    values.prevRight.copy(last.right);
    values.prevUp.copy(last.up);
    values.prevFwd.copy(last.forward);
    values.prevTan.set(last.position.w * last.right.w, last.position.w);
    values.camDelta.copy(moved);
    values.camDeltaHi.copy(movedHigh);
    this._count++;

    const [trace, highTrace, box, resolve] = this.kernels;
    for (const kernel of [trace, highTrace, box]) fillTexture(kernel, this._traced);
    fillTexture(resolve, this.current);
    this.current = this._other;
    this._hasHistory = true;
  }
}

const STILL = new Vector3();

/** Within an eighth of a pixel. */
function spread(sequence: number): number {
  return (((sequence + 0.5) % 1) - 0.5) * 0.25;
}
