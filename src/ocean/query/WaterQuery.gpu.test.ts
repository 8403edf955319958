/*
 * Checks the water query on the GPU: known heights, recovery from a failed read-back, and the slot
 * limit. The tests share one sea, computed once for time 0, but each makes its own query, so slots
 * and answers do not carry over.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import { WaterSurface } from '../water/WaterSurface.ts';
import { OceanFFT } from '../waves/OceanFFT.ts';
import { WaterQuery } from './WaterQuery.ts';

let sea: OceanFFT;
let surface: WaterSurface;

beforeAll(async () => {
  await GPU.init();
  sea = new OceanFFT();
  sea.update(0);
  surface = new WaterSurface({ fft: sea, cdlod: new CdlodGrid({}), foamTexture: new GpuTexture({}) });
});

/** One frame, as far as the query is concerned. */
function frame(query: WaterQuery) {
  GPU.beginFrame();
  query.update();
  GPU.submit();
}

test('the open sea stands at its known heights', async () => {
  const query = new WaterQuery(surface);
  const slot = query.allocate('boat', 2);
  query.setCamera(0, 0);
  query.setPoint(slot, 10, 20);
  query.setPoint(slot + 1, -250, 333);
  frame(query);
  // Moved after the request has copied its points, so the answer must still report the camera at
  // (0, 0).
  query.setCamera(500, 500);
  await vi.waitUntil(() => query.cpuValid, 20_000);

  const camera = query.get(0);
  expect(camera.height).toBeCloseTo(-0.409, 2);
  expect(camera.nx).toBeCloseTo(0.097, 2);
  expect(camera.nz).toBeCloseTo(0.028, 2);
  expect(camera.floor).toBe(-500);
  expect(query.get(slot).height).toBeCloseTo(0.262, 2);
  expect(query.get(slot + 1).height).toBeCloseTo(-0.893, 2);
  // The answer belongs to the points that were asked, not to those written since.
  expect([...query.resultInputs.subarray(0, 2)]).toEqual([0, 0]);
});

test('an answer that never comes is asked for again', async () => {
  const query = new WaterQuery(surface);
  // Only the first mapping fails; later calls reach the real method.
  const mapAsync = vi.spyOn(GPUBuffer.prototype, 'mapAsync').mockRejectedValueOnce(new Error('lost'));
  frame(query);
  await vi.waitUntil(() => mapAsync.mock.calls.length === 1);
  // Half a second is below the one-second limit, so the next frame must not ask again.
  sharedUniforms.time.value += 0.5;
  frame(query);
  expect(mapAsync).toHaveBeenCalledTimes(1);
  // Now 1.1 seconds have passed, and the request counts as lost.
  sharedUniforms.time.value += 0.6;
  frame(query);
  await vi.waitUntil(() => query.cpuValid, 20_000);
  mapAsync.mockRestore();
  expect(query.version).toBe(1);
  // The clock stands still after the second request, so its age is 0 and the latency moves from
  // 0.05 to 0.04.
  expect(query.latency).toBeLessThan(0.25);
});

// Slot 0 is the camera's: 'player' gets slot 1 and 'others' 2 to 63. Were the repeated name given
// a new slot, the 62 others would no longer fit.
test('63 slots beside the camera can be taken', () => {
  const query = new WaterQuery(surface);
  const player = query.allocate('player', 1);
  expect(query.allocate('player', 1)).toBe(player);
  query.allocate('others', 62);
  expect(() => query.allocate('one too many', 1)).toThrow('WaterQuery: out of slots');
});
