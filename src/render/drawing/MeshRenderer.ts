import type { BufferGeometry, Object3D } from 'three';
import { frameBindingSet } from '../../gpu/frameBindingSet.ts';
import { type FrameBlock, frameBlock } from '../../gpu/frameBlock.ts';
import { GPU, type PassTimestamps } from '../../gpu/GPU.ts';
import {
  type DrawnMesh,
  type IndirectDraws,
  indirectDrawsOf,
  isInstanced,
  vertexCountOf,
} from '../SceneMesh.ts';
import { type CollectOptions, type DrawItem, DrawLists } from './DrawLists.ts';
import { DrawRecord, DrawSlots } from './DrawSlots.ts';
import { GeometryBuffers, indexFormatOf } from './GeometryBuffers.ts';
import { MeshPipelines, type PipelinePass } from './MeshPipelines.ts';
import { PassState } from './PassState.ts';
import { buildVertexLayout, isLayoutCurrent, type VertexLayout } from './VertexLayout.ts';

export interface PassOptions extends CollectOptions, Partial<PipelinePass> {
  /** The view's camera as the shaders see it. */
  frameBlock?: FrameBlock;
  /** Ready lists, drawn as they are. */
  items?: { opaque: readonly DrawItem[]; transparent: readonly DrawItem[] };
  label?: string;
  colorViews?: readonly GPUTextureView[];
  /** A colour clears its attachment; without one the attachment keeps what it holds. */
  clearColors?: readonly (GPUColor | null | undefined)[];
  depthView?: GPUTextureView;
  clearDepth?: number;
  viewport?: readonly [
    x: number,
    y: number,
    width: number,
    height: number,
    minDepth: number,
    maxDepth: number,
  ];
  timestampWrites?: PassTimestamps;
  betweenLists?: (pass: GPURenderPassEncoder) => void;
  after?: (pass: GPURenderPassEncoder) => void;
}

/** Draws the meshes of a scene, one render pass at a time. */
export class MeshRenderer {
  /** Draw calls and triangles of this frame, and all pipelines so far. */
  readonly stats = { draws: 0, triangles: 0, pipelines: 0 };
  /** A pipeline that is still compiling: true compiles it on the spot, false leaves its draws out. */
  syncPipelines = true;
  /** While true, passes prepare all that the scene could need and draw nothing. */
  precompiling = false;

  private _frame = -1;
  private readonly _slots = new DrawSlots();
  private readonly _pipelines = new MeshPipelines();
  private readonly _buffers = new GeometryBuffers();
  private readonly _records = new WeakMap<DrawnMesh, DrawRecord>();
  private readonly _layouts = new WeakMap<BufferGeometry, Map<number, VertexLayout>>();
  /** Lists of finished passes; one that renders while another collects takes its own. */
  private readonly _spareLists: DrawLists[] = [];
  private readonly _state = new PassState();

  get capacity(): number {
    return this._slots.capacity;
  }

  /** Draw slots handed out in this frame. */
  get drawCount(): number {
    return this._slots.count;
  }

  /** Records one render pass into the frame's command encoder. */
  render(scene: Object3D, options: PassOptions) {
    this._beginFrame();
    const lists = options.items ? undefined : (this._spareLists.pop() ?? new DrawLists());
    lists?.collect(scene, options, this.precompiling);
    const { opaque, transparent } = options.items ?? lists ?? { opaque: [], transparent: [] };

    const pass = GPU.beginRenderPass(passDescriptor(options));
    try {
      const { viewport } = options;
      if (viewport) pass.setViewport(...viewport);
      pass.setBindGroup(0, frameBindingSet(options.frameBlock ?? frameBlock).getBindGroup());
      this.drawItems(pass, opaque, options);
      options.betweenLists?.(pass);
      this.drawItems(pass, transparent, options);
      options.after?.(pass);
    } finally {
      // A pass left open would void the next frame too.
      pass.end();
      if (lists) this._spareLists.push(lists);
    }
  }

  /** Has everything compiled and uploaded that a pass could need, without recording one. */
  prepare(scene: Object3D, options: PassOptions) {
    const lists = new DrawLists();
    lists.collect(scene, options, true);
    const wanted = this._pipelines.passOf(options);
    for (const item of [...lists.opaque, ...lists.transparent]) {
      // Between frames a material may have changed since it was last asked.
      this._pipelines.forget(item.material);
      this._prepareItem(item, wanted);
    }
    this.stats.pipelines = this._pipelines.size;
  }

  /** The sorted draws of a pass; they are the caller's to keep. */
  collect(scene: Object3D, options: CollectOptions = {}): { opaque: DrawItem[]; transparent: DrawItem[] } {
    const lists = new DrawLists();
    lists.collect(scene, options, this.precompiling);
    return lists;
  }

  /** Draws a list into an open pass. */
  drawItems(pass: GPURenderPassEncoder, items: readonly DrawItem[], options: PassOptions) {
    // Materials upload their uniforms once for all draws that bring the same token.
    const token = {};
    const wanted = this._pipelines.passOf(options);
    this._state.begin(pass);
    for (let i = 0; i < items.length; i++) {
      const item = items[i];
      if (!vertexCountOf(item.geometry) && !indirectDrawsOf(item.geometry)) continue;
      if (this.precompiling) this._prepareItem(item, wanted);
      else this._draw(pass, item, wanted, token);
    }
    this.stats.pipelines = this._pipelines.size;
  }

  private _beginFrame() {
    if (this._frame !== GPU.frame) {
      this._frame = GPU.frame;
      this._slots.beginFrame();
      this.stats.draws = 0;
      this.stats.triangles = 0;
    }
    this._slots.queueUpload();
  }

  /** What a first draw would stop for: the pipeline, and all that the GPU must have of the mesh. */
  private _prepareItem(item: DrawItem, wanted: PipelinePass) {
    const { object, geometry, material } = item;
    try {
      const state = this._pipelines.stateOf(material);
      const isPlain = wanted.kind === 'depth' && state.shadowIsPlain;
      const layout = this._layoutOf(item, this._recordOf(object), isPlain);
      this._pipelines.find(material, state, layout, wanted).bindings.getBindGroup();
      for (const buffer of layout.buffers) buffer.getGPU();
      if (geometry.index) this._buffers.indexBuffer(geometry, geometry.index).getGPU();
    } catch {
      // A mesh that isn't complete yet says so when it is drawn; the others still get their pipelines.
    }
  }

  private _draw(pass: GPURenderPassEncoder, item: DrawItem, wanted: PipelinePass, token: object) {
    const { object, geometry, material, start } = item;
    const { _state: state, stats } = this;
    const record = this._recordOf(object);
    // First of all, as a material may complete itself when it is asked for its key.
    const materialState = this._pipelines.stateOf(material);
    const isPlain = wanted.kind === 'depth' && materialState.shadowIsPlain;
    const layout = this._layoutOf(item, record, isPlain);
    const { handle, bindings } = this._pipelines.find(material, materialState, layout, wanted);
    const pipeline = handle.pipeline ?? (this.syncPipelines ? GPU.ready(handle) : null);
    const instances = instanceCountOf(object, geometry);
    if (!pipeline || !instances) return;

    state.setPipeline(pipeline);
    state.setMaterial(bindings.getBindGroup(token));
    state.setDraw(this._slots.bindGroup, this._slots.offsetOf(object, record));
    const { buffers } = layout;
    for (let i = 0; i < buffers.length; i++) state.setVertexBuffer(i, buffers[i].getGPU());
    const { index } = geometry;
    if (index)
      state.setIndexBuffer(this._buffers.indexBuffer(geometry, index).getGPU(), indexFormatOf(index));

    const indirect = indirectDrawsOf(geometry);
    if (indirect) {
      stats.draws += drawIndirect(pass, indirect, index !== null);
      return;
    }
    // As an integer, since the script engine would wrap any other number in an object for the call.
    const count = Math.min(item.count, (index?.count ?? vertexCountOf(geometry)) - start) | 0;
    if (count <= 0) return;
    if (index) pass.drawIndexed(count, instances, start, 0, 0);
    else pass.draw(count, instances, start, 0);
    stats.triangles += (count / 3) * instances;
    stats.draws++;
  }

  private _recordOf(mesh: DrawnMesh): DrawRecord {
    let record = this._records.get(mesh);
    if (!record) {
      record = new DrawRecord();
      this._records.set(mesh, record);
    }
    return record;
  }

  /** Meshes of one geometry share their layouts; instanced ones bring attributes of their own. */
  private _layoutOf(
    { object, geometry, material }: DrawItem,
    record: DrawRecord,
    positionOnly: boolean,
  ): VertexLayout {
    if (record.geometry !== geometry) {
      record.geometry = geometry;
      const shared = this._sharedLayouts(geometry);
      record.layouts = isInstanced(object) ? new Map() : shared;
    }
    const key = positionOnly ? -1 - material.id : material.id;
    let layout = record.layouts.get(key);
    if (!layout || !isLayoutCurrent(layout, object, geometry, material)) {
      layout = buildVertexLayout(object, geometry, material, this._buffers, positionOnly);
      record.layouts.set(key, layout);
    }
    return layout;
  }

  private _sharedLayouts(geometry: BufferGeometry): Map<number, VertexLayout> {
    let layouts = this._layouts.get(geometry);
    if (!layouts) {
      layouts = new Map();
      this._layouts.set(geometry, layouts);
    }
    return layouts;
  }
}

function passDescriptor(options: PassOptions): GPURenderPassDescriptor {
  const { kind = 'main', label = kind, colorViews = [], clearColors, depthView, clearDepth } = options;
  return {
    label,
    colorAttachments: colorViews.map((view, i) => {
      const clearValue = clearColors?.[i];
      return {
        view,
        loadOp: clearValue ? 'clear' : 'load',
        storeOp: 'store',
        clearValue: clearValue ?? undefined,
      };
    }),
    depthStencilAttachment: depthView && {
      view: depthView,
      depthLoadOp: clearDepth === undefined ? 'load' : 'clear',
      depthStoreOp: 'store',
      depthClearValue: clearDepth,
    },
    timestampWrites: options.timestampWrites,
  };
}

export function instanceCountOf(mesh: DrawnMesh, geometry: BufferGeometry): number {
  if (isInstanced(mesh)) return mesh.count;
  const count = 'instanceCount' in geometry ? Number(geometry.instanceCount) : 1;
  return count === Infinity ? 1 : count;
}

/** Returns the number of draws. */
function drawIndirect(pass: GPURenderPassEncoder, indirect: IndirectDraws, isIndexed: boolean): number {
  const { offsets, offset = 0 } = indirect;
  const buffer = 'getGPU' in indirect.buffer ? indirect.buffer.getGPU() : indirect.buffer;
  const count = offsets ? offsets.length : 1;
  for (let i = 0; i < count; i++) {
    const at = offsets ? offsets[i] : offset;
    if (isIndexed) pass.drawIndexedIndirect(buffer, at);
    else pass.drawIndirect(buffer, at);
  }
  return count;
}
