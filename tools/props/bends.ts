import { blur } from './shade.ts';
import type { Texels } from './Texels.ts';

/** How sharply the skin bends at each texel, the mean of two directions: one over the radius, above 0 where it bulges. */
export function bends(texels: Texels): Float32Array {
  const { chart, side } = texels;
  const result = new Float32Array(chart.length);
  const [one, other] = [new Float64Array(9), new Float64Array(9)];
  for (let texel = 0; texel < chart.length; texel++) {
    if (chart[texel] < 0) continue;
    for (const step of [2, 2 * side]) {
      const [a, b] = [texel - step, texel + step].map(i => (chart[i] === chart[texel] ? i : texel));
      if (a === b) continue;
      texels.read(a, one);
      texels.read(b, other);
      let [turn, length] = [0, 0];
      for (let k = 0; k < 3; k++) {
        const way = other[k] - one[k];
        turn += way * (other[k + 3] - one[k + 3]);
        length += way * way;
      }
      result[texel] += turn / (2 * length + 1e-9);
    }
  }
  return blur(texels, blur(texels, result));
}
