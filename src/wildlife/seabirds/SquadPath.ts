import { CatmullRomCurve3, Vector3 } from 'three';
import { WorldLayout } from '../../terrain/WorldLayout.ts';

/** The loop's ends along the beach. Farther out stand the headlands. */
const WEST = -125;
const EAST = 130;
/** Of its round ends, and where their middles lie. */
const RADIUS = 50;
const MIDDLE = 66;
/** Over the waves, and over the pier. */
const LOW = 1.1;
const HUMP = 5.8;
const HUMP_WIDTH = 11;
/** Between two noted points. */
const STEP = 0.5;

/** The pelicans' way round the bay: low along the beach, up over the pier, and back farther out. */
export class SquadPath {
  readonly length: number;
  private readonly _points: readonly Vector3[];

  constructor() {
    const curve = new CatmullRomCurve3(wayPoints(), true, 'centripetal');
    curve.arcLengthDivisions = 2000;
    this.length = curve.getLength();
    const count = Math.round(this.length / STEP);
    this._points = Array.from({ length: count }, (_, i) => curve.getPointAt(i / count));
  }

  /** The point a way (m) along the loop, which has no end. */
  at(distance: number, out: Vector3): Vector3 {
    const { length, _points: points } = this;
    const share = distance / length;
    const place = (share - Math.floor(share)) * points.length;
    const i = Math.floor(place) % points.length;
    return out.lerpVectors(points[i], points[(i + 1) % points.length], place - Math.floor(place));
  }
}

function wayPoints(): Vector3[] {
  const points: Vector3[] = [];
  for (let i = 0; i <= 30; i++) {
    const x = WEST + ((EAST - WEST) * i) / 30;
    const hump = HUMP * Math.exp(-(((x - WorldLayout.pier.x) / HUMP_WIDTH) ** 2));
    points.push(new Vector3(x, LOW + hump, 16 + 3 * Math.sin(0.9 * i)));
  }
  for (let k = 1; k <= 7; k++) points.push(bend(EAST, -Math.PI / 2 + (k * Math.PI) / 8, LOW + 0.6 * k));
  for (let i = 0; i <= 22; i++) {
    points.push(new Vector3(EAST + ((WEST - EAST) * i) / 22, 5, 116 + 3 * Math.sin(0.9 * i)));
  }
  for (let k = 1; k <= 7; k++) points.push(bend(WEST, Math.PI / 2 + (k * Math.PI) / 8, 5 - 0.55 * k));
  return points;
}

function bend(x: number, angle: number, y: number): Vector3 {
  return new Vector3(x + RADIUS * Math.cos(angle), y, MIDDLE + RADIUS * Math.sin(angle));
}
