/*
 * Finds evenly spaced stations along the beach once, then has a compute kernel write the wave
 * crests at each of them on every update. The lip mesh and the spray's shadow read that same crest
 * buffer, so nothing returns to the CPU. Spray is optional: when given, the kernel also includes
 * the code that throws drops, and a budget is updated after each dispatch. A beach with fewer than
 * two stations gets no kernel and an invisible mesh.
 */
import { BufferGeometry, type Camera, Vector3 } from 'three';
import { ComputeKernel } from '../../gpu/ComputeKernel.ts';
import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import type { Sky } from '../../sky/Sky.ts';
import surfCrestsCode from '../foam/surfCrests.wgsl?raw';
import crestSprayCode from '../spray/crestSpray.wgsl?raw';
import { SprayBudget } from '../spray/SprayBudget.ts';
import type { SprayParticles } from '../spray/SprayParticles.ts';
import type { ShoreWaves } from '../waves/ShoreWaves.ts';
import breakersSprayShadowCode from './breakersSprayShadow.wgsl?raw';
import breakerWaveCode from './breakerWave.wgsl?raw';
import { type BeachStations, buildBeachStations } from './buildBeachStations.ts';
import { createBreakerLips } from './createBreakerLips.ts';

export interface BreakersOptions {
  surface: Pick<WaterSurface, 'fft' | 'terrain' | 'amplitude' | 'attenuationModule'>;
  shore: Pick<ShoreWaves, 'module'>;
  terrainData: Parameters<typeof buildBeachStations>[0];
  sky?: Pick<Sky, 'module'>;
  /**
   * The constructor sets `waveShadow` on this object. Without it the kernel is built from the
   * crest code alone and there is no budget.
   */
  spray?: SprayParticles;
  clouds?: Pick<CloudRenderer, 'module'>;
}

function createParams() {
  return new UniformBlock(
    'BreakersParams',
    {
      cameraPos: ['vec3f', new Vector3()],
      /** Strength of all spray off the crests. */
      spray: ['f32', 1],
      /** Opacity of the lips. */
      sheet: ['f32', 1],
      /** Metres from the camera beyond which waves throw nothing. */
      emitRange: ['f32', 240],
      amplitude: ['f32', 1],
      /** Share of the drops that there is room for. */
      budget: ['f32', 0.3],
    },
    { label: 'breakers' },
  );
}

/** The breaking waves of the main beach: the lip that they throw ahead, and the spray where it lands. */
export class Breakers {
  readonly uniforms = createParams();
  /**
   * These are the uniform fields themselves, not copies, so a new `value` reaches the block
   * directly. `uniforms` has to stay above, because initializers run in order.
   */
  readonly params = {
    spray: this.uniforms.fields.spray,
    sheet: this.uniforms.fields.sheet,
    emitRange: this.uniforms.fields.emitRange,
  };
  readonly stations: BeachStations;
  readonly mesh: SceneMesh;
  /** The newest crests; see `breakerWave.wgsl`. */
  readonly crests: StorageBuffer;

  /**
   * Undefined when the beach has fewer than two stations; `update` then skips the dispatch.
   */
  private readonly _kernel: ComputeKernel | undefined;
  private readonly _budget: SprayBudget | undefined;

  /**
   * Stations come first, since their count sizes the crest buffer. The buffer must exist before
   * the modules and the kernel that bind it.
   */
  constructor(private readonly _options: BreakersOptions) {
    const { terrainData, spray, sky, clouds } = _options;
    this.stations = buildBeachStations(terrainData);
    // Each station takes six crest entries, so 617 stations need 3702. The lower limit of 1 keeps
    // the buffer from being empty when no station was found.
    const { count, spacing } = this.stations;
    this.crests = new StorageBuffer({ label: 'brkCrest', count: Math.max(1, 6 * count) });
    const crests = new ShaderModule({
      name: 'breakersCrests',
      deps: [commonModule],
      bindings: { breakersCrest: { storage: this.crests } },
      code: breakerWaveCode,
    });
    if (spray) {
      spray.waveShadow = new ShaderModule({
        name: 'breakersSprayShadow',
        deps: [crests],
        code: breakersSprayShadowCode,
      });
      // Receives the `budget` field itself, the one that the kernel's parameters contain.
      this._budget = new SprayBudget(spray, this.uniforms.fields.budget);
    }
    // A strip of the lip spans two neighbouring stations, so a single one has nothing to draw.
    if (count > 1) {
      const params = new ShaderModule({
        name: 'breakersParams',
        uniforms: this.uniforms,
        uniformName: 'breakersP',
        code: `const BRK_SPACING = ${wgslFloat(spacing)};`,
      });
      this._kernel = this._createKernel(params);
      const module = new ShaderModule({ name: 'breakers', deps: [params, crests] });
      this.mesh = createBreakerLips({ stations: count, crests: module, sky, clouds });
    } else {
      console.warn('Breakers: no beach stations found');
      this.mesh = new SceneMesh(new BufferGeometry(), new Material({ name: 'BreakerLip', visible: false }));
      this.mesh.visible = false;
    }
  }

  /** After the beach's foam has moved, and before the spray does. */
  update(camera: Camera) {
    // Camera and amplitude are set before the dispatch, so that the crests are worked out from
    // this frame's values.
    const { cameraPos, amplitude } = this.uniforms.fields;
    cameraPos.value.copy(camera.position);
    // Read anew each time, so a later change to the sea's amplitude carries over to the breakers.
    amplitude.value = this._options.surface.amplitude.value;
    this._kernel?.dispatch(this._kernel.groups(this.stations.count));
    this._budget?.update();
  }

  private _createKernel(params: ShaderModule): ComputeKernel {
    // `surface.terrain` is read here, during construction, so it must be set on the water
    // beforehand; a terrain assigned later doesn't reach this kernel.
    const { surface, shore, spray } = this._options;
    const { data, count } = this.stations;
    // `breakersCrestW` is the writable binding of the buffer that the drawing modules read as
    // `breakersCrest`. The `SPRAY` define and the choice of code both hang on `spray` and must
    // agree.
    return new ComputeKernel({
      label: 'Surf Crests',
      modules: [
        params,
        shore.module,
        surface.terrain?.module,
        surface.fft.module,
        surface.attenuationModule,
        spray?.module,
      ],
      bindings: {
        breakersStations: { storage: new StorageBuffer({ label: 'brkStations', count, data }) },
        breakersCrestW: { storage: this.crests, access: 'read_write' },
      },
      defines: { SPRAY: !!spray },
      code: spray ? `${crestSprayCode}\n${surfCrestsCode}` : surfCrestsCode,
    });
  }
}
