import type { BufferGeometry, Camera } from 'three';
import { GPU } from '../../gpu/GPU.ts';
import { type BindingSpec, ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { clamp } from '../../math/numbers.ts';
import type { Material } from '../materials/Material.ts';
import { type IndirectDraws, SceneMesh, setIndirectDraws } from '../SceneMesh.ts';
import { shareGeometry } from '../shapes/shareGeometry.ts';
import accessors from './InstanceBatch.wgsl?raw';
import { InstanceDrawList } from './InstanceDrawList.ts';
import fadeAccessors from './InstanceFade.wgsl?raw';
import { type BatchKind, mergeKinds } from './mergeKinds.ts';

export interface InstanceBatchOptions {
  maxInstances: number;
  /** The owner rewrites the records often. */
  dynamic?: boolean;
  /** Adds the list of instances that cross from one level of detail to the next. */
  fade?: boolean;
}

/** Floats of an instance's record, four vec4f; their meaning is the owner's. */
export const RECORD_FLOATS = 16;

/** What draws the instances in the middle of a cross-fade. */
interface FadeChannel {
  geometry: BufferGeometry;
  draws: IndirectDraws;
  list: InstanceDrawList;
}

/**
 * Many instances of related meshes in one draw call per kind. The owner fills `data`, and each frame lists
 * what to draw between `begin` and `commit`.
 */
export class InstanceBatch {
  readonly name: string;
  readonly kinds: readonly BatchKind[];
  readonly maxInstances: number;
  readonly dynamic: boolean;
  readonly prefix: string;
  readonly data: Float32Array<ArrayBuffer>;
  readonly instanceBuffer: StorageBuffer;
  readonly geometry: BufferGeometry;
  readonly module: ShaderModule;
  /** Raising `needsUpdate` uploads `data`, as on an attribute. */
  readonly dataAttr: { needsUpdate: boolean };
  mesh: SceneMesh | undefined;
  fadeMesh: SceneMesh | undefined;
  private readonly _list: InstanceDrawList;
  private readonly _draws: IndirectDraws;
  private readonly _fade: FadeChannel | undefined;

  constructor(name: string, kinds: readonly BatchKind[], options: InstanceBatchOptions) {
    const { maxInstances, dynamic = false, fade = false } = options;
    this.name = name;
    this.kinds = kinds;
    this.maxInstances = maxInstances;
    this.dynamic = dynamic;
    this.prefix = toCamelCase(name);
    this.data = new Float32Array(RECORD_FLOATS * maxInstances);
    this.instanceBuffer = new StorageBuffer({ label: `${name}.instances`, count: 4 * maxInstances });
    this.dataAttr = createUploadSwitch(this);

    const { geometry, ranges } = mergeKinds(name, kinds);
    this.geometry = geometry;
    // An instance may be listed twice: as itself and as its shadow.
    const capacity = 2 * maxInstances;
    this._list = new InstanceDrawList(ranges, capacity, {
      list: `${name}.list`,
      base: `${name}.base`,
      indirect: `${name}.indirect`,
    });
    this._draws = { buffer: this._list.indirectBuffer, offsets: this._list.mainOffsets };
    setIndirectDraws(geometry, this._draws);
    if (fade) {
      const list = new InstanceDrawList(ranges, capacity, {
        list: `${name}.fadeList`,
        base: `${name}.fadeBase`,
        indirect: `${name}.fadeIndirect`,
      });
      const draws = { buffer: list.indirectBuffer, offsets: list.mainOffsets };
      this._fade = { list, draws, geometry: shareGeometry(geometry) };
      setIndirectDraws(this._fade.geometry, draws);
    }
    this.module = this._createModule();
  }

  /** Byte offsets of the draws in main and in shadow passes; valid until the next `commit`. */
  get mainOffsets(): readonly number[] {
    return this._list.mainOffsets;
  }
  get shadowOffsets(): readonly number[] {
    return this._list.shadowOffsets;
  }

  /** Figures of the last commit. */
  get visibleInstances(): number {
    return this._list.instances;
  }
  get fadeInstances(): number {
    return this._fade?.list.instances ?? 0;
  }
  get visibleTriangles(): number {
    return this._list.mainTriangles + (this._fade?.list.mainTriangles ?? 0);
  }
  get shadowTriangles(): number {
    return this._list.shadowTriangles;
  }

  begin() {
    this._list.begin();
    this._fade?.list.begin();
  }

  /** Draws a record with a kind in this frame. */
  add(kind: number, id: number) {
    this._list.add(kind, id);
  }

  /** Draws a record that crosses between two levels; `outgoing` marks the level that is being left. */
  addFade(kind: number, id: number, fade: number, outgoing: boolean) {
    if (!this._fade) throw new Error(`InstanceBatch ${this.name}: made without fade`);
    this._fade.list.add(kind, packFade(id, fade, outgoing));
  }

  /** Sends this frame's lists to the GPU. */
  commit() {
    this._list.build();
    this._list.upload();
    if (!this._fade) return;
    const { list } = this._fade;
    list.build();
    list.upload();
    if (this.fadeMesh) this.fadeMesh.visible = list.mainOffsets.length > 0;
  }

  /** Sends all records to the GPU. */
  upload() {
    GPU.requireDevice().queue.writeBuffer(this.instanceBuffer.getGPU(), 0, this.data);
  }

  createMesh(material: Material, { castShadow = false } = {}): SceneMesh {
    const mesh = createBatchMesh(this.name, this.geometry, material);
    mesh.castShadow = castShadow;
    mesh.onBeforeRender = (_renderer, _scene, camera) => {
      this._draws.offsets = camera && isShadowCamera(camera) ? this.shadowOffsets : this.mainOffsets;
    };
    this.mesh = mesh;
    return mesh;
  }

  createFadeMesh(material: Material): SceneMesh {
    if (!this._fade) throw new Error(`InstanceBatch ${this.name}: made without fade`);
    const mesh = createBatchMesh(`${this.name}.fade`, this._fade.geometry, material);
    this.fadeMesh = mesh;
    return mesh;
  }

  /** WGSL for a vertex snippet: the number of the drawn instance's record. */
  recordIndex(): string {
    return `${this.prefix}RecordIndex(u32(v.aKind), v.instance)`;
  }

  /** WGSL of a record's four vec4f. */
  record(index: string): [string, string, string, string] {
    const part = (k: number) => `${this.prefix}Record(${index}, ${k}u)`;
    return [part(0), part(1), part(2), part(3)];
  }

  /** WGSL for a fade mesh's vertex snippet: record index, fade and whether this level is being left. */
  fadeEntry(): string {
    return `${this.prefix}FadeEntry(u32(v.aKind), v.instance)`;
  }

  dispose() {
    this.geometry.dispose();
    this._fade?.geometry.dispose();
    this.instanceBuffer.destroy();
    this._list.destroy();
    this._fade?.list.destroy();
    this.mesh?.removeFromParent();
    this.fadeMesh?.removeFromParent();
  }

  private _createModule(): ShaderModule {
    const { prefix, _fade: fade } = this;
    const bindings: Record<string, BindingSpec> = {
      [`${prefix}Instances`]: { storage: this.instanceBuffer },
      [`${prefix}List`]: { storage: this._list.listBuffer },
      [`${prefix}Base`]: { storage: this._list.baseBuffer },
    };
    if (fade) {
      bindings[`${prefix}FadeList`] = { storage: fade.list.listBuffer };
      bindings[`${prefix}FadeBase`] = { storage: fade.list.baseBuffer };
    }
    const code = fade ? accessors + fadeAccessors : accessors;
    return new ShaderModule({
      name: `batch-${prefix}`,
      code: code.replace(/\bbatch(?=[A-Z])/g, prefix),
      bindings,
    });
  }
}

/** "Reef.hard" becomes "reefHard". */
export function toCamelCase(name: string): string {
  const words = name.split(/[^A-Za-z0-9]+/).filter(word => word !== '');
  return words
    .map((word, i) => (i === 0 ? word[0].toLowerCase() : word[0].toUpperCase()) + word.slice(1))
    .join('');
}

/** 24 bits of record number, 7 of fade, 1 for the level that is being left. */
export function packFade(id: number, fade: number, outgoing: boolean): number {
  return (id | (Math.round(clamp(fade, 0, 1) * 127) << 24) | (outgoing ? 1 << 31 : 0)) >>> 0;
}

/** Only the sun's cascades look through orthographic or standard-depth cameras. */
export function isShadowCamera(camera: Camera): boolean {
  return 'isOrthographicCamera' in camera || !camera.reversedDepth;
}

/** The records hold world transforms, so the mesh itself never moves. */
function createBatchMesh(name: string, geometry: BufferGeometry, material: Material): SceneMesh {
  const mesh = new SceneMesh(geometry, material);
  mesh.name = name;
  mesh.frustumCulled = false;
  mesh.matrixAutoUpdate = false;
  return mesh;
}

function createUploadSwitch(batch: InstanceBatch) {
  return {
    get needsUpdate() {
      return false;
    },
    set needsUpdate(changed: boolean) {
      if (changed) batch.upload();
    },
  };
}
