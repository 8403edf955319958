import { GPU } from '../src/gpu/GPU.ts';
import { OceanFFT } from '../src/ocean/OceanFFT.ts';
import { median, print } from './measure.ts';

const FRAMES = 20;

/** The GPU's time for one frame of waves, whole and by its two transforms. */
export default async function () {
  await GPU.init();
  const sea = new OceanFFT(undefined);
  const lines = [256, sea.cascades] as const;
  await measure('new spectrum and first frame', 1, () => sea.update(0));
  await measure('one frame of the sea', FRAMES, () => sea.update(1 / 60));
  await measure('of it: rows', FRAMES, () => sea.rowKernel.dispatch(lines));
  await measure('of it: columns', FRAMES, () => sea.columnKernel.dispatch(lines));
}

async function measure(what: string, count: number, record: () => void) {
  const times: number[] = [];
  for (let i = 0; i < count; i++) {
    const start = performance.now();
    GPU.beginFrame();
    record();
    GPU.submit();
    await GPU.requireDevice().queue.onSubmittedWorkDone();
    times.push(performance.now() - start);
  }
  print(what, median(times), 'ms');
}
