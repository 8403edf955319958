import type { Picture } from '../../picture/encodeJpeg.ts';
import { fillGaps } from '../../picture/fillGaps.ts';
import { halve } from '../../picture/halve.ts';
import type { Color } from './Part.ts';

/** How surely a texel belongs to a triangle: it may only touch it, or lie in it. */
const TOUCHED = 1;
const INSIDE = 2;

/** The three pictures of a figure while several threads paint them. */
export class Maps {
  readonly size: number;
  /** Three pictures of RGB bytes, then one byte a texel for who has painted it. */
  readonly memory: SharedArrayBuffer;
  private readonly _pictures: readonly Uint8Array[];
  private readonly _owned: Uint8Array;

  constructor(size: number, memory = new SharedArrayBuffer(10 * size * size)) {
    const texels = size * size;
    this.size = size;
    this.memory = memory;
    this._pictures = [0, 1, 2].map(i => new Uint8Array(memory, 3 * i * texels, 3 * texels));
    this._owned = new Uint8Array(memory, 9 * texels, texels);
  }

  /** Whether a texel is still free for someone who only touches it, or who has it inside. */
  claim(texel: number, isInside: boolean): boolean {
    const claim = isInside ? INSIDE : TOUCHED;
    if (this._owned[texel] >= claim) return false;
    this._owned[texel] = claim;
    return true;
  }

  /** Values from 0 to 1. */
  write(texel: number, albedo: Color, normal: Color, orm: Color) {
    [albedo, normal, orm].forEach((color, i) => {
      for (let c = 0; c < 3; c++)
        this._pictures[i][3 * texel + c] = Math.min(255, Math.max(0, 255 * color[c] + 0.5));
    });
  }

  /** Albedo, normals and the rest; the gaps are filled with the colours round them. */
  finish(): [albedo: Picture, normal: Picture, orm: Picture] {
    const [albedo, normal, orm] = this._pictures.map(painted => {
      const rgb = Float32Array.from(painted);
      fillGaps(rgb, this._owned, this.size);
      return pictureOf(this.size, rgb.map(Math.round));
    });
    // Roughness changes slowly: half the texels serve.
    return [albedo, normal, pictureOf(this.size / 2, halve(orm.rgb, this.size))];
  }
}

function pictureOf(side: number, rgb: Float32Array): Picture {
  return { width: side, height: side, rgb: Uint8Array.from(rgb) };
}
