import { type BufferGeometry, type Camera, InstancedMesh, Mesh } from 'three';
import type { StorageBuffer } from '../gpu/StorageBuffer.ts';
import type { Material } from './materials/Material.ts';

/** Argument records on the GPU that draw a geometry in place of its own ranges. */
export interface IndirectDraws {
  buffer: StorageBuffer | GPUBuffer;
  /** Byte offset of each record to draw. */
  offsets?: readonly number[];
  /** Byte offset of the one record; 0 by default. */
  offset?: number;
}

/** The library types meshes for its own materials and its own renderers; these fields are ours. */
interface DrawnFields {
  material: Material | Material[];
  /** Up to seven numbers for the shader's `draw.params.yzw` and `draw.params2`. */
  drawParams?: readonly number[];
  /** Metres from the camera beyond which nothing of a bounded mesh can be seen. */
  reach?: number;
  /** World height of what it draws, where its vertices don't tell. */
  lowestPoint?: number;
  /** The object adds no motion of its own. */
  staticVelocity?: boolean;
  /** The next draw forgets where the object was; set after a jump. */
  resetVelocity?: boolean;
  /** Called while a pass is collected, before the geometry's draw range is read. */
  onBeforeRender(
    renderer: unknown,
    scene: unknown,
    camera: Camera | undefined,
    geometry: BufferGeometry,
    material: unknown,
    group: unknown,
  ): void;
}

/** A mesh of the scene that is drawn with our materials. */
export interface SceneMesh extends Omit<Mesh, keyof DrawnFields>, DrawnFields {}

export interface SceneInstancedMesh extends Omit<InstancedMesh, keyof DrawnFields>, DrawnFields {}

export type DrawnMesh = SceneMesh | SceneInstancedMesh;

export const SceneMesh = Mesh as unknown as new (
  geometry: BufferGeometry,
  material: Material | Material[],
) => SceneMesh;

export const SceneInstancedMesh = InstancedMesh as unknown as new (
  geometry: BufferGeometry,
  material: Material | Material[],
  count: number,
) => SceneInstancedMesh;

export function isInstanced(mesh: DrawnMesh): mesh is SceneInstancedMesh {
  return 'isInstancedMesh' in mesh;
}

/** Fields of a geometry that the library doesn't know, or uses for its own renderers. */
interface DrawnGeometry {
  indirect?: IndirectDraws | null;
}

export function setIndirectDraws(geometry: BufferGeometry, indirect: IndirectDraws) {
  Object.assign(geometry, { indirect } satisfies DrawnGeometry);
}

export function indirectDrawsOf(geometry: BufferGeometry): IndirectDraws | null | undefined {
  return (geometry as DrawnGeometry).indirect;
}

export function vertexCountOf(geometry: BufferGeometry): number {
  return geometry.attributes.position?.count ?? 0;
}
