/*
 * Builds the mound as a dome of uneven rings around a centre, then scatters closed five-cornered
 * chunks over its surface. Mound and chunks take their heights from `moundHeight`, so the chunks
 * sit on the ice. They also draw from one random stream, so an added or dropped call changes
 * everything after it.
 */
import { type BufferGeometry, Euler, Vector3 } from 'three';
import { seededRandom } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import { FishMeshBuilder } from '../mesh/FishMeshBuilder.ts';

const DETAIL = [
  { rings: 6, around: 24, chunks: 170 },
  { rings: 3, around: 12, chunks: 50 },
] as const;

/** Corners of a chunk before it is made uneven, and its faces. */
const CORNERS = [
  [1, 0.2, 0.1],
  [-0.6, 0.9, 0.2],
  [-0.5, -0.4, 0.9],
  [0.1, -0.6, -0.9],
  [0.3, 0.8, -0.5],
];
const FACES = [
  [0, 1, 2],
  [0, 2, 3],
  [0, 3, 4],
  [0, 4, 1],
  [1, 4, 3],
  [1, 3, 2],
];

/** Crushed ice, of radius 1: a mound with loose chunks on it. */
export function buildIceMound(lod: 0 | 1 = 0): BufferGeometry {
  const { rings, around, chunks } = DETAIL[lod];
  const random = seededRandom(17);
  const builder = new FishMeshBuilder();
  const add = (x: number, y: number, z: number) => builder.v(x, y, z, 0, FishPart.ICE, random(), random());

  // The angle runs on while the finished ring is reversed, which sets the side its faces look to.
  const ringAt = (radius: number, height: (angle: number) => number) =>
    Array.from({ length: around }, (_, j) => {
      const angle = (2 * Math.PI * j) / around;
      return add(radius * Math.cos(angle), height(angle), radius * Math.sin(angle));
    }).reverse();
  const center = builder.v(0, moundHeight(0, 0), 0, 0, FishPart.ICE, 0.5, 0.5);
  const mound = Array.from({ length: rings }, (_, k) => {
    const radius = (k + 1) / rings;
    return ringAt(radius, angle => moundHeight(radius, angle));
  });
  // The last ring lies lower and further in than the rim, so the mound's edge continues as a
  // skirt.
  builder.dome(center, [...mound, ringAt(0.8, () => -0.35)]);

  for (let k = 0; k < chunks; k++) addChunk(builder, random);
  return builder.build();
}

function moundHeight(radius: number, angle: number): number {
  // The centre is 0.18 high; at the rim the waves leave between −0.005 and 0.045.
  return 0.16 * (1 - radius * radius) + 0.025 * radius * Math.sin(5 * angle + 7 * radius) + 0.02;
}

function addChunk(builder: FishMeshBuilder, random: () => number) {
  // The root spreads chunks evenly over the area; without it they would crowd the centre. A draw
  // of 0.25 gives 0.46.
  const radius = 0.92 * Math.sqrt(random());
  const angle = 2 * Math.PI * random();
  const size = 0.06 + 0.09 * random();
  const turn = new Euler(6 * random(), 6 * random(), 6 * random());
  const corners = CORNERS.map(corner => {
    const [x, y, z] = corner.map(c => c * (0.7 + 0.6 * random()) * size);
    return new Vector3(x, y, z).applyEuler(turn);
  });
  const data = [random(), random()] as const;
  for (const face of FACES) {
    const [a, b, c] = face.map(corner => corners[corner]);
    const normal = b.clone().sub(a).cross(c.clone().sub(a));
    // The chunk surrounds its own origin, so a normal pointing against the sum of the corners
    // looks inward, and two corners are swapped.
    const looksIn = normal.dot(a.clone().add(b).add(c)) < 0;
    // Corners of its own keep each face flat.
    const [i, j, k] = (looksIn ? [a, c, b] : [a, b, c]).map(({ x, y, z }) =>
      builder.v(
        radius * Math.cos(angle) + x,
        moundHeight(radius, angle) + 0.8 * y,
        radius * Math.sin(angle) + z,
        0,
        FishPart.ICE,
        ...data,
      ),
    );
    builder.tri(i, j, k);
  }
}
