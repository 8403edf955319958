import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { Source } from '../../gpu/ShaderModule.ts';
import downCode from './bloomDown.wgsl?raw';
import upCode from './bloomUp.wgsl?raw';

const LEVELS = [1, 2, 3, 4, 5];
/** The level that the exposure is metered on. */
const METER_LEVEL = 4;

interface Step {
  readonly pass: FullscreenPass;
  readonly target: RenderTarget;
}

/**
 * The glow around bright things. The picture is halved five times, then the small levels are blurred back up
 * onto the larger ones.
 */
export class Bloom {
  readonly down = LEVELS.map(level => new RenderTarget(1, 1, { label: `bloomDown${level}` }));
  readonly up = LEVELS.slice(0, -1).map(level => new RenderTarget(1, 1, { label: `bloomUp${level}` }));
  private readonly _source: Source<GpuTexture>;
  private _steps: readonly Step[] = [];

  constructor(source: Source<GpuTexture>) {
    this._source = source;
  }

  /** All levels together, at half the source's size. */
  get texture(): GpuTexture {
    return this.up[0].texture;
  }

  /** The source at half its size, softened. */
  get halfTexture(): GpuTexture {
    return this.down[0].texture;
  }

  /** The source at a sixteenth of its size. */
  get meterTexture(): GpuTexture {
    return this.down[METER_LEVEL - 1].texture;
  }

  build() {
    const { down, up } = this;
    const downSteps = down.map((target, i) => {
      const source = i === 0 ? this._source : down[i - 1].texture;
      const pass = new FullscreenPass({
        label: 'bloom down',
        bindings: { bSrc: { texture: source } },
        defines: { FIRST_LEVEL: i === 0 },
        code: downCode,
      });
      return { pass, target };
    });
    const upSteps = up.map((target, i) => {
      const smaller = up[i + 1] ?? down[i + 1];
      const pass = new FullscreenPass({
        label: 'bloom up',
        bindings: { bSrc: { texture: smaller.texture }, bBase: { texture: down[i].texture } },
        code: upCode,
      });
      return { pass, target };
    });
    this._steps = [...downSteps, ...upSteps.reverse()];
  }

  setSize(width: number, height: number) {
    for (const levels of [this.down, this.up]) {
      levels.forEach((level, i) => {
        const share = 0.5 ** (i + 1);
        level.setSize(Math.round(width * share), Math.round(height * share));
      });
    }
  }

  render() {
    for (const { pass, target } of this._steps) pass.render({ colorViews: target.textures });
  }
}
