/*
 * Loads GLB files and turns their JSON and binary data into plain records for posing and drawing a
 * skinned model. The container is opened first, and the readers for primitives, skins, clips and
 * images then resolve accessor and view numbers against that one source. Nodes, joints, meshes and
 * materials keep the file's numbering, so records refer to each other by index. Clip times are
 * shifted on the way so that late-starting clips begin at 0.
 */
import { Matrix4, Quaternion, Vector3 } from 'three';
import { fetchAsset } from '../files/fetchAsset.ts';
import {
  type AccessorRecord,
  accessorFloats,
  type ComponentArray,
  type GlbSource,
  readAccessor,
  readBufferView,
} from '../files/glbAccessor.ts';
import type {
  GltfAnimation,
  GltfDocument,
  GltfMaterial,
  GltfNode,
  GltfPrimitive,
} from '../files/gltfDocument.ts';
import { readGlb, rootNodes } from '../files/readGlb.ts';

export interface GlbNode {
  name: string;
  children: number[];
  /** Translation, rotation quaternion (x, y, z, w) and scale. */
  t: number[];
  r: number[];
  s: number[];
  mesh?: number;
  skin?: number;
}

export interface GlbPrimitive {
  /**
   * Keyed by the file's attribute names, such as `POSITION` or `JOINTS_0`.
   */
  attributes: Record<string, AccessorRecord>;
  indices?: ComponentArray;
  material?: number;
  mode: number;
}

export interface GlbSkin {
  name: string;
  /**
   * Node indices. A vertex's joint number is a position in this list, not a node index itself.
   */
  joints: number[];
  skeleton?: number;
  /** 16 floats a joint, column-major. */
  inverseBindMatrices: Float32Array;
}

/**
 * `values` holds 4 numbers a key for a rotation and 3 otherwise, in the order of `times`, which
 * are seconds and must ascend for the key search. With `step`, a key's value holds until the next
 * key.
 */
export interface GlbChannel {
  node: number;
  path: 'translation' | 'rotation' | 'scale';
  times: Float32Array;
  values: Float32Array;
  step: boolean;
}

export interface GlbAnimation {
  name: string;
  duration: number;
  channels: GlbChannel[];
}

/**
 * An image stored in the file has `bytes`; one that is only referred to has a `uri` instead.
 */
export interface GlbImage {
  bytes?: Uint8Array<ArrayBuffer>;
  mimeType?: string;
  uri?: string;
}

export interface ParsedGlb {
  json: GltfDocument;
  nodes: GlbNode[];
  roots: number[];
  meshes: GlbPrimitive[][];
  skins: GlbSkin[];
  animations: GlbAnimation[];
  materials: GltfMaterial[];
  textures: { source?: number }[];
  images: GlbImage[];
}

/**
 * The glTF primitive mode that applies when a file gives none.
 */
const TRIANGLES = 4;

export async function loadSkinnedGlb(url: string): Promise<ParsedGlb> {
  return parseSkinnedGlb(await fetchAsset('GLB', url));
}

/** Reads a whole GLB file; the image bytes of the result are views into `buffer`. */
export function parseSkinnedGlb(buffer: ArrayBuffer): ParsedGlb {
  const source = readGlb(buffer);
  const { json } = source;
  const nodes = (json.nodes ?? []).map(readNode);
  return {
    json,
    nodes,
    roots: rootNodes(json),
    meshes: (json.meshes ?? []).map(mesh => mesh.primitives.map(p => readPrimitive(source, p))),
    skins: (json.skins ?? []).map(skin => ({
      name: skin.name ?? '',
      joints: skin.joints,
      skeleton: skin.skeleton,
      inverseBindMatrices:
        skin.inverseBindMatrices === undefined
          ? identityMatrices(skin.joints.length)
          : accessorFloats(readAccessor(source, skin.inverseBindMatrices)),
    })),
    animations: (json.animations ?? []).map(animation => readAnimation(source, animation)),
    materials: json.materials ?? [],
    textures: json.textures ?? [],
    images: (json.images ?? []).map(({ bufferView, mimeType, uri }) => ({
      bytes: bufferView === undefined ? undefined : readBufferView(source, bufferView),
      mimeType,
      uri,
    })),
  };
}

/** `count` identity matrices one after another. */
export function identityMatrices(count: number): Float32Array {
  const matrices = new Float32Array(16 * count);
  // The diagonal of a 4 × 4 matrix lies at 0, 5, 10 and 15. The inner remainder restarts the count
  // for each matrix: 16 counts as 0 again and gets a 1, although 16 % 5 is 1.
  for (let i = 0; i < matrices.length; i++) if ((i % 16) % 5 === 0) matrices[i] = 1;
  return matrices;
}

function readNode(node: GltfNode): GlbNode {
  const { name = '', children = [], mesh, skin } = node;
  // Without a matrix, absent parts fall back to those of the identity, and arrays that are present
  // are passed on uncopied, shared with `json`.
  if (!node.matrix) {
    const { translation = [0, 0, 0], rotation = [0, 0, 0, 1], scale = [1, 1, 1] } = node;
    return { name, children, t: translation, r: rotation, s: scale, mesh, skin };
  }
  const t = new Vector3();
  const r = new Quaternion();
  const s = new Vector3();
  // Translation, rotation and scale cannot express shear, so a matrix with shear is not reproduced
  // exactly.
  new Matrix4().fromArray(node.matrix).decompose(t, r, s);
  return { name, children, t: t.toArray(), r: r.toArray(), s: s.toArray(), mesh, skin };
}

function readPrimitive(source: GlbSource, primitive: GltfPrimitive): GlbPrimitive {
  if (primitive.targets) console.warn('GLB: morph targets are ignored');
  const attributes: Record<string, AccessorRecord> = {};
  for (const [name, accessor] of Object.entries(primitive.attributes)) {
    attributes[name] = readAccessor(source, accessor);
  }
  return {
    attributes,
    indices: primitive.indices === undefined ? undefined : readAccessor(source, primitive.indices).array,
    material: primitive.material,
    mode: primitive.mode ?? TRIANGLES,
  };
}

function readAnimation(source: GlbSource, animation: GltfAnimation): GlbAnimation {
  const channels: GlbChannel[] = [];
  for (const { sampler, target } of animation.channels) {
    const { node, path } = target;
    // Channels that pose no node are dropped here: those without a target node, and those for
    // morph weights.
    if (node === undefined || (path !== 'translation' && path !== 'rotation' && path !== 'scale')) continue;
    const { input, output, interpolation } = animation.samplers[sampler];
    const times = accessorFloats(readAccessor(source, input));
    const values = accessorFloats(readAccessor(source, output));
    const size = path === 'rotation' ? 4 : 3;
    channels.push({
      node,
      path,
      times,
      values: interpolation === 'CUBICSPLINE' ? withoutTangents(values, size) : values,
      step: interpolation === 'STEP',
    });
  }
  // A track without keys has no first or last time; its undefined would turn the duration into
  // NaN.
  const keyed = channels.filter(channel => channel.times.length > 0);
  let duration = Math.max(0, ...keyed.map(({ times }) => times[times.length - 1]));
  // The earliest key of the whole clip, since `Math.min` of nothing would be Infinity.
  const start = keyed.length > 0 ? Math.min(...keyed.map(({ times }) => times[0])) : 0;
  if (start > 0) {
    duration -= start;
    // All channels move by the same amount, which keeps them in step: first keys at 1.5 and 2
    // become 0 and 0.5. The times are changed in place, so each channel needs an array of its own;
    // a shared one would be shifted twice.
    for (const { times } of channels) for (let i = 0; i < times.length; i++) times[i] -= start;
  }
  return { name: animation.name ?? 'clip', duration, channels };
}

/** A cubic spline stores in-tangent, value and out-tangent for each key. */
function withoutTangents(values: Float32Array, size: number): Float32Array {
  // With size 3, numbers 0 to 2 are the in-tangent, 3 to 5 the value and 6 to 8 the out-tangent of
  // the first key. Only groups 1, 4, 7 and so on pass, so 18 numbers become 6.
  return values.filter((_, i) => Math.floor(i / size) % 3 === 1);
}
