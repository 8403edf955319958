import { Vector3 } from 'three';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { frameBlock } from '../../gpu/frameBlock.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Defines } from '../../gpu/preprocess.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { ModuleList } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { smoothstep } from '../../math/numbers.ts';
import type { HazeParams } from '../haze/hazeParams.ts';
import blurCode from './godRays.wgsl?raw';
import maskCode from './godRaysMask.wgsl?raw';

/** Of the way to the sun that each pass covers, and how fast its taps fade. */
const PASSES = [
  { reach: 0.95, decay: 0.9 },
  { reach: 0.95 / 8, decay: 0.97 },
  { reach: 0.95 / 64, decay: 1 },
];
/** Weaker rays are not drawn. */
const FAINTEST = 0.001;

const sunInView = new Vector3();

/** The rays that spread in the picture around a low sun, past whatever stands before it. */
export class GodRays {
  /** The sun's glow, then each pass; the last holds the result. */
  readonly targets = [0, 1, 2, 3].map(
    index => new RenderTarget(1, 1, { label: `hazeSS${index}`, colors: ['r16float'] }),
  );
  private readonly _params: HazeParams;
  private _passes: readonly FullscreenPass[] = [];

  constructor(params: HazeParams) {
    this._params = params;
  }

  get texture(): GpuTexture {
    return this.targets[PASSES.length].texture;
  }

  /** The modules are those of the haze, and of the clouds when there are any. */
  build(modules: ModuleList, defines: Defines) {
    const [{ formats }] = this.targets;
    const mask = new FullscreenPass({
      label: 'haze sun mask',
      modules,
      defines,
      code: maskCode,
      colorFormats: formats,
    });
    const blurs = PASSES.map(({ reach, decay }, index) => {
      const constants = [`PASS = ${index}.0`, `REACH = ${wgslFloat(reach)}`, `DECAY = ${wgslFloat(decay)}`];
      return new FullscreenPass({
        label: `haze god rays ${index}`,
        modules,
        bindings: { raysSource: { texture: this.targets[index].texture } },
        defines,
        code: `${constants.map(constant => `const ${constant};\n`).join('')}${blurCode}`,
        colorFormats: formats,
      });
    });
    this._passes = [mask, ...blurs];
  }

  setSize(width: number, height: number) {
    for (const target of this.targets) target.setSize(width, height);
  }

  /** Finds the sun in the picture; out of sight, or high in the sky, it has no rays. */
  aim() {
    const { sunUV, ssFade } = this._params.fields;
    const { view, proj, sunDir } = frameBlock.fields;
    ssFade.value = 0;
    const { x, y, z } = sunInView.copy(sunDir.value).transformDirection(view.value);
    if (z >= -0.02) return;
    const [scaleX, , , , , scaleY] = proj.value.elements;
    const offsetX = (0.5 * x * scaleX) / -z;
    const offsetY = (0.5 * y * scaleY) / z;
    sunUV.value.set(0.5 + offsetX, 0.5 + offsetY);
    ssFade.value =
      (1 - smoothstep(0.6, 1.15, Math.max(Math.abs(offsetX), Math.abs(offsetY)))) *
      smoothstep(0.02, 0.25, -z) *
      (1 - smoothstep(0.3, 0.75, sunDir.value.y));
  }

  render() {
    if (this._params.fields.ssFade.value <= FAINTEST) return;
    this._passes.forEach((pass, index) => {
      pass.render({ colorViews: this.targets[index].textures });
    });
  }
}
