/*
 * Draws the scene's light to the output texture, or to the canvas when none is set, with a single
 * fullscreen pass. At the start of a frame it sizes the scene's targets and writes the camera
 * uniforms for that size, so this must come before the scene is drawn and before the final pass
 * reads its colour.
 */
import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import { type ViewCamera, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import type { GpuTexture } from '../gpu/GpuTexture.ts';
import type { SceneRenderer } from '../render/SceneRenderer.ts';
import type { PicturePart } from './partners.ts';
import code from './plainPicture.wgsl?raw';

/** The shortest way from the scene's light to the canvas: exposure and a film curve, as long as there is no more. */
export class PlainPicture implements PicturePart {
  outputTexture: GpuTexture | null = null;
  private readonly _pass: FullscreenPass;
  private _scale = 1;

  constructor(
    private readonly _sceneRenderer: SceneRenderer,
    private readonly _camera: ViewCamera,
  ) {
    this._pass = new FullscreenPass({
      label: 'plain picture',
      code,
      colorFormats: [GPU.format],
      bindings: { sceneColor: { texture: _sceneRenderer.sceneRT.texture } },
    });
  }

  setScale(scale: number) {
    this._scale = scale;
  }

  beginFrame() {
    // The 1 by 1 fallback keeps the sizes valid where there is neither texture nor canvas.
    const { width, height } = this.outputTexture ?? GPU.canvas ?? { width: 1, height: 1 };
    // At a scale of 0.5, 1920 by 1080 becomes 960 by 540; the floor of 1 keeps a tiny scale from
    // giving an empty target.
    const [w, h] = [width, height].map(pixels => Math.max(1, Math.round(pixels * this._scale)));
    this._sceneRenderer.setSize(w, h);
    writeCameraUniforms(this._camera, w, h);
  }

  render() {
    // The canvas hands out a new texture for each frame, so its view must be fetched here and not
    // kept.
    const target = this.outputTexture ?? GPU.context?.getCurrentTexture().createView();
    if (target) this._pass.render({ colorViews: [target], clear: [0, 0, 0, 1] });
  }

  endFrame() {}
}
