import { gridShape } from './gridShape.ts';
import { cachedShape, type MeshData } from './MeshData.ts';

/** A ring that lies flat, from +x toward +z over the angle `arc`: its centre line has radius `R`, its tube `r`. */
export function torusShape(R: number, r: number, radial = 6, tubular = 16, arc = 2 * Math.PI): MeshData {
  const key = `t${R.toFixed(4)},${r.toFixed(4)},${radial},${tubular},${arc.toFixed(3)}`;
  return cachedShape(key, () =>
    gridShape(tubular, radial, (i, j) => {
      const s = (arc * i) / tubular;
      const c = (2 * Math.PI * j) / radial;
      const out = R + r * Math.cos(c);
      return {
        p: [out * Math.cos(s), r * Math.sin(c), out * Math.sin(s)],
        n: [Math.cos(c) * Math.cos(s), Math.sin(c), Math.cos(c) * Math.sin(s)],
        uv: [s * R, c * r],
      };
    }),
  );
}
