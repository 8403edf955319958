import type { GpuTexture } from '../gpu/GpuTexture.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';

function createHistory() {
  return new RenderTarget(1, 1, {
    label: 'taauHistory',
    colors: [
      { name: 'color', format: 'rgba16float' },
      { name: 'lock', format: 'rgba16float' },
      { name: 'lumaHistory', format: 'rgba8unorm' },
    ],
  });
}

/** Keeps the picture at output size, and what earlier frames know about it. */
export class TAAU {
  /** Sub-pixel positions that a still picture is sampled at; 0 chooses by the render scale. */
  jitterPhaseOverride = 4;
  /** They take turns: one is read while the other is written. */
  readonly history = [createHistory(), createHistory()] as const;
  private _current: 0 | 1 = 0;

  /** The picture as it was last resolved. */
  get texture(): GpuTexture {
    return this.history[this._current].texture;
  }

  /** What the screen is to show. */
  get output(): GpuTexture {
    return this.texture;
  }

  /** For a picture that is resolved without a look at earlier frames. `adoptSpare` makes it the current one. */
  get spareTexture(): GpuTexture {
    return this.history[1 - this._current].texture;
  }

  adoptSpare() {
    this._current = this._current === 0 ? 1 : 0;
  }

  setSize(width: number, height: number) {
    for (const history of this.history) history.setSize(width, height);
  }
}
