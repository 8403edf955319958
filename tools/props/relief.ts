import type { Texels } from './Texels.ts';

/**
 * Normals from heights, three numbers a texel. A board has fewer texels along its grain than across. The game
 * takes its axes from how u and v grow over the surface, the faster one at length 1: slopes count by the finer
 * texel.
 */
export function relief(texels: Texels, height: Float32Array): Float32Array {
  const { chart, side } = texels;
  const normals = new Float32Array(3 * height.length);
  const here = new Float64Array(9);
  const there = new Float64Array(9);
  const rise = (texel: number, step: number) => {
    let sum = 0;
    let length = 0;
    let count = 0;
    for (const neighbour of [texel - step, texel + step]) {
      if (chart[neighbour] !== chart[texel]) continue;
      texels.read(neighbour, there);
      sum += (height[neighbour] - height[texel]) * Math.sign(neighbour - texel);
      length += Math.hypot(there[0] - here[0], there[1] - here[1], there[2] - here[2]);
      count++;
    }
    return count ? { rise: sum / count, size: length / count } : { rise: 0, size: Infinity };
  };
  for (let texel = 0; texel < height.length; texel++) {
    if (chart[texel] < 0) continue;
    texels.read(texel, here);
    const right = rise(texel, 1);
    const down = rise(texel, side);
    const finest = Math.min(right.size, down.size);
    const [x, y] = [-right.rise / finest, down.rise / finest];
    const length = Math.hypot(x, y, 1);
    normals.set([x / length, y / length, 1 / length], 3 * texel);
  }
  return normals;
}
