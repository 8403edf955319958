/*
 * Smooths edges in three fullscreen passes: one marks edges in the source, one turns them into
 * weights with the help of two lookup tables, and one mixes the source by those weights into the
 * caller's target. The passes are bound once, in the constructor, to two intermediate targets that
 * the instance owns, so a render only sizes these and runs the passes in turn. The tables must
 * have loaded before an instance can be made.
 */
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { decodeImage } from '../../render/files/decodeImage.ts';
import aaLumaCode from './aaLuma.wgsl?raw';
import type { SpatialAAOptions } from './SpatialAA.ts';
import blendCode from './smaaBlend.wgsl?raw';
import edgesCode from './smaaEdges.wgsl?raw';
import weightsCode from './smaaWeights.wgsl?raw';

/** Finds the stairs of pixels in a frame, and the outlines they stand for. */
export class SMAA {
  private readonly _src: GpuTexture;
  /**
   * The size is not known yet; render sets it before the first draw.
   */
  private readonly _edges = new RenderTarget(1, 1, { label: 'smaaEdges', colors: ['rgba8unorm'] });
  private readonly _weights = new RenderTarget(1, 1, { label: 'smaaWeights', colors: ['rgba8unorm'] });
  private readonly _passes: Readonly<Record<'edges' | 'weights' | 'blend', FullscreenPass>>;

  constructor({ src, exposure }: SpatialAAOptions, { area, search }: SmaaTables) {
    this._src = src;
    const aaSrc = { texture: src };
    this._passes = {
      edges: new FullscreenPass({
        label: 'SMAA edges',
        bindings: { aaSrc, aaExposure: { storage: exposure } },
        code: aaLumaCode + edgesCode,
        colorFormats: this._edges.formats,
      }),
      weights: new FullscreenPass({
        label: 'SMAA weights',
        bindings: {
          aaEdges: { texture: this._edges.texture },
          aaArea: { texture: area },
          aaSearch: { texture: search },
        },
        code: weightsCode,
        colorFormats: this._weights.formats,
      }),
      blend: new FullscreenPass({
        label: 'SMAA blend',
        bindings: { aaSrc, aaWeights: { texture: this._weights.texture } },
        code: blendCode,
      }),
    };
  }

  render(target: GpuTexture) {
    const { _src: src, _edges: edges, _weights: weights, _passes: passes } = this;
    // Edges and weights belong to pixels of the source, so they take its size; only the blend
    // draws at the target's size, which may differ.
    edges.setSize(src.width, src.height);
    weights.setSize(src.width, src.height);
    // The order matters: the weights read the edges just written, and the blend reads the weights.
    passes.edges.render({ colorViews: edges.textures });
    passes.weights.render({ colorViews: weights.textures });
    passes.blend.render({ colorViews: [target] });
  }
}

export interface SmaaTables {
  /** What outlines take from the pixels beside them. */
  area: GpuTexture;
  /** How far edges reach into the last look of a search. */
  search: GpuTexture;
}

export async function loadSmaaTables(): Promise<SmaaTables> {
  // Both load at once, and one failure rejects the whole, so a caller never gets half a set.
  const [area, search] = await Promise.all([loadTable('area'), loadTable('search')]);
  return { area, search };
}

async function loadTable(name: string): Promise<GpuTexture> {
  const response = await fetch(`./textures/smaa/${name}.png`);
  // An HTTP error does not make fetch reject, so without this check the body of a 404 would go on
  // to the image decoder.
  if (!response.ok) throw new Error(`SMAA: ${name}.png HTTP ${response.status}`);
  const bytes = new Uint8Array(await response.arrayBuffer());
  const { data, width, height } = await decodeImage(bytes, 'image/png');
  return new GpuTexture({ label: `smaa ${name}`, width, height, data });
}
