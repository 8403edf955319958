/*
 * Adds washed-up fishing gear to the site's kit: crumpled nets, floats and lengths of rope. Looks
 * that the caller leaves open come from the site's rand, so adding, dropping or moving a draw
 * changes everything drawn after it. Nets and ropes ask for the ground under each of their points
 * and so follow the slope, while a float takes one height at its centre and is built inside a
 * pushed frame that has to be popped again.
 */
import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { partMatrix } from '../../render/kit/poseMatrix.ts';
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { cutShape } from '../../render/kit/shapes/cutShape.ts';
import { latheShape, type Profile } from '../../render/kit/shapes/latheShape.ts';
import { hardData, type VertexData } from '../../render/kit/vertexData.ts';
import { addBuoy } from '../../village/props/buoys.ts';
import { type DebrisSite, pickFrom } from '../builders/DebrisSite.ts';
import { loftRings } from '../builders/loftRings.ts';

const NETS = [0x3f6f5f, 0x2f5f8a, 0xb0553a, 0x6a8a3a, 0x506070].map(hexColor);

interface NetOptions {
  /** Width and depth in metres. */
  w?: number;
  d?: number;
  tint?: Rgb;
}

/** A crumpled piece of net, perhaps with a float still on it. */
export function addNet(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  { w, d, tint }: NetOptions = {},
) {
  // A given width takes no draw, so passing one shifts the numbers that all later draws get.
  const width = w ?? 0.8 + 1.2 * rand();
  const depth = d ?? 0.5 + 0.8 * rand();
  const yaw = 2 * Math.PI * rand();
  const seed = rand();
  const color = tint ?? pickFrom(rand, NETS);
  const folds = 1 + 2.5 * rand();
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  const rows = Array.from({ length: 6 }, (_, j) => {
    const v = j / 5 - 0.5;
    return Array.from({ length: 8 }, (_, i) => {
      const u = i / 7 - 0.5;
      // The sheet narrows toward its first and last rows: at v = 0.5 the factor is 0.75 + 0.25 *
      // cos(1.5), about 0.77, against 1 in the middle. The random shift, at most 0.025 either way,
      // roughens the outline.
      const a = u * width * (0.75 + 0.25 * Math.cos(3 * v)) + (rand() - 0.5) * 0.05;
      const b = v * depth + (rand() - 0.5) * 0.05;
      const px = x + a * cos + b * sin;
      const pz = z - a * sin + b * cos;
      // Cutting the negative half waves to zero leaves flat net between ridges of up to 0.05.
      const fold = Math.max(0, Math.sin(2 * Math.PI * folds * u + 6 * seed)) * 0.05;
      // The hump falls to zero along the whole rim, so the edges stay near the ground.
      const hump = 0.02 * (1 - 2 * Math.abs(u)) * (1 - 2 * Math.abs(v));
      return new Vector3(px, ground(px, pz) + 0.01 + fold * (1 - 1.5 * Math.abs(v)) + hump, pz);
    });
  });
  const sheet = loftRings(rows, {
    closed: false,
    uvOf: (i, j) => [(width * i) / 7, (depth * j) / 5],
  });
  kit.part('net', sheet, 0, 0, 0, { tint: color, data: [seed, 0, 0.03 + 0.02 * rand(), 0] });
  if (rand() >= 0.5) return;
  // Taken from the finished row, random shift included, so that the float sits on the net's real
  // corner.
  const corner = rows[0][0];
  const { orange } = propPalette;
  const y = ground(corner.x, corner.z) + 0.075;
  const floatSeed = rand();
  addBuoy(kit, corner.x, y, corner.z, orange, orange, 2, floatSeed, {
    rz: Math.PI / 2,
    ry: 2 * Math.PI * rand(),
  });
}

/**
 * A pair of equal paints gives a float of one colour. Only the oval shows the second one.
 */
const PAINTS = (
  [
    [0xe8622a, 0xf2efe6],
    [0xf0a020, 0xf0a020],
    [0xc23b2e, 0xf2efe6],
    [0xf0c23a, 0x202020],
    [0xf2efe6, 0x2f6fa8],
    [0xe8622a, 0xe8622a],
    [0x3f7f55, 0xf0c23a],
    [0xd8d4c8, 0xd8d4c8],
  ] as const
).map(([first, second]) => [hexColor(first), hexColor(second)] as const);

/**
 * Radius and height from one end to the other. The length of 0.31 matters below: the shape is cut,
 * and centred, at half of it, 0.155.
 */
const OVAL: Profile = [
  [0, 0],
  [0.05, 0.008],
  [0.092, 0.035],
  [0.12, 0.09],
  [0.124, 0.15],
  [0.11, 0.22],
  [0.075, 0.275],
  [0.035, 0.302],
  [0, 0.31],
];

/**
 * A half circle of radius 0.1 about the origin. At k = 0 and k = 8 the remainder is zero, and the
 * radius becomes 0.001 instead of the cosine's near-zero value.
 */
const BALL: Profile = Array.from({ length: 9 }, (_, k) => {
  const angle = -Math.PI / 2 + (Math.PI * k) / 8;
  return [k % 8 ? 0.1 * Math.cos(angle) : 0.001, 0.1 * Math.sin(angle)] as const;
});

const CYLINDER: Profile = [
  [0.001, 0],
  [0.055, 0.004],
  [0.07, 0.02],
  [0.072, 0.17],
  [0.058, 0.188],
  [0.001, 0.19],
];

/**
 * Cut when the first oval float is laid, then shared by all later ones; size and paint must
 * therefore come from the frame and the part's options.
 */
let ovalHalves: ReturnType<typeof cutShape> | undefined;

/** What the sun leaves of paint. */
const FADED = 0.62;

/** A net's or trap's float that has come ashore, on its side and faded. */
export function addFloat({ kit, ground, rand }: DebrisSite, x: number, z: number) {
  const paints = pickFrom(rand, PAINTS);
  const fade = 0.08 + 0.3 * rand();
  const [first, second] = paints.map(
    ([r, g, b]): Rgb => [lerp(r, FADED, fade), lerp(g, FADED, fade), lerp(b, FADED, fade)],
  );
  const data = hardData(rand(), 0.12 + 0.25 * rand(), 0, 0.45 + 0.2 * rand());
  const isOval = rand() < 0.5;
  // The second draw happens only if the first ruled out an oval: half are ovals, 0.5 * 0.6 = 30 %
  // balls and the remaining 20 % cylinders.
  const isBall = !isOval && rand() < 0.6;
  const size = 0.85 + 0.3 * rand();
  const ry = 2 * Math.PI * rand();
  const tipped = (spread: number) => Math.PI / 2 + (rand() - 0.5) * spread;
  const g = ground(x, z);
  // Pushes a frame that the caller must pop. The height grows with the size, so that large and
  // small floats rest alike.
  const lay = (y: number, rz: number) =>
    kit.push(partMatrix(x, g + y * size, z, { ry, rz, sx: size, sy: size, sz: size }));

  if (isOval) {
    lay(0.105, tipped(0.25));
    ovalHalves ??= cutShape(latheShape(OVAL, 14, undefined, 1), 0.155);
    const [lower, upper] = ovalHalves;
    kit.part('hard', upper, 0, -0.155, 0, { tint: first, data });
    kit.part('hard', lower, 0, -0.155, 0, { tint: second, data });
  } else if (isBall) {
    lay(0.085, tipped(0.6));
    kit.lathe('hard', 0, 0, 0, BALL, { segs: 14, tint: first, data });
    // The ball's frame is closed before the ring's is opened, and the last pop of the function
    // then closes the ring's. That second frame has no scale, which is why the ring's measures are
    // multiplied by size.
    kit.pop();
    const reach = 0.1 * size;
    kit.pushAt(x + reach * Math.cos(ry), g + reach, z - reach * Math.sin(ry), ry, Math.PI / 2);
    kit.torus('hard', 0, 0, 0, 0.022 * size, 0.007 * size, { radial: 4, tubular: 8, tint: first, data });
  } else {
    lay(0.06, tipped(0.15));
    const worn: VertexData = hardData(rand(), 0.25 + 0.3 * rand(), 0, 0.85);
    kit.lathe('hard', 0, -0.095, 0, CYLINDER, { segs: 12, tint: first, data: worn });
  }
  kit.pop();
}

/** A length of rope, or a tangle of it, within 0.3 m of the point. */
export function addRope({ kit, ground, rand }: DebrisSite, x: number, z: number, tangled = false) {
  const seed = rand();
  const radius = 0.007 + 0.006 * rand();
  const tint = rand() < 0.65 ? propPalette.rope : propPalette.ropeBlue;
  const start = 2 * Math.PI * rand();
  const turns = tangled ? 2.6 + 1.6 * rand() : 0.35 + 0.5 * rand();
  const wobble = 2 * Math.PI * rand();
  // About twelve steps a turn keep the curve round: 2.6 turns give 32 + 4 = 36 steps, hence 37
  // points.
  const steps = Math.ceil(12 * turns) + 4;
  const path = Array.from({ length: steps + 1 }, (_, k) => {
    const t = k / steps;
    const angle = start + 2 * Math.PI * turns * t;
    // The loops of a tangle differ in size, and none lies quite on the one before.
    const reach = tangled
      ? 0.13 + 0.05 * Math.sin(0.7 * angle + wobble)
      : 0.27 - 0.16 * t + 0.03 * Math.sin(9 * t + wobble);
    const drift = tangled ? 0.1 : 0;
    const px = x + reach * Math.cos(angle) + drift * Math.cos(0.43 * angle + wobble);
    const pz = z + reach * Math.sin(angle) + drift * Math.sin(0.61 * angle);
    // Lifts a tangle by up to twice the rope's radius. The last factor grows from 0 to 1 over the
    // first turn, so the rope starts on the ground.
    const rise = tangled ? radius * (1 + Math.sin(2.3 * angle)) * Math.min(1, turns * t) : 0;
    return new Vector3(px, ground(px, pz) + 0.7 * radius + rise, pz);
  });
  kit.tube('rope', path, radius, { radial: 5, tint, data: [seed, 0, 0, 0] });
}
