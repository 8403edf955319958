/*
 * Checks the steps that turn clutter into meshes: the shade near the ground, the sorting of
 * natural parts by shadow and distance, and the size of the pebble patch.
 */
import { expect, it } from 'vitest';
import { seededRandom } from '../math/numbers.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { sortNature } from './assembleDebris.ts';
import { contactShade } from './bakeContact.ts';
import { addShell } from './builders/shell.ts';
import { addStone } from './builders/stone.ts';
import { buildPebblePatch } from './pebbles/buildPebblePatch.ts';

// At 0.07 m, half the reach, the smooth step gives 0.5, so 1 − 0.38 · 0.5 = 0.81. A face that
// looks straight up takes a fifth of the shade: 1 − 0.38 · 0.2 = 0.924.
it.each([
  [0, 0, 0.62],
  [-0.05, -1, 0.62],
  [0, 1, 0.924],
  [0.07, 0, 0.81],
  [0.14, 0, 1],
])('shades what is %d m above the ground and faces up by %d', (above, up, factor) => {
  expect(contactShade(above, up)).toBeCloseTo(factor, 4);
});

it('lets stones cast shadows but not shells, and knows how far each is seen', () => {
  const kit = new MeshKit();
  const site = { kit, ground: () => 0, rand: seededRandom(1) };
  const nature = kit.batch('nature');
  const ends = [() => addShell(site, 0, 0, 0.05), () => addStone(site, 1, 0, [0.1, 0.1, 0.1])].map(add => {
    add();
    return nature.indices.length;
  });
  // The shell's indices end at `ends[0]` and the stone's at `ends[1]`. The stone was added last
  // but is expected first, as casters lead.
  const { view } = nature.indices;
  expect(sortNature(nature)).toEqual([
    { castsShadow: true, reach: 160, indices: [...view.subarray(ends[0], ends[1])] },
    { castsShadow: false, reach: 40, indices: [...view.subarray(0, ends[0])] },
  ]);
});

it('fills a patch of beach with 212 pebbles', () => {
  const { attributes, index } = buildPebblePatch();
  expect([attributes.position.count, (index?.count ?? 0) / 3]).toEqual([2864, 4704]);
  const slots = new Set(
    Array.from({ length: 2864 }, (_, k) => `${attributes.aSlot.getX(k)},${attributes.aSlot.getY(k)}`),
  );
  // The vertices of a pebble share one slot, so distinct slots count the pebbles.
  expect(slots.size).toBe(212);
  expect([...slots][0]).toMatch(/^2\.6487\d*,0\.8499/);
});
