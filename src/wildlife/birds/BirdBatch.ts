import { BufferAttribute, BufferGeometry } from 'three';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { Material } from '../../render/materials/Material.ts';
import { createRecordMesh } from '../../render/records/createRecordMesh.ts';
import { InstanceRecords } from '../../render/records/InstanceRecords.ts';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import type { SunShadowMaps } from '../../render/shadows/SunShadowMaps.ts';
import type { BirdPose } from '../flight/BirdPose.ts';
import type { BirdShape } from './BirdShape.ts';
import { birdSpeciesTable } from './birdSpeciesTable.ts';
import { createBirdMaterial } from './drawing/createBirdMaterial.ts';
import { writeBirdRecord } from './drawing/writeBirdRecord.ts';
import type { BirdMeshData } from './mesh/BirdMeshBuilder.ts';
import { buildBirdMesh } from './mesh/buildBirdMesh.ts';
import { wingJoints } from './wingJoints.ts';

export interface BirdBatchOptions {
  csm?: SunShadowMaps;
  /** The most birds that one frame shows. */
  capacity?: number;
}

/** Draws all birds of a frame at once. Between `begin` and `commit`, each visible bird writes its pose. */
export class BirdBatch {
  readonly records: InstanceRecords;
  readonly material: Material;
  readonly mesh: SceneMesh;
  /** Of one bird. */
  readonly triangles: number;

  constructor({ csm, capacity = 160 }: BirdBatchOptions = {}) {
    const meshes = birdSpeciesTable.map(buildBirdMesh);
    this.records = new InstanceRecords('birdInstances', capacity, 16);
    this.material = createBirdMaterial({
      records: this.records,
      species: speciesBuffer(meshes),
      vertexCount: meshes[0].count,
      joints: Float32Array.from(birdSpeciesTable.flatMap(jointRows)),
    });
    const geometry = drawnGeometry(meshes[0]);
    this.mesh = createRecordMesh('Birds', geometry, this.material, this.records, { csm, castShadow: true });
    this.triangles = meshes[0].index.length / 3;
  }

  /** Birds of this frame so far. */
  get count(): number {
    return this.records.count;
  }

  begin() {
    this.records.begin();
  }

  /** Shows a bird in this frame, unless it is full. */
  write(pose: BirdPose) {
    const at = this.records.push();
    if (at >= 0) writeBirdRecord(pose, this.records.data, at);
  }

  commit() {
    this.records.commit();
  }
}

/** Of every vertex its four rows, species after species. */
function speciesBuffer(meshes: readonly BirdMeshData[]): StorageBuffer {
  const count = 4 * meshes.length * meshes[0].count;
  const data = new Float32Array(4 * count);
  let at = 0;
  for (const mesh of meshes) {
    for (let i = 0; i < 4 * mesh.count; i += 4) {
      for (const rows of [mesh.A, mesh.B, mesh.C, mesh.D]) {
        data.set(rows.subarray(i, i + 4), at);
        at += 4;
      }
    }
  }
  return new StorageBuffer({ label: 'birdSpecies', count, data });
}

/** What the shader knows of a species: eight rows of four numbers. */
function jointRows(shape: BirdShape): number[] {
  const { S, E, W } = wingJoints(shape);
  const { legs, pivot, tail, eye } = shape;
  return [
    [...S, legs.r],
    [...E, 0],
    [...W, 0],
    [...pivot, 0],
    [0, tail.y, tail.z, 0],
    [...legs.hip, 0],
    [0, eye[1], eye[0], eye[2]],
    [0, 0, 0, 0],
  ].flat();
}

/** The renderer wants places, though the shader finds its own. */
function drawnGeometry({ C, count, index }: BirdMeshData): BufferGeometry {
  const places = Float32Array.from({ length: 3 * count }, (_, i) => C[4 * Math.floor(i / 3) + (i % 3)]);
  return new BufferGeometry()
    .setAttribute('position', new BufferAttribute(places, 3))
    .setIndex(new BufferAttribute(index, 1));
}
