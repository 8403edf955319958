import type { BufferGeometry, Vector3 } from 'three';
import { MeshWriter } from '../../render/shapes/MeshWriter.ts';

export type Four = readonly [x: number, y: number, z: number, w: number];

/** The kind of surface that a vertex of a crown plant belongs to (`aMat.x`). Trees and shrubs have their own codes. */
export const PlantPart = {
  STEM: 0,
  FROND: 1,
  FERN: 2,
  BANANA: 3,
  COCONUT: 5,
  MONSTERA: 6,
  ELEPHANT: 7,
  HELICONIA: 8,
  BRACT: 9,
  STRELITZIA: 10,
  BIRD: 11,
} as const;

/**
 * `aVeg`: height fraction, way along the organ or flex, flutter, phase of motion.
 * `aMat`: part, age, a size in metres, seed of the organ.
 * `aLobe`: way to the centre of the crown's lobe, and the lobe's index.
 */
const CHANNELS = { position: 3, normal: 3, uv: 2, aVeg: 4, aMat: 4, aLobe: 4 } as const;

/** Collects the one vertex format of every plant but the grass. */
export class PlantMeshBuilder {
  /** Tells plants apart that share one geometry; vertices outside a crown's lobes carry it. */
  kind = 0;
  private readonly _mesh = new MeshWriter(CHANNELS);

  get count(): number {
    return this._mesh.vertexCount;
  }

  /** Returns the new vertex's index. */
  vertex(position: Vector3, normal: Vector3, u: number, v: number, aVeg: Four, aMat: Four, aLobe?: Four) {
    const { channels, vertexCount } = this._mesh;
    channels.position.push3(position.x, position.y, position.z);
    channels.normal.push3(normal.x, normal.y, normal.z);
    channels.uv.push(u);
    channels.uv.push(v);
    channels.aVeg.pushAll(aVeg);
    channels.aMat.pushAll(aMat);
    channels.aLobe.pushAll(aLobe ?? [0, 0, 0, -1 - this.kind]);
    return vertexCount;
  }

  tri(a: number, b: number, c: number) {
    this._mesh.triangle(a, b, c);
  }

  quad(a: number, b: number, c: number, d: number) {
    this._mesh.quad(a, b, c, d);
  }

  /** The bounding sphere may be widened and moved: wind, lean and stem height change a plant after building. */
  build(minRadius = 0, centre?: Vector3): BufferGeometry {
    const geometry = this._mesh.build({ interleaved: true });
    const sphere = geometry.boundingSphere;
    if (sphere && minRadius > 0) {
      sphere.radius = Math.max(sphere.radius, minRadius);
      if (centre) sphere.center.copy(centre);
    }
    return geometry;
  }
}
