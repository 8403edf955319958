import { GPU } from '../src/gpu/GPU.ts';
import { median, print } from './measure.ts';

/** Prints how long the GPU takes for a frame of the recorded commands. */
export async function measureGpu(what: string, frames: number, record: () => void) {
  const times: number[] = [];
  for (let i = 0; i < frames; i++) {
    const start = performance.now();
    GPU.beginFrame();
    record();
    GPU.submit();
    await GPU.requireDevice().queue.onSubmittedWorkDone();
    times.push(performance.now() - start);
  }
  print(what, median(times), 'ms');
}
