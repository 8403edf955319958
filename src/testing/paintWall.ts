import { FullscreenPass, type FullscreenRenderOptions } from '../gpu/FullscreenPass.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';

export interface WallOptions extends Pick<FullscreenRenderOptions, 'viewport'> {
  /** Reversed: 1 touches the eye, 0 is the sky. */
  depth: number;
  /** WGSL of the wall's surface, as a fullscreen pass takes it. */
  code?: string;
  colors?: readonly GPUTextureFormat[];
}

/** What the scene passes leave of a wall across the view; the sky where the viewport ends. */
export function paintWall(width: number, height: number, options: WallOptions) {
  const { depth, viewport, colors = ['rgba16float'] } = options;
  const { code = 'fn fragment(in: FSIn) -> vec4f { return vec4f(0.0); }' } = options;
  const target = new RenderTarget(width, height, { colors, depth: 'depth32float' });
  const { textures, formats, depth: depthTexture } = target;
  const pass = new FullscreenPass({
    depth,
    depthFormat: 'depth32float',
    depthWrite: true,
    colorFormats: formats,
    code,
  });
  pass.render({ colorViews: textures, depthView: depthTexture.targetView, viewport });
  return { textures, depthTexture };
}
