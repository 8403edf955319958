/*
 * Checks on a real device how programs are put together: which uniform blocks move to storage, how
 * modules are ordered and their bindings merged, when bind groups are reused and how compile
 * errors are reported. Some tests read the generated WGSL or compare object identity, others run
 * the program and read numbers back. The device has to be ready first, so `beforeAll` returns the
 * promise of `GPU.init` for the runner to await.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { computeFloats } from '../testing/computeFloats.ts';
import { drawPixel } from '../testing/drawPixel.ts';
import { eventually } from '../testing/eventually.ts';
import { BindingSet } from './BindingSet.ts';
import { buildShader, compileShader } from './buildShader.ts';
import { GPU } from './GPU.ts';
import { GpuTexture } from './GpuTexture.ts';
import { type BindingSpecs, resolveModules, ShaderModule } from './ShaderModule.ts';
import { StorageBuffer } from './StorageBuffer.ts';
import { UniformBlock } from './UniformBlock.ts';

beforeAll(() => GPU.init());

test('uniform blocks beyond the slots of a stage are read as storage', async () => {
  const names = Array.from({ length: 14 }, (_, i) => `block${i}`);
  // Block i holds 2^i, so the sum has one bit per block, and a block that is missing or read twice
  // changes it.
  const bindings: BindingSpecs = Object.fromEntries(
    names.map((name, i) => [name, { uniform: new UniformBlock(`Block${i}`, { a: ['f32', 2 ** i] }) }]),
  );
  // The vertex code multiplies blocks 0, 5 and 13 by zero: they count as used by `vs`, yet the
  // triangle keeps its corners (-1, -1), (3, -1) and (-1, 3), which cover the target.
  const program = {
    bindings,
    code: `
    @vertex fn vs(@builtin(vertex_index) i: u32) -> @builtin(position) vec4f {
      let corner = vec2f(f32(i & 1u), f32(i >> 1u)) * 4.0 - 1.0;
      return vec4f(corner, 0.0 * (block0.a + block5.a + block13.a), 1.0);
    }
    fn sum() -> f32 { return ${names.map(name => `${name}.a`).join(' + ')}; }
    @fragment fn fs() -> @location(0) vec4f { return vec4f(sum()); }`,
  };
  const { code } = buildShader(program);
  const demoted = names.filter(name => code.includes(`var<storage, read> ${name}:`));
  // With 12 uniform slots less the 2 reserved, 14 blocks are 4 too many. Blocks that `fs` alone
  // uses go first, so block0 is passed over and 1 to 4 move.
  expect(demoted).toEqual(['block1', 'block2', 'block3', 'block4']);
  expect((await drawPixel(program))[0]).toBe(2 ** 14 - 1);
});

test('modules come once, after what they need', () => {
  const a = new ShaderModule({ name: 'a' });
  const b = new ShaderModule({ name: 'b', deps: [a, null] });
  const c = new ShaderModule({ name: 'c', deps: [a, b] });
  // Empty entries are skipped, and `a` appears once though it is listed and also needed twice.
  expect(resolveModules([c, undefined, a])).toEqual([a, b, c]);
});

test('two modules may share a binding, but not a name', async () => {
  const one = new StorageBuffer({ count: 4, type: 'f32', data: new Float32Array([1]) });
  const two = new StorageBuffer({ count: 4, type: 'f32', data: new Float32Array([2]) });
  // Each call builds a new spec object around the buffer, so sharing has to be judged by the
  // contents of the spec.
  const reading = (name: string, storage: StorageBuffer) =>
    new ShaderModule({ name, bindings: { values: { storage } } });
  const read = (modules: ShaderModule[], own: BindingSpecs = {}) =>
    computeFloats('result[0] = values[0];', 1, { label: 'program', modules, bindings: own });
  expect([...(await read([reading('a', one), reading('b', one)]))]).toEqual([1]);
  // The program's own `values` replaces the module's without an error, hence 2 and not 1.
  expect([...(await read([reading('a', one)], { values: { storage: two } }))]).toEqual([2]);
  await expect(read([reading('a', one), reading('b', two)])).rejects.toThrow(
    'program: binding values declared twice (b)',
  );
});

test('bind groups follow replaced resources and come back with them', () => {
  const front = new GpuTexture({ format: 'rgba16float' });
  const back = new GpuTexture({ format: 'rgba16float' });
  let shown = front;
  const set = new BindingSet({ picture: { texture: () => shown } }, 'render');
  const first = set.getBindGroup();
  expect(set.getBindGroup()).toBe(first);
  shown = back;
  const second = set.getBindGroup();
  expect(second).not.toBe(first);
  // The group made for `front` has to be found again, not rebuilt. After the resize the same
  // `GpuTexture` must lead to a new group.
  shown = front;
  expect(set.getBindGroup()).toBe(first);
  front.resize(8, 8);
  expect(set.getBindGroup()).not.toBe(first);
});

test('a WGSL error is reported once, with the lines around it', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const code = '// one\n// two\nfn broken() -> f32 { return oops; }\n// four';
  // The text alone is the key, so the second label is ignored and the report names `sea`.
  expect(compileShader(code, 'sea')).toBe(compileShader(code, 'other'));
  // Compilation messages arrive through a promise, after `compileShader` has returned.
  await eventually(() => expect(log).toHaveBeenCalledWith(expect.stringContaining('WGSL error in sea (3:')));
  const report = log.mock.calls.map(([text]) => String(text)).filter(text => text.startsWith('WGSL error'));
  expect(report).toHaveLength(1);
  expect(report[0]).toContain('\n1  // one\n2  // two\n3> fn broken() -> f32 { return oops; }\n4  // four');
  log.mockRestore();
});
