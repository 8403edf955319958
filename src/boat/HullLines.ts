import { type Vector2, Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../math/numbers.ts';
import { BottomField } from './BottomField.ts';
import * as curves from './hullCurves.ts';
import { controlPoints, sampleSection } from './hullSections.ts';

/** A patch of the hull's bottom on which the water pushes. */
export interface HullSample {
  /** In the boat's frame. */
  position: Vector3;
  /** The part of the waterplane that it stands for (m²). */
  area: number;
  /** Height of the bottom under the sample. */
  bottomY: number;
}

const ANALYSED_STATIONS = 481;
const BEAM_ENTRIES = 513;
const MAX_SECTIONS = 4096;

/**
 * The shape of the boat's hull. In the boat's frame the bow looks along +z, y = 0 is the calm waterline and +x is
 * port; both sides are alike. Along the hull t runs from 0 at the transom to 1 at the bow.
 */
export class HullLines {
  readonly zAft = -3.9;
  readonly zBow = 4.3;
  readonly length = this.zBow - this.zAft;
  /** Height of the working deck. */
  readonly deckY = 0.35;
  /** Thickness of the hull: what stands inside keeps this far from the outer half-breadth. */
  readonly shell = 0.07;
  /** The wheelhouse's aft and front end. */
  readonly houseBack = -0.35;
  readonly houseFront = 1.45;
  readonly stem = shapeStem(this.zBow);

  /** Where the calm waterline begins and ends. */
  readonly wlStart: number;
  readonly wlEnd: number;
  /** Volume of the body under water without its keel (m³), and the middle of it. */
  readonly canoeVolume: number;
  readonly centerOfBuoyancy: Vector3;

  private readonly _sections = new Map<string, Float64Array>();
  private readonly _setbacks = new Map<number, Float64Array>();
  private readonly _beamTable: Float64Array;
  private readonly _field: BottomField;

  constructor() {
    const waterline = this._traceWaterline();
    this.wlStart = waterline[0].z;
    this.wlEnd = waterline[waterline.length - 1].z;
    this._beamTable = tabulateBeam(waterline);
    const stations = Array.from({ length: ANALYSED_STATIONS }, (_, n) =>
      this._stationCoordinates(n / (ANALYSED_STATIONS - 1), 3),
    );
    this._field = new BottomField(stations, this.zAft - 0.02, this.wlEnd + 0.05);
    const { volume, center } = this._field.displacement();
    this.canoeVolume = volume;
    this.centerOfBuoyancy = center;
  }

  sheerZ(t: number): number {
    return this.zAft + this.length * t;
  }

  tAtSheerZ(z: number): number {
    return clamp((z - this.zAft) / this.length, 0, 1);
  }

  sheerY(t: number): number {
    return curves.sheerY(t);
  }

  sheerX(t: number): number {
    return curves.sheerX(t);
  }

  keelY(t: number): number {
    return curves.keelY(t);
  }

  chineX(t: number): number {
    return curves.chineX(t);
  }

  chineY(t: number): number {
    return curves.chineY(t);
  }

  controlPoints(t: number): Vector2[] {
    return controlPoints(t);
  }

  /** Where the stem stands at a height: a raked line above a round forefoot. */
  stemZ(y: number): number {
    const { rake, radius, yCenter, zCenter, zWaterline, yTangent } = this.stem;
    if (y >= yTangent) return zWaterline + rake * y;
    return zCenter + Math.sqrt(Math.max(0, radius ** 2 - (y - yCenter) ** 2));
  }

  /** The section as x0, y0, x1, y1, … from the keel to the sheer. Shared: never write to it. */
  sectionPoints(t: number, density = 1): Float64Array {
    const key = `${t} ${density}`;
    let points = this._sections.get(key);
    if (!points) {
      points = sampleSection(t, density);
      // Callers ask for any t, frame after frame.
      if (this._sections.size > MAX_SECTIONS) this._sections.clear();
      this._sections.set(key, points);
    }
    return points;
  }

  /** How far each point of the bow's section lies behind the top of the stem. */
  setback(density = 1): Float64Array {
    let setback = this._setbacks.get(density);
    if (!setback) {
      const section = this.sectionPoints(1, density);
      const last = section.length / 2 - 1;
      setback = Float64Array.from({ length: last + 1 }, (_, i) =>
        i === last ? 0 : this.zBow - this.stemZ(section[2 * i + 1]),
      );
      this._setbacks.set(density, setback);
    }
    return setback;
  }

  /** The points of a section in the boat's frame. */
  station(t: number, density = 1): Vector3[] {
    const points = this._stationCoordinates(t, density);
    return Array.from({ length: points.length / 3 }, (_, i) => new Vector3().fromArray(points, 3 * i));
  }

  /** Stations that stand closer toward the bow, where the hull bends most. */
  stationParams(count: number): number[] {
    const cells = 2000;
    const integral = new Float64Array(cells + 1);
    for (let i = 0; i < cells; i++) {
      const t = (i + 0.5) / cells;
      const density = 1 + 2.2 * smoothstep(0.62, 1, t) + 0.5 * (1 - smoothstep(0, 0.08, t));
      integral[i + 1] = integral[i] + density / cells;
    }
    let cell = 0;
    return Array.from({ length: count }, (_, i) => {
      if (i === count - 1) return 1;
      const wanted = (integral[cells] * i) / (count - 1);
      while (cell < cells - 1 && integral[cell + 1] < wanted) cell++;
      const share = (wanted - integral[cell]) / Math.max(1e-12, integral[cell + 1] - integral[cell]);
      return (cell + clamp(share, 0, 1)) / cells;
    });
  }

  zOnStation(t: number, y: number): number {
    const blend = curves.bowBlend(t);
    if (blend === 0) return this.sheerZ(t);
    return this.sheerZ(t) - blend * this._setbackAt(t, y);
  }

  /** Outer half-breadth of a station at a height. */
  halfBreadth(t: number, y: number): number {
    const section = this.sectionPoints(t, 2);
    const last = section.length - 2;
    if (y >= section[last + 1]) return section[last];
    for (let i = last - 2; i >= 0; i -= 2) {
      const low = section[i + 1];
      const high = section[i + 3];
      if (y < Math.min(low, high) || y > Math.max(low, high)) continue;
      const share = (y - low) / (Math.abs(high - low) < 1e-9 ? 1e-9 : high - low);
      return lerp(section[i], section[i + 2], share);
    }
    return 0;
  }

  /** The station that passes through a point of the side. */
  tAt(z: number, y: number): number {
    let low = 0;
    let high = 1;
    for (let i = 0; i < 40; i++) {
      const middle = (low + high) / 2;
      if (this.zOnStation(middle, y) < z) low = middle;
      else high = middle;
    }
    return (low + high) / 2;
  }

  hullXAt(z: number, y: number): number {
    return this.halfBreadth(this.tAt(z, y), y);
  }

  /** Half the beam at the calm waterline; 0 outside of it. */
  halfBeamAt(z: number): number {
    if (z < this.wlStart || z > this.wlEnd) return 0;
    const entries = BEAM_ENTRIES - 1;
    const u = ((z - this.wlStart) / (this.wlEnd - this.wlStart)) * entries;
    const n = clamp(Math.floor(u), 0, entries - 1);
    return lerp(this._beamTable[n], this._beamTable[n + 1], clamp(u - n, 0, 1));
  }

  /** Depth of the bottom below the calm waterline, at the centreline. */
  draftAt(z: number): number {
    return this._field.draftAt(z);
  }

  /** Height of the bottom at a point; +∞ where there is none. */
  bottomAt(x: number, z: number): number {
    return this._field.at(x, z);
  }

  /** Patches in mirrored pairs: per station an inner and an outer one on each side. */
  buildHullSamples(count = 8): HullSample[] {
    const bins = Array.from({ length: 2 * count }, () => ({ area: 0, xx: 0, z: 0, depth: 0 }));
    const area = this._field.cell ** 2;
    this._field.forEachWet((x, z, depth) => {
      const along = (z - this.wlStart) / (this.wlEnd - this.wlStart);
      const station = clamp(Math.floor(along * count), 0, count - 1);
      const halfBeam = this.halfBeamAt(z);
      const bin = bins[2 * station + (halfBeam > 0 && x > halfBeam / 2 ? 1 : 0)];
      bin.area += area;
      bin.xx += area * x * x;
      bin.z += area * z;
      bin.depth += area * depth;
    });
    return bins
      .filter(bin => bin.area > 0)
      .flatMap(bin => {
        const x = Math.sqrt(bin.xx / bin.area);
        const y = -bin.depth / bin.area;
        const z = bin.z / bin.area;
        const bottomY = Math.min(0, this.bottomAt(x, z));
        return [x, -x].map(side => ({ position: new Vector3(side, y, z), area: bin.area, bottomY }));
      });
  }

  private _stationCoordinates(t: number, density: number): Float64Array {
    const section = this.sectionPoints(t, density);
    const setback = this.setback(density);
    const blend = curves.bowBlend(t);
    const points = new Float64Array(setback.length * 3);
    for (let i = 0; i < setback.length; i++) {
      points[3 * i] = section[2 * i];
      points[3 * i + 1] = section[2 * i + 1];
      points[3 * i + 2] = this.sheerZ(t) - blend * setback[i];
    }
    return points;
  }

  private _setbackAt(t: number, y: number): number {
    const section = this.sectionPoints(t, 2);
    const setback = this.setback(2);
    const last = setback.length - 1;
    if (y <= section[1]) return setback[0];
    if (y >= section[2 * last + 1]) return 0;
    for (let i = 0; i < last; i++) {
      const low = section[2 * i + 1];
      const high = section[2 * i + 3];
      if (y < Math.min(low, high) || y > Math.max(low, high)) continue;
      return lerp(setback[i], setback[i + 1], (y - low) / (Math.abs(high - low) < 1e-9 ? 1e-9 : high - low));
    }
    return 0;
  }

  /** Where the sections leave the calm water, from aft to the bow. */
  private _traceWaterline(): { x: number; z: number }[] {
    const line: { x: number; z: number }[] = [];
    for (let n = 0; n < ANALYSED_STATIONS; n++) {
      const points = this._stationCoordinates(n / (ANALYSED_STATIONS - 1), 3);
      for (let k = 0; k + 3 < points.length; k += 3) {
        const low = points[k + 1];
        const high = points[k + 4];
        if (low > 0 || high <= 0) continue;
        const share = -low / (high - low);
        line.push({
          x: lerp(points[k], points[k + 3], share),
          z: lerp(points[k + 2], points[k + 5], share),
        });
        break;
      }
    }
    return line.sort((a, b) => a.z - b.z);
  }
}

/** A straight raked stem that runs into a round forefoot, and from there into the keel. */
function shapeStem(zBow: number) {
  const rake = 0.2;
  const radius = 0.45;
  const slant = Math.sqrt(1 + rake ** 2);
  const yCenter = curves.keelY(1) + radius;
  const zWaterline = zBow - rake * curves.sheerY(1);
  return {
    /** Metres forward for each metre up. */
    rake,
    radius,
    yCenter,
    zCenter: zWaterline + rake * yCenter - radius * slant,
    /** Where the line meets y = 0. */
    zWaterline,
    /** Where the line ends and the arc begins. */
    yTangent: yCenter - (radius * rake) / slant,
  };
}

/** Half-beams at even steps along the waterline. */
function tabulateBeam(line: readonly { x: number; z: number }[]): Float64Array {
  const start = line[0].z;
  const step = (line[line.length - 1].z - start) / (BEAM_ENTRIES - 1);
  let at = 0;
  return Float64Array.from({ length: BEAM_ENTRIES }, (_, entry) => {
    const z = start + entry * step;
    while (at < line.length - 2 && line[at + 1].z < z) at++;
    const [from, to] = [line[at], line[at + 1]];
    return lerp(from.x, to.x, clamp((z - from.z) / Math.max(1e-9, to.z - from.z), 0, 1));
  });
}
