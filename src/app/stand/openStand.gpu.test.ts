/*
 * Opens the material stand for real and checks brightness in its pictures, by day and by night, as
 * well as the number of draws. The bench renders 64 by 36 pixels, and single pixels stand for the
 * three balls.
 */
import { expect, test } from 'vitest';
import stand from '../../render/materials/SceneMaterial.stand.ts';
import { boundsOf, countDraws, openStand } from './openStand.ts';
import { standViews } from './standViews.ts';

test('a component stands alone on the sand, in the light of the hour', async () => {
  const open = await openStand(stand);
  const size = [64, 36] as const;
  open.bench.photographer.setSize(size);
  const [noon, night] = standViews('thing', boundsOf(stand, open), 0, open.app.camera, {
    sides: ['above'],
    hours: [12, 0],
  });
  /** Sums of the colours from the left ball to the right one: white, grey, black… */
  const ballsAt = async (view: typeof noon) => {
    for await (const { data, width } of open.bench.photographer.pictures(view, { size, frames: 4 })) {
      // Four bytes a pixel, row 23: for x = 8 the index is 4 * (8 + 23 * 64) = 5920, where red,
      // green and blue start.
      return [8, 16, 25].map(x => {
        const at = 4 * (x + 23 * width);
        return data[at] + data[at + 1] + data[at + 2];
      });
    }
    // Reached only if the bench yields nothing, as the first picture already returns.
    throw new Error('no picture');
  };
  const [white, grey, black] = await ballsAt(noon);
  expect(white).toBeGreaterThan(grey + 60);
  expect(grey).toBeGreaterThan(black + 30);
  expect((await ballsAt(night))[0]).toBeLessThan(white / 2);
  expect(countDraws(open)).toMatchObject({ draws: 14 });
});
