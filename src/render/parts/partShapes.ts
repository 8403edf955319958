import {
  BoxGeometry,
  type BufferGeometry,
  CatmullRomCurve3,
  CylinderGeometry,
  LatheGeometry,
  SphereGeometry,
  TorusGeometry,
  TubeGeometry,
  Vector2,
  Vector3,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { mapUV } from './mapUV.ts';
import { alignYMatrix } from './partKit.ts';

// The simple shapes that parts are made of. Their uv are metres, so that patterns keep their size; those of spheres
// and lathes run from 0 to 1.

const FULL_TURN = 2 * Math.PI;

/** A place, as tables write it. */
export type Place = Vector3 | readonly [x: number, y: number, z: number];

export function toVector(place: Place): Vector3 {
  return place instanceof Vector3 ? place : new Vector3(...place);
}

function scaleUV(geometry: BufferGeometry, width: number, height: number): BufferGeometry {
  return mapUV(geometry, (u, v) => [u * width, v * height]);
}

export function boxPart(w: number, h: number, d: number): BufferGeometry {
  const geometry = new BoxGeometry(w, h, d);
  const uv = geometry.getAttribute('uv');
  // Four vertices a face, in the order ±x, ±y, ±z.
  const sizes = [
    [d, h],
    [w, d],
    [w, h],
  ];
  for (let i = 0; i < uv.count; i++) {
    const [u, v] = sizes[Math.floor(i / 8)];
    uv.setXY(i, uv.getX(i) * u, uv.getY(i) * v);
  }
  return geometry;
}

export function roundedBoxPart(w: number, h: number, d: number, radius = 0.02, segments = 2): BufferGeometry {
  const fitting = Math.min(radius, Math.min(w, h, d) / 2 - 0.0001);
  return scaleUV(new RoundedBoxGeometry(w, h, d, segments, fitting), Math.max(w, d), h);
}

/** Along y, around the origin. */
export function cylinderPart(
  rTop: number,
  rBottom: number,
  h: number,
  radialSegments = 12,
  heightSegments = 1,
  openEnded = false,
  thetaStart = 0,
  thetaLength = FULL_TURN,
): BufferGeometry {
  const geometry = new CylinderGeometry(
    rTop,
    rBottom,
    h,
    radialSegments,
    heightSegments,
    openEnded,
    thetaStart,
    thetaLength,
  );
  return scaleUV(geometry, Math.max(rTop, rBottom) * thetaLength, h);
}

export function rodBetween(
  a: Place,
  b: Place,
  radius: number,
  radialSegments = 8,
  radiusAtB = radius,
): BufferGeometry {
  const from = toVector(a);
  const along = toVector(b).clone().sub(from);
  const rod = cylinderPart(radiusAtB, radius, along.length(), radialSegments);
  return rod.applyMatrix4(alignYMatrix(from.clone().addScaledVector(along, 0.5), along));
}

export function spherePart(
  radius: number,
  widthSegments = 12,
  heightSegments = 8,
  phiStart = 0,
  phiLength = FULL_TURN,
  thetaStart = 0,
  thetaLength = Math.PI,
): BufferGeometry {
  return new SphereGeometry(
    radius,
    widthSegments,
    heightSegments,
    phiStart,
    phiLength,
    thetaStart,
    thetaLength,
  );
}

/** In the xy plane. */
export function torusPart(
  radius: number,
  tube: number,
  radialSegments = 8,
  tubularSegments = 24,
  arc = FULL_TURN,
): BufferGeometry {
  const geometry = new TorusGeometry(radius, tube, radialSegments, tubularSegments, arc);
  return scaleUV(geometry, radius * arc, FULL_TURN * tube);
}

/** Cosine of the bend from which on a profile has an edge. */
const EDGE = Math.cos((40 * Math.PI) / 180);

/** A profile of radius and height, turned about y. Sharp bends of the profile stay sharp. */
export function lathePart(profile: readonly (readonly [number, number])[], segments = 16): BufferGeometry {
  const points = profile.map(([r, y]) => new Vector2(Math.max(0, r), y));
  const pieces: BufferGeometry[] = [];
  let first = 0;
  for (let i = 1; i < points.length; i++) {
    if (i < points.length - 1 && bendOf(points, i) > EDGE) continue;
    pieces.push(new LatheGeometry(points.slice(first, i + 1), segments));
    first = i;
  }
  return pieces.length === 1 ? pieces[0] : mergeGeometries(pieces);
}

function bendOf(points: readonly Vector2[], i: number): number {
  const before = points[i]
    .clone()
    .sub(points[i - 1])
    .normalize();
  return before.dot(points[i + 1].clone().sub(points[i]).normalize());
}

/** An open tube along a smooth path; u measures the metres along it. */
export function tubePart(
  points: readonly Place[],
  radius: number,
  tubularSegments = 32,
  radialSegments = 6,
): BufferGeometry {
  const curve = new CatmullRomCurve3(points.map(toVector), false, 'catmullrom', 0.5);
  return scaleUV(new TubeGeometry(curve, tubularSegments, radius, radialSegments), curve.getLength(), 1);
}
