/*
 * Sweeps an elliptical cross-section along a polyline and writes the skin into a mesh builder. The
 * path gives distances and tangents, the tangents give a frame for each point, and each frame
 * places a ring of vertices that is stitched to the ring before it. The optional dome continues
 * from the last ring, so it must be added before anything else enters the builder. Ring positions
 * and normals pass through two vectors shared by the module, so each must be used before the next
 * vertex overwrites it.
 */
import { Vector3 } from 'three';
import { pathTangents, type TubeFrame, tubeFrames } from '../../../render/shapes/tubeFrames.ts';
import type { PieceData, ReefMeshBuilder } from './ReefMeshBuilder.ts';

interface TubeOptions {
  sides?: number;
  /** The second axis of the cross-section by the first. */
  ellipse?: number;
  /** Turns the first axis of every cross-section to it. */
  axis?: Vector3;
  /** Called once a ring and once more for the cap, in order. */
  data?: (point: number, along: number) => PieceData;
  /** Closes the last end with a dome. */
  cap?: boolean;
  /** Height of the dome in radii. */
  capLength?: number;
}

const UP = new Vector3(0, 1, 0);
const X_AXIS = new Vector3(1, 0, 0);
const position = new Vector3();
const normal = new Vector3();

/** A unit vector across `direction`. */
export function perpendicularOf(direction: Vector3, out = new Vector3()): Vector3 {
  // The cross product with the vertical shrinks to zero as the direction nears the vertical. From
  // |y| = 0.9 the x axis steps in; a unit direction then has at most 0.44 along x, so the two are
  // never parallel.
  return out.crossVectors(direction, Math.abs(direction.y) < 0.9 ? UP : X_AXIS).normalize();
}

/** A tube along a polyline, with a radius for each point. */
export function sweepTube(
  builder: ReefMeshBuilder,
  points: readonly Vector3[],
  radii: readonly number[],
  options: TubeOptions = {},
) {
  const { sides = 6, ellipse = 1, axis, cap = false, capLength = 0.95 } = options;
  const { data = (_point: number, along: number): PieceData => [along, 0, 0] } = options;
  const last = points.length - 1;
  const along = [0];
  for (let k = 1; k <= last; k++) along.push(along[k - 1] + points[k].distanceTo(points[k - 1]));
  // If all points coincide the length is 0, and dividing by 1 instead keeps the share along the
  // path at 0 rather than NaN.
  const total = along[last] || 1;
  const tangents = pathTangents(points);
  const frames = tubeFrames(tangents, axis ?? perpendicularOf(tangents[0]), {
    fixed: axis !== undefined,
    fallback: tangent => perpendicularOf(tangent),
  });

  const first = builder.vertexCount;
  for (let k = 0; k <= last; k++) {
    const before = Math.max(0, k - 1);
    const after = Math.min(last, k + 1);
    // Radius lost per unit of length, measured between both neighbours. A drop from 0.01 to 0.008
    // over 0.1 gives 0.02, which tips the normals forward; a widening tube tips them back.
    const slope = (radii[before] - radii[after]) / Math.max(1e-5, along[after] - along[before]);
    const [t, part, rnd] = data(k, along[k] / total);
    for (let side = 0; side < sides; side++) {
      const angle = (2 * Math.PI * side) / sides;
      ringPosition(points[k], frames[k], angle, radii[k], ellipse);
      ringNormal(frames[k], angle, ellipse).addScaledVector(frames[k].tangent, slope).normalize();
      builder.vertex(position, normal, t, 1, part, rnd);
    }
    if (k > 0) joinRings(builder, first + (k - 1) * sides, sides);
  }
  if (cap)
    addCap(builder, points[last], frames[last], radii[last], {
      sides,
      ellipse,
      capLength,
      data: data(last, 1),
    });
}

/** Joins a ring of vertices to the one after it. */
export function joinRings(builder: ReefMeshBuilder, first: number, sides: number) {
  // Relies on the second ring following the first directly in the builder. The modulo closes the
  // seam: with 6 sides, side 5 connects to side 0.
  for (let side = 0; side < sides; side++) {
    const a = first + side;
    const b = first + ((side + 1) % sides);
    builder.tri(a, b, a + sides);
    builder.tri(b, b + sides, a + sides);
  }
}

interface Cap {
  sides: number;
  ellipse: number;
  capLength: number;
  data: PieceData;
}

function addCap(
  builder: ReefMeshBuilder,
  end: Vector3,
  frame: TubeFrame,
  radius: number,
  { sides, ellipse, capLength, data: [t, part, rnd] }: Cap,
) {
  const rim = builder.vertexCount;
  for (let side = 0; side < sides; side++) {
    const angle = (2 * Math.PI * side) / sides;
    ringPosition(end, frame, angle, 0.75 * radius, ellipse).addScaledVector(
      frame.tangent,
      0.63 * capLength * radius,
    );
    ringNormal(frame, angle, ellipse).multiplyScalar(0.7).addScaledVector(frame.tangent, 0.72).normalize();
    builder.vertex(position, normal, t, 1, part, rnd);
  }
  // The tube's last ring ends right where the rim begins, hence `rim - sides`.
  joinRings(builder, rim - sides, sides);
  position.copy(end).addScaledVector(frame.tangent, capLength * radius);
  const tip = builder.vertex(position, frame.tangent, t, 1, part, rnd);
  for (let side = 0; side < sides; side++) builder.tri(rim + side, rim + ((side + 1) % sides), tip);
}

function ringPosition(
  centre: Vector3,
  { side, up }: TubeFrame,
  angle: number,
  radius: number,
  ellipse: number,
) {
  return position
    .copy(centre)
    .addScaledVector(side, Math.cos(angle) * radius)
    .addScaledVector(up, Math.sin(angle) * radius * ellipse);
}

/**
 * The ellipse factor sits on the other axis than in `ringPosition`, because the normals of a
 * flattened section lean towards its short axis. With 0.5 at 45° the normal is about (0.45, 0.89).
 */
function ringNormal({ side, up }: TubeFrame, angle: number, ellipse: number) {
  return normal
    .copy(side)
    .multiplyScalar(Math.cos(angle) * ellipse)
    .addScaledVector(up, Math.sin(angle))
    .normalize();
}
