/*
 * Measures the sea's whole update, then its row and column passes alone, and last the caustics,
 * which are built on the same sea.
 */
import { GPU } from '../src/gpu/GPU.ts';
import { Caustics } from '../src/ocean/caustics/Caustics.ts';
import { OceanFFT } from '../src/ocean/waves/OceanFFT.ts';
import { measureGpu } from './measureGpu.ts';

const FRAMES = 20;

/** The GPU's time for one frame of waves, whole and by its two transforms. */
export default async function () {
  await GPU.init();
  const sea = new OceanFFT();
  const lines = [256, sea.cascades] as const;
  // Measured apart, as the spectrum is made here and would distort the median of the later frames.
  await measureGpu('new spectrum and first frame', 1, () => sea.update(0));
  await measureGpu('one frame of the sea', FRAMES, () => sea.update(1 / 60));
  await measureGpu('of it: rows', FRAMES, () => sea.rowKernel.dispatch(lines));
  await measureGpu('of it: columns', FRAMES, () => sea.columnKernel.dispatch(lines));
  const caustics = new Caustics(sea);
  await measureGpu('light on the sea floor', FRAMES, () => caustics.update());
}
