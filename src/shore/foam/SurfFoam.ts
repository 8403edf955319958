import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { ShoreSim } from '../sim/ShoreSim.ts';
import surfFoamCode from './surfFoam.wgsl?raw';
import { SURF_LACE_TILE } from './surfLace.ts';

/** The look of foam near the beach, for the sea's shaders. */
export class SurfFoam {
  readonly sim: ShoreSim;
  /** Strength of the foam's relief. */
  readonly bump = 0.7;
  /** Seconds after which the carried lace starts anew. */
  readonly period = 1.2;
  /** Fastest flow that the lace follows, m/s. */
  readonly maxFlow = 2.5;
  /** The WGSL module `surfFoam`. */
  readonly module: ShaderModule;

  constructor({ shoreSim }: { shoreSim: ShoreSim }) {
    this.sim = shoreSim;
    const constants = {
      BUMP: this.bump,
      PERIOD: this.period,
      MAX_FLOW: this.maxFlow,
      LACE_TILE: SURF_LACE_TILE,
    };
    this.module = new ShaderModule({
      name: 'surfFoam',
      deps: [commonModule, shoreSim.module, shoreSim.shore.module],
      bindings: { surfFoamLaceTex: { texture: shoreSim.lace } },
      code: [
        ...Object.entries(constants).map(([name, value]) => `const SURF_FOAM_${name} = ${wgslFloat(value)};`),
        surfFoamCode,
      ].join('\n'),
    });
  }

  shading(): ShaderModule {
    return this.module;
  }
}
