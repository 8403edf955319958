/*
 * Scatters small pieces over a disc, each either a capped tube or a squashed lump. A piece takes
 * the same number of random draws at every level of detail, so with the same sequence a coarser
 * level keeps the first pieces of the finer one. A piece's data is drawn before its shape and is
 * the same for all its vertices.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';
import { sweepTube } from '../kit/sweepTube.ts';

const PIECES = [12, 6, 3] as const;

/** Broken sticks and lumps; some are bleached, on others turf has grown. */
export function buildReefRubble(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  for (let piece = 0; piece < PIECES[lod]; piece++) {
    const azimuth = 2 * Math.PI * rng();
    const distance = Math.sqrt(rng()) * 0.28;
    const x = distance * Math.cos(azimuth);
    const z = distance * Math.sin(azimuth);
    const rnd = rng();
    const bleached = rng() < 0.4 ? 1 : 0;
    if (rng() < 0.55) addStick(builder, rng, lod, x, z, [0, bleached, rnd]);
    else addLump(builder, rng, lod, x, z, [0, 0.5 * bleached, rnd]);
  }
  return builder.build({ radius: 0.05, strength: 1 });
}

type Data = readonly [number, number, number];

function addStick(builder: ReefMeshBuilder, rng: Random, lod: number, x: number, z: number, data: Data) {
  const heading = 2 * Math.PI * rng();
  const length = randRange(rng, 0.05, 0.14);
  const radius = randRange(rng, 0.008, 0.014);
  const direction = new Vector3(Math.cos(heading), randRange(rng, -0.1, 0.25), Math.sin(heading)).normalize();
  // Lifted by less than its radius, so the stick sinks slightly into the ground instead of resting
  // on a line.
  const start = new Vector3(x, 0.7 * radius, z);
  sweepTube(builder, [start, start.clone().addScaledVector(direction, length)], [radius, 0.8 * radius], {
    sides: lod === 0 ? 5 : 3,
    cap: true,
    data: () => data,
  });
}

function addLump(builder: ReefMeshBuilder, rng: Random, lod: number, x: number, z: number, data: Data) {
  const size = randRange(rng, 0.025, 0.07);
  const noise = sineNoise3(rng, 3, 2, 4);
  const mark = builder.mark;
  addDeformedIcosphere(builder, lod === 0 ? 1 : 0, (u, out) => {
    const r = size * (1 + 0.3 * noise(u.x, u.y, u.z));
    // Squashed to 0.6 in height and cut flat at −0.01. A lump of size 0.05 without noise tops out
    // at 0.045.
    out.set(x + r * u.x, Math.max(0.3 * size + 0.6 * r * u.y, -0.01), z + r * u.z);
    return data;
  });
  // Limited to this lump by the mark, since sticks already in the builder carry the normals that
  // `sweepTube` gave them.
  builder.recomputeNormals(mark);
}
