/*
 * Runs the breakers on the GPU over a plain sloping beach and reads their buffers back. The first
 * test sets the shared clock so that a chosen wave stands at a known distance and checks the
 * crests written for three neighbouring stations. The second moves the shared camera and reads how
 * far the spray's `head` has advanced.
 */
import { beforeAll, expect, test } from 'vitest';
import { frameBlock, sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import { OceanFFT } from '../../ocean/waves/OceanFFT.ts';
import { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { SprayParticles } from '../spray/SprayParticles.ts';
import { ShoreWaves } from '../waves/ShoreWaves.ts';
import { testBeach } from '../waves/testBeach.ts';
import { Breakers } from './Breakers.ts';

const camera = new ReversedDepthCamera(60, 1, 0.1, 1000);
const stillWater = new ShaderModule({
  name: 'stillWater',
  code: 'fn waterQueryHeightAtXZ(p: vec2f) -> f32 { return 0.0; }',
});

beforeAll(() => GPU.init());

/**
 * Variation and sea amplitude are set to 0, so that the crests depend on the clock alone and can
 * be predicted.
 */
function createBreakers() {
  const shore = new ShoreWaves(testBeach);
  shore.variation.value = 0;
  const fft = new OceanFFT();
  const surface = new WaterSurface({ fft, cdlod: new CdlodGrid({}), foamTexture: new GpuTexture({}) });
  surface.terrain = testBeach;
  surface.amplitude.value = 0;
  const spray = new SprayParticles({
    query: { module: stillWater },
    terrain: testBeach,
    sceneCopy: new RenderTarget(1, 1, { depth: 'depth32float' }),
  });
  // Falls by one metre in 15 towards +z and ignores x, which puts a straight shoreline close to z
  // = 0. At z = 12, where the station search begins, the depth is 0.8 m.
  const terrainData = { heightAt: (_: number, z: number) => -z / 15 - 0.00001 };
  return { spray, breakers: new Breakers({ surface, shore, terrainData, spray }) };
}

test('waves keep their number and their slot along the crest, also below zero', async () => {
  const { breakers } = createBreakers();
  const bend = 0.039;
  // Each expected id is the wave's number plus 1025: -3 gives 1022 and -231 gives 794.
  for (const { wave, out, id } of [
    { wave: -3, out: 18, id: 1022 },
    { wave: -231, out: 11, id: 794 },
  ]) {
    // The wave stands so many metres off the beach at x = 30.
    sharedUniforms.time.value = 9 * (wave - bend) - out / 3.5;
    breakers.update(camera);
    // Station 340 lies at x = -175 + 340 * 0.6 = 29, so the three stations stand at 29, 29.6 and
    // 30.2. Each station has six entries, and the added 3 picks the second half of them.
    const crests = await computeFloats(
      `for (var i = 0u; i < 3u; i++) {
        let at = 6u * (i + 340u) + 3u;
        result[3 * i] = crests[at + 2].w;
        result[3 * i + 1] = crests[at].z;
        result[3 * i + 2] = crests[at].y - crests[at + 2].z;
      }`,
      9,
      { bindings: { crests: { storage: breakers.crests } } },
    );
    // Values 0, 3 and 6 are the ids of the three stations; 4 and 5 below belong to the middle one.
    expect([crests[0], crests[3], crests[6]]).toEqual([id, id, id]);
    // A ragged bore runs ahead here and lags behind there.
    expect(Math.abs(crests[4] - out)).toBeLessThan(3.5);
    expect(crests[5]).toBeGreaterThan(0.2);
  }
});

test('breaking waves throw spray near the camera only', async () => {
  const { breakers, spray } = createBreakers();
  frameBlock.fields.dt.value = 1 / 60;
  const thrown = async () => {
    breakers.update(camera);
    const bindings = { head: { storage: spray.head, type: 'u32' } };
    return (await computeFloats('result[0] = f32(head[0]);', 1, { bindings }))[0];
  };
  // 500 m from the shoreline is well beyond the default `emitRange` of 240. This case comes first
  // because nothing here sets `head` back between the two calls.
  camera.position.set(0, 2, 500);
  expect(await thrown()).toBe(0);
  camera.position.set(0, 2, 0);
  expect(await thrown()).toBeGreaterThan(10);
});
