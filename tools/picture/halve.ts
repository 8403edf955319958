/** Means of two by two texels, three numbers each. */
export function halve(texels: ArrayLike<number>, width: number): Float32Array {
  const half = width / 2;
  return Float32Array.from({ length: texels.length / 4 }, (_, i) => {
    const texel = Math.floor(i / 3);
    const first = 3 * (2 * Math.floor(texel / half) * width + 2 * (texel % half)) + (i % 3);
    const below = first + 3 * width;
    return (texels[first] + texels[first + 3] + texels[below] + texels[below + 3]) / 4;
  });
}
