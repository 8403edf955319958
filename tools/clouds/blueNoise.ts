import { seededRandom } from '../../src/math/numbers.ts';

/** Width of the Gaussian that measures how crowded a place is, in texels. */
const SIGMA = 1.7;

/**
 * A square tile of blue noise by the void-and-cluster method: every value occurs equally often, and texels of
 * similar value keep apart, also across the tile's borders.
 */
export function createBlueNoise(size: number, seed: number): Uint8Array {
  const count = size * size;
  const kernel = createKernel(size);
  const isSet = new Uint8Array(count);
  const energy = new Float32Array(count);

  const toggle = (texel: number) => {
    isSet[texel] ^= 1;
    const sign = isSet[texel] ? 1 : -1;
    const x = texel % size;
    const y = Math.floor(texel / size);
    for (let i = 0; i < count; i++) {
      const dx = (i - x + size) % size;
      const dy = (Math.floor(i / size) - y + size) % size;
      energy[i] += sign * kernel[dy * size + dx];
    }
  };
  const tightestCluster = () => extreme(energy, i => isSet[i] === 1, 1);
  const largestVoid = () => extreme(energy, i => isSet[i] === 0, -1);

  const random = seededRandom(seed);
  const seeds = Math.floor(count / 10);
  for (let placed = 0; placed < seeds; ) {
    const texel = Math.floor(random() * count);
    if (isSet[texel]) continue;
    toggle(texel);
    placed++;
  }
  // Spread the first texels evenly: move the most crowded one until it falls back into its own place.
  for (;;) {
    const from = tightestCluster();
    toggle(from);
    const to = largestVoid();
    toggle(to);
    if (from === to) break;
  }

  const rank = new Uint32Array(count);
  const start = isSet.slice();
  for (let i = seeds - 1; i >= 0; i--) {
    const texel = tightestCluster();
    toggle(texel);
    rank[texel] = i;
  }
  start.forEach((set, texel) => {
    if (set) toggle(texel);
  });
  for (let i = seeds; i < count; i++) {
    const texel = largestVoid();
    toggle(texel);
    rank[texel] = i;
  }
  return Uint8Array.from(rank, value => Math.floor((value * 256) / count));
}

function createKernel(size: number): Float32Array {
  return Float32Array.from({ length: size * size }, (_, i) => {
    const x = i % size;
    const y = Math.floor(i / size);
    const dx = Math.min(x, size - x);
    const dy = Math.min(y, size - y);
    return Math.exp(-(dx * dx + dy * dy) / (2 * SIGMA * SIGMA));
  });
}

function extreme(values: Float32Array, accept: (i: number) => boolean, sign: 1 | -1): number {
  let best = -1;
  for (let i = 0; i < values.length; i++) {
    if (accept(i) && (best < 0 || sign * values[i] > sign * values[best])) best = i;
  }
  return best;
}
