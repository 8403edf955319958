/*
 * Wraps a cluster of random ellipsoids in a single deformed sphere. For each vertex a ray from the
 * origin finds the farthest exit from the cluster, noise adds relief, and the result is drawn in
 * near the ground and cut off below it. The highest vertex is recorded on the way, so growth by
 * height has to wait until the sphere is finished. The style sets the cluster's proportions, its
 * relief and the sphere's subdivisions.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { smoothstep } from '../../../math/numbers.ts';
import { type Ellipsoid, ellipsoidUnionRadius } from '../kit/ellipsoids.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';

type Range = readonly [lo: number, hi: number];

interface RockStyle {
  /** How many ellipsoids the rock is made of, both ends included. */
  count: Range;
  /**
   * Greatest distance of an ellipsoid's centre from the vertical axis.
   */
  spread: number;
  size: Range;
  flat: Range;
  lift: number;
  /** Relief: its share of the radius, its waves, and the finer share that only the nearest level has. */
  bumps: number;
  bumpF: Range;
  fine: number;
  /** How far the foot is drawn in. */
  undercut: number;
  ridged: boolean;
  /** Subdivisions by level of detail. */
  ico: readonly number[];
}

/**
 * Three levels of detail; only the slab lists a fourth, so a `lod` of 3 is valid for it alone.
 */
const rockIcoLevels = [3, 2, 1] as const;

const rockStyles = {
  rock: {
    count: [4, 7],
    spread: 0.24,
    size: [0.18, 0.32],
    flat: [0.55, 0.85],
    lift: 0.12,
    bumps: 0.1,
    bumpF: [5, 11],
    fine: 0.04,
    undercut: 0.35,
    ridged: true,
    ico: rockIcoLevels,
  },
  slab: {
    count: [10, 16],
    spread: 0.4,
    size: [0.12, 0.22],
    flat: [0.3, 0.55],
    lift: 0.02,
    bumps: 0.06,
    bumpF: [5, 11],
    fine: 0.03,
    undercut: 0.1,
    ridged: false,
    ico: [4, 3, 2, 1],
  },
  boulder: {
    count: [3, 6],
    spread: 0.18,
    size: [0.24, 0.38],
    flat: [0.6, 0.9],
    lift: 0.08,
    bumps: 0.06,
    bumpF: [3, 7],
    fine: 0.012,
    undercut: 0.25,
    ridged: false,
    ico: rockIcoLevels,
  },
  knobby: {
    count: [7, 12],
    spread: 0.26,
    size: [0.12, 0.2],
    flat: [0.8, 1],
    lift: 0.1,
    bumps: 0.03,
    bumpF: [8, 14],
    fine: 0.01,
    undercut: 0.1,
    ridged: false,
    ico: rockIcoLevels,
  },
} as const satisfies Record<string, RockStyle>;

/** The dead coral that carries the reef: flat ellipsoids under one skin. */
export function buildReefRock(rng: Random, lod: number, name: keyof typeof rockStyles): BufferGeometry {
  const style: RockStyle = rockStyles[name];
  const ellipsoids = drawEllipsoids(rng, style);
  const bump = sineNoise3(rng, 7, ...style.bumpF);
  // Drawn at every level although only level 0 reads it, so the random sequence advances equally
  // for all.
  const fine = sineNoise3(rng, 8, 14, 26);
  const builder = new ReefMeshBuilder();
  const ray = new Vector3();
  let top = 0;
  addDeformedIcosphere(builder, style.ico[lod], (u, out) => {
    // Rays into the lower half are pulled toward the horizontal, which widens the foot.
    ray.set(u.x, u.y < 0 ? 0.3 * u.y : u.y, u.z).normalize();
    const b = bump(u.x, u.y, u.z);
    // Ridged relief peaks where the noise crosses zero, which makes crests: with `bumps` 0.1, b =
    // 0 gives +0.06 and b = 1 gives −0.1.
    let relief = style.bumps * (style.ridged ? 0.6 - 1.6 * b * b : b);
    if (lod === 0) relief += style.fine * fine(u.x, u.y, u.z);
    out.copy(ray).multiplyScalar(ellipsoidUnionRadius(ray, ellipsoids, 0.12) * (1 + relief));
    // At or below the ground the rock shrinks to 1 − `undercut` / 2, which is 0.825 for 0.35. The
    // effect fades out by a height of 0.14.
    const drawnIn = 1 - 0.5 * style.undercut * (1 - smoothstep(0, 0.14, out.y));
    out.x *= drawnIn;
    out.z *= drawnIn;
    if (u.y < 0) out.y = Math.max(out.y, -0.05);
    top = Math.max(top, out.y);
    // Halving the coordinates stretches the noise to twice its size, so this value varies in
    // broader patches than the relief.
    return [0, 0, 0.5 + 0.5 * bump(u.x / 2, u.y / 2, u.z / 2)];
  });
  builder.growByHeight(top);
  builder.recomputeNormals();
  return builder.build({ radius: 0.16, strength: 0.55 });
}

function drawEllipsoids(rng: Random, { count, spread, size, flat, lift }: RockStyle): Ellipsoid[] {
  const [fewest, most] = count;
  // The + 1 makes the upper bound reachable: [4, 7] yields 4, 5, 6 or 7.
  const total = fewest + Math.floor(rng() * (most - fewest + 1));
  return Array.from({ length: total }, (_, k) => {
    const azimuth = 2 * Math.PI * rng();
    // The first ellipsoid stays near the axis and is 15% larger, giving the cluster a core.
    const distance = Math.sqrt(rng()) * spread * (k === 0 ? 0.3 : 1);
    const s = randRange(rng, ...size) * (k === 0 ? 1.15 : 1);
    const f = randRange(rng, ...flat);
    const y = lift + randRange(rng, -0.05, 0.06);
    const rx = s * randRange(rng, 0.85, 1.2);
    const rz = s * randRange(rng, 0.85, 1.2);
    // With the factor of 1.6, a `flat` of 0.55 means a vertical radius of 0.88 `s`.
    return [distance * Math.cos(azimuth), y, distance * Math.sin(azimuth), rx, 1.6 * s * f, rz];
  });
}
