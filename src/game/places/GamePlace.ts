import { type BufferGeometry, Group, type Object3D, Vector3 } from 'three';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Colliders } from '../../terrain/Colliders.ts';
import { isWithinReach } from './isWithinReach.ts';

export interface PlaceOptions {
  scene: Object3D;
  terrain: { heightAt(x: number, z: number): number };
  colliders?: Colliders;
}

export interface SolidBox {
  tag: string;
  /** Along the thing's own axes. */
  x?: number;
  z?: number;
  /** Height of its middle; on the ground without it. */
  y?: number;
  half: readonly [x: number, y: number, z: number];
  /** One can stand on it. */
  walkable?: boolean;
}

/** A thing of the game that stands on the ground. */
export class GamePlace {
  readonly group = new Group();
  readonly position: Vector3;

  constructor(
    { scene, terrain }: PlaceOptions,
    name: string,
    { x, z, yaw = 0 }: { x: number; z: number; yaw?: number },
    /** From where it can be used; of a stall one uses the trader. */
    readonly radius = 0,
  ) {
    this.position = new Vector3(x, terrain.heightAt(x, z), z);
    this.group.name = name;
    this.group.position.copy(this.position);
    this.group.rotation.y = yaw;
    scene.add(this.group);
  }

  inRange(point: Vector3): boolean {
    return isWithinReach(this.position, point, this.radius);
  }

  protected _build(geometry: BufferGeometry, material: Material, name = ''): SceneMesh {
    const mesh = new SceneMesh(geometry, material);
    mesh.name = name;
    mesh.castShadow = true;
    mesh.staticVelocity = true;
    this.group.add(mesh);
    return mesh;
  }

  /** Nobody walks through it. */
  protected _block(colliders: Colliders | undefined, boxes: readonly SolidBox[]): void {
    const yaw = this.group.rotation.y;
    this.group.updateMatrixWorld();
    for (const { tag, half, x = 0, y = half[1], z = 0, walkable } of boxes) {
      const center = this.group.localToWorld(new Vector3(x, y, z));
      colliders?.addBox(center, new Vector3(...half), yaw, { tag, walkable });
    }
  }
}
