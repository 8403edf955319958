import type { Picture } from '../Figure.ts';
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

  /** Share of the texels that show something. */
  get used(): number {
    return this._owned.reduce((sum, owned) => sum + (owned ? 1 : 0), 0) / this._owned.length;
  }

  /** Albedo, normals and the rest; the gaps are filled with the colours round them. */
  finish(): [albedo: Picture, normal: Picture, orm: Picture] {
    const [albedo, normal, orm] = this._pictures.map(rgb => {
      const filled = fillGaps(
        { rgb: Float32Array.from(rgb), known: this._owned.map(owned => Math.min(owned, 1)) },
        this.size,
      );
      return { width: this.size, height: this.size, rgb: Uint8Array.from(filled, v => Math.round(v)) };
    });
    // Roughness changes slowly: half the texels serve.
    return [albedo, normal, halved(orm)];
  }
}

function halved({ width, height, rgb }: Picture): Picture {
  const small = { width: width / 2, height: height / 2, rgb: new Uint8Array(rgb.length / 4) };
  for (let y = 0, i = 0; y < small.height; y++) {
    for (let x = 0; x < small.width; x++) {
      const from = 3 * (2 * y * width + 2 * x);
      for (let c = from; c < from + 3; c++, i++) {
        small.rgb[i] = (rgb[c] + rgb[c + 3] + rgb[c + 3 * width] + rgb[c + 3 * width + 3]) / 4;
      }
    }
  }
  return small;
}

/** Each gap takes its colour from the same picture at half the size, whose own gaps are filled first. */
function fillGaps({ rgb, known }: { rgb: Float32Array; known: Uint8Array }, size: number): Float32Array {
  if (size % 2 === 1) return rgb;
  const half = size / 2;
  const small = { rgb: new Float32Array(3 * half * half), known: new Uint8Array(half * half) };
  for (let y = 0, i = 0; y < half; y++) {
    for (let x = 0; x < half; x++, i++) {
      const corner = 2 * y * size + 2 * x;
      const around = [corner, corner + 1, corner + size, corner + size + 1].filter(texel => known[texel]);
      if (around.length === 0) continue;
      small.known[i] = 1;
      for (let c = 0; c < 3; c++) {
        small.rgb[3 * i + c] = around.reduce((sum, texel) => sum + rgb[3 * texel + c], 0) / around.length;
      }
    }
  }
  const filled = fillGaps(small, half);
  for (let y = 0, i = 0; y < size; y++) {
    for (let x = 0; x < size; x++, i++) {
      if (known[i]) continue;
      const from = 3 * ((y >> 1) * half + (x >> 1));
      for (let c = 0; c < 3; c++) rgb[3 * i + c] = filled[from + c];
    }
  }
  return rgb;
}
