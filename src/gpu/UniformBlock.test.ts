/*
 * Checks the CPU side of uniform blocks: field offsets, the words written for each kind of value,
 * refused input and the way set treats shared objects. No block is uploaded here.
 */
import { Color, Matrix3, Vector2, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { frameBlock } from './frameBlock.ts';
import { UniformBlock, type UniformDeclaration } from './UniformBlock.ts';
import { type UniformType, type UniformValue, writeUniformValue } from './uniformValues.ts';

function offsets(block: UniformBlock) {
  return block.order.map(name => block.layout[name].offset);
}

/**
 * A vec3f is aligned to 16 bytes but fills 12, so an f32 behind it fits at 12 and the struct ends
 * at 16. With the f32 first, the vec3f moves to 16 and the size grows to 32.
 */
const layouts: [declaration: UniformDeclaration, offsets: number[], size: number][] = [
  [{ a: 'vec3f', b: 'f32' }, [0, 12], 16],
  [{ a: 'f32', b: 'vec3f' }, [0, 16], 32],
  [{ a: 'f32' }, [0], 16],
  [{}, [], 16],
  [
    { a: 'f32', b: 'vec3f', c: 'vec2f', d: 'mat4x4f', e: 'vec4f[2]', f: 'u32' },
    [0, 16, 32, 48, 112, 144],
    160,
  ],
];

test.each(layouts)('%o lies as WGSL lays it out', (declaration, expected, size) => {
  const block = new UniformBlock('Test', declaration);
  expect(offsets(block)).toEqual(expected);
  expect(block.byteLength).toBe(size);
});

// The numbers are written out, so a change to the frame's declaration that moves these fields
// fails here.
test('the frame lies where shaders read it', () => {
  expect(frameBlock.byteLength).toBe(736);
  expect(frameBlock.layout.sunDir.offset).toBe(608);
  expect(frameBlock.layout.debug.offset).toBe(720);
});

/**
 * The view is filled with 9 beforehand, so a 9 among the expected words marks one that must stay
 * untouched. A vec3f spares its fourth word, where another field may lie, and each column of a
 * mat3x3f takes four words. Matrix3.set takes rows, while the words come out by columns.
 */
const values: [type: 'vec3f' | 'vec4f' | 'mat3x3f' | 'vec2f', value: UniformValue, words: number[]][] = [
  ['vec4f', new Color(0.25, 0.5, 0.75), [0.25, 0.5, 0.75, 1]],
  ['vec3f', new Color(0.25, 0.5, 0.75), [0.25, 0.5, 0.75, 9]],
  ['vec2f', new Vector2(1, 2), [1, 2, 9]],
  ['vec3f', [1, 2, 3, 4], [1, 2, 3, 9]],
  ['mat3x3f', new Matrix3().set(1, 4, 7, 2, 5, 8, 3, 6, 10), [1, 2, 3, 9, 4, 5, 6, 9, 7, 8, 10, 9]],
];

test.each(values)('a %s takes %o', (type, value, words) => {
  const view = new Float32Array(words.length).fill(9);
  writeUniformValue(view, 0, type, value);
  expect([...view]).toEqual(words);
});

test('types and values that do not exist are refused', () => {
  const declare = (type: string) => () => new UniformBlock('Test', { a: type as UniformType });
  expect(declare('vec3i')).toThrow('Unsupported uniform type vec3i');
  // An f32 takes 4 bytes, but array elements in a uniform block must lie 16 bytes apart.
  expect(declare('f32[4]')).toThrow('uniform array f32[4]: element must be 16-byte aligned (use vec4f)');
  const write = () => writeUniformValue(new Float32Array(1), 0, 'f32', 'text' as unknown as UniformValue);
  expect(write).toThrow('Cannot write uniform value text');
});

test('set copies into the object that others hold', () => {
  const held = new Vector3();
  const block = new UniformBlock('Test', { a: ['vec3f', held], b: 'f32' });
  block.values.a = new Vector3(1, 2, 3);
  block.set('b', 4);
  expect(held.toArray()).toEqual([1, 2, 3]);
  expect(block.values.b).toBe(4);
  expect(() => block.set('c' as 'b', 1)).toThrow('Test: no uniform c');
});
