/*
 * Fills a grid four columns wide with one item per cell or more, all in a single `FishProps`. The
 * species take the rows from 5 downward, and the other items are set by hand in rows 1 and 0.
 */
import { Matrix4 } from 'three';
import type { Stand } from '../../../testing/Stand.ts';
import { type BonyFish, fishShapes } from '../fishShapes.ts';
import { FishProps } from './FishProps.ts';

const COLUMNS = 4;
const WIDTH = 0.55;
const HEIGHT = 0.27;

/** All species side by side; below them what else lies on a market stall. */
export default {
  size: 1.35,
  lookAt: [0, 0.78, 0],
  place({ scene, spot }) {
    const fish = new FishProps();
    const at = (column: number, row: number) =>
      new Matrix4().makeTranslation(
        spot.x + (column - (COLUMNS - 1) / 2) * WIDTH,
        spot.y + 0.12 + row * HEIGHT,
        spot.z,
      );
    // The sixth species, k = 5, gets column 1 and row 4: 0.275 to the left of the spot and 1.2
    // above it.
    Object.keys(fishShapes).forEach((model, k) => {
      const place = at(k % COLUMNS, 5 - Math.floor(k / COLUMNS));
      fish.add('whole', model as BonyFish, place, 'flat', 0.5, { seed: 0.37, cloudy: 0.1 });
    });
    fish.add('split', 'redSnapper', at(2, 1), 'tailFlat', 0.34, { seed: 0.2, dried: 1, wet: 0 });
    fish.add('head', 'redSnapper', at(3, 1), 'flat', 0.5, { seed: 0.3, jaw: 0.4, blood: 1 });
    fish.add('trunk', 'tuna', at(3, 1), 'flat', 0.5, { seed: 0.3 });
    fish.add('ice', undefined, at(0, 0), 'flat', 0.2);
    // The leaf's model starts at z = 0, so this anchor brings its middle to the place.
    fish.add('leaf', undefined, at(1, 0), 'flat', 0.5, { anchor: [0, 0, 0.5] });
    fish.add('lobster', undefined, at(2, 0), 'flat', 0.4, { seed: 0.4 });
    fish.add('whole', 'mahi', at(3, 0), 'side', 0.5, { seed: 0.3, curl: 0.3, sag: 0.5, jaw: 0.5 });
    scene.add(fish.build());
    return undefined;
  },
} satisfies Stand;
