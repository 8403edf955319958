import { hash3 } from '../math/numbers.ts';

/** `slope` turns steepness into stripe frequency, `branch` bends finer stripes off the coarser ones. */
export const gullyParams = {
  octaves: 5,
  cell: 160,
  amp: 36,
  gain: 0.5,
  lac: 2,
  slope: 1.1,
  branch: 1,
  maxSlope: 0.9,
} as const;

const TAU = Math.PI * 2;
/** Squared reach of a feature point, in cells. */
const REACH = 1.5625;

/** Writes [cos θ, sin θ] by polynomials, much faster than the library in the gully noise's inner loop. */
export function fastSinCos(theta: number, out: Float64Array): void {
  const t = (theta - TAU * Math.floor(theta / TAU + 0.5)) / 2;
  const n = t * t;
  const s = t * (1 - n * (1 / 6 - n * (1 / 120 - n * (1 / 5040 - n / 362880))));
  const c = 1 - n * (1 / 2 - n * (1 / 24 - n * (1 / 720 - n / 40320)));
  out[0] = 1 - 2 * s * s;
  out[1] = 2 * s * c;
}

const sinCos = new Float64Array(2);

/** Half the jitter of the 3 × 3 feature points around one cell, kept per octave: neighbours ask for the same cell. */
class FeatureCells {
  readonly jitter = new Float64Array(18);
  private _u = Number.NaN;
  private _v = Number.NaN;
  private readonly _octave: number;

  constructor(octave: number) {
    this._octave = octave;
  }

  moveTo(u: number, v: number): void {
    if (u === this._u && v === this._v) return;
    this._u = u;
    this._v = v;
    let at = 0;
    for (let e = -1; e <= 1; e++) {
      for (let t = -1; t <= 1; t++) {
        this.jitter[at++] = 0.5 * hash3(u + t, v + e, 11 + this._octave);
        this.jitter[at++] = 0.5 * hash3(u + t, v + e, 57 + this._octave);
      }
    }
  }
}

const cells: FeatureCells[] = [];

/**
 * Stripes that run downhill on a slope (gx, gz); strongly negative values are erosion channels. The derivative
 * that each octave passes on bends the next one, so side channels branch off the main gullies.
 */
export function gullyNoise(
  x: number,
  z: number,
  gx: number,
  gz: number,
  octaves: number = gullyParams.octaves,
  cell: number = gullyParams.cell,
  amp: number = gullyParams.amp,
): number {
  const { gain, lac, slope, branch, maxSlope } = gullyParams;
  let sum = 0;
  let dx = 0;
  let dz = 0;
  let a = amp;
  let c = cell;
  for (let k = 0; k < octaves; k++) {
    let sx = gx + branch * dx;
    let sz = gz + branch * dz;
    const steepness = Math.sqrt(sx * sx + sz * sz);
    if (steepness > maxSlope) {
      sx *= maxSlope / steepness;
      sz *= maxSlope / steepness;
    }
    const m = slope * sz;
    const h = -slope * sx;
    const u = x / c;
    const v = z / c;
    const cu = Math.floor(u);
    const cv = Math.floor(v);
    const fu = u - cu - 0.25;
    const fv = v - cv - 0.25;
    const around = (cells[k] ??= new FeatureCells(k));
    around.moveTo(cu, cv);
    const jitter = around.jitter;
    let at = 0;
    let wave = 0;
    let waveX = 0;
    let waveZ = 0;
    let weight = 0;
    for (let e = -1; e <= 1; e++) {
      for (let t = -1; t <= 1; t++) {
        const ox = fu - t - jitter[at++];
        const oz = fv - e - jitter[at++];
        const d2 = ox * ox + oz * oz;
        if (d2 >= REACH) continue;
        const near = 1 - d2 / REACH;
        const w = near * near * near;
        fastSinCos(TAU * (ox * m + oz * h), sinCos);
        const sine = sinCos[1] * w;
        wave += sinCos[0] * w;
        waveX -= sine * m;
        waveZ -= sine * h;
        weight += w;
      }
    }
    if (weight > 1e-6) {
      wave /= weight;
      waveX /= weight;
      waveZ /= weight;
    } else {
      wave = 1;
    }
    const mean = Math.exp(-3.4 * (m * m + h * h));
    sum += a * (wave - mean);
    dx += (a * waveX * TAU) / c;
    dz += (a * waveZ * TAU) / c;
    a *= gain;
    c /= lac;
  }
  return 0.5 * sum;
}
