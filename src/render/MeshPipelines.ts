/*
 * Finds or builds the render pipeline for a material, a vertex layout and a pass. Callers first
 * get a pass number and the material's key for the frame, then hand both to `find`. That looks at
 * the pipeline last used by the layout in this pass, then in a map by full text key, and builds
 * one only if both fail. Whatever shapes a pipeline has to show in one of the three parts of the
 * key, or two different draws would share one.
 */
import type { BindingSet } from '../gpu/BindingSet.ts';
import { buildShader, compileShader } from '../gpu/buildShader.ts';
import { GPU, type RenderPipelineHandle } from '../gpu/GPU.ts';
import type { Defines } from '../gpu/preprocess.ts';
import { blendState } from './blendState.ts';
import { buildMaterialShader, type ShaderPass } from './buildMaterialShader.ts';
import { lightingHooks } from './lightingHooks.ts';
import type { Material } from './Material.ts';
import type { VertexLayout } from './VertexLayout.ts';

/** What a pass asks of the pipelines that draw in it. */
export interface PipelinePass extends ShaderPass {
  colorFormats: readonly GPUTextureFormat[];
  depthFormat?: GPUTextureFormat;
  depthCompare: GPUCompareFunction;
  /**
   * Takes the place of the material's own side when set.
   */
  cullOverride?: GPUCullMode;
  /**
   * Read in depth passes only; in other passes the material's own bias counts.
   */
  depthBias: number;
  depthBiasSlopeScale: number;
  defines?: Defines;
}

export interface MeshPipeline {
  handle: RenderPipelineHandle;
  /** Group 1: the material's own resources. */
  bindings: BindingSet;
  label: string;
}

/**
 * A material names the side that is shown, the GPU the side that is dropped, so front and back
 * swap.
 */
const CULL_MODES = { front: 'back', back: 'front', double: 'none' } as const;

/** The pipelines of one renderer, by material, vertex layout and pass. */
export class MeshPipelines {
  private readonly pipelines = new Map<string, MeshPipeline>();
  private readonly passIndices = new Map<string, number>();
  private readonly materialKeys = new WeakMap<Material, { frame: number; key: string }>();

  get size(): number {
    return this.pipelines.size;
  }

  /** Numbers the passes that need pipelines of their own. */
  passIndex(pass: PipelinePass): number {
    const key = passKey(pass);
    let index = this.passIndices.get(key);
    if (index === undefined) {
      // The size before the insertion is the next free number: 0, then 1, and so on without gaps,
      // which suits an array index.
      index = this.passIndices.size;
      this.passIndices.set(key, index);
    }
    return index;
  }

  /** Asked of the material once a frame: it may complete itself then, and a change waits for the next frame. */
  materialKey(material: Material): string {
    let known = this.materialKeys.get(material);
    if (known?.frame === GPU.frame) return known.key;
    // The version of the lighting hooks is part of the key, so a change there leads every material
    // to new pipelines.
    const key = `${material.pipelineKey()}|${lightingHooks.version}`;
    if (!known) this.materialKeys.set(material, (known = { frame: 0, key }));
    known.frame = GPU.frame;
    // An equal text keeps its identity, which makes the comparison of every draw a matter of pointers.
    if (known.key !== key) known.key = key;
    return known.key;
  }

  /**
   * `passIndex` must be the number that this object gave for `pass`, and `materialKey` this
   * frame's key of `material`; neither is checked.
   */
  find(
    material: Material,
    materialKey: string,
    layout: VertexLayout,
    pass: PipelinePass,
    passIndex: number,
    drawLayout: GPUBindGroupLayout,
  ): MeshPipeline {
    const last = layout.pipelines[passIndex];
    // The short way for most draws: no key text is put together. The layout remembers one pipeline
    // for each pass, so materials that take turns on one layout fall through to the map.
    if (last?.materialKey === materialKey) return last.pipeline;
    const key = `${materialKey}|${layout.key}|${passKey(pass)}`;
    let pipeline = this.pipelines.get(key);
    if (!pipeline) {
      pipeline = createPipeline(material, layout, pass, drawLayout);
      this.pipelines.set(key, pipeline);
    }
    layout.pipelines[passIndex] = { materialKey, pipeline };
    return pipeline;
  }
}

/**
 * Two passes with equal text share a number and their pipelines. The defines go in as JSON, so the
 * same ones in another order count as different.
 */
function passKey(pass: PipelinePass): string {
  return [
    pass.kind,
    Number(pass.late),
    pass.colorFormats.join(','),
    pass.depthFormat,
    pass.depthCompare,
    pass.cullOverride ?? '',
    pass.defines ? JSON.stringify(pass.defines) : '',
  ].join('.');
}

function createPipeline(
  material: Material,
  layout: VertexLayout,
  pass: PipelinePass,
  drawLayout: GPUBindGroupLayout,
): MeshPipeline {
  const { hasFragment, ...program } = buildMaterialShader(material, layout.inputs, pass);
  const shader = buildShader({ ...program, stage: 'render', label: material.name });
  // Without the material's number equal materials have equal texts, and so one module and one pipeline.
  const code = shader.code.replace(new RegExp(`\\b${material.uniformBlock.structName}\\b`, 'g'), 'MaterialParams');
  const module = compileShader(code, material.name);
  const label = `${material.name} ${pass.kind}`;
  // The place in the layout list is the group number: shared resources 0, the material's 1, the
  // draw's 2. `PassState` binds groups 1 and 2 by these numbers.
  const handle = GPU.renderPipeline({
    label,
    layout: GPU.pipelineLayout([shader.group0.layout, shader.bindings.layout, drawLayout]),
    vertex: { module, entryPoint: 'vs', buffers: layout.slots },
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
  // A depth pass may still have a fragment stage, but it has no colour to write.
  if (pass.kind === 'depth') return [];
  const writeMask = material.colorWrite ? GPUColorWrite.ALL : 0;
  const own = blendState(material.blending);
  return pass.colorFormats.map((format, i) => {
    if (pass.kind === 'color') return { format, writeMask, blend: own };
    // Blending by target position in passes that are neither depth nor colour. The first target is
    // simply overwritten by an opaque material outside a late pass, the second is blended only in
    // late passes, the third always; a further one would get no blending.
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
  // With the depth test off the comparison always passes, yet depth is still written if the
  // material asks for it. Otherwise the material's own comparison goes before the pass's.
  return {
    format,
    depthWriteEnabled: material.depthWrite,
    depthCompare: material.depthTest ? (material.depthCompare ?? pass.depthCompare) : 'always',
    // Lines and points take no bias.
    ...(material.topology.startsWith('triangle') && { depthBias, depthBiasSlopeScale }),
  };
}
