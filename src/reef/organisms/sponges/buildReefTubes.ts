import type { BufferGeometry } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange, sineNoise3 } from '../kit/random.ts';
import { addLatheRings, type LatheRing } from '../kit/surfaces.ts';

type Range = readonly [lo: number, hi: number];

interface TubeForm {
  /** Fewest tubes, and how many more there may be. */
  count: Range;
  height: Range;
  foot: Range;
  /** Width of the mouth by that of the foot, and how late a tube widens to it. */
  flare: Range;
  exponent: number;
  wall: (foot: number) => number;
}

const forms = {
  tube: {
    count: [2, 5],
    height: [0.15, 0.42],
    foot: [0.022, 0.04],
    flare: [1, 1.25],
    exponent: 1,
    wall: foot => 0.28 * foot,
  },
  vase: {
    count: [1, 3],
    height: [0.25, 0.4],
    foot: [0.05, 0.08],
    flare: [1.8, 2.6],
    exponent: 1.6,
    wall: () => 0.006,
  },
} satisfies Record<string, TubeForm>;

const SEGMENTS = [12, 6, 4] as const;
const STEPS = [4, 2, 1] as const;

/** A cluster of tube sponges, or a few flaring vases. */
export function buildReefTubes(rng: Random, lod: number, name: keyof typeof forms): BufferGeometry {
  const form = forms[name];
  const count = form.count[0] + Math.floor(form.count[1] * rng());
  const builder = new ReefMeshBuilder();
  for (let tube = 0; tube < count; tube++) addTube(builder, rng, lod, form, tube === 0);
  return builder.build({ radius: 0.08, strength: 1.2 });
}

function addTube(builder: ReefMeshBuilder, rng: Random, lod: number, form: TubeForm, isFirst: boolean) {
  const azimuth = 2 * Math.PI * rng();
  const distance = isFirst ? 0 : randRange(rng, 0.03, 0.09);
  const x = distance * Math.cos(azimuth);
  const z = distance * Math.sin(azimuth);
  const height = randRange(rng, ...form.height);
  const foot = randRange(rng, ...form.foot);
  const flare = randRange(rng, ...form.flare);
  const lean = randRange(rng, 0.05, 0.25);
  const heading = Math.atan2(z, x) + randRange(rng, -0.4, 0.4);
  const rnd = rng();

  const widths = (s: number) => foot * (0.8 + (flare - 0.8) * s ** form.exponent);
  const rings: LatheRing[] = [];
  for (let k = 0; k <= STEPS[lod]; k++) {
    const s = k / STEPS[lod];
    rings.push({ radius: widths(s), y: -0.02 + s * height, data: [s, 0, rnd] });
  }
  rings.push(...innerWall(widths, height, form.wall(foot), lod, rnd));

  const noise = sineNoise3(rng, 3, 10, 20);
  const mark = builder.mark;
  const lumps = (angle: number, ring: number) => {
    // The inner wall has the lumps of the outer one, or they would cut through each other.
    const level = Math.round(STEPS[lod] * (rings[ring].data?.[0] ?? 0));
    return 1 + 0.05 * noise(Math.cos(angle), 0.4 * level, Math.sin(angle));
  };
  addLatheRings(builder, rings, SEGMENTS[lod], lumps);
  builder.reshape(position => {
    const leant = lean * Math.max(0, position.y);
    position.x += x + leant * Math.cos(heading);
    position.z += z + leant * Math.sin(heading);
  }, mark);
  builder.recomputeNormals(mark);
}

/** Down from the lip, inside a tube as wide as `widths` says; from afar a shallow cone closes the mouth. */
function innerWall(
  widths: (s: number) => number,
  height: number,
  wall: number,
  lod: number,
  rnd: number,
): LatheRing[] {
  const lip = height - 0.02;
  if (lod === 2) return [{ radius: 0.002, y: lip - 0.15 * height, data: [1, 1, rnd] }];
  const radius = widths(1) - wall;
  return [
    { radius, y: lip - 0.004, data: [1, 1, rnd] },
    // A vase narrows quickly below its lip.
    { radius: Math.min(0.85 * radius, widths(0.7) - wall), y: lip - 0.3 * height, data: [0.7, 1, rnd] },
    { radius: 0.004, y: lip - 0.6 * height, data: [0.4, 1, rnd] },
  ];
}
