import { fixWinding } from '../../render/kit/shapes/fixWinding.ts';
import { meshData } from '../../render/kit/shapes/MeshData.ts';
import { writeNormals } from '../../render/shapes/surfaceMath.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';

const SPOKES = 10;
/** Of the radius, from the middle of the mat to its frayed rim. */
const RINGS = [0.45, 1] as const;
const JOINTS = 4;
/** Added to u on loose blades: the material frays only the mat. */
const BLADE_U = 100;

/** Vertices of one heap, in a frame whose x lies along the waves' line. */
interface Heap {
  p: number[];
  uv: number[];
  idx: number[];
  /** Puts a point so high above the ground. */
  add(lx: number, lz: number, lift: number, isBlade?: boolean): void;
}

/** A heap of washed-up seaweed that follows the ground: a matted middle, and blades that lie over and beside it. */
export function addSeaweed(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  radius: number,
  dry: number,
) {
  const seed = rand();
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  const heap: Heap = {
    p: [],
    uv: [],
    idx: [],
    add(lx, lz, lift, isBlade = false) {
      const px = x + lx * cos + lz * sin;
      const pz = z - lx * sin + lz * cos;
      this.p.push(px, ground(px, pz) + lift, pz);
      this.uv.push(isBlade ? lx + BLADE_U : lx, lz);
    },
  };
  const height = Math.min(0.05, 0.2 * radius) * (0.6 + 0.8 * rand());
  addMat(heap, rand, 0.8 * radius, height);
  const blades = Math.round(10 + 120 * radius);
  for (let blade = 0; blade < blades; blade++) addBlade(heap, rand, radius, height);

  const { p, uv, idx } = heap;
  const n = new Float32Array(p.length);
  writeNormals(p, idx, n);
  for (let k = 0; k < n.length; k += 3) {
    if (n[k + 1] >= 0) continue;
    for (let axis = k; axis < k + 3; axis++) n[axis] = -n[axis];
  }
  kit.part('nature', fixWinding(meshData(p, n, uv, idx)), 0, 0, 0, {
    tint: [0.95, 1.05, 1],
    data: debrisData(seed, DebrisKind.WEED, dry, 2 * radius),
  });
}

function addMat(heap: Heap, rand: () => number, radius: number, height: number) {
  const stretch = 1.4 + 1.4 * rand();
  heap.add(0, 0, height);
  for (const [ring, share] of RINGS.entries()) {
    for (let spoke = 0; spoke < SPOKES; spoke++) {
      const angle = (2 * Math.PI * spoke) / SPOKES;
      const reach = radius * share * (0.7 + 0.6 * rand());
      const lift = ring ? -0.003 : height * (0.5 + 0.6 * rand());
      heap.add(stretch * reach * Math.cos(angle), reach * Math.sin(angle), lift);
      const at = 1 + ring * SPOKES + spoke;
      const next = 1 + ring * SPOKES + ((spoke + 1) % SPOKES);
      if (ring) heap.idx.push(at - SPOKES, next - SPOKES, at, next - SPOKES, next, at);
      else heap.idx.push(0, next, at);
    }
  }
}

/** A curled ribbon, thickest where it crosses the middle of the heap. */
function addBlade(heap: Heap, rand: () => number, radius: number, height: number) {
  const away = radius * Math.sqrt(rand());
  const around = 2 * Math.PI * rand();
  const length = 0.06 + 0.16 * rand();
  const width = 0.002 + 0.0035 * rand();
  const lift = 0.003 + 0.9 * height * Math.max(0, 1 - away / radius) + 0.012 * rand();
  let heading = (rand() - 0.5) * 2.4;
  let lx = 1.9 * away * Math.cos(around) - (length / 2) * Math.cos(heading);
  let lz = away * Math.sin(around) - (length / 2) * Math.sin(heading);
  const curl = (rand() - 0.5) * 1.1;
  for (let joint = 0; joint <= JOINTS; joint++) {
    const half = joint === JOINTS ? 0.2 * width : width;
    const [ax, az] = [-Math.sin(heading) * half, Math.cos(heading) * half];
    const rise = joint === 0 || joint === JOINTS ? 0.4 * lift : lift;
    const first = heap.p.length / 3;
    heap.add(lx - ax, lz - az, rise, true);
    heap.add(lx + ax, lz + az, rise + 0.002, true);
    if (joint) heap.idx.push(first - 2, first - 1, first, first - 1, first + 1, first);
    heading += curl;
    lx += (length / JOINTS) * Math.cos(heading);
    lz += (length / JOINTS) * Math.sin(heading);
  }
}
