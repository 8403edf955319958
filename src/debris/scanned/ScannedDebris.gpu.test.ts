/*
 * Runs ScannedDebris on a real GPU device with tiny models and images supplied through the page's
 * hooks. One helper lays a single shell and returns a function that places the camera and
 * describes what each level then lists. The tests follow that shell through its levels to its end,
 * let the loading fail, and check how a log is turned.
 */
import { Group, Vector3 } from 'three';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { GlbWriter } from '../../render/files/GlbWriter.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { ScannedDebris } from './ScannedDebris.ts';
import { ScanAssetId } from './scanAssets.ts';

beforeAll(() => GPU.init());
// The hooks are globals, so one left behind would feed its files to the next test.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const gpu = {
  module: new ShaderModule({ name: 'testTerrain', code: '' }),
  sunModulationModule: new ShaderModule({ name: 'testSun', code: '' }),
};

/** One triangle a level. */
function makeModel(): ArrayBuffer {
  const writer = new GlbWriter();
  const attributes = {
    POSITION: writer.accessor(new Float32Array([0, 0, 0, 1, 0, 0, 0, 1, 0]), 'VEC3'),
    NORMAL: writer.accessor(new Float32Array([0, 0, 1, 0, 0, 1, 0, 0, 1]), 'VEC3'),
    TEXCOORD_0: writer.accessor(new Float32Array([0, 0, 1, 0, 0, 1]), 'VEC2'),
  };
  const indices = writer.accessor(new Uint16Array([0, 1, 2]), 'SCALAR');
  // The three nodes share one mesh. The node's name becomes the mesh's name in parseGlb, and
  // mergeLevel picks the level by it.
  const nodes = [0, 1, 2].map(level => ({ name: `LOD${level}`, mesh: 0 }));
  return writer.file({ nodes, meshes: [{ primitives: [{ attributes, indices }] }] });
}

const SHELL = {
  asset: ScanAssetId.SHELL,
  x: 0,
  y: 0,
  z: 0,
  yaw: 0,
  pitch: 0,
  roll: 0,
  sx: 1,
  sy: 1,
  sz: 1,
  rnd: 0.5,
};

/** A shell at the origin, and a camera that looks at it from so far beyond six of its radii. */
async function layShell() {
  const parent = new Group();
  const debris = new ScannedDebris({ gpu, instances: [SHELL], parent });
  await debris.promise;
  const camera = new ReversedDepthCamera(60, 1, 0.1, 1000);
  const look = (distance: number) => {
    // ScannedDebris.update takes six radii off the distance before it asks for the fades, so
    // adding them here makes `distance` the very number that the fades depend on.
    camera.position.set(0, 0, distance + 6 * debris.instances[0].radius);
    camera.updateMatrixWorld();
    debris.update(camera);
    return debris.meshes.flatMap(({ count, geometry }, level) => {
      // The four numbers of the first instance are asset, rnd, fade and outgoing. One shell fills
      // no more than that slot, and the count tells whether it is in use.
      const [, , fade, outgoing] = geometry.attributes.iData.array;
      return count > 0 ? [`${level} ${outgoing ? 'out' : 'in'} ${fade.toFixed(2)}`] : [];
    });
  };
  return { debris, parent, look };
}

test('a piece changes its level with the distance, and dissolves at the end', async () => {
  // The hooks have to be in place before the shell is laid, because the constructor starts the
  // loading.
  vi.stubGlobal('__debrisFile', makeModel);
  vi.stubGlobal('__debrisImage', () => ({ data: new Uint8Array(64), width: 4, height: 4 }));
  const { debris, parent, look } = await layShell();
  expect(parent.children.map(({ name }) => name)).toEqual([0, 1, 2].map(level => `debris-scan-lod${level}`));
  // Two images of width 4 lie side by side in the atlas.
  expect(debris.textures?.albedo.width).toBe(8);
  expect(look(20)).toEqual(['0 out 0.00']);
  expect(look(20.4)).toEqual(['0 out 0.00']);
  expect(look(22)).toEqual(['0 out 0.50', '1 in 0.50']);
  // Nobody moves for so little.
  expect(look(22.4)).toEqual(['0 out 0.50', '1 in 0.50']);
  expect(look(30)).toEqual(['1 in 1.00']);
  expect(look(70)).toEqual(['1 out 0.50', '2 in 0.50']);
  // The third level has fully come in by now, so its fade is what the end leaves of it: 1 - gone.
  expect(look(245)).toEqual(['2 in 0.47']);
  expect(look(261)).toEqual([]);
  const { uv, aAsset } = debris.meshes[0].geometry.attributes;
  const last = aAsset.count - 1;
  // The last vertex belongs to asset 3, in the lower right quarter. Its coordinates (0, 1) are
  // clamped to (0.002, 0.998), then become (1.002 / 2, 1.998 / 2).
  expect([aAsset.getX(last), uv.getX(last), uv.getY(last)]).toEqual([
    3,
    expect.closeTo(0.501),
    expect.closeTo(0.999),
  ]);
  debris.dispose();
  expect(parent.children).toEqual([]);
});

test('the game goes on without models that cannot be loaded', async () => {
  const report = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('__debrisFile', () => new ArrayBuffer(12));
  vi.stubGlobal('__debrisImage', () => ({ data: new Uint8Array(64), width: 4, height: 4 }));
  const { debris, parent, look } = await layShell();
  // The promise catches the failure itself, so waiting for it does not throw and the error shows
  // up in the console alone.
  expect(report).toHaveBeenCalledWith('ScannedDebris: load failed', new Error('GLB: bad magic'));
  expect([debris.ready, parent.children.length, look(5)]).toEqual([false, 0, []]);
});

test('whichever side a log lies on, its length follows the slope', () => {
  for (const roll of [0, 1, Math.PI]) {
    const log = { ...SHELL, asset: ScanAssetId.TRUNK, yaw: 0.7, pitch: 0.3, roll };
    const [{ matrix }] = new ScannedDebris({ gpu, instances: [log], parent: new Group() }).instances;
    // The log's axis is x, which a roll about x leaves alone, so its end rises by sin(0.3), about
    // 0.296, at every roll.
    expect(new Vector3(1, 0, 0).applyMatrix4(matrix).y).toBeCloseTo(Math.sin(0.3));
  }
});
