import { Scene, Timer } from 'three';
import { frameBlock } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { MeshRenderer } from './drawing/MeshRenderer.ts';
import { ReversedDepthCamera } from './ReversedDepthCamera.ts';

/** Seconds that a frame may take up; after a pause the game goes on where it was. */
const LONGEST_FRAME = 0.1;

export type ResizeListener = (width: number, height: number) => void;
export type FrameCallback = (dt: number, elapsed: number) => void;

/** The canvas, the main camera and the scene, and the loop that draws them. */
export class Engine {
  readonly container: HTMLElement;
  readonly canvas = createCanvas();
  readonly meshRenderer = new MeshRenderer();
  readonly camera = new ReversedDepthCamera(62, innerWidth / innerHeight, 0.06, 60_000);
  readonly scene = new Scene();
  readonly clock = new Timer();
  /** Canvas pixels for each layout pixel of the window. */
  renderScale = 1;
  /** Display frames of the loop so far. */
  frame = 0;
  /** Called after each resize with the window's size in layout pixels. */
  readonly onResize: ResizeListener[] = [];
  private _request = 0;

  constructor(container: HTMLElement) {
    this.container = container;
    // The loop must not wait for a pipeline: a mesh appears when its own is ready.
    this.meshRenderer.syncPipelines = false;
  }

  get domElement(): HTMLCanvasElement {
    return this.canvas;
  }
  get width(): number {
    return this.canvas.width;
  }
  get height(): number {
    return this.canvas.height;
  }

  /** Opens the GPU on the canvas; everything that draws comes after it. */
  async init() {
    this.container.append(this.canvas);
    await GPU.init({ canvas: this.canvas });
    addEventListener('resize', () => this.resize());
    this.resize();
  }

  setRenderScale(scale: number) {
    this.renderScale = scale;
    this.resize();
  }

  resize() {
    const { canvas, camera, renderScale } = this;
    const width = innerWidth;
    const height = innerHeight;
    canvas.width = Math.max(1, Math.floor(width * renderScale));
    canvas.height = Math.max(1, Math.floor(height * renderScale));
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
    // A minimised window may have no size at all.
    camera.aspect = Math.max(1, width) / Math.max(1, height);
    camera.updateProjectionMatrix();
    frameBlock.fields.outputResolution.value.set(canvas.width, canvas.height);
    for (const listener of this.onResize) listener(width, height);
  }

  /** The frame's output picture. */
  currentTexture(): GPUTexture {
    if (!GPU.context) throw new Error('Engine: used before init');
    return GPU.context.getCurrentTexture();
  }

  /** Calls back once per display frame; a frame that throws is reported and the next one runs. */
  start(callback: FrameCallback) {
    this.stop();
    const step = (timestamp: number) => {
      this._request = requestAnimationFrame(step);
      this.clock.update(timestamp);
      this.frame++;
      try {
        callback(Math.min(Math.max(this.clock.getDelta(), 0), LONGEST_FRAME), this.clock.getElapsed());
      } catch (error) {
        console.error('[engine] frame update failed:', error);
      }
    };
    this._request = requestAnimationFrame(step);
  }

  stop() {
    cancelAnimationFrame(this._request);
  }
}

/** Focusable, so that a click on the game takes the keys back from the interface. */
function createCanvas(): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.tabIndex = 0;
  // The browser would draw its focus ring round the whole window, as soon as a key is pressed.
  canvas.style.outline = 'none';
  return canvas;
}
