import type { FishShape } from '../FishShape.ts';
import { type FishLod, fishDetail } from './fishDetail.ts';

const CLOSE = 0.0001;

/** Where the body has its rings (`u`): closer toward the head, and one at the corner of the mouth. */
export function fishStations(shape: FishShape, lod: FishLod, u0: number, u1: number): number[] {
  const { stations: count, firstStation, ringAtMouth } = fishDetail[lod];
  const stations = Array.from({ length: count + 1 }, (_, k) => 0.6 * (k / count) ** 1.55 + 0.4 * (k / count));
  stations[0] = firstStation;
  if (ringAtMouth) {
    const { corner } = shape.mouth;
    let nearest = 1;
    for (let k = 2; k < count; k++) {
      if (Math.abs(stations[k] - corner) < Math.abs(stations[nearest] - corner)) nearest = k;
    }
    stations[nearest] = corner;
  }
  const kept = stations.filter(u => u >= u0 - 1e-6 && u <= u1 + 1e-6);
  if (u0 > 0 && kept[0] > u0 + CLOSE) kept.unshift(u0);
  if (kept[kept.length - 1] < u1 - CLOSE) kept.push(u1);
  return kept;
}
