/*
 * Works out which vertex buffers a mesh has to bind and how the shader's inputs read from them.
 * The geometry's own attributes come first, then those of the instances; each gets the next shader
 * location and joins the slot of its source, or opens a new one. The result also remembers the
 * objects it was built from, so that a later draw can compare them cheaply and keep the layout
 * instead of building it again.
 */
import type { BufferGeometry, InstancedBufferAttribute } from 'three';
import type { VertexInput } from '../materials/buildMaterialShader.ts';
import type { Material } from '../materials/Material.ts';
import { type DrawnMesh, isInstanced } from '../SceneMesh.ts';
import type { GeometryBuffer, GeometryBuffers } from './GeometryBuffers.ts';
import type { MeshPipeline } from './MeshPipelines.ts';
import { isInterleaved, sourceOf, type VertexAttribute, vertexFormatOf } from './vertexFormat.ts';

/** What a geometry and a material need together: the shader's inputs and the buffers that feed them. */
export interface VertexLayout {
  inputs: readonly VertexInput[];
  /**
   * Runs parallel to `buffers`: the buffer at an index feeds the slot at the same index.
   */
  slots: readonly GPUVertexBufferLayout[];
  buffers: readonly GeometryBuffer[];
  /** Layouts with equal keys are interchangeable in a pipeline. */
  key: string;
  /** What it was built from; it holds as long as all of these stay the same. */
  materialVersion: number;
  /**
   * Undefined for a mesh that is not instanced, which is how `isLayoutCurrent` knows to skip the
   * instance checks.
   */
  instanceMatrix: InstancedBufferAttribute | undefined;
  instanceColor: InstancedBufferAttribute | null | undefined;
  /**
   * Runs parallel to `attributes` and holds just the names the geometry had, without those of the
   * instances.
   */
  names: readonly string[];
  attributes: readonly VertexAttribute[];
  /** What its meshes were last drawn with, by the pass's index. */
  pipelines: (LayoutPipeline | undefined)[];
}

export interface LayoutPipeline {
  materialKey: string;
  pipeline: MeshPipeline;
}

interface Slot {
  arrayStride: number;
  stepMode: GPUVertexStepMode;
  attributes: GPUVertexAttribute[];
}

interface BoundAttribute {
  name: string;
  attribute: VertexAttribute;
  /** The column of the instance matrix that this input reads. */
  column?: number;
}

const POSITION_ONLY: ReadonlySet<string> = new Set(['position']);

/**
 * Shader types that hold whatever the stored item size. A type the material declares under the
 * same name goes before these.
 */
const STANDARD_TYPES: Record<string, string> = {
  position: 'vec3f',
  normal: 'vec3f',
  uv: 'vec2f',
  instanceColor: 'vec3f',
};

/**
 * Locations follow the order of the inputs, and slots the order in which their sources are first
 * met. With `positionOnly` the material's attributes are left out, but those of an instanced mesh
 * stay, since they place it.
 */
export function buildVertexLayout(
  mesh: DrawnMesh,
  geometry: BufferGeometry,
  material: Material,
  geometryBuffers: GeometryBuffers,
  positionOnly = false,
): VertexLayout {
  const own = boundAttributes(geometry, positionOnly ? POSITION_ONLY : attributeNames(material));
  const inputs: VertexInput[] = [];
  const slots: Slot[] = [];
  const buffers: GeometryBuffer[] = [];
  const slotOf = new Map<unknown, Slot>();
  for (const { name, attribute, column } of [...own, ...instanceAttributes(mesh)]) {
    const source = sourceOf(attribute);
    const { format, wgsl, bytesPerComponent, itemSize, converted } = vertexFormatOf(attribute);
    // A converted attribute gets a float array of its own, so it cannot share a slot with its
    // former neighbours; others are grouped by source.
    const key = converted ? attribute : source;
    const isShared = isInterleaved(attribute) && !converted;
    let slot = slotOf.get(key);
    if (!slot) {
      // Shared data steps over the whole interleaved record: 5 floats make 20 bytes, even for an
      // attribute that reads 3 of them.
      const components = isShared ? attribute.data.stride : itemSize;
      // The instancing mark may sit on the attribute or, for interleaved data, on the buffer
      // behind it, so both are asked.
      const isPerInstance =
        name.startsWith('instance') || isInstancedData(attribute) || isInstancedData(source);
      slot = {
        arrayStride: components * bytesPerComponent,
        stepMode: isPerInstance ? 'instance' : 'vertex',
        attributes: [],
      };
      slotOf.set(key, slot);
      slots.push(slot);
      // Pushed together with the slot, once per key, to keep the two lists aligned.
      buffers.push(geometryBuffers.vertexBuffer(geometry, name, attribute, key));
    }
    const location = inputs.length;
    const standard = name === 'color' ? (itemSize === 4 ? 'vec4f' : 'vec3f') : STANDARD_TYPES[name];
    if (column === undefined) {
      // Three counts offsets in components, WebGPU in bytes: offset 3 in float data becomes 12.
      const offset = isShared ? attribute.offset * bytesPerComponent : 0;
      slot.attributes.push({ shaderLocation: location, offset, format });
      inputs.push({ name, location, wgsl: material.attributes[name] ?? standard ?? wgsl });
    } else {
      // A shader input cannot be a matrix, so it arrives as four vectors. They have the same
      // source and thus one slot; column 2 starts at byte 32.
      slot.attributes.push({ shaderLocation: location, offset: column * 16, format: 'float32x4' });
      inputs.push({ name, location, wgsl: 'vec4f' });
    }
  }
  return {
    inputs,
    slots,
    buffers,
    key: layoutKey(inputs, slots),
    materialVersion: material.version,
    instanceMatrix: isInstanced(mesh) ? mesh.instanceMatrix : undefined,
    instanceColor: isInstanced(mesh) ? mesh.instanceColor : undefined,
    names: own.map(bound => bound.name),
    attributes: own.map(bound => bound.attribute),
    pipelines: [],
  };
}

/** Whether a layout still describes its mesh: identity checks only, as this runs for every draw. */
export function isLayoutCurrent(
  layout: VertexLayout,
  mesh: DrawnMesh,
  geometry: BufferGeometry,
  material: Material,
): boolean {
  if (layout.materialVersion !== material.version) return false;
  if (layout.instanceMatrix) {
    if (!isInstanced(mesh) || mesh.instanceMatrix !== layout.instanceMatrix) return false;
    if (mesh.instanceColor !== layout.instanceColor) return false;
  }
  const { names, attributes } = layout;
  // Compares the attribute objects, not their contents: new values in the same attribute keep the
  // layout, a replaced attribute ends it.
  for (let i = 0; i < names.length; i++) {
    if (geometry.attributes[names[i]] !== attributes[i]) return false;
  }
  return true;
}

/**
 * A set keeps insertion order and drops repeats, so a material that declares `uv` again does not
 * bind it twice. This order later decides the shader locations.
 */
function attributeNames(material: Material): ReadonlySet<string> {
  const names = new Set(['position', 'normal', 'uv']);
  if (material.vertexColors || 'color' in material.attributes) names.add('color');
  for (const name of Object.keys(material.attributes)) names.add(name);
  return names;
}

/**
 * Names the geometry lacks are passed over and get neither an input nor a slot.
 */
function boundAttributes(geometry: BufferGeometry, names: ReadonlySet<string>): BoundAttribute[] {
  const bound: BoundAttribute[] = [];
  for (const name of names) {
    const attribute: VertexAttribute | undefined = geometry.attributes[name];
    if (attribute) bound.push({ name, attribute });
  }
  return bound;
}

function instanceAttributes(mesh: DrawnMesh): BoundAttribute[] {
  if (!isInstanced(mesh)) return [];
  const attribute = mesh.instanceMatrix;
  const columns = [0, 1, 2, 3].map(column => ({ name: `instanceMatrix${column}`, attribute, column }));
  return mesh.instanceColor
    ? [...columns, { name: 'instanceColor', attribute: mesh.instanceColor }]
    : columns;
}

function isInstancedData(source: object): boolean {
  return 'isInstancedBufferAttribute' in source || 'isInstancedInterleavedBuffer' in source;
}

/**
 * Position and uv in one buffer give `position:vec3f,uv:vec2f|20/vertex/float32x3@0;float32x2@12`.
 */
function layoutKey(inputs: readonly VertexInput[], slots: readonly Slot[]): string {
  const slotKeys = slots.map(({ arrayStride, stepMode, attributes }) => {
    const formats = attributes.map(({ format, offset }) => `${format}@${offset}`);
    return `${arrayStride}/${stepMode}/${formats.join(';')}`;
  });
  return `${inputs.map(({ name, wgsl }) => `${name}:${wgsl}`).join(',')}|${slotKeys.join(',')}`;
}
