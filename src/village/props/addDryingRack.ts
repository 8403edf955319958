/*
 * Builds a rack from two trestles and three bars, then fills each bar with evenly spaced slots for
 * fish. Two sources of chance are kept apart: the optional stream decides which slots are empty
 * and how long the fish are, while a generator made from the seed supplies the small shifts and
 * bends. The bars' table also places the trestles' rungs, so both follow a change there.
 */
import { seededRandom } from '../../math/numbers.ts';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { RandomStream } from '../RandomStream.ts';
import { addDisplayFish } from './fishDisplay.ts';
import { addHangLoop } from './hangers.ts';

const SPECIES = ['jack', 'mullet', 'redSnapper', 'mullet'];

/** Height and place across the rack. */
const BARS = [
  [1.95, 0],
  [1.25, -0.36],
  [1.25, 0.36],
];

/** Split fish hung by their tails from three bars along x. With a stream some have been taken already. */
export function addDryingRack(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw: number,
  width = 2.6,
  seed = 0.5,
  stream?: RandomStream,
) {
  kit.pushAt(x, y, z, yaw);
  for (const end of [-width / 2, width / 2]) addTrestle(kit, end, seed);

  // The same seed gives the same jitter. An empty slot draws none, so the fish after it take over
  // its values.
  const jitter = new RandomStream(seededRandom(Math.floor(seed * 2 ** 32)));
  const slots = Math.floor(width / 0.22);
  for (const [height, across] of BARS) {
    const reach = width / 2 + 0.15;
    kit.rod('wood', [-reach, height, across], [reach, height, across], 0.025, 0.025, {
      segs: 5,
      capBot: true,
      data: woodData(seed + height, 0.85),
    });
    for (let i = 0; i < slots; i++) {
      if (stream?.chance(0.4)) continue;
      const len = 1.35 * (stream ? stream.range(0.3, 0.42) : 0.36);
      // For a width of 2.6 there are 11 slots from -1.15 to 1.15, 0.23 apart before jitter. The
      // division needs two slots or more, thus a width of at least 0.44.
      const along = -width / 2 + 0.15 + (i * (width - 0.3)) / (slots - 1) + jitter.range(-0.03, 0.03);
      const hangs = height - jitter.range(0.05, 0.1);
      const fishSeed = seed + 0.07 * i + height;
      // Fish on the two lower bars face opposite ways, those on the top bar alternate by slot.
      const facing = across < 0 || (across === 0 && i % 2) ? Math.PI : 0;
      // The loop ends at the very point where the fish's tail is anchored, so both must use
      // `hangs`.
      addHangLoop(kit, [along, height - 0.02, across], [along, hangs, across], fishSeed, 0.012);
      addDisplayFish(kit, along, hangs, across, {
        species: SPECIES[(i + Math.round(3 * height)) % 4],
        kind: 'split',
        pose: 'tail',
        len,
        ry: facing + jitter.range(-0.25, 0.25),
        sag: jitter.range(-0.25, 0.25),
        curl: jitter.range(-0.35, 0.1),
        dried: 1,
        wet: 0,
        seed: fishSeed % 1,
      });
    }
  }
  kit.pop();
}

/** Two legs that cross at the top bar, and a rung that carries the lower ones. */
function addTrestle(kit: MeshKit, end: number, seed: number) {
  const look = { segs: 5, data: woodData(seed, 0.9) };
  // The legs start 0.2 below the rack's origin and cross at a height of 1.9, just under the top
  // bar at 1.95.
  kit.rod('wood', [end, -0.2, -0.7], [end, 2.05, 0.05], 0.035, 0.03, look);
  kit.rod('wood', [end, -0.2, 0.7], [end, 2.05, -0.05], 0.035, 0.03, look);
  // Takes the second bar, whose place across is negative; the third must mirror it. The rung lies
  // at 1.205 and runs from -0.42 to 0.42, so it passes under both.
  const [, [lower, across]] = BARS;
  const rung = lower - 0.045;
  kit.rod('wood', [end, rung, across - 0.06], [end, rung, 0.06 - across], 0.025, 0.025, {
    ...look,
    capBot: true,
  });
}
