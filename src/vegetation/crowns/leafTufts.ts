import { seededRandom } from '../../math/numbers.ts';

/** Leaves in a tile, their length in tiles, and half their width in lengths. Tiles are counted from the lower left. */
export const leafTufts = [
  { count: 72, size: 0.15, width: 0.24 },
  { count: 108, size: 0.15, width: 0.18 },
  { count: 54, size: 0.16, width: 0.34 },
  { count: 90, size: 0.16, width: 0.2 },
] as const;

/** Twigs that part from a tuft's middle, and the longest one's length in tiles. */
const TWIGS = 9;
const TWIG_LENGTH = 0.38;

/**
 * The leaves of all tufts, the topmost of each first: where a leaf begins in its tile, then its way along the blade.
 * They stand to the left and right of their twig.
 */
export function growLeafTufts(): Float32Array {
  const random = seededRandom(17);
  return new Float32Array(leafTufts.flatMap(tuft => growTuft(tuft, random)));
}

function growTuft({ count, size }: (typeof leafTufts)[number], random: () => number): number[] {
  const rows = count / TWIGS;
  const leaves: { order: number; leaf: number[] }[] = [];
  for (let twig = 0; twig < TWIGS; twig++) {
    const angle = ((twig + 0.7 * random()) * 2 * Math.PI) / TWIGS;
    const twigLength = TWIG_LENGTH * (0.6 + 0.4 * random());
    for (let row = 0; row < rows; row++) {
      const along = (row + 0.3 + 0.5 * random()) / rows;
      const side = row % 2 ? 1 : -1;
      const heading = angle + side * (1.1 - 0.8 * along) + 0.8 * (random() - 0.5);
      const length = size * (0.75 + 0.35 * random());
      const foot = twigLength * along;
      leaves.push({
        order: random(),
        leaf: [
          0.5 + foot * Math.cos(angle),
          0.5 + foot * Math.sin(angle),
          length * Math.cos(heading),
          length * Math.sin(heading),
        ],
      });
    }
  }
  return leaves.toSorted((a, b) => a.order - b.order).flatMap(({ leaf }) => leaf);
}
