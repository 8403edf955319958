/*
 * Checks on the CPU side how kinds are merged, how a frame's entries become a grouped list with
 * indirect draw commands, and how fade entries and shader prefixes are encoded. The two sample
 * kinds are small enough to work out each expected array by hand: a visible one with two triangles
 * on four vertices, and a shadow-only one with a single triangle.
 */
import { BufferAttribute, BufferGeometry } from 'three';
import { expect, test } from 'vitest';
import { packFade, toCamelCase } from './InstanceBatch.ts';
import { InstanceDrawList } from './InstanceDrawList.ts';
import { type BatchKind, mergeKinds } from './mergeKinds.ts';

function kindOf(indices: number[], vertices: number): BatchKind {
  const geometry = new BufferGeometry();
  // Positions count upwards, so vertex i has x = 3 * i and a merged vertex can be traced to its
  // source.
  const positions = Float32Array.from({ length: 3 * vertices }, (_, i) => i);
  geometry.setAttribute('position', new BufferAttribute(positions, 3));
  geometry.setAttribute('normal', new BufferAttribute(positions, 3));
  geometry.setIndex(indices);
  return { geometry };
}

function makeKinds(): BatchKind[] {
  return [kindOf([0, 1, 2, 2, 1, 3], 4), { ...kindOf([0, 1, 2], 3), shadow: true, shadowOnly: true }];
}

const labels = { list: 'list', base: 'base', indirect: 'indirect' };

test('kinds share one geometry with their own indices', () => {
  const kinds = makeKinds();
  const { geometry } = mergeKinds('Fish', kinds);
  expect(Array.from(geometry.index?.array ?? [])).toEqual([0, 1, 2, 2, 1, 3, 0, 1, 2]);
  expect(Array.from(geometry.getAttribute('aKind').array)).toEqual([0, 0, 0, 0, 1, 1, 1]);
  // Merged vertex 5 is vertex 1 of the second kind, whose vertices start at 4, hence x = 3.
  expect(geometry.getAttribute('position').getX(5)).toBe(3);
  // Neither kind has `aData`, yet the merged geometry carries it for all 4 + 3 vertices, filled
  // with zeros.
  expect(geometry.getAttribute('aData').count).toBe(7);
  expect(kinds.map(k => [k.triangles, k.vertices])).toEqual([
    [2, 4],
    [1, 3],
  ]);
});

test('a frame lists its instances by kind, and shadow stand-ins only for shadows', () => {
  const lists = new InstanceDrawList(mergeKinds('Fish', makeKinds()).ranges, 8, labels);
  lists.begin();
  lists.add(1, 7);
  lists.add(0, 2);
  lists.add(0, 5);
  lists.build();
  expect([...lists.list.slice(0, 3)]).toEqual([2, 5, 7]);
  expect([...lists.baseArray]).toEqual([0, 2, 0, 0]);
  // Five words a kind: index count, instances, first index, base vertex, first instance. The
  // second command starts at word 5, which is byte 20.
  expect([...lists.commands]).toEqual([6, 2, 0, 0, 0, 3, 1, 6, 4, 0]);
  expect([lists.mainOffsets, lists.shadowOffsets]).toEqual([[0], [20]]);
  expect([lists.mainTriangles, lists.shadowTriangles]).toEqual([4, 1]);
  lists.begin();
  lists.build();
  expect([lists.mainOffsets, lists.shadowOffsets]).toEqual([[], []]);
});

// 0.5 becomes 64, or 0x40 in the top byte, and the outgoing bit raises that to 0xc0. A fade of 2
// is clamped to 1, giving 0x7f. The result must be unsigned although bit 31 is set.
test.each([
  { id: 9, fade: 0.5, outgoing: true, entry: 0xc0000009 },
  { id: 0xffffff, fade: 2, outgoing: false, entry: 0x7fffffff },
])('fade entry of record $id', ({ id, fade, outgoing, entry }) => {
  expect(packFade(id, fade, outgoing)).toBe(entry);
});

test.each([
  ['Reef.hard', 'reefHard'],
  ['FishProps', 'fishProps'],
])('%s has the prefix %s', (name, prefix) => {
  expect(toCamelCase(name)).toBe(prefix);
});
