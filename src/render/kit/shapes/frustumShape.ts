/*
 * Builds the side as a strip of vertex pairs, bottom then top, and adds each wanted cap as a fan
 * with vertices of its own. The key is made of all the arguments, so the builder inside
 * `cachedShape` may depend on nothing else.
 */
import { CAP_U, cachedShape, type MeshData, meshData, repeatSnap } from './MeshData.ts';

/**
 * A round post or cone that stands on the origin. u runs up its side, or around it with `swapUV`; `repeat` is the
 * length after which the texture around it starts again.
 */
export function frustumShape(
  rTop: number,
  rBot: number,
  h: number,
  segs = 8,
  capTop = true,
  capBot = false,
  swapUV = false,
  repeat = 0,
): MeshData {
  const size = `${rTop.toFixed(4)},${rBot.toFixed(4)},${h.toFixed(4)}`;
  return cachedShape(`c${size},${segs},${capTop},${capBot},${swapUV},${repeat}`, () => {
    const idx: number[] = [];
    const p: number[] = [];
    const n: number[] = [];
    const uv: number[] = [];
    // The side's normal leans up by the taper: with `rBot` 1, `rTop` 0 and `h` 1, `slope` is 1,
    // `steep` is √2, and the normal at angle 0 is (0.71, 0.71, 0).
    const slope = (rBot - rTop) / h;
    const steep = Math.sqrt(1 + slope * slope);
    const mean = (rTop + rBot) / 2;
    const snapped = mean * repeatSnap(2 * Math.PI * mean, repeat);
    // The last pair lies on the first but carries the texture coordinate of a full turn, so the
    // texture doesn't run backwards across the seam.
    for (let i = 0; i <= segs; i++) {
      const angle = (2 * Math.PI * i) / segs;
      const cos = Math.cos(angle);
      const sin = Math.sin(angle);
      const around = angle * snapped;
      p.push(rBot * cos, 0, rBot * sin, rTop * cos, h, rTop * sin);
      for (const along of [0, h]) {
        n.push(cos / steep, slope / steep, sin / steep);
        if (swapUV) uv.push(around, along);
        else uv.push(along, around);
      }
      const b = i * 2;
      if (i < segs) idx.push(b, b + 1, b + 2, b + 1, b + 3, b + 2);
    }

    const addCap = (radius: number, y: number, up: 1 | -1) => {
      const centre = p.length / 3;
      p.push(0, y, 0);
      n.push(0, up, 0);
      uv.push(CAP_U, 0);
      for (let i = 0; i <= segs; i++) {
        const angle = (2 * Math.PI * i) / segs;
        const x = radius * Math.cos(angle);
        const z = radius * Math.sin(angle);
        p.push(x, y, z);
        n.push(0, up, 0);
        uv.push(x + CAP_U, z);
        // The last rim vertex closes the fan and starts no triangle.
        if (i === segs) continue;
        const rim = centre + 1 + i;
        if (up > 0) idx.push(centre, rim + 1, rim);
        else idx.push(centre, rim, rim + 1);
      }
    };
    if (capTop && rTop > 0) addCap(rTop, h, 1);
    if (capBot && rBot > 0) addCap(rBot, 0, -1);
    return meshData(p, n, uv, idx);
  });
}
