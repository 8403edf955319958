/** Below it the cover is too thin to tell the ink's colour. */
const FAINT = 16;

/**
 * Gives the bare texels between the ink the colour of the ink nearby, so that neither filtering nor smaller
 * mip levels mix a dark rim into the letters. `texels` is RGBA with sides that are powers of two.
 */
export function spreadInk(texels: Uint8Array, width: number): Uint8Array {
  const height = texels.length / (4 * width);
  const isBare = (i: number) => texels[i | 3] < FAINT;
  const inks = Float32Array.from(texels, (value, i) =>
    isBare(i) ? 0 : i % 4 === 3 ? value : value * texels[i | 3],
  );
  const result = texels.slice();
  fillBare(inks, width, height).forEach((value, i) => {
    if (i % 4 < 3 && isBare(i)) result[i] = Math.round(value);
  });
  return result;
}

/** Takes colours times alpha, and answers plain colours that have no holes. */
function fillBare(inks: Float32Array, width: number, height: number): Float32Array {
  const half = width / 2;
  let coarse: Float32Array | undefined;
  if (width > 1 && height > 1) {
    const sums = new Float32Array(inks.length / 4);
    inks.forEach((value, i) => {
      const texel = Math.floor(i / 4);
      const x = (texel % width) >> 1;
      const y = Math.floor(texel / width) >> 1;
      sums[4 * (y * half + x) + (i % 4)] += value / 4;
    });
    coarse = fillBare(sums, half, height / 2);
  }
  return inks.map((value, i) => {
    const alpha = inks[i | 3];
    if (alpha > 0) return i % 4 < 3 ? value / alpha : alpha;
    const texel = Math.floor(i / 4);
    const x = (texel % width) >> 1;
    const y = Math.floor(texel / width) >> 1;
    return coarse?.[4 * (y * half + x) + (i % 4)] ?? 0;
  });
}
