import { CatmullRomCurve3, Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { pathTangents, type TubeFrame, tubeFrames } from '../../src/render/shapes/tubeFrames.ts';
import type { Triple } from '../props/PropModel.ts';

const STATIONS = 80;

/** A bent, tapering piece of wood: its middle line, and how thick it is along it. */
export class Limb {
  readonly length: number;
  private readonly _points: Vector3[];
  private readonly _frames: TubeFrame[];

  /** `radii` are spread evenly over its length. One that grows out of another begins thin within it. */
  constructor(
    points: readonly Triple[],
    private readonly _radii: readonly number[],
    private readonly _isRooted = false,
  ) {
    const curve = new CatmullRomCurve3(points.map(point => new Vector3(...point)));
    this.length = curve.getLength();
    this._points = curve.getSpacedPoints(STATIONS);
    this._frames = tubeFrames(pathTangents(this._points), new Vector3(0, 1, 0));
  }

  radius(share: number): number {
    const at = clamp(share, 0, 1) * (this._radii.length - 1);
    const i = Math.min(Math.floor(at), this._radii.length - 2);
    const t = at - i;
    const radius = lerp(this._radii[i], this._radii[i + 1], t * t * (3 - 2 * t) * 0.5 + t * 0.5);
    return this._isRooted ? radius * smoothstep(-0.4, 1.2, (share * this.length) / this._radii[0]) : radius;
  }

  /** The middle, and the frame of the cut there. */
  at(share: number, middle: Vector3, frame: TubeFrame) {
    const at = clamp(share, 0, 1) * STATIONS;
    const i = Math.min(Math.floor(at), STATIONS - 1);
    middle.lerpVectors(this._points[i], this._points[i + 1], at - i);
    for (const key of ['tangent', 'side', 'up'] as const) {
      frame[key].lerpVectors(this._frames[i][key], this._frames[i + 1][key], at - i).normalize();
    }
  }

  /** From a point to its surface; negative within. */
  distance(point: Vector3): number {
    let nearest = Infinity;
    for (let i = 0; i <= STATIONS; i++) {
      nearest = Math.min(nearest, point.distanceTo(this._points[i]) - this.radius(i / STATIONS));
    }
    return nearest;
  }

  /** Where another limb grows out of this one: share of the length, and turn round it. */
  placeOf(other: Limb): readonly [share: number, turn: number] {
    const way = (other._points.find(point => this.distance(point) > 0) ?? other._points[0]).clone();
    let nearest = 0;
    for (let i = 1; i <= STATIONS; i++) {
      if (way.distanceTo(this._points[i]) < way.distanceTo(this._points[nearest])) nearest = i;
    }
    way.sub(this._points[nearest]);
    const { side, up } = this._frames[nearest];
    return [nearest / STATIONS, Math.atan2(way.dot(up), way.dot(side)) / (2 * Math.PI)];
  }
}
