/*
 * Scatters a handful of columns without letting them merge too far, lathes each into a domed shaft
 * that leans outward, and sets them all on a low, lumpy base. Columns are drawn before any
 * geometry, since the tallest one sets the scale for the growth values. The random draws do not
 * depend on the level of detail, so the same random sequence gives the same colony at each level.
 */
import type { BufferGeometry } from 'three';
import { clamp, smoothstep } from '../../../math/numbers.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addDeformedIcosphere, addLatheRings, type LatheRing } from '../kit/surfaces.ts';

interface Column {
  x: number;
  z: number;
  radius: number;
  height: number;
  rnd: number;
}

const SPREAD = 0.36;
const SEGMENTS = [16, 9, 6] as const;
const STEPS = [5, 3, 1] as const;
const DOME_RINGS = [4, 2, 2] as const;
/** Subdivisions of the base. */
const BASE = [2, 1, 0] as const;

/** A colony of upright columns with domed tops on a low base. */
export function buildReefLobes(rng: Random, lod: number): BufferGeometry {
  const columns = drawColumns(rng);
  const top = Math.max(...columns.map(({ height, radius }) => height + radius));
  const builder = new ReefMeshBuilder();
  for (const column of columns) addColumn(builder, rng, lod, column);
  addBase(builder, rng, lod);
  builder.growByHeight(top);
  return builder.build({ radius: 0.14, strength: 1.3 });
}

function drawColumns(rng: Random): Column[] {
  const wanted = 5 + Math.floor(5 * rng());
  const columns: Column[] = [];
  // Aims for 5 to 9 columns but gives up after eight tries for each, so a crowded colony may get
  // fewer. The first try has no rivals and is accepted, so the list is never empty and `top` stays
  // finite.
  for (let attempt = 0; attempt < 8 * wanted && columns.length < wanted; attempt++) {
    const azimuth = 2 * Math.PI * rng();
    // The square root spreads the columns evenly over the disc; without it they would crowd the
    // centre.
    const distance = Math.sqrt(rng()) * SPREAD;
    const radius = randRange(rng, 0.07, 0.12);
    const x = distance * Math.cos(azimuth);
    const z = distance * Math.sin(azimuth);
    // Neighbours may overlap by a fifth: two columns of radius 0.1 need 0.16 between their axes.
    if (columns.some(other => Math.hypot(other.x - x, other.z - z) < 0.8 * (other.radius + radius))) continue;
    const height = randRange(rng, 0.18, 0.3) + 0.28 * (1 - distance / SPREAD);
    columns.push({ x, z, radius, height, rnd: rng() });
  }
  return columns;
}

function addColumn(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  { x, z, radius, height, rnd }: Column,
) {
  const steps = STEPS[lod];
  const domeRings = DOME_RINGS[lod];
  const rings: LatheRing[] = [];
  for (let k = 0; k <= steps; k++) {
    const s = k / steps;
    // A flared foot and a slightly swollen crown.
    const width = 1.25 - 0.25 * smoothstep(0, 0.4, s) + 0.12 * smoothstep(0.6, 0.95, s);
    rings.push({ radius: radius * width, y: -0.03 + s * height, data: [0, 0, rnd] });
  }
  // Starts at 1 because the shaft already ends in the crown ring, whose factor of 1.12 the dome
  // carries on.
  for (let k = 1; k <= domeRings; k++) {
    const a = ((k / domeRings) * Math.PI) / 2;
    rings.push({
      radius: 1.12 * radius * Math.cos(a) + 0.001,
      y: height + 0.9 * radius * Math.sin(a),
      data: [0, 0, rnd],
    });
  }
  const noise = sineNoise3(rng, 4, 1.5, 4);
  const lumps = (angle: number, ring: number) =>
    1 + 0.06 * noise(Math.cos(angle), 0.3 * ring, Math.sin(angle));
  const mark = builder.mark;
  addLatheRings(builder, rings, SEGMENTS[lod], lumps, x, z);
  // Pushes the column away from the centre by less than 0.0225 at full height. For one at 0.3 the
  // factor is 0.056, a shift of about 0.017.
  const lean = (0.25 / Math.max(0.1, Math.hypot(x, z) + 0.1)) * 0.09;
  builder.reshape(position => {
    const up = clamp(position.y / height, 0, 1.2);
    position.x += x * lean * up;
    position.z += z * lean * up;
  }, mark);
  builder.recomputeNormals(mark);
}

function addBase(builder: ReefMeshBuilder, rng: Random, lod: number) {
  const noise = sineNoise3(rng, 4, 2, 4);
  const mark = builder.mark;
  addDeformedIcosphere(builder, BASE[lod], (u, out) => {
    const reach = 0.44 * (1 + 0.12 * noise(u.x, u.y, u.z));
    // Flattens the sphere to a mound that rises up to 0.16 but reaches just 0.02 below the ground.
    out.set(reach * u.x, Math.max((u.y >= 0 ? 0.16 : 0.02) * u.y, -0.03), reach * u.z);
    return undefined;
  });
  builder.recomputeNormals(mark);
}
