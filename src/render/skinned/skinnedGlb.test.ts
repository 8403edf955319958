/*
 * Checks what the parser makes of GLB files that are assembled in memory, so that each expected
 * number can be traced to its input. The tests cover node transforms, accessor layouts and number
 * formats, clip timing, the choice of binary chunk, refused files and the source a file is loaded
 * from. Only the loading test replaces globals, and these are restored after each test.
 */
import { Matrix4, Quaternion, Vector3 } from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { GlbWriter } from '../files/GlbWriter.ts';
import { accessorFloats } from '../files/glbAccessor.ts';
import type { GltfDocument } from '../files/gltfDocument.ts';
import { loadSkinnedGlb, parseSkinnedGlb } from './skinnedGlb.ts';

afterEach(() => {
  vi.unstubAllGlobals();
});

test('nodes, roots and skins', () => {
  const turn = new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), 1);
  // A node may give a matrix instead of translation, rotation and scale; the parser has to take
  // this one apart again.
  const matrix = new Matrix4().compose(new Vector3(1, 2, 3), turn, new Vector3(2, 2, 2)).toArray();
  const glb = parseSkinnedGlb(
    new GlbWriter().file({
      nodes: [{ children: [1] }, { matrix }, { name: 'alone' }],
      skins: [{ joints: [0, 1] }],
    }),
  );
  // Node 1 is a child of node 0, which leaves 0 and 2 as roots.
  expect(glb.roots).toEqual([0, 2]);
  expect(glb.nodes[0]).toMatchObject({ name: '', t: [0, 0, 0], r: [0, 0, 0, 1], s: [1, 1, 1] });
  // Taking a matrix apart rounds, hence a tolerance in place of exact equality.
  expect(new Vector3(...glb.nodes[1].t).distanceTo(new Vector3(1, 2, 3))).toBeLessThan(1e-6);
  expect(new Quaternion(...glb.nodes[1].r).angleTo(turn)).toBeLessThan(1e-6);
  expect(new Vector3(...glb.nodes[1].s).distanceTo(new Vector3(2, 2, 2))).toBeLessThan(1e-6);
  const identity = new Matrix4().toArray();
  // The skin names no inverse bind matrices, so each of its two joints gets an identity.
  expect([...glb.skins[0].inverseBindMatrices]).toEqual([...identity, ...identity]);
});

test('an interleaved buffer reads like packed ones', () => {
  const writer = new GlbWriter();
  const positions = new Float32Array([1, 2, 3, 4, 5, 6]);
  const joints = new Uint16Array([7, 8, 9, 10]);
  const packed = {
    POSITION: writer.accessor(positions, 'VEC3'),
    JOINTS_0: writer.accessor(joints, 'VEC2'),
  };
  // One vertex takes 16 bytes: 12 for the position, then 4 for the two joint numbers. The second
  // vertex's joints therefore start at byte 16 + 12 = 28.
  const bytes = [0, 1].flatMap(i => [
    ...new Uint8Array(positions.buffer, i * 12, 12),
    ...new Uint8Array(joints.buffer, i * 4, 4),
  ]);
  const bufferView = writer.view(bytes, 16);
  // The two packed accessors hold indices 0 and 1, so these become 2 and 3, as the second
  // primitive expects.
  writer.accessors.push(
    { bufferView, componentType: 5126, count: 2, type: 'VEC3' },
    { bufferView, byteOffset: 12, componentType: 5123, count: 2, type: 'VEC2' },
  );
  const primitives = [{ attributes: packed }, { attributes: { POSITION: 2, JOINTS_0: 3 } }];
  const [[first, second]] = parseSkinnedGlb(writer.file({ meshes: [{ primitives }] })).meshes;
  expect([...first.attributes.POSITION.array]).toEqual([1, 2, 3, 4, 5, 6]);
  expect(second.attributes).toEqual(first.attributes);
});

// Normalised bytes are divided by 255 when unsigned and by 127 when signed. -128 / 127 would fall
// just below -1, so it has to be clamped; without normalising, the number stays as it is.
test.each([
  { values: new Uint8Array([255]), normalized: true, read: 1 },
  { values: new Int8Array([-128]), normalized: true, read: -1 },
  { values: new Int8Array([-128]), normalized: false, read: -128 },
  { values: new Uint16Array([65535]), normalized: true, read: 1 },
])('$values (normalised: $normalized) reads as $read', ({ values, normalized, read }) => {
  const writer = new GlbWriter();
  const DATA = writer.accessor(values, 'SCALAR', { normalized });
  const [[primitive]] = parseSkinnedGlb(
    writer.file({ meshes: [{ primitives: [{ attributes: { DATA } }] }] }),
  ).meshes;
  expect([...accessorFloats(primitive.attributes.DATA)]).toEqual([read]);
});

test('clips start at 0, and cubic splines keep their key values', () => {
  const writer = new GlbWriter();
  // The first key lies at 1.5 s, so the times must move to 0 and 2.5. Both samplers use this
  // accessor, and the shift must still reach each channel just once.
  const input = writer.accessor(new Float32Array([1.5, 4]), 'SCALAR');
  const linear = writer.accessor(new Float32Array([1, 2, 3, 4, 5, 6]), 'VEC3');
  // Two keys of three triples each make 18 numbers. The nines are tangents and must vanish; the
  // middle triples are the key values.
  const cubic = writer.accessor(
    new Float32Array([9, 9, 9, 1, 2, 3, 9, 9, 9, 9, 9, 9, 4, 5, 6, 9, 9, 9]),
    'VEC3',
  );
  const [clip] = parseSkinnedGlb(
    writer.file({
      nodes: [{}],
      animations: [
        {
          samplers: [
            { input, output: linear, interpolation: 'STEP' },
            { input, output: cubic, interpolation: 'CUBICSPLINE' },
          ],
          channels: [
            { sampler: 0, target: { node: 0, path: 'translation' } },
            { sampler: 1, target: { node: 0, path: 'scale' } },
            { sampler: 0, target: { node: 0, path: 'weights' } },
            { sampler: 0, target: { path: 'translation' } },
          ],
        },
      ],
    }),
  ).animations;
  expect(clip).toMatchObject({ name: 'clip', duration: 2.5 });
  // Two of the four channels remain: `weights` is not a node transform, and the last target names
  // no node. The spline's `step` is false, so its key values are blended linearly.
  expect(clip.channels.map(c => [c.path, c.step, [...c.times], [...c.values]])).toEqual([
    ['translation', true, [0, 2.5], [1, 2, 3, 4, 5, 6]],
    ['scale', false, [0, 2.5], [1, 2, 3, 4, 5, 6]],
  ]);
});

test('a later binary chunk replaces an earlier one', () => {
  const writer = new GlbWriter();
  const DATA = writer.accessor(new Uint8Array([1, 2, 3, 4]), 'SCALAR');
  const document = { meshes: [{ primitives: [{ attributes: { DATA } }] }] };
  // Both chunks are equally long, so the accessor fits either one and only the values tell which
  // was read.
  const chunks = [
    [1, 2, 3, 4],
    [5, 6, 7, 8],
  ];
  const [[primitive]] = parseSkinnedGlb(writer.file(document, chunks)).meshes;
  expect([...primitive.attributes.DATA.array]).toEqual([5, 6, 7, 8]);
});

/**
 * Buffer 0 is the binary chunk within the GLB; a view into buffer 1 would need data from
 * elsewhere.
 */
const external: GltfDocument = {
  images: [{ bufferView: 0 }],
  bufferViews: [{ buffer: 1, byteLength: 4 }],
};
const sparse: GltfDocument = {
  meshes: [{ primitives: [{ attributes: { POSITION: 0 } }] }],
  accessors: [{ componentType: 5126, count: 1, type: 'VEC3', sparse: {} }],
};
// The files fail at successive stages: the magic number, a header with no chunk behind it,
// required extensions, and then the data that an image or a primitive refers to.
test.each([
  { file: new ArrayBuffer(4), message: 'GLB: bad magic' },
  {
    file: new Uint32Array([0x46546c67, 2, 12]).buffer,
    message: 'GLB: no JSON chunk',
  },
  {
    file: new GlbWriter().file({ extensionsRequired: ['A', 'B'] }),
    message: 'GLB: unsupported extensions A, B',
  },
  { file: new GlbWriter().file(external), message: 'GLB: external buffers are not supported' },
  { file: new GlbWriter().file(sparse), message: 'GLB: sparse accessors are not supported' },
])('$message', ({ file, message }) => {
  expect(() => parseSkinnedGlb(file)).toThrow(message);
});

test('files come from the host when it offers them, else over HTTP', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }));
  await expect(loadSkinnedGlb('./joe.glb')).rejects.toThrow('GLB: ./joe.glb 404');
  // `fetch` still answers 404 here, so the parse can succeed only with the host's file.
  vi.stubGlobal('__assetFile', async () => new GlbWriter().file({ nodes: [{ name: 'joe' }] }));
  expect((await loadSkinnedGlb('./joe.glb')).nodes[0].name).toBe('joe');
});
