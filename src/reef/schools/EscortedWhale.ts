import type { BufferGeometry, Quaternion, Vector3 } from 'three';

/** What the fish that travel with the whale know of it. */
export interface EscortedWhale {
  /** It swims. */
  readonly ready: boolean;
  /** At rest, in its own space: z of the head, distance between the points of the spine, and these. */
  readonly zHead: number;
  readonly dz: number;
  readonly rest: readonly { y: number; z: number }[];
  readonly manifest: { readonly notchZ: number };
  /** How the spine's points are turned in the world, the head's first. */
  readonly rot: readonly Quaternion[];
  /** The last is the coarsest. */
  readonly meshes: readonly { geometry: BufferGeometry }[];
  readonly brain: {
    readonly state: string;
    /** Height of the water above it. */
    readonly water: number;
    readonly position: Vector3;
    readonly velocity: Vector3;
  };
  toWorld(point: Vector3, out: Vector3): Vector3;
}
