/*
 * Pins the outcome of `drawHouses` for a fixed seed, so a change in the order or number of draws
 * shows up.
 */
import { expect, test } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { RandomStream } from '../RandomStream.ts';
import { drawHouses } from './drawHouses.ts';
import { curtainColors } from './paints.ts';

test('the houses draw the same curtains and foundations at every start', () => {
  const rand = new RandomStream(seededRandom(90_210));
  // In the order of `curtainColors`, since the name is found by the colour's index there.
  const curtains = ['wheat', 'coral', 'blue', 'cream', 'green'];
  const drawn = drawHouses(rand).map(({ name, curtain, foundation, stoneStyle }) => {
    const color = curtain && curtains[curtainColors.indexOf(curtain)];
    // Drops a missing style but keeps style 0.
    return [name, color, foundation, stoneStyle].filter(value => value !== undefined).join(' ');
  });
  expect(drawn).toEqual([
    'A coral posts',
    'B green stone 0',
    'C coral stone 1',
    'D green posts',
    'E green posts',
    'F cream posts',
    'G green stone 0',
    'H blue stone 1',
    'I blue posts',
    'J wheat stone 1',
    'K cream posts',
    'L cream stone 0',
    'M cream stone 0',
    'N coral posts',
    'S1 green stilts',
    'S2 green stilts',
    'S3 wheat stilts',
  ]);
  // Catches an extra draw that leaves the houses themselves unchanged.
  expect(rand.next()).toBeCloseTo(0.762411, 6);
});
