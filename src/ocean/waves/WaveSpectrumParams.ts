/** One wave system: a wind sea or a swell, as a JONSWAP spectrum with its directional spreading. */
export class WaveSpectrumParams {
  /** Multiplier of the system's energy. */
  scale = 1;
  /** m/s, 10 m above the sea. */
  windSpeed = 8;
  /** Degrees from the +x axis toward +z. */
  windDirection = 20;
  /** Kilometres of open water over which the wind has blown. */
  fetch = 200;
  /** 0: cosine-squared spreading, 1: spreading that narrows toward the peak. */
  spreadBlend = 0.9;
  /** 0 to 1: long-travelled swell runs in one direction. */
  swell = 0.2;
  peakEnhancement = 3.3;
  /** Length in metres below which waves are damped. */
  shortWavesFade = 0.01;

  constructor(values: Partial<WaveSpectrumParams> = {}) {
    Object.assign(this, values);
  }
}
