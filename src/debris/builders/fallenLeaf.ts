import { Matrix4, Quaternion, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { MeshBatch } from '../../render/kit/MeshBatch.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import { cachedShape, type MeshData, meshData } from '../../render/kit/shapes/MeshData.ts';
import { writeNormals } from '../../render/shapes/surfaceMath.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { hash1 } from './hashes.ts';
import { orientUpward } from './loftRings.ts';

const SHAPES = 10;

/** Stalk's end, foot, middle and tip lie on the midrib; two points on each side make the blade, two the stalk. */
const OUTLINE = [
  [-0.72, 0],
  [-0.46, 0],
  [0, 0],
  [0.54, 0],
  [-0.2, 0.24],
  [0.2, 0.21],
  [-0.2, -0.24],
  [0.2, -0.21],
  [-0.4, 0.025],
  [-0.4, -0.025],
] as const;
const FACES = [1, 4, 2, 4, 5, 2, 5, 3, 2, 1, 2, 6, 6, 2, 7, 7, 2, 3, 0, 8, 9];

interface Look {
  dry: number;
  tint: Rgb;
}

/** Ochre and brown, as most are; some yellow or red, and a few that a gust tore off green. */
const LOOKS: readonly Look[] = [
  { dry: 0.72, tint: [0.95, 0.66, 0.4] },
  { dry: 0.8, tint: [0.8, 0.56, 0.36] },
  { dry: 0.62, tint: [1, 0.62, 0.3] },
  { dry: 0.5, tint: [0.98, 0.62, 0.26] },
  { dry: 0.45, tint: [1.02, 0.7, 0.28] },
  { dry: 0.9, tint: [0.75, 0.55, 0.33] },
  { dry: 0.6, tint: [0.95, 0.5, 0.2] },
  { dry: 0.42, tint: [1.12, 0.85, 0.28] },
  { dry: 0.08, tint: [0.6, 1, 0.35] },
];
/** The last of them. */
const GREEN = LOOKS.length - 1;

/** A leaf about 1 long, curled along and across; every other one lies on its face. */
export function leafGeometry(variant: number): MeshData {
  return cachedShape(`fallenLeaf${variant}`, () => {
    const luck = (k: number) => hash1(variant + 0.1 * k);
    const turned = variant % 2 ? -1 : 1;
    const cup = turned * lerp(0.25, 0.65, luck(1));
    const arch = turned * lerp(0.1, 0.5, luck(2));
    const twist = 0.9 * (luck(3) - 0.5);
    const bend = 0.3 * (luck(4) - 0.5);
    const width = lerp(0.75, 1.15, luck(5));
    const p = OUTLINE.flatMap(([x, side]) => {
      const z = width * side;
      return [x, cup * Math.abs(z) + arch * x * x + twist * x * z, z + bend * x * x];
    });
    const lowest = Math.min(...p.filter((_, k) => k % 3 === 1));
    for (let k = 1; k < p.length; k += 3) p[k] -= lowest;
    const uv = OUTLINE.flatMap(([x, z]) => [0.1 * x, 0.1 * z]);
    const idx = [...FACES];
    const n = new Float64Array(p.length);
    writeNormals(Float64Array.from(p), idx, n);
    return orientUpward(meshData(p, Float32Array.from(n), uv, idx));
  });
}

/** Every shape in every colour, painted once. */
const painted = new Map<number, MeshBatch>();

function paintedLeaf(variant: number, colour: number): MeshBatch {
  const key = SHAPES * colour + variant;
  let leaf = painted.get(key);
  if (leaf) return leaf;
  const { dry, tint: blade } = LOOKS[colour];
  // The midrib and the stalk are paler than the blade.
  const rib: Rgb = [blade[0] * 1.25, blade[1] * 1.25, blade[2] * 1.2];
  const tint = (_x: number, _y: number, _z: number, index: number) => (index < 4 || index > 7 ? rib : blade);
  leaf = new MeshBatch();
  leaf.add(leafGeometry(variant), new Matrix4(), tint, debrisData(0, DebrisKind.LEAF, dry, 0.05));
  painted.set(key, leaf);
  return leaf;
}

const UP = new Vector3(0, 1, 0);
const slope = new Vector3();
const place = new Vector3();
const scale = new Vector3();
const lie = new Quaternion();
const turn = new Quaternion();
const matrix = new Matrix4();

/** A leaf of a broadleaved tree; `lift` lays it on others. */
export function addFallenLeaf({ kit, ground, rand }: DebrisSite, x: number, z: number, lift = 0) {
  const colour = rand() < 0.06 ? GREEN : Math.floor(GREEN * rand());
  const length = 0.07 + 0.06 * rand();
  const shade = 0.36 + 0.26 * rand();
  const leaf = paintedLeaf(Math.floor(SHAPES * rand()), colour);
  const y = ground(x, z);
  slope.set(y - ground(x + 0.1, z), 0.1, y - ground(x, z + 0.1)).normalize();
  slope.x += (rand() - 0.5) * 0.3;
  slope.z += (rand() - 0.5) * 0.3;
  lie.setFromUnitVectors(UP, slope.normalize()).multiply(turn.setFromAxisAngle(UP, 2 * Math.PI * rand()));
  matrix.compose(place.set(x, y + 0.002 + lift, z), lie, scale.setScalar(length));
  kit.batch('nature').addBatch(leaf, matrix, [shade, shade, shade], rand());
}
