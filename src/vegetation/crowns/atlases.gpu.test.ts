/*
 * Bakes both atlases once on a real GPU, reads them back and checks their pixels. The tests share
 * the baked atlases and change neither, so their order doesn't matter. Each also saves its picture
 * for viewing.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { savePicture } from '../../testing/savePicture.ts';
import { buildCrownGroups } from './crownGroups.ts';
import { IMPOSTOR_CELL_SIZE, ImpostorAtlas } from './ImpostorAtlas.ts';
import { createImpostorBakeMaterials } from './impostorBakeMaterials.ts';
import { LEAF_ATLAS_SIZE, LeafClusterAtlas } from './LeafClusterAtlas.ts';

let leaves: LeafClusterAtlas;
let crowns: ImpostorAtlas;

beforeAll(async () => {
  await GPU.init();
  leaves = new LeafClusterAtlas();
  leaves.bake();
  // The crowns' bake materials sample the leaf atlas, so the leaves must be baked before
  // crowns.bake() runs.
  crowns = new ImpostorAtlas(buildCrownGroups(), createImpostorBakeMaterials(leaves));
  crowns.bake();
});

test('the leaf tiles are covered as thickly as the crowns need', async () => {
  const { data } = await readTexture(leaves.texture);
  await savePicture('leaves', data, LEAF_ATLAS_SIZE, LEAF_ATLAS_SIZE);
  const half = LEAF_ATLAS_SIZE / 2;
  const levels = new Set<number>();
  const covered = [0, 0, 0, 0];
  for (let y = 0; y < LEAF_ATLAS_SIZE; y++) {
    for (let x = 0; x < LEAF_ATLAS_SIZE; x++) {
      const coverage = data[4 * (y * LEAF_ATLAS_SIZE + x)];
      levels.add(coverage);
      // Tiles count from the bottom left: x = 600, y = 100 gives 1 + 2 = 3. A fully covered texel
      // adds 1 / 512², so each sum ends as a share from 0 to 1.
      covered[Number(x >= half) + 2 * Number(y < half)] += coverage / 255 / half / half;
    }
  }
  // Coverage comes in quarters of 255, rounded.
  expect([...levels].toSorted((a, b) => a - b)).toEqual([0, 64, 128, 191, 255]);
  [0.32, 0.34, 0.34, 0.32].forEach((share, tile) => {
    expect(Math.abs(covered[tile] - share)).toBeLessThan(0.03);
  });
});

test('each crown is seen whole in each of its pictures', async () => {
  const { data, width, height } = await readTexture(crowns.colors);
  await savePicture('crowns', data, width, height);
  // Five variants of 6 by 6 pictures, 128 pixels each: 5 * 768 by 768.
  expect([width, height]).toEqual([3840, 768]);
  const size = IMPOSTOR_CELL_SIZE;
  const alpha = (x: number, y: number) => data[4 * (y * width + x) + 3];
  for (let y0 = 0; y0 < height; y0 += size) {
    for (let x0 = 0; x0 < width; x0 += size) {
      let middle = 0;
      let edge = 0;
      for (let i = 0; i < size; i++) {
        middle += alpha(x0 + i, y0 + size / 2);
        // Corners count twice, which is harmless as the sum must be zero. Any alpha on the rim
        // would mean a crown that is cut off or spills into the next picture.
        edge +=
          alpha(x0 + i, y0) + alpha(x0 + i, y0 + size - 1) + alpha(x0, y0 + i) + alpha(x0 + size - 1, y0 + i);
      }
      expect(middle, `picture at ${x0}, ${y0}`).toBeGreaterThan(0);
      expect(edge, `picture at ${x0}, ${y0}`).toBe(0);
    }
  }
});
