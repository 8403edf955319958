/*
 * Runs uniform blocks against the GPU: a shader reads back what was packed, and a spy counts the
 * buffer writes that upload makes.
 */
import { Matrix4, Vector2, Vector3 } from 'three';
import { beforeAll, expect, test, vi } from 'vitest';
import { computeFloats } from '../testing/computeFloats.ts';
import { GPU } from './GPU.ts';
import { UniformBlock } from './UniformBlock.ts';

beforeAll(() => GPU.init());

test('shaders read every field as it was written', async () => {
  const block = new UniformBlock('Fields', {
    a: ['f32', 1],
    b: ['vec3f', new Vector3(2, 3, 4)],
    c: ['vec2f', new Vector2(5, 6)],
    d: ['mat4x4f', new Matrix4().makeTranslation(7, 8, 9)],
    e: ['vec4f[2]', [10, 11, 12, 13, 14, 15, 16, 17]],
    f: ['u32', 18],
    g: ['vec3f[2]', [19, 20, 21, 22, 23, 24]],
    h: ['i32', -3.7],
  });
  // The chosen components lie behind padding or at the ends of fields, where a wrong offset or
  // stride shows: g[1].x is 22 only if each vec3f element takes 16 bytes.
  const read = `let all = array(
    fields.a, fields.b.x, fields.b.z, fields.c.y, fields.d[3].x, fields.d[3].z, fields.e[0].y, fields.e[1].w,
    f32(fields.f), fields.g[0].z, fields.g[1].x, f32(fields.h),
  );
  for (var i = 0; i < 12; i++) { result[i] = all[i]; }`;
  const values = await computeFloats(read, 12, { bindings: { fields: { uniform: block } } });
  // The last value is -3 because storing -3.7 in an Int32Array drops the fraction.
  expect([...values]).toEqual([1, 2, 4, 6, 7, 9, 11, 17, 18, 21, 22, -3]);
});

test('only a changed block is written, and once per token', () => {
  const block = new UniformBlock('Test', { a: ['u32', 0] });
  const write = vi.spyOn(GPU.requireDevice().queue, 'writeBuffer');
  const uploads = (token?: object) => {
    write.mockClear();
    block.upload(token);
    return write.mock.calls.length;
  };
  const list = {};
  // A value of 0 is written too, since it differs from the 0xffffffff that the comparison copy
  // starts with.
  expect(uploads()).toBe(1);
  expect(uploads()).toBe(0);
  expect(uploads(list)).toBe(0);
  block.fields.a.value = -1;
  // The token was used just before, so the new value waits until a call with another token.
  expect(uploads(list)).toBe(0);
  expect(uploads({})).toBe(1);
  expect(block.u32[0]).toBe(0xffffffff);
  block.fields.a = { value: 5 };
  expect(uploads()).toBe(1);
  expect(block.u32[0]).toBe(5);
  write.mockRestore();
});
