/*
 * Collects the animals of a frame in one buffer of records and draws them all with one shared
 * template mesh. A frame runs `begin`, then `write` for each animal, then `commit`. The bodies and
 * limb layouts are handed over once in the constructor, so only the records change from frame to
 * frame.
 */
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { Material } from '../../render/materials/Material.ts';
import { createRecordMesh } from '../../render/records/createRecordMesh.ts';
import { InstanceRecords } from '../../render/records/InstanceRecords.ts';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import { buildCritterTemplate, type CritterTemplate } from './buildCritterTemplate.ts';
import type { CritterInstanceRecord } from './CritterInstanceRecord.ts';
import { createCritterMaterial } from './createCritterMaterial.ts';

/** Draws every crab and burrow of the beach at once, each as its record of the frame poses it. */
export class CritterBatch {
  readonly template: CritterTemplate = buildCritterTemplate();
  readonly bodyBuffer: StorageBuffer;
  readonly records: InstanceRecords;
  readonly material: Material;
  /** For the scene. */
  readonly mesh: SceneMesh;

  constructor({ capacity = 160 } = {}) {
    const { geometry, bodyData, limbs } = this.template;
    // Counted in groups of four floats: a body vertex has 8 numbers and so fills two.
    this.bodyBuffer = new StorageBuffer({
      label: 'critterBodies',
      count: bodyData.length / 4,
      data: bodyData,
    });
    // Six slots of four floats make 24 per record, which `write` fills up to `at + 23`.
    this.records = new InstanceRecords('critterInstances', capacity, 6);
    this.material = createCritterMaterial({ records: this.records, bodies: this.bodyBuffer, limbs });
    this.mesh = createRecordMesh('Critters', geometry, this.material, this.records);
  }

  /**
   * The very array that the material was given, not a copy.
   */
  get limbs(): Float32Array {
    return this.template.limbs;
  }

  /** Per animal. */
  get triangles(): number {
    return this.template.triangles;
  }

  /** Animals of this frame. */
  get count(): number {
    return this.records.count;
  }

  begin() {
    this.records.begin();
  }

  /** Beyond the capacity an animal isn't drawn in this frame. */
  write(record: CritterInstanceRecord) {
    const at = this.records.push();
    if (at < 0) return;
    const { data } = this.records;
    // By slot: 0 place and scale, 1 `q`, 2 species to lift, 3 `out` to seed, 4 previous place and
    // phase, 5 `pq`. The vertex shader reads slots by number, so a change of order must be made on
    // both sides.
    data[at] = record.x;
    data[at + 1] = record.y;
    data[at + 2] = record.z;
    data[at + 3] = record.scale;
    record.q.toArray(data, at + 4);
    data[at + 8] = record.species;
    data[at + 9] = record.phase;
    data[at + 10] = record.stride;
    data[at + 11] = record.lift;
    data[at + 12] = record.out;
    data[at + 13] = record.eyes;
    data[at + 14] = record.claws;
    data[at + 15] = record.seed;
    data[at + 16] = record.px;
    data[at + 17] = record.py;
    data[at + 18] = record.pz;
    data[at + 19] = record.pPhase;
    record.pq.toArray(data, at + 20);
  }

  /** Before the frame's passes. */
  commit() {
    this.records.commit();
  }
}
