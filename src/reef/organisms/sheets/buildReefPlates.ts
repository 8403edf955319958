/*
 * Stacks two or three plates around a lathed stalk that stands on a rounded base. The tiers'
 * heights are drawn first, since the stalk's height depends on them; each plate then gets its own
 * shape function, sampled for its faces and its outer rim. Normals are computed last, over the
 * whole mesh.
 */
import type { BufferGeometry } from 'three';
import { addSheetFaces, addSheetRim, type SheetShape } from '../kit/addSheet.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addDeformedIcosphere, addLatheRings } from '../kit/surfaces.ts';

const GRID = [
  [12, 4],
  [8, 2],
  [4, 1],
] as const;

/** Plate coral: two or three tiers around a stalk. */
export function buildReefPlates(rng: Random, lod: number): BufferGeometry {
  const [columns, rows] = GRID[lod];
  const builder = new ReefMeshBuilder();
  const tiers = 2 + Math.floor(2 * rng());
  const yaw = 2 * Math.PI * rng();
  const heights = [0.05];
  // Each tier builds on the one below, for example 0.05, 0.16 and 0.27, which puts the stalk's top
  // at 0.28.
  for (let k = 1; k < tiers; k++) heights.push(heights[k - 1] + randRange(rng, 0.09, 0.13));
  const top = heights[tiers - 1] + 0.01;
  addLatheRings(
    builder,
    [
      { radius: 0.07, y: -0.02 },
      { radius: 0.05, y: 0.5 * top, data: [0.2, 0, 0] },
      { radius: 0.04, y: top, data: [0.3, 0, 0] },
      { radius: 0.002, y: top + 0.015, data: [0.3, 0, 0] },
    ],
    lod === 0 ? 8 : 5,
  );
  for (const [tier, height] of heights.entries()) {
    const [shape, rnd] = drawTier(rng, yaw, tier, height);
    addSheetFaces(builder, columns, rows, shape);
    addSheetRim(builder, columns, shape, 1, rnd);
  }
  addDeformedIcosphere(builder, 2 - lod, (u, out) => {
    // The dome is 0.12 high above the ground but only 0.02 deep below it.
    out.set(0.1 * u.x, Math.max((u.y >= 0 ? 0.12 : 0.02) * u.y, -0.02), 0.1 * u.z);
    return undefined;
  });
  builder.recomputeNormals();
  return builder.build({ radius: 0.1, strength: 1.1 });
}

function drawTier(rng: Random, yaw: number, tier: number, height: number): [SheetShape, rnd: number] {
  // Upper tiers are smaller: 100%, 82%, then 64% of the drawn radius.
  const radius = randRange(rng, 0.26, 0.38) * (1 - 0.18 * tier);
  const centre = yaw + randRange(rng, -0.5, 0.5) + 0.4 * tier;
  const arc = randRange(rng, 2, 3.2);
  const tilt = randRange(rng, 0.05, 0.2);
  const noise = sineNoise3(rng, 3, 2, 4);
  const rnd = rng();
  const shape: SheetShape = (u, v, side, out) => {
    const angle = centre + (u - 0.5) * arc;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    const narrowed = 1 - 0.35 * (Math.abs(u - 0.5) * 2) ** 2;
    const r = 0.03 + v * radius * narrowed * (1 + 0.08 * noise(cos, 0, sin));
    // The plate climbs and then droops. With radius 0.3 and tilt 0.05 the rim ends at 0.015 −
    // 0.018, slightly below its start, before the noise.
    const rise = v * radius * tilt - 0.06 * v * v * radius + 0.012 * v * noise(2 * cos, 1, 2 * sin);
    out.set(r * cos, height + rise + side * 0.006 * (1 - 0.5 * v), r * sin);
    // The second value tells the upper face from the underside.
    return [v, side > 0 ? 1 : 0, rnd];
  };
  return [shape, rnd];
}
