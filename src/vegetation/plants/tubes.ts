/*
 * Turns profiles and paths into rings of vertices and skins them with triangles. Lathes, stalks
 * and wood tubes each note the builder's vertex count first, add rings of `radial` + 1 vertices
 * from the base up, and let `joinRings` connect them by index; nothing else may add vertices in
 * between. Stalks and wood find a side vector at right angles to the path, from which
 * `ringDirection` sweeps the circle. Wood carries height and sway in `aVeg`, while stalks carry
 * their share of the plant's length and a phase. Only stalks are wound inside out.
 */
import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { icosphere } from '../../render/shapes/icosphere.ts';
import { pathTangents, tubeFrames } from '../../render/shapes/tubeFrames.ts';
import type { Four, PlantMeshBuilder } from './PlantMeshBuilder.ts';

const UP = new Vector3(0, 1, 0);
const X_AXIS = new Vector3(1, 0, 0);

interface Lathe {
  radial: number;
  /** Fractions of the height, from below. */
  rows: readonly number[];
  /**
   * Also asked 0.01 above and below each row, so it must give sensible values slightly outside the
   * range of the rows.
   */
  radius: (h: number) => number;
  /** Height that the rows are fractions of. */
  Hgeo: number;
  mat: Four;
  cap?: boolean;
  /** Relative change of the radius round the stem. */
  lumps?: (h: number, angle: number) => number;
}

/** A trunk about the y axis, closed at the top unless `cap` says no. */
export function addLathe(
  builder: PlantMeshBuilder,
  { radial, rows, radius, Hgeo, mat, cap = true, lumps }: Lathe,
) {
  const first = builder.count;
  for (const h of rows) {
    // Change of radius per unit of height, by central difference. A trunk 4 high that narrows from
    // 0.3 to 0.1 has a slope of -0.05, so its normals tilt slightly upward. Lumps don't enter the
    // normal.
    const slope = (radius(h + 0.01) - radius(h - 0.01)) / (0.02 * Hgeo);
    // The last vertex repeats the first in place but has u = 1 instead of 0; sharing one vertex
    // would squeeze the whole texture backward into the last face.
    for (let n = 0; n <= radial; n++) {
      const angle = (2 * Math.PI * n) / radial;
      const r = radius(h) * (1 + (lumps?.(h, angle) ?? 0));
      const position = new Vector3(r * Math.cos(angle), h * Hgeo, r * Math.sin(angle));
      const normal = new Vector3(Math.cos(angle), -slope, Math.sin(angle)).normalize();
      builder.vertex(position, normal, n / radial, h, [h, 0, 0, 0], mat);
    }
  }
  joinRings(builder, first, rows.length, radial);
  if (!cap) return;
  const top = rows[rows.length - 1];
  // Must be worked out before the centre is added, which raises `builder.count`.
  const lastRing = builder.count - radial - 1;
  const centre = builder.vertex(new Vector3(0, top * Hgeo, 0), UP, 0.5, top, [top + 0.015, 0, 0, 0], mat);
  for (let n = 0; n < radial; n++) builder.tri(lastRing + n, centre, lastRing + n + 1);
}

/** An ellipsoid of twenty faces. */
export function addBlob(builder: PlantMeshBuilder, centre: Vector3, scale: Vector3, aMat: Four, aVeg: Four) {
  const first = builder.count;
  const { positions, indices } = icosphere(0);
  for (let k = 0; k < positions.length; k += 3) {
    const corner = new Vector3().fromArray(positions, k);
    // On an ellipsoid the normal is the unit sphere's point divided by the scale, not multiplied
    // by it, so no component of `scale` may be zero. The clone keeps `corner` intact for the
    // position.
    const normal = corner.clone().divide(scale).normalize();
    // `vertex` takes `aVeg` before `aMat`, the reverse of this function's own parameters.
    builder.vertex(corner.multiply(scale).add(centre), normal, 0.5, 0.5, aVeg, aMat);
  }
  for (let k = 0; k < indices.length; k += 3) {
    builder.tri(first + indices[k], first + indices[k + 1], first + indices[k + 2]);
  }
}

interface Stalk {
  radius: (f: number) => number;
  radial?: number;
  part: number;
  age: number;
  seed: number;
  phase: number;
  /** Share of the plant's length at which the stalk starts and ends. */
  s0: number;
  s1: number;
}

/** A petiole or stem along a polyline. Its faces look inward: leaves show their dull underside from there. */
export function addStalk(
  builder: PlantMeshBuilder,
  points: readonly Vector3[],
  { radius, radial = 4, part, age, seed, phase, s0, s1 }: Stalk,
) {
  const first = builder.count;
  // Needs at least two points: with one, f would be 0 / 0.
  for (const [k, tangent] of pathTangents(points).entries()) {
    const side = new Vector3().crossVectors(tangent, UP);
    // A tangent within about half a degree of vertical has almost no cross product with UP, so a
    // fixed axis stands in. Normalizing the tiny remainder would give an erratic direction.
    if (side.lengthSq() < 1e-4) side.copy(X_AXIS);
    side.normalize();
    const f = k / (points.length - 1);
    const across = new Vector3().crossVectors(side, tangent).normalize();
    for (let n = 0; n <= radial; n++) {
      const direction = ringDirection(side, across, (2 * Math.PI * n) / radial);
      const position = points[k].clone().addScaledVector(direction, radius(f));
      const along = lerp(s0, s1, f);
      // u runs from -1 to -0.5 along the stalk. It must stay negative, as that is what tells
      // stalks from blades.
      builder.vertex(
        position,
        direction,
        -1 + 0.5 * f,
        n / radial,
        [1, along, 0, phase],
        [part, age, 0.1, seed],
      );
    }
  }
  joinRings(builder, first, points.length, radial, true);
}

/** What the wood of trees and shrubs has in common. */
export interface Wood {
  r0: number;
  r1: number;
  radial: number;
  aMat: Four;
  /** Height of the whole plant, of which its vertices carry their fraction. */
  hScale: number;
  /** How far the wind moves the plant at a point. */
  flex: (point: Vector3) => number;
}

interface Tube extends Wood {
  rows: number;
  /** In place of the taper from `r0` to `r1`. */
  radius?: (m: number, angle: number, axisPoint: Vector3) => number;
}

/** A straight trunk or twig. */
export function addTube(
  builder: PlantMeshBuilder,
  start: Vector3,
  end: Vector3,
  { rows, radius, ...wood }: Tube,
) {
  const axis = new Vector3().subVectors(end, start);
  const length = axis.length();
  axis.normalize();
  const first = builder.count;
  // One side serves all rings, since a straight axis doesn't turn. Start and end must differ, or
  // the axis is zero and the rings collapse to points.
  const side = firstSide(axis);
  for (let n = 0; n <= rows; n++) {
    const m = n / rows;
    const centre = start.clone().addScaledVector(axis, length * m);
    const taper = lerp(wood.r0, wood.r1, m);
    // The callback wins over the taper and gets the point on the axis, so a trunk can shape itself
    // by height.
    addWoodRing(builder, wood, centre, axis, side, m * length, angle => radius?.(m, angle, centre) ?? taper);
  }
  joinRings(builder, first, rows + 1, wood.radial);
}

interface BezierTube extends Wood {
  segs: number;
}

/** A limb that leaves `p0` toward `p1` and ends in `p2`. */
export function addBezierTube(
  builder: PlantMeshBuilder,
  p0: Vector3,
  p1: Vector3,
  p2: Vector3,
  { segs, ...wood }: BezierTube,
) {
  const first = builder.count;
  const steps = Array.from({ length: segs + 1 }, (_, k) => k / segs);
  // Half the curve's derivative, (1 - t)(p1 - p0) + t(p2 - p1); the factor doesn't matter once
  // normalized.
  const tangents = steps.map(t =>
    new Vector3()
      .subVectors(p1, p0)
      .multiplyScalar(1 - t)
      .addScaledVector(p2, t)
      .addScaledVector(p1, -t)
      .normalize(),
  );
  // Only the base picks its side with `firstSide`. Asking it for each ring could make the side
  // jump where the limb grows steep enough to change the reference axis.
  const frames = tubeFrames(tangents, firstSide(tangents[0]));
  let before = p0;
  let along = 0;
  for (const [k, t] of steps.entries()) {
    const centre = bezierPoint(p0, p1, p2, t);
    // Sums the chords between rings, so v advances with length as in `addTube` and not with t.
    along += centre.distanceTo(before);
    before = centre;
    // The exponent thins the limb sooner: from 0.18 to 0.05, the radius at t = 0.5 is about 0.105
    // instead of 0.115.
    const radius = lerp(wood.r0, wood.r1, t ** 0.8);
    addWoodRing(builder, wood, centre, tangents[k], frames[k].side, along, () => radius);
  }
  joinRings(builder, first, segs + 1, wood.radial);
}

export function bezierPoint(p0: Vector3, p1: Vector3, p2: Vector3, t: number): Vector3 {
  return new Vector3()
    .addScaledVector(p0, (1 - t) ** 2)
    .addScaledVector(p1, 2 * (1 - t) * t)
    .addScaledVector(p2, t * t);
}

function firstSide(axis: Vector3): Vector3 {
  // Near the vertical UP would be almost parallel to the axis and leave no usable cross product.
  return new Vector3().crossVectors(axis, Math.abs(axis.y) < 0.9 ? UP : X_AXIS).normalize();
}

function addWoodRing(
  builder: PlantMeshBuilder,
  { radial, aMat, hScale, flex }: Wood,
  centre: Vector3,
  tangent: Vector3,
  side: Vector3,
  along: number,
  radius: (angle: number) => number,
) {
  // The order of this product sets which way the ring runs, and with it whether the faces from
  // `joinRings` look outward.
  const across = new Vector3().crossVectors(side, tangent).normalize();
  for (let n = 0; n <= radial; n++) {
    const angle = (2 * Math.PI * n) / radial;
    const direction = ringDirection(side, across, angle);
    const position = centre.clone().addScaledVector(direction, radius(angle));
    // Height is clamped so that wood below the ground counts as 0. Sway is taken at the vertex
    // itself, not at the ring's centre.
    const aVeg: Four = [Math.max(0, position.y / hScale), flex(position), 0, 0];
    builder.vertex(position, direction, n / radial, along, aVeg, aMat);
  }
}

function ringDirection(side: Vector3, across: Vector3, angle: number): Vector3 {
  return side.clone().multiplyScalar(Math.cos(angle)).addScaledVector(across, Math.sin(angle));
}

/** Skins a stack of rings of `radial` + 1 vertices each. */
function joinRings(
  builder: PlantMeshBuilder,
  first: number,
  rings: number,
  radial: number,
  insideOut = false,
) {
  for (let ring = 0; ring < rings - 1; ring++) {
    for (let n = 0; n < radial; n++) {
      // Rings are `radial` + 1 apart. With `radial` = 3 the second ring starts at `first` + 4, and
      // the last strip ends on the seam vertex 3 instead of going back to 0.
      const low = first + ring * (radial + 1) + n;
      const high = low + radial + 1;
      if (insideOut) builder.quad(low, low + 1, high + 1, high);
      else builder.quad(low, high, high + 1, low + 1);
    }
  }
}
