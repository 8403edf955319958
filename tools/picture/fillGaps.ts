/**
 * Gives texels of weight 0 the colours around them, so that neither filtering nor smaller mip levels mix anything
 * else into what is painted. They take them from the same picture at half the size, whose own gaps are filled first.
 * `colours` has three numbers a texel; the sides are powers of two.
 */
export function fillGaps(colours: Float32Array, weights: ArrayLike<number>, width: number) {
  const count = weights.length;
  if (width === 1 || count === width) return;
  const half = width / 2;
  const coarseOf = (texel: number) => Math.floor(texel / (2 * width)) * half + ((texel % width) >> 1);
  const coarse = new Float32Array((3 * count) / 4);
  const sums = new Float32Array(count / 4);
  for (let texel = 0; texel < count; texel++) {
    const weight = weights[texel];
    if (weight === 0) continue;
    const to = coarseOf(texel);
    sums[to] += weight;
    for (let k = 0; k < 3; k++) coarse[3 * to + k] += weight * colours[3 * texel + k];
  }
  for (let i = 0; i < coarse.length; i++) coarse[i] /= sums[Math.floor(i / 3)] || 1;
  fillGaps(coarse, sums, half);
  for (let texel = 0; texel < count; texel++) {
    if (weights[texel] > 0) continue;
    const from = 3 * coarseOf(texel);
    for (let k = 0; k < 3; k++) colours[3 * texel + k] = coarse[from + k];
  }
}
