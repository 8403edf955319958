import { BufferAttribute, BufferGeometry, Vector3 } from 'three';
import type { BoatBuilder } from '../boatParts.ts';
import { fillDegenerateNormals, orientWinding } from '../partFaces.ts';
import { gridSurface } from '../partSurfaces.ts';

const AFT = new Vector3(0, 0, -1);

/** The hull's outer skin and its transom. Its paint follows the place, not the part. */
export const buildHullShell: BoatBuilder = (parts, lines) => {
  const port = lines.stationParams(60).map(t => lines.station(t, 1));
  const starboard = port.map(station => station.map(({ x, y, z }) => new Vector3(-x, y, z)));
  const uvFn = ({ y, z }: Vector3) => [z, y] as const;
  parts.add('hull', gridSurface(port, { uvFn }));
  parts.add('hull', gridSurface(starboard, { uvFn, flip: true }));
  parts.add('hull', buildTransom(port[0]));
};

/** Closes the hull between the halves of its first station. */
function buildTransom(station: readonly Vector3[]): BufferGeometry {
  const points = station.flatMap(({ x, y, z }) => [new Vector3(x, y, z), new Vector3(-x, y, z)]);
  const indices: number[] = [];
  for (let i = 0; i < station.length - 1; i++) {
    const [port, starboard, portNext, starboardNext] = [2 * i, 2 * i + 1, 2 * i + 2, 2 * i + 3];
    // On the centreline both sides are one point.
    if (station[i].x > 1e-5) indices.push(port, starboard, portNext);
    indices.push(starboard, starboardNext, portNext);
  }
  const transom = new BufferGeometry().setFromPoints(points);
  const uvs = points.flatMap(({ x, y }) => [x, y]);
  transom.setAttribute('uv', new BufferAttribute(new Float32Array(uvs), 2));
  transom.setIndex(indices);
  orientWinding(transom, AFT);
  transom.computeVertexNormals();
  return fillDegenerateNormals(transom, AFT);
}
