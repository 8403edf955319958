import type { ClipLayer } from './ClipPlayer.ts';
import { normalizeQuaternion, sampleTrack } from './sampleTrack.ts';
import type { GlbSkin, ParsedGlb } from './skinnedGlb.ts';

interface NodePose {
  t: Float64Array;
  r: Float64Array;
  s: Float64Array;
}

interface NodeBlend extends NodePose {
  /** Weight gathered so far for each of the three. */
  weights: { t: number; r: number; s: number };
}

const PATHS = { translation: 't', rotation: 'r', scale: 's' } as const;

const sample = new Float64Array(4);
const matrix = new Float32Array(16);

/** Poses a file's nodes from playing clips and computes the matrices that move its skin. */
export class SkinPose {
  readonly jointCount: number;
  /** The current joint matrices, then those of the previous pose. */
  readonly jointData: Float32Array<ArrayBuffer>;
  /** A matrix per node, in the model's own frame. */
  readonly world: Float32Array;
  private readonly _skin: GlbSkin;
  private readonly _rest: readonly NodePose[];
  private readonly _local: readonly NodePose[];
  private readonly _blend: readonly NodeBlend[];
  /** Parents before their children. */
  private readonly _order: readonly number[];
  private readonly _parent: Int32Array;
  private _first = true;

  constructor(gltf: ParsedGlb, skin: GlbSkin) {
    this._skin = skin;
    this.jointCount = skin.joints.length;
    this.jointData = new Float32Array(32 * this.jointCount);
    this._rest = gltf.nodes.map(({ t, r, s }) => ({
      t: Float64Array.from(t),
      r: Float64Array.from(r),
      s: Float64Array.from(s),
    }));
    this._local = gltf.nodes.map(emptyPose);
    this._blend = gltf.nodes.map(() => ({ ...emptyPose(), weights: { t: 0, r: 0, s: 0 } }));
    this.world = new Float32Array(16 * gltf.nodes.length);
    this._parent = new Int32Array(gltf.nodes.length).fill(-1);
    const order: number[] = [];
    const walk = (node: number, parent: number) => {
      order.push(node);
      this._parent[node] = parent;
      for (const child of gltf.nodes[node].children) walk(child, node);
    };
    for (const root of gltf.roots) walk(root, -1);
    this._order = order;
  }

  /** The next pose shows no motion. */
  restart() {
    this._first = true;
  }

  /** Makes the previous pose equal to the current one. */
  freeze() {
    this.jointData.copyWithin(16 * this.jointCount, 0, 16 * this.jointCount);
  }

  update(layers: readonly ClipLayer[]) {
    this._gather(layers);
    for (let node = 0; node < this._local.length; node++) this._complete(node);
    for (const node of this._order) {
      const { t, r, s } = this._local[node];
      const parent = this._parent[node];
      if (parent < 0) composeTrs(t, r, s, this.world, 16 * node);
      else {
        composeTrs(t, r, s, matrix, 0);
        multiplyMatrices(this.world, 16 * parent, matrix, 0, this.world, 16 * node);
      }
    }
    if (!this._first) this.freeze();
    const { joints, inverseBindMatrices } = this._skin;
    for (let j = 0; j < joints.length; j++) {
      multiplyMatrices(this.world, 16 * joints[j], inverseBindMatrices, 16 * j, this.jointData, 16 * j);
    }
    if (this._first) this.freeze();
    this._first = false;
  }

  /** Sums what the clips say about each node, by weight. */
  private _gather(layers: readonly ClipLayer[]) {
    for (const { t, r, s, weights } of this._blend) {
      t.fill(0);
      r.fill(0);
      s.fill(0);
      weights.t = weights.r = weights.s = 0;
    }
    for (const { clip, time, weight } of layers) {
      if (weight <= 0) continue;
      for (const channel of clip.channels) {
        const path = PATHS[channel.path];
        const blend = this._blend[channel.node];
        sampleTrack(channel, time, sample);
        addWeighted(blend[path], sample, weight);
        blend.weights[path] += weight;
      }
    }
  }

  /** Fills up with the rest pose what the clips leave open. */
  private _complete(node: number) {
    const blend = this._blend[node];
    const local = this._local[node];
    const rest = this._rest[node];
    for (const path of ['t', 'r', 's'] as const) {
      local[path].set(blend[path]);
      addWeighted(local[path], rest[path], 1 - Math.min(blend.weights[path], 1));
    }
    if (blend.weights.r > 0) normalizeQuaternion(local.r);
  }
}

function emptyPose(): NodePose {
  return { t: new Float64Array(3), r: new Float64Array(4), s: new Float64Array(3) };
}

/** Quaternions are added on the sum's own side, where a turn and its negative agree. */
function addWeighted(sum: Float64Array, value: Float64Array, weight: number) {
  let sign = 1;
  if (sum.length === 4) {
    const dot = sum[0] * value[0] + sum[1] * value[1] + sum[2] * value[2] + sum[3] * value[3];
    if (dot < 0) sign = -1;
  }
  for (let c = 0; c < sum.length; c++) sum[c] += value[c] * weight * sign;
}

/** Writes translation, unit quaternion and scale as a column-major matrix. */
export function composeTrs(
  t: ArrayLike<number>,
  r: ArrayLike<number>,
  s: ArrayLike<number>,
  out: Float32Array,
  offset: number,
) {
  const x = r[0];
  const y = r[1];
  const z = r[2];
  const w = r[3];
  out[offset] = (1 - 2 * (y * y + z * z)) * s[0];
  out[offset + 1] = 2 * (x * y + z * w) * s[0];
  out[offset + 2] = 2 * (x * z - y * w) * s[0];
  out[offset + 3] = 0;
  out[offset + 4] = 2 * (x * y - z * w) * s[1];
  out[offset + 5] = (1 - 2 * (x * x + z * z)) * s[1];
  out[offset + 6] = 2 * (y * z + x * w) * s[1];
  out[offset + 7] = 0;
  out[offset + 8] = 2 * (x * z + y * w) * s[2];
  out[offset + 9] = 2 * (y * z - x * w) * s[2];
  out[offset + 10] = (1 - 2 * (x * x + y * y)) * s[2];
  out[offset + 11] = 0;
  out[offset + 12] = t[0];
  out[offset + 13] = t[1];
  out[offset + 14] = t[2];
  out[offset + 15] = 1;
}

/** out = a × b for column-major matrices inside of longer arrays; `out` must not overlap the factors. */
function multiplyMatrices(
  a: Float32Array,
  aOffset: number,
  b: Float32Array,
  bOffset: number,
  out: Float32Array,
  outOffset: number,
) {
  for (let column = 0; column < 16; column += 4) {
    for (let row = 0; row < 4; row++) {
      let sum = 0;
      for (let k = 0; k < 4; k++) sum += a[aOffset + 4 * k + row] * b[bOffset + column + k];
      out[outOffset + column + row] = sum;
    }
  }
}
