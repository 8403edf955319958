/*
 * Checks how birds share a few water query slots, using a query made of a plain array. Because
 * that query answers at once, the zeros at the start come from the settling time alone.
 */
import { expect, test, vi } from 'vitest';
import { WildlifeWaterSlots } from './WildlifeWaterSlots.ts';

function createQuery() {
  const cpu = new Float32Array(64 * 4);
  return {
    cpu,
    cpuValid: true,
    // A start other than 0 shows that slots are offset into the shared array: the first bird's
    // height lies at 20 · 4.
    allocate: () => 20,
    /** Answers at once. */
    setPoint: (slot: number, x: number, z: number) => cpu.set([x + z], slot * 4),
  };
}

test('a bird knows its water after five frames, and keeps its slot', () => {
  const slots = new WildlifeWaterSlots(createQuery(), 2);
  const [tern, pelican, gull] = [{}, {}, {}];
  const heights: number[] = [];
  for (let frame = 0; frame < 7; frame++) {
    heights.push(slots.height(tern, 1, 2));
    // The pelican skips the last frame, so its slot was last used in frame 5 and the tern's in
    // frame 6. The gull therefore takes the pelican's.
    if (frame < 6) slots.height(pelican, 3, 3);
    slots.endFrame();
  }
  expect(heights).toEqual([0, 0, 0, 0, 0, 3, 3]);
  // The newcomer takes the place of the one that asked longest ago.
  expect(slots.height(gull, 5, 5)).toBe(0);
  expect(slots.height(tern, 1, 3)).toBe(4);
  expect(slots.keys).toEqual([tern, gull]);
});

test('without room in the query the sea is flat', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const allocate = () => {
    throw new Error('WaterQuery: out of slots');
  };
  // The constructor catches the error and warns; `height` then returns 0 without asking the query.
  const slots = new WildlifeWaterSlots({ ...createQuery(), allocate });
  expect(slots.height({}, 1, 2)).toBe(0);
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();
});
