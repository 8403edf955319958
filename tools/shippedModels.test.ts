/*
 * Reads the models on disk as the game would and compares them with its tables. The props come as
 * one binary bundle described by a JSON table, while characters and debris are GLB files that go
 * through the game's own parsers. Pictures are looked up by name and not opened.
 */
import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { parseGlb } from '../src/debris/scanned/parseGlb.ts';
import { scanAssets } from '../src/debris/scanned/scanAssets.ts';
import type { StallProp, StallPropFile } from '../src/game/stall/StallKit.ts';
import { STALL_SURFACES } from '../src/game/stall/stallTables.ts';
import { parseSkinnedGlb } from '../src/render/skinned/skinnedGlb.ts';

// The files in assets/ are made by hand-started scripts: do they still fit what the game reads?
const models = new URL('../assets/models/', import.meta.url);

function read(name: string): ArrayBuffer {
  // The copy gives a buffer that begins at byte 0 and holds this file alone. A Node Buffer can be
  // a window into a larger shared pool, and the offsets of the table would then miss.
  return new Uint8Array(readFileSync(new URL(name, models))).buffer;
}

test('the props lie where their table says, and each has its pictures', () => {
  const info: StallPropFile = JSON.parse(readFileSync(new URL('props/props.json', models), 'utf8'));
  const bundle = read('props/props.bin');
  const vertices = new Float32Array(bundle, 0, info.vertexCount * info.vertexFloats);
  const indices = new Uint32Array(bundle, info.indexByteOffset, info.indexCount);
  // The indices are the last block, so the bundle must end exactly where they do.
  expect(bundle.byteLength).toBe(indices.byteOffset + indices.byteLength);
  for (const [name, { vOff, vCount, iOff, iCount, min, max }] of Object.entries(
    info.props as Record<string, StallProp>,
  )) {
    // Indices count from the prop's own first vertex, hence the bound of `vCount` and not of the
    // whole bundle.
    expect(Math.max(...indices.subarray(iOff, iOff + iCount)), name).toBeLessThan(vCount);
    for (let axis = 0; axis < 3; axis++) {
      // A vertex takes `vertexFloats` numbers, and its position is the first three.
      const places = Array.from(
        { length: vCount },
        (_, i) => vertices[(vOff + i) * info.vertexFloats + axis],
      );
      expect(Math.min(...places), name).toBeCloseTo(min[axis], 3);
      expect(Math.max(...places), name).toBeCloseTo(max[axis], 3);
    }
  }
  const sets = [...info.layers.map(layer => `p_${layer}`), ...STALL_SURFACES.map(({ name }) => `s_${name}`)];
  const missing = sets
    .flatMap(set => ['a', 'n', 'r'].map(map => `props/${set}_${map}.jpg`))
    .filter(file => !existsSync(new URL(file, models)));
  expect(missing).toEqual([]);
});

test.each([
  ['joe', 'gestic_talk_relaxed_01'],
  ['marta', 'gestic_talk_neutral_01'],
])('%s can wait, wave and talk', (name, talk) => {
  const { skins, images, animations } = parseSkinnedGlb(read(`characters/${name}.glb`));
  // The order of the clips counts too.
  expect(animations.map(clip => clip.name)).toEqual(['idle_neutral_01', 'wave_01', talk]);
  expect(skins).toHaveLength(1);
  expect(images.every(({ bytes }) => bytes?.length)).toBe(true);
});

test.each(scanAssets)('$file has its size, three levels of detail and its pictures', ({ file, size }) => {
  const { meshes } = parseGlb(read(`debris/${file}.glb`));
  expect(meshes.map(({ name }) => name)).toEqual(['LOD0', 'LOD1', 'LOD2']);
  const triangles = meshes.map(({ geometry }) => (geometry.index?.count ?? 0) / 3);
  [6000, 1200, 200].forEach((most, level) => {
    expect(triangles[level]).toBeLessThanOrEqual(most);
  });
  const { geometry } = meshes[0];
  geometry.computeBoundingBox();
  const { min, max } = geometry.boundingBox ?? expect.fail('no bounds');
  // `size` holds whole lengths about a centred origin: a length of 2 must run from -1 to 1, to
  // within 0.005.
  size.forEach((length, axis) => {
    expect(max.getComponent(axis)).toBeCloseTo(length / 2, 2);
    expect(min.getComponent(axis)).toBeCloseTo(-length / 2, 2);
  });
  const missing = ['albedo', 'normal', 'arm'].filter(
    map => !existsSync(new URL(`debris/${file}_${map}.jpg`, models)),
  );
  expect(missing).toEqual([]);
});
