/** The parts of a glTF 2.0 document that the game reads. */
export interface GltfDocument {
  scene?: number;
  scenes?: { nodes?: number[] }[];
  nodes?: GltfNode[];
  meshes?: { name?: string; primitives: GltfPrimitive[] }[];
  /**
   * `joints` are indices of nodes; a vertex's joint numbers count within this list, not within
   * `nodes`.
   */
  skins?: { name?: string; joints: number[]; skeleton?: number; inverseBindMatrices?: number }[];
  animations?: GltfAnimation[];
  materials?: GltfMaterial[];
  textures?: { source?: number }[];
  images?: { bufferView?: number; mimeType?: string; uri?: string }[];
  accessors?: GltfAccessor[];
  /**
   * `byteStride` is the distance between the starts of neighbouring elements; without it they are
   * packed tightly.
   */
  bufferViews?: { buffer: number; byteOffset?: number; byteLength: number; byteStride?: number }[];
  extensionsRequired?: string[];
}

export interface GltfNode {
  name?: string;
  children?: number[];
  translation?: number[];
  /**
   * A quaternion in the order x, y, z, w.
   */
  rotation?: number[];
  scale?: number[];
  /**
   * Sixteen numbers, column by column, in place of the three separate properties above.
   */
  matrix?: number[];
  mesh?: number;
  skin?: number;
}

export interface GltfPrimitive {
  /**
   * From names such as POSITION to indices of accessors.
   */
  attributes: Record<string, number>;
  indices?: number;
  material?: number;
  /**
   * Triangles if absent.
   */
  mode?: number;
  targets?: unknown[];
}

export interface GltfAnimation {
  name?: string;
  /**
   * `sampler` counts within this animation's own `samplers`.
   */
  channels: { sampler: number; target: { node?: number; path: string } }[];
  /**
   * `input` is the accessor of the key times, `output` that of the values.
   */
  samplers: { input: number; output: number; interpolation?: string }[];
}

export interface GltfAccessor {
  bufferView?: number;
  byteOffset?: number;
  componentType: number;
  normalized?: boolean;
  /**
   * Elements, not numbers or bytes: a VEC3 accessor with a count of 10 holds 30 numbers.
   */
  count: number;
  type: string;
  sparse?: unknown;
}

interface TextureReference {
  index: number;
}

export interface GltfMaterial {
  name?: string;
  pbrMetallicRoughness?: {
    baseColorTexture?: TextureReference;
    metallicRoughnessTexture?: TextureReference;
    roughnessFactor?: number;
    metallicFactor?: number;
  };
  normalTexture?: TextureReference;
  alphaMode?: string;
  alphaCutoff?: number;
  doubleSided?: boolean;
}
