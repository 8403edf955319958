import {
  BufferAttribute,
  type BufferGeometry,
  Color,
  type ColorRepresentation,
  Euler,
  Matrix4,
  Quaternion,
  Vector3,
} from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { isInterleaved, type VertexAttribute } from '../drawing/vertexFormat.ts';

/**
 * What every vertex of a part carries: `color` is linear, and `aux` holds roughness, metalness, the number of the
 * material's pattern, and a value that the pattern reads. Parts that are alike in this merge into one mesh.
 */
export const PART_VERTEX_FORMAT = { position: 3, normal: 3, uv: 2, color: 3, aux: 4 } as const;

export interface PartOptions {
  /** As typed, in sRGB; a colour object is taken as it is. */
  color?: ColorRepresentation;
  rough?: number;
  metal?: number;
  /** Which of the material's patterns covers the part. */
  pattern?: number;
  /** What the pattern reads: sway, place in a cloth, picture. */
  anim?: number;
  matrix?: Matrix4;
}

/** Brings a geometry into the common format, in place. Colours and values that it has already, it keeps. */
export function preparePart(geometry: BufferGeometry, options: PartOptions = {}): BufferGeometry {
  const { color = 0xffffff, rough = 0.5, metal = 0, pattern = 0, anim = 0, matrix } = options;
  for (const name of Object.keys(geometry.attributes)) {
    if (!(name in PART_VERTEX_FORMAT)) geometry.deleteAttribute(name);
  }
  geometry.morphAttributes = {};
  geometry.clearGroups();
  const { count } = geometry.getAttribute('position');
  if (!geometry.index) geometry.setIndex(Array.from({ length: count }, (_, i) => i));
  if (!geometry.hasAttribute('normal')) geometry.computeVertexNormals();
  if (!geometry.hasAttribute('uv')) fillAttribute(geometry, 'uv', [0, 0]);
  if (!geometry.hasAttribute('color')) fillAttribute(geometry, 'color', new Color(color).toArray());
  if (!geometry.hasAttribute('aux')) fillAttribute(geometry, 'aux', [rough, metal, pattern, anim]);
  for (const [name, attribute] of Object.entries(geometry.attributes)) {
    if (isInterleaved(attribute) || !(attribute.array instanceof Float32Array)) {
      geometry.setAttribute(name, asFloats(attribute));
    }
  }
  if (matrix) geometry.applyMatrix4(matrix);
  return geometry;
}

/** One geometry of prepared parts, with its bounds. */
export function mergeParts(parts: readonly BufferGeometry[]): BufferGeometry {
  const merged = parts.length === 1 ? parts[0] : mergeGeometries([...parts]);
  if (!merged) throw new Error('mergeParts: the parts have different formats');
  merged.computeBoundingBox();
  merged.computeBoundingSphere();
  return merged;
}

/** The parts of a boat, collected by the material that draws them. */
export class BoatPartBuckets<Name extends string = string> {
  readonly buckets = new Map<Name, BufferGeometry[]>();

  add(name: Name, geometry: BufferGeometry, options?: PartOptions): BufferGeometry {
    const part = preparePart(geometry, options);
    const bucket = this.buckets.get(name);
    if (bucket) bucket.push(part);
    else this.buckets.set(name, [part]);
    return part;
  }

  /** Null when the bucket holds nothing. */
  merged(name: Name): BufferGeometry | null {
    const parts = this.buckets.get(name);
    if (!parts?.length) return null;
    try {
      return mergeParts(parts);
    } catch (cause) {
      throw new Error(`BoatModel: failed to merge bucket ${name}`, { cause });
    }
  }
}

/** Translation, rotation by Euler angles and scale in one matrix. */
export function composeMatrix(
  x = 0,
  y = 0,
  z = 0,
  rx = 0,
  ry = 0,
  rz = 0,
  sx = 1,
  sy = sx,
  sz = sx,
  order: Euler['order'] = 'XYZ',
): Matrix4 {
  const rotation = new Quaternion().setFromEuler(new Euler(rx, ry, rz, order));
  return new Matrix4().compose(new Vector3(x, y, z), rotation, new Vector3(sx, sy, sz));
}

const UP = new Vector3(0, 1, 0);
const UNSCALED = new Vector3(1, 1, 1);

/** Turns the y axis onto a direction, after a spin about itself. */
export function alignYMatrix(position: Vector3, direction: Vector3, spin = 0): Matrix4 {
  const rotation = new Quaternion().setFromUnitVectors(UP, direction.clone().normalize());
  if (spin) rotation.multiply(new Quaternion().setFromAxisAngle(UP, spin));
  return new Matrix4().compose(position, rotation, UNSCALED);
}

/** Gives each vertex a colour by its place. */
export function setVertexColors(
  geometry: BufferGeometry,
  colorOf: (position: Vector3, index: number) => ColorRepresentation,
): BufferGeometry {
  const color = new Color();
  return setPerVertex(geometry, 'color', (position, index) => color.set(colorOf(position, index)).toArray());
}

/** Gives each vertex its roughness, metalness, pattern and value by its place. */
export function setVertexAux(
  geometry: BufferGeometry,
  auxOf: (position: Vector3, index: number) => readonly [number, number, number, number],
): BufferGeometry {
  return setPerVertex(geometry, 'aux', auxOf);
}

function setPerVertex(
  geometry: BufferGeometry,
  name: 'color' | 'aux',
  valuesOf: (position: Vector3, index: number) => readonly number[],
): BufferGeometry {
  const positions = geometry.getAttribute('position');
  const size = PART_VERTEX_FORMAT[name];
  const values = new Float32Array(positions.count * size);
  const position = new Vector3();
  for (let i = 0; i < positions.count; i++) {
    values.set(valuesOf(position.fromBufferAttribute(positions, i), i), i * size);
  }
  return geometry.setAttribute(name, new BufferAttribute(values, size));
}

function fillAttribute(geometry: BufferGeometry, name: string, value: readonly number[]) {
  const { count } = geometry.getAttribute('position');
  const values = new Float32Array(count * value.length);
  for (let i = 0; i < values.length; i += value.length) values.set(value, i);
  geometry.setAttribute(name, new BufferAttribute(values, value.length));
}

function asFloats(attribute: VertexAttribute): BufferAttribute {
  const { count, itemSize } = attribute;
  const values = new Float32Array(count * itemSize);
  for (let i = 0; i < count; i++) {
    for (let k = 0; k < itemSize; k++) values[i * itemSize + k] = attribute.getComponent(i, k);
  }
  return new BufferAttribute(values, itemSize);
}
