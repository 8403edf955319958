/** Each texel four times, for drafts of what is finer when it is finished; three numbers each. */
export function double(texels: ArrayLike<number>, width: number): Float32Array {
  return Float32Array.from({ length: texels.length * 4 }, (_, i) => {
    const texel = Math.floor(i / 3);
    const [x, y] = [texel % (2 * width), Math.floor(texel / (2 * width))];
    return texels[3 * (Math.floor(y / 2) * width + Math.floor(x / 2)) + (i % 3)];
  });
}
