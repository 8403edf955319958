/*
 * Builds the mask once for an artificial slope with one house and no paths, then checks each texel
 * against rules worked out anew from its position. Misplaced growth is gathered in a list, so a
 * failure names the places.
 */
import { expect, test } from 'vitest';
import { type PlantingGround, VegetationSite } from '../VegetationSite.ts';
import { buildGroundcoverMask } from './groundcoverMask.ts';

const SIZE = 2048;
const RES = SIZE / 2;

/** Rises evenly from the sea in the south. */
const slope: PlantingGround = {
  // Height falls as z grows: it is 1.7, the least at which anything grows, at z = -48, and 24.25
  // at z = -950.
  heightAt: (_x, z) => 0.5 - z / 40,
  normalAt: (_x, _z, out) => out.set(0, 1, 0),
  pathDistance: () => 1e9,
  res: 2,
  texel: SIZE / 2,
  origin: -SIZE / 2,
  rock: new Float32Array(4),
  sand: new Uint8Array(4),
  path: new Uint8Array(4),
  gully: new Uint8Array(4),
  scarp: new Uint8Array(4),
};
const house = { x: 60, z: -150, r: 6 };
const site = new VegetationSite(slope, { footprints: [house], paths: [] });
const { data, res } = buildGroundcoverMask(site);

test('grass keeps off the sea, houses and the place where the game begins, and dunes lie in the bay', () => {
  expect(res).toBe(RES);
  const misplaced: string[] = [];
  const most = [0, 0, 0, 0];
  for (let row = 0; row < res; row++) {
    for (let column = 0; column < res; column++) {
      // Centre of a 2 m texel, as the mask computes it: column 0 lies at x = -1023.
      const x = (column + 0.5) * 2 - SIZE / 2;
      const z = (row + 0.5) * 2 - SIZE / 2;
      const texel = data.subarray(4 * (row * res + column), 4 * (row * res + column) + 4);
      const isBare =
        slope.heightAt(x, z) < 1.7 ||
        site.spawnDist(x, z) < 7 ||
        Math.hypot(x - house.x, z - house.z) < house.r + 3 ||
        z < -950;
      if (isBare && texel.some(value => value > 0)) misplaced.push(`grass at ${x}, ${z}`);
      // Byte 1 is left out because meadow grass may also grow outside the bay; dune grass, oats
      // and creepers may not.
      if (!site.inBay(x, z) && (texel[0] || texel[2] || texel[3])) misplaced.push(`dune at ${x}, ${z}`);
      for (let c = 0; c < 4; c++) most[c] = Math.max(most[c], texel[c]);
    }
  }
  expect(misplaced).toEqual([]);
  // Of each kind some grows in full.
  for (const value of most) expect(value).toBeGreaterThan(200);
});
