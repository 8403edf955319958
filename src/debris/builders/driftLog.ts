import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { cachedShape, type MeshData } from '../../render/kit/shapes/MeshData.ts';
import { valueNoise3 } from '../rocks/rockNoise.ts';
import { hash1, hash4 } from './hashes.ts';
import { loftRings } from './loftRings.ts';

const RINGS = 18;
const COLUMNS = 12;
export const DRIFT_LOGS = 6;

/**
 * A trunk that the sea has worn: 1 long along x and about 1 thick, bent, fluted, with a flared root end and a
 * broken tip. Stretch it to its size.
 */
export function driftLogGeometry(variant: number): MeshData {
  return cachedShape(`driftLog${variant}`, () => {
    const bend = 0.9 * (hash1(variant + 0.1) - 0.5);
    const twist = 2 * (hash1(variant + 0.2) - 0.5);
    const knot = 0.25 + 0.5 * hash1(variant + 0.3);
    const knotAngle = 2 * Math.PI * hash1(variant + 0.4);
    const rings = Array.from({ length: RINGS }, (_, i) => {
      // Closer together at both ends, where the wood is broken.
      const t = 0.5 - 0.5 * Math.cos((Math.PI * i) / (RINGS - 1));
      const flare = 1 + 0.5 * Math.max(0, 1 - t / 0.16) ** 2;
      const end = i === 0 || i === RINGS - 1 ? 0.25 : i === 1 || i === RINGS - 2 ? 0.82 : 1;
      const thickness = 0.5 * lerp(0.9, 0.55, t) * flare * end;
      const y = bend * (Math.sin(Math.PI * t) - 0.6) * 0.5;
      const z = 0.5 * (hash1(variant + 0.5) - 0.5) * Math.sin(2 * Math.PI * t);
      return Array.from({ length: COLUMNS }, (_, j) => {
        const angle = (2 * Math.PI * j) / COLUMNS;
        const grain = angle + twist * t;
        const flutes =
          0.09 * valueNoise3(2.2 * Math.cos(grain), 2.2 * Math.sin(grain), 2.5 * t, variant, hash4);
        const near = Math.cos(angle - knotAngle) - 1 - 90 * (t - knot) ** 2;
        const r = thickness * (1 + flutes + 0.45 * Math.exp(4 * near));
        const torn = end < 1 ? 0.025 * (hash1(31 * variant + 7 * i + j) - 0.5) : 0;
        return new Vector3(t - 0.5 + torn, y + r * Math.cos(angle), z + r * Math.sin(angle));
      });
    });
    return loftRings(rings, {
      closed: true,
      uvOf: (j, i) => [(3 * i) / (RINGS - 1), (0.5454 * j) / COLUMNS],
    });
  });
}
