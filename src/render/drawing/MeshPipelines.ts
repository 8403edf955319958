import type { BindingSet } from '../../gpu/BindingSet.ts';
import { blendState } from '../../gpu/blendState.ts';
import { buildShader, compileShader } from '../../gpu/buildShader.ts';
import { GPU, type RenderPipelineHandle } from '../../gpu/GPU.ts';
import { lightingHooks } from '../lighting/lightingHooks.ts';
import { buildMaterialShader, hasHoles, type ShaderPass } from '../materials/buildMaterialShader.ts';
import type { Material } from '../materials/Material.ts';
import { drawBindGroupLayout } from './DrawSlots.ts';
import type { VertexLayout } from './VertexLayout.ts';

/** What a pass asks of the pipelines that draw in it. */
export interface PipelinePass extends ShaderPass {
  readonly key: string;
  readonly index: number;
  colorFormats: readonly GPUTextureFormat[];
  depthFormat?: GPUTextureFormat;
  depthCompare: GPUCompareFunction;
  cullOverride?: GPUCullMode;
  depthBias: number;
  depthBiasSlopeScale: number;
}

export interface MeshPipeline {
  handle: RenderPipelineHandle;
  /** Group 1: the material's own resources. */
  bindings: BindingSet;
  label: string;
}

/** What a frame's draws need to know of a material. */
export interface MaterialState {
  frame: number;
  /** The material's key, the version of the lighting hooks, and both in one. */
  ownKey: string;
  hooks: number;
  key: string;
  /** Its meshes cast their shadows by their positions alone. */
  shadowIsPlain: boolean;
}

const NO_COLORS: readonly GPUTextureFormat[] = [];
const CULL_MODES = { front: 'back', back: 'front', double: 'none' } as const;

/** The pipelines of one renderer, by material, vertex layout and pass. */
export class MeshPipelines {
  private readonly _pipelines = new Map<string, MeshPipeline>();
  private readonly _passes = new Map<string, PipelinePass>();
  /** The same in their order, to be found without building a key. */
  private readonly _knownPasses: PipelinePass[] = [];
  private readonly _materials = new WeakMap<Material, MaterialState>();

  get size(): number {
    return this._pipelines.size;
  }

  /** The one record of all passes that can share their pipelines. */
  passOf(options: Partial<PipelinePass>): PipelinePass {
    const { kind = 'main', late = false, colorFormats = NO_COLORS, depthCompare = 'greater-equal' } = options;
    const { depthFormat, cullOverride, defines, depthBias = 0, depthBiasSlopeScale = 0 } = options;
    for (let i = 0; i < this._knownPasses.length; i++) {
      const known = this._knownPasses[i];
      const isSame =
        known.kind === kind &&
        known.late === late &&
        known.colorFormats === colorFormats &&
        known.depthFormat === depthFormat &&
        known.depthCompare === depthCompare &&
        known.cullOverride === cullOverride &&
        known.defines === defines;
      if (isSame) return known;
    }
    const definesKey = defines ? JSON.stringify(defines) : '';
    const key = [
      kind,
      Number(late),
      colorFormats.join(','),
      depthFormat,
      depthCompare,
      cullOverride ?? '',
      definesKey,
    ].join('.');
    let pass = this._passes.get(key);
    if (!pass) {
      pass = {
        key,
        index: this._passes.size,
        kind,
        late,
        colorFormats,
        depthFormat,
        depthCompare,
        cullOverride,
        depthBias,
        depthBiasSlopeScale,
        defines,
      };
      this._passes.set(key, pass);
      this._knownPasses.push(pass);
    }
    return pass;
  }

  /** Asked of the material once a frame: it may complete itself then, and a change waits for the next frame. */
  stateOf(material: Material): MaterialState {
    let state = this._materials.get(material);
    if (state?.frame === GPU.frame) return state;
    if (!state) {
      state = { frame: -1, ownKey: '', hooks: -1, key: '', shadowIsPlain: false };
      this._materials.set(material, state);
    }
    const ownKey = material.pipelineKey();
    const hooks = lightingHooks.version;
    state.frame = GPU.frame;
    // An equal text keeps its identity, which makes the comparison of every draw a matter of pointers.
    if (state.ownKey !== ownKey || state.hooks !== hooks) {
      state.ownKey = ownKey;
      state.hooks = hooks;
      state.key = `${ownKey}|${hooks}`;
    }
    state.shadowIsPlain = !material.vertex && !hasHoles(material);
    return state;
  }

  /** The next question for its state is asked of the material itself, also within the same frame. */
  forget(material: Material) {
    this._materials.delete(material);
  }

  find(
    material: Material,
    { key: materialKey }: MaterialState,
    layout: VertexLayout,
    pass: PipelinePass,
  ): MeshPipeline {
    const last = layout.pipelines[pass.index];
    if (last?.materialKey === materialKey) return last.pipeline;
    const key = `${materialKey}|${layout.key}|${pass.key}`;
    let pipeline = this._pipelines.get(key);
    if (!pipeline) {
      pipeline = createPipeline(material, layout, pass);
      this._pipelines.set(key, pipeline);
    }
    layout.pipelines[pass.index] = { materialKey, pipeline };
    return pipeline;
  }
}

function createPipeline(material: Material, layout: VertexLayout, pass: PipelinePass): MeshPipeline {
  const { hasFragment, ...program } = buildMaterialShader(material, layout.inputs, pass);
  const shader = buildShader({ ...program, stage: 'render', label: material.name });
  // Without the material's number equal materials have equal texts, and so one module and one pipeline.
  const code = shader.code.replace(
    new RegExp(`\\b${material.uniformBlock.structName}\\b`, 'g'),
    'MaterialParams',
  );
  const module = compileShader(code, material.name);
  const label = `${material.name} ${pass.kind}`;
  const handle = GPU.renderPipeline({
    label,
    layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout, drawBindGroupLayout()]),
    vertex: { module, entryPoint: 'vs', buffers: [...layout.slots] },
    fragment: hasFragment ? { module, entryPoint: 'fs', targets: colorTargets(material, pass) } : undefined,
    primitive: {
      topology: material.topology,
      cullMode: pass.cullOverride ?? CULL_MODES[material.side],
      frontFace: 'ccw',
    },
    depthStencil: pass.depthFormat && depthState(material, pass, pass.depthFormat),
  });
  return { handle, bindings: shader.bindings, label };
}

function colorTargets(material: Material, pass: PipelinePass): GPUColorTargetState[] {
  if (pass.kind === 'depth') return [];
  const writeMask = material.colorWrite ? GPUColorWrite.ALL : 0;
  const own = blendState(material.blending);
  return pass.colorFormats.map((format, i) => {
    if (pass.kind === 'color') return { format, writeMask, blend: own };
    const blends = [
      material.transparent || pass.late ? own : undefined,
      pass.late ? blendState('premultiplied') : undefined,
      blendState('normal'),
    ];
    return { format, writeMask, blend: blends[i] };
  });
}

function depthState(material: Material, pass: PipelinePass, format: GPUTextureFormat): GPUDepthStencilState {
  const { depthBias, depthBiasSlopeScale } = pass.kind === 'depth' ? pass : material;
  return {
    format,
    depthWriteEnabled: material.depthWrite,
    depthCompare: material.depthTest ? (material.depthCompare ?? pass.depthCompare) : 'always',
    // Lines and points take no bias.
    ...(material.topology.startsWith('triangle') && { depthBias, depthBiasSlopeScale }),
  };
}
