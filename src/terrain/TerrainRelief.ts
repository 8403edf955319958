import { clamp, lerp, smoothMin, smoothstep, softRamp } from '../math/numbers.ts';
import { gullyNoise } from './gullyNoise.ts';
import { Noise2D } from './Noise2D.ts';
import { ellipseDistance } from './shapeDistance.ts';
import { peakDomes, ridgeLines } from './terrainTables.ts';
import { WorldLayout } from './WorldLayout.ts';

/** The slowly varying fields at a point, from which the relief is made. */
export interface TerrainFieldSample {
  /** The position, shifted by the domain warp. */
  wx: number;
  wz: number;
  /** 170 m noise at the warped position: the coast's bays and points. */
  f170: number;
  /** Undulation, long in x and short in z: the beach's gentle curves. */
  und: number;
  /** 220 m noise of the open sea floor. */
  deep: number;
  /** Mountain envelope and its gradient. */
  E: number;
  gx: number;
  gz: number;
}

/** The base relief at a point. */
export interface TerrainBaseSample {
  h: number;
  /** Base rock weight, 0..1. */
  rock: number;
  /** Signed coast distance, negative on land. */
  d: number;
  /** Beach zone weight, 0..1. */
  bz: number;
  /** What the gully noise added to the mountain; strongly negative in channels. */
  carve: number;
}

const { pier, reef } = WorldLayout;

/** Softens the crest of a ridge: the profile is a hyperbola with this radius at its top. */
const CREST = 0.07;
const CREST_SPAN = Math.sqrt(1 + CREST * CREST) - CREST;

/** Ridge segments as x, z, dx, dz, length², height, rise, width, widening. */
const ridgeSegments = ridgeLines.map(line => {
  const points = line.map(([x, z, height, width = 2.5 * height + 50]) => ({ x, z, height, width }));
  const rows = points.slice(1).map((q, k) => {
    const p = points[k];
    const dx = q.x - p.x;
    const dz = q.z - p.z;
    return [p.x, p.z, dx, dz, dx * dx + dz * dz, p.height, q.height - p.height, p.width, q.width - p.width];
  });
  return new Float64Array(rows.flat());
});
const SEGMENT = 9;

/** The island as a formula: coast, mountains and seabed at any point, before the finer stages. */
export class TerrainRelief {
  readonly noise: Noise2D;
  readonly noise2: Noise2D;
  readonly noise3: Noise2D;
  /** Reused by every analytic sample, which is therefore not re-entrant. */
  protected readonly _field: TerrainFieldSample = {
    wx: 0,
    wz: 0,
    f170: 0,
    und: 0,
    deep: 0,
    E: 0,
    gx: 0,
    gz: 0,
  };

  constructor(seed: number) {
    this.noise = new Noise2D(seed);
    this.noise2 = new Noise2D(seed * 31 + 5);
    this.noise3 = new Noise2D(seed * 131 + 17);
  }

  /** 1 on the main beach, the water before it and the low land behind it. */
  beachZoneMask(x: number, z: number): number {
    return (
      (1 - smoothstep(120, 205, Math.abs(x - 10))) *
      (1 - smoothstep(40, 140, z + 40)) *
      smoothstep(-260, -120, z)
    );
  }

  /** Signed coast distance: a large main body joined by two headlands, roughened by noise. */
  protected _coast(x: number, z: number, field: TerrainFieldSample, bz: number): number {
    const headlands = smoothMin(
      ellipseDistance(x, z, -272, -25, 92, 205),
      ellipseDistance(x, z, 288, -12, 108, 228),
      40,
    );
    let c = smoothMin(ellipseDistance(x, z, 0, -442, 565, 400), headlands, 75);
    c += field.f170 * 34 * (1 - 0.9 * bz);
    if (bz < 1) c += this.noise.fbm(x / 38, z / 38, 3) * 7 * (1 - bz);
    return c + field.und * 5 * bz;
  }

  /** Mountain height from the ridge lines; a power-6 blend, close to the highest of them. */
  ridgeEnvelope(x: number, z: number): number {
    let total = 0;
    for (const segments of ridgeSegments) {
      let best = 0;
      for (let s = 0; s < segments.length; s += SEGMENT) {
        const px = x - segments[s];
        const pz = z - segments[s + 1];
        const dx = segments[s + 2];
        const dz = segments[s + 3];
        const t = Math.min(1, Math.max(0, (px * dx + pz * dz) / segments[s + 4]));
        const ox = px - t * dx;
        const oz = pz - t * dz;
        const width = segments[s + 7] + segments[s + 8] * t;
        const d2 = ox * ox + oz * oz;
        if (d2 >= width * width) continue;
        const m = (Math.sqrt(d2 / (width * width) + CREST * CREST) - CREST) / CREST_SPAN;
        const height = segments[s + 5] + segments[s + 6] * t;
        best = Math.max(best, height * (1 - m) * (1 - m) * (1 + 0.5 * m));
      }
      const cube = best * best * best;
      total += cube * cube;
    }
    return total > 0 ? total ** (1 / 6) : 0;
  }

  /** The ridges at a position that is already shifted by the 300 m warp. */
  _warpedEnvelope(x: number, z: number, warpX: number, warpZ: number): number {
    return this.ridgeEnvelope(
      x + warpX + this.noise3.fbm(x / 130, z / 130, 2) * 28,
      z + warpZ + this.noise3.fbm(x / 130 + 5.2, z / 130 - 1.7, 2) * 28,
    );
  }

  private _envelope(x: number, z: number): number {
    return this._warpedEnvelope(x, z, this._warpX(x, z), this._warpZ(x, z));
  }

  private _warpX(x: number, z: number): number {
    return this.noise.fbm(x / 300, z / 300, 3) * 60;
  }

  private _warpZ(x: number, z: number): number {
    return this.noise.fbm(x / 300 + 7.1, z / 300 - 3.3, 3) * 60;
  }

  _fields(x: number, z: number, withEnvelope: boolean, out: TerrainFieldSample): void {
    const noise = this.noise;
    out.wx = x + this._warpX(x, z);
    out.wz = z + this._warpZ(x, z);
    out.f170 = noise.fbm(out.wx / 170, out.wz / 170, 4);
    out.und = noise.fbm(x / 260, z / 90, 2);
    out.deep = noise.fbm(x / 220, z / 220, 4);
    if (!withEnvelope) return;
    out.E = this._envelope(x, z);
    out.gx = (this._envelope(x + 8, z) - this._envelope(x - 8, z)) / 16;
    out.gz = (this._envelope(x, z + 8) - this._envelope(x, z - 8)) / 16;
  }

  _base(x: number, z: number, field: TerrainFieldSample, out: TerrainBaseSample): void {
    const bz = this.beachZoneMask(x, z);
    const d = this._coast(x, z, field, bz);
    // Farther out the rock shows neither in the sea floor nor in the masks.
    const rock = d < 402 ? this._baseRock(x, z, bz) : 0;
    out.d = d;
    out.bz = bz;
    out.rock = rock;
    out.carve = 0;
    if (d >= 0) out.h = this._seaFloor(x, z, d, rock, field.deep);
    else this._land(x, z, field, out);
  }

  /** Bare rock everywhere but at the beach; the two headlands are rocky throughout. */
  private _baseRock(x: number, z: number, bz: number): number {
    const west = Math.sqrt(((x + 272) * 0.9) ** 2 + ((z + 25) * 0.45) ** 2);
    const east = Math.sqrt(((x - 288) * 0.9) ** 2 + ((z + 12) * 0.45) ** 2);
    const headland = Math.max(1 - smoothstep(60, 140, west), 1 - smoothstep(60, 150, east));
    const rw = Math.max(headland, 1 - 1.4 * bz);
    if (rw <= 0.35) return 0;
    return smoothstep(0.35, 0.75, clamp(rw * (0.55 + 0.45 * this.noise2.fbm(x / 60, z / 60, 3)), 0, 1));
  }

  private _seaFloor(x: number, z: number, d: number, rock: number, deep: number): number {
    const { noise, noise2 } = this;
    let depth = 45.7 + 0.05 * (d - 700);
    if (d < 70) depth = 0.05 * d;
    else if (d < 260) depth = 3.5 + 0.06 * (d - 70);
    else if (d < 700) depth = 14.9 + 0.07 * (d - 260);
    // Rocky coasts drop deeper.
    depth = Math.min(depth, 85) * lerp(1, 2.4, rock * (1 - smoothstep(150, 400, d)));
    const ripple = d < 420 ? noise.fbm(x / 45, z / 45, 3) * 0.6 * (1 - smoothstep(380, 420, d)) : 0;
    let h = -depth + ripple * smoothstep(8, 40, d) + deep * 6 * smoothstep(60, 400, d);
    if (rock > 0 && d < 300) {
      h += rock * noise2.ridged(x / 25, z / 25, 4) * 5 * smoothstep(0, 20, d) * (1 - smoothstep(120, 300, d));
    }

    const reefX = x - reef.center.x;
    const reefZ = z - reef.center.z;
    const platform =
      1 - smoothstep(0.35 * reef.radius, reef.radius, Math.sqrt(reefX * reefX + reefZ * reefZ));
    if (platform > 0) {
      h += platform * (1.2 + noise2.ridged(x / 11, z / 11, 4) * 2.8 + noise.fbm(x / 5, z / 5, 2) * 0.5);
      h = Math.min(h, -1.4);
    }

    const channel = (1 - smoothstep(6, 16, Math.abs(x - pier.x - 4))) * smoothstep(-60, -20, z);
    return channel > 0 ? lerp(h, -depth + 0.3 * ripple, 0.8 * channel) : h;
  }

  private _land(x: number, z: number, field: TerrainFieldSample, out: TerrainBaseSample): void {
    const { noise, noise2 } = this;
    const inland = -out.d;
    let h = 15.544 + 0.04 * (inland - 230);
    if (inland < 38) h = 0.068 * inland;
    else if (inland < 70) h = 2.584 + 0.03 * (inland - 38);
    else if (inland < 230) h = 3.544 + 0.075 * (inland - 70);
    if (inland > 25 && inland < 240) {
      h +=
        smoothstep(25, 60, inland) * (1 - smoothstep(120, 240, inland)) * noise2.fbm(x / 30, z / 30, 3) * 0.9;
    }

    const crag = out.rock * (1 - smoothstep(90, 170, inland));
    if (crag > 0) {
      const top =
        Math.min(1.6 * inland, 18 + noise2.ridged(x / 70, z / 70, 4) * 22) +
        noise2.fbm(x / 12, z / 12, 3) * 2.5;
      h = lerp(h, Math.max(h, top), crag);
    }

    if (field.E > 0.01) {
      // The valley that runs inland from the beach, where no mountain rises.
      const across = Math.abs(x - 22 - 0.08 * (z + 100) + noise.noise(z / 120, 3.7) * 30);
      const lowland =
        (1 - smoothstep(120, 230, across)) *
        (1 - smoothstep(70, 340, inland + noise.noise(x / 80, z / 80) * 30));
      if (lowland < 1) {
        const summit = this._mountain(x, z, field, out) * (1 - lowland);
        // Mountains never rise faster than about 2.4 m per metre inland, 0.5 behind the beach.
        const excess =
          summit - inland * (2.4 - 1.9 * out.bz) - 1.5 * noise2.fbm(x / 9, z / 9, 2) * (1 - out.bz);
        h += softRamp(summit - softRamp(excess, 3) - h, 6);
      }
    }
    out.h = h;
  }

  /** Mountain height with its gullies and peaks; writes `carve`. */
  private _mountain(x: number, z: number, field: TerrainFieldSample, out: TerrainBaseSample): number {
    const { noise, noise2 } = this;
    const { E, gx, gz } = field;
    let s = E;
    if (Math.sqrt(gx * gx + gz * gz) > 0.005) {
      out.carve = gullyNoise(
        x + noise.noise(x / 45, z / 45) * 14,
        z + noise.noise(x / 45 + 9.1, z / 45 - 4.3) * 14,
        gx,
        gz,
        5,
        160,
        Math.min(30, 0.16 * E),
      );
      s += out.carve;
    }
    for (const peak of peakDomes) {
      const dx = x - peak.x;
      const dz = z - peak.z;
      const d2 = dx * dx + dz * dz;
      if (d2 > 1.8 * peak.radius * peak.radius) continue;
      const angle = Math.atan2(dz, dx);
      const c = Math.cos(angle);
      const sn = Math.sin(angle);
      const notch = Math.abs(noise2.noise(4.5 * c + 0.1 * peak.x, 4.5 * sn)) * 0.14;
      const radius =
        peak.radius *
        (1 +
          0.2 * noise.noise(1.3 * c + peak.x, 1.3 * sn + peak.z) +
          0.08 * noise2.noise(x / 17, z / 17) -
          notch);
      const t = Math.sqrt(d2) / radius;
      const core = 1 - smoothstep(0.72, 1, t);
      const skirt = 0.12 * (1 - smoothstep(0.9, 1.3, t));
      const shape = 1 - 0.35 * t * t + 0.35 * noise2.ridged(x / 19, z / 19, 3) - 0.15;
      s += peak.height * (core * shape + skirt);
    }
    return s;
  }
}
