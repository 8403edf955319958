type Point = readonly [x: number, y: number, z: number];

/** Where a level of detail lies in the file of meshes: counts, and byte offsets of its sections. */
export interface WhaleLevel {
  readonly name: string;
  readonly vertices: number;
  readonly indices: number;
  readonly position: number;
  readonly normal: number;
  readonly uv: number;
  readonly uv1: number;
  readonly rig: number;
  readonly index: number;
}

/** What the model's files say of her. Metres at rest: z forward, y up, x to her left, her middle at 0. */
export interface WhaleManifest {
  readonly levels: readonly WhaleLevel[];
  /** Height of the middle of her body, from the head to the tail. */
  readonly centerline: { readonly z: readonly number[]; readonly y: readonly number[] };
  readonly snoutZ: number;
  /** The notch between her flukes. */
  readonly notchZ: number;
  /** Roots of the flippers. */
  readonly pectoral: {
    readonly left: { readonly origin: Point };
    readonly right: { readonly origin: Point };
  };
  readonly blowhole: Point;
  readonly textures?: {
    readonly albedo: string;
    readonly height: string;
    /** Metres of the skin's relief at 0 and at 1. */
    readonly heightRange: readonly [low: number, high: number];
  };
}
