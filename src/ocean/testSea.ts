import { sharedUniforms } from '../gpu/frameBlock.ts';
import { GpuTexture } from '../gpu/GpuTexture.ts';
import { CdlodGrid } from '../render/cdlod/CdlodGrid.ts';
import { WaterQuery } from './query/WaterQuery.ts';
import { WaterSurface } from './water/WaterSurface.ts';
import { OceanFFT } from './waves/OceanFFT.ts';

/** For tests: a sea without a single wave, over no floor, with the sun in the zenith. */
export function createStillSea() {
  sharedUniforms.seaLevel.value = 0;
  sharedUniforms.sunDir.value.set(0, 1, 0);
  const fft = new OceanFFT({ local: { scale: 0 }, swell: { scale: 0 } });
  fft.update(0);
  const surface = new WaterSurface({ fft, cdlod: new CdlodGrid({}), foamTexture: new GpuTexture({}) });
  const query = new WaterQuery(surface);
  query.update();
  return { fft, surface, query };
}
