import { PlaneGeometry } from 'three';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { Material } from '../../render/materials/Material.ts';
import { createRecordMesh } from '../../render/records/createRecordMesh.ts';
import { InstanceRecords } from '../../render/records/InstanceRecords.ts';
import type { SceneMesh } from '../../render/SceneMesh.ts';
import surface from './contactShadowSurface.wgsl?raw';
import vertex from './contactShadowVertex.wgsl?raw';

export interface ContactShadowsOptions {
  /** The most shadows that one frame shows. */
  capacity?: number;
}

/**
 * Soft shadows under the small animals of the beach, which the sun's shadow maps are too coarse for. Between
 * `begin` and `commit`, each visible animal adds its own.
 */
export class ContactShadows {
  readonly records: InstanceRecords;
  readonly material: Material;
  readonly mesh: SceneMesh;

  constructor({ capacity = 160 }: ContactShadowsOptions = {}) {
    this.records = new InstanceRecords('blobInstances', capacity, 2);
    this.material = new Material({
      name: 'ContactShadows',
      lit: false,
      transparent: true,
      blending: 'premultiplied',
      depthWrite: false,
      velocityWeight: 0,
      storage: { blobInstances: this.records.buffer },
      varyings: { vBlobUV: 'vec2f', vBlobInfo: 'vec4f' },
      vertex: `let place = ${this.records.field(0)};\nlet caster = ${this.records.field(1)};\n${vertex}`,
      surface,
    });
    const plane = new PlaneGeometry(2, 2).rotateX(-Math.PI / 2);
    this.mesh = createRecordMesh('ContactShadows', plane, this.material, this.records);
    this.mesh.layers.set(RenderLayer.TRANSPARENT);
    this.mesh.renderOrder = -1;
  }

  begin() {
    this.records.begin();
  }

  /**
   * Darkens the ground at a point, in a blob of a radius. The caster is so high above it, and the ground rises by
   * the slopes toward +x and +z. Does nothing when the frame is full.
   */
  add(x: number, y: number, z: number, radius: number, height: number, darkness = 1, slopeX = 0, slopeZ = 0) {
    const at = this.records.push();
    if (at < 0) return;
    const { data } = this.records;
    data[at] = x;
    data[at + 1] = y;
    data[at + 2] = z;
    data[at + 3] = radius;
    data[at + 4] = height;
    data[at + 5] = darkness;
    data[at + 6] = slopeX;
    data[at + 7] = slopeZ;
  }

  commit() {
    this.records.commit();
  }
}
