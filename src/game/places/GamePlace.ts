import { type BufferGeometry, Group, type Object3D, Vector3 } from 'three';
import type { Material } from '../../render/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Colliders } from '../../world/terrain/Colliders.ts';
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
  half: readonly [x: number, y: number, z: number];
}

/** A thing that stands on the ground and that one can use from nearby. */
export class GamePlace {
  readonly group = new Group();
  readonly position: Vector3;

  constructor(
    { scene, terrain }: PlaceOptions,
    name: string,
    { x, z, yaw = 0 }: { x: number; z: number; yaw?: number },
    readonly radius: number,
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

  protected build(geometry: BufferGeometry, material: Material, name = ''): SceneMesh {
    const mesh = new SceneMesh(geometry, material);
    mesh.name = name;
    mesh.castShadow = true;
    mesh.staticVelocity = true;
    this.group.add(mesh);
    return mesh;
  }

  /** Nobody walks through it. The boxes stand on its ground. */
  protected block(colliders: Colliders | undefined, boxes: readonly SolidBox[]): void {
    const { y: yaw } = this.group.rotation;
    this.group.updateMatrixWorld();
    for (const { tag, x = 0, z = 0, half } of boxes) {
      const center = this.group.localToWorld(new Vector3(x, half[1], z));
      colliders?.addBox(center, new Vector3(...half), yaw, { tag });
    }
  }
}
