/*
 * Builds simple pieces for the village: a bench, a bucket, an oar and a woodpile. Bench and
 * woodpile push a frame of their own and must pop it again, while bucket and oar work straight in
 * the caller's coordinates. Bench, bucket and oar vary only by their seed; the woodpile draws from
 * a stream, so it also advances the caller's sequence.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import type { Profile } from '../../render/kit/shapes/latheShape.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';

/** A bench that looks along +z, painted if it has a tint. */
export function addBench(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw = 0,
  length = 1.6,
  seed = 0.5,
  tint?: Rgb,
) {
  // Without a tint the wood stays bare: the third value is then 0. The offset gives the parts
  // different grain from one seed.
  const look = (offset: number) => ({ tint, data: woodData(seed + offset, 0.8, tint ? 0.55 : 0) });
  kit.pushAt(x, y, z, yaw);
  for (let i = 0; i < 3; i++) {
    // A step of 0.13 with slats 0.11 wide leaves gaps of 0.02.
    kit.box('wood', 0, 0.44, -0.13 + 0.13 * i, length, 0.04, 0.11, { ...look(0.1 * i), grain: 0 });
  }
  // The supports stand 0.15 in from each end, so the length has to be well over 0.3.
  for (const end of [-length / 2 + 0.15, length / 2 - 0.15]) {
    kit.box('wood', end, 0.21, -0.13, 0.07, 0.42, 0.07, { ...look(0.5), grain: 1 });
    kit.box('wood', end, 0.21, 0.13, 0.07, 0.42, 0.07, { ...look(0.6), grain: 1 });
    kit.box('wood', end, 0.4, 0, 0.06, 0.05, 0.4, { ...look(0.7), grain: 2 });
    kit.beam('wood', [end, 0.42, -0.2], [end, 0.9, -0.28], 0.06, 0.05, look(0.8));
  }
  // The tilt of 0.16 follows the back posts, which lean 0.08 over a rise of 0.48. The two boards'
  // z values lie on that same slope, so height, z and tilt belong together.
  kit.box('wood', 0, 0.68, -0.245, length, 0.1, 0.03, { ...look(0.3), grain: 0, rx: -0.16 });
  kit.box('wood', 0, 0.84, -0.27, length, 0.1, 0.03, { ...look(0.4), grain: 0, rx: -0.16 });
  kit.pop();
}

/** Up the outside, over a rolled rim and down to the floor inside. */
const BUCKET: Profile = [
  [0, 0],
  [0.1, 0],
  [0.1, 0],
  [0.135, 0.28],
  [0.142, 0.295],
  [0.13, 0.29],
  [0.095, 0.03],
  [0, 0.03],
];

export function addBucket(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  color: Rgb = propPalette.blue,
  seed = 0.5,
) {
  kit.lathe('hard', x, y, z, BUCKET, { segs: 12, tint: color, data: hardData(seed) });
  // Half a ring of radius 0.14 at a height of 0.29, so that its ends meet the rim.
  kit.torus('hard', x, y + 0.29, z, 0.14, 0.006, {
    rx: -Math.PI / 2,
    arc: Math.PI,
    radial: 4,
    tubular: 10,
    tint: propPalette.galv,
    data: hardData(seed, 0.2, 0.8, 0.4),
  });
}

const BLADE = 0.55;

/** An oar from its grip at `a` to the tip of its blade at `b`. */
export function addOar(kit: MeshKit, a: Point, b: Point, seed = 0.5, tint?: Rgb) {
  const length = Math.hypot(b[0] - a[0], b[1] - a[1], b[2] - a[2]);
  // The part of the way that is shaft: an oar of 2.2 has 1.65 / 2.2 = 0.75. The ends must lie more
  // than 0.55 apart, or the neck would no longer fall between them.
  const share = (length - BLADE) / length;
  const neck: Point = [
    a[0] + (b[0] - a[0]) * share,
    a[1] + (b[1] - a[1]) * share,
    a[2] + (b[2] - a[2]) * share,
  ];
  kit.rod('wood', a, neck, 0.022, 0.024, { data: woodData(seed, 0.55), capBot: true });
  // Only the blade takes the tint; the shaft stays bare wood.
  kit.beam('wood', neck, b, 0.14, 0.018, { tint, data: woodData(seed + 0.2, 0.5, tint ? 0.6 : 0) });
}

/** Firewood stacked in four courses along x, the logs' ends toward ±z. */
export function addWoodpile(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw: number,
  stream: Pick<RandomStream, 'range' | 'next'>,
) {
  kit.pushAt(x, y, z, yaw);
  for (const [course, logs] of [6, 6, 6, 5].entries()) {
    for (let j = 0; j < logs; j++) {
      // Four draws are made per log, in the order radius, length, turn and seed. Changing that
      // order changes the whole pile for a given stream.
      const radius = stream.range(0.055, 0.075);
      const length = 0.5 + stream.range(-0.05, 0.05);
      const turn = stream.range(-0.05, 0.05);
      // Odd courses shift by half a step, 0.08, so their logs lie over the gaps below. The top
      // course is odd and has five logs, from -0.42 to 0.22.
      const across = -0.5 + 0.16 * j + (course % 2 ? 0.08 : 0);
      // Laid along z from -0.25, so the back ends line up and the varying length shows in front,
      // between about 0.2 and 0.3. Adding the radius rests each log on its course's base, and
      // courses are 0.13 apart, twice the mean radius.
      kit.cyl('wood', across, radius + 0.13 * course, -0.25, radius, radius, length, {
        rx: Math.PI / 2,
        ry: turn,
        segs: 7,
        capBot: true,
        tint: [1.05, 0.95, 0.85],
        data: woodData(stream.next(), 0.35),
      });
    }
  }
  kit.pop();
}
