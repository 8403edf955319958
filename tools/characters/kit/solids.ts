/*
 * Makes solids as distance functions, negative inside, each with a box that bounds it. Simple
 * solids are combined or changed by wrapping their distance in another function. Where a solid has
 * `within`, it gives a cheaper or narrower function for one box, and wrappers pass that box down,
 * adjusted to their own change. This lets a caller who samples block by block skip the pieces that
 * lie far off.
 */
import type { Point } from '../Figure.ts';
import { type Bead, bow } from './bow.ts';
import { add, BODY_FRAME, type Frame, mix, toBody, toPart } from './Frame.ts';
import { type Box, blendMin, boxAround, boxesMeet, type Distance, growBox, type Shape } from './Shape.ts';

export function ellipsoid(centre: Point, radii: Point | number, axes?: Frame['axes']): Shape {
  const [a, b, c] = typeof radii === 'number' ? [radii, radii, radii] : radii;
  // With axes the solid is built round the origin, and placed moves it to its centre after turning
  // it.
  const [cx, cy, cz] = axes ? [0, 0, 0] : centre;
  const solid: Shape = {
    low: [cx - a, cy - b, cz - c],
    high: [cx + a, cy + b, cz + c],
    distance(x, y, z) {
      const u = (x - cx) / a;
      const v = (y - cy) / b;
      const w = (z - cz) / c;
      const reach = Math.sqrt(u * u + v * v + w * w);
      const slope = Math.sqrt((u * u) / (a * a) + (v * v) / (b * b) + (w * w) / (c * c));
      // Reach is 1 on the surface, and dividing by its gradient makes a length of it. With radii
      // 5, 6 and 4, the point 10 along x has reach 2 and slope 0.4, which gives 5. Near the centre
      // the slope vanishes, so the smallest radius stands in.
      return reach < 1e-3 ? -Math.min(a, b, c) : (reach * (reach - 1)) / slope;
    },
  };
  return axes ? placed(solid, { origin: centre, axes, scale: 1 }) : solid;
}

/** A rod with round ends; `toRadius` makes it taper. */
export function capsule(from: Point, to: Point, radius: number, toRadius = radius): Shape {
  const [ax, ay, az] = from;
  const [dx, dy, dz] = add(to, from, -1);
  // Keeps the division below from being by zero when both ends coincide.
  const lengthSquared = Math.max(dx * dx + dy * dy + dz * dz, 1e-9);
  const most = Math.max(radius, toRadius);
  return {
    ...growBox(boxAround([point(from), point(to)]), most),
    distance(x, y, z) {
      const [px, py, pz] = [x - ax, y - ay, z - az];
      // The share of the way along the rod; clamping it to 0 and 1 is what rounds the ends.
      const t = Math.min(1, Math.max(0, (px * dx + py * dy + pz * dz) / lengthSquared));
      const [qx, qy, qz] = [px - t * dx, py - t * dy, pz - t * dz];
      return Math.sqrt(qx * qx + qy * qy + qz * qz) - radius - (toRadius - radius) * t;
    },
  };
}

/** A smooth tube that follows the points without angles; one radius serves for all of them. */
export function tube(points: readonly Point[], radii: readonly number[] | number): Shape {
  const beads = points.map((at, i) => ({ at, radius: typeof radii === 'number' ? radii : radii[i] }));
  if (beads.length === 2) return capsule(points[0], points[1], beads[0].radius, beads[1].radius);
  const between = (a: Bead, b: Bead): Bead => {
    return { at: mix(a.at, b.at, 0.5), radius: (a.radius + b.radius) / 2 };
  };
  const last = beads.length - 2;
  // Each inner point bends one piece. Neighbouring pieces meet halfway between their points, and
  // the outermost ones run to the ends: four points give two pieces that meet between the second
  // and the third.
  const pieces = beads.slice(1, -1).map((bead, i) => {
    const from = i === 0 ? beads[0] : between(beads[i], bead);
    const to = i + 1 === last ? beads[last + 1] : between(bead, beads[i + 2]);
    return { shape: bow(from, bead, to), width: 0 };
  });
  return union(pieces);
}

/** A box with rounded edges, from its middle to its faces. */
export function roundedBox(centre: Point, half: Point, rounding: number, axes?: Frame['axes']): Shape {
  // The rounding is taken off here and given back by the distance, so the faces still lie at
  // `half`.
  const [a, b, c] = half.map(side => side - rounding);
  const distance: Distance = (x, y, z) => {
    const [u, v, w] = [Math.abs(x) - a, Math.abs(y) - b, Math.abs(z) - c];
    const outside = Math.hypot(Math.max(u, 0), Math.max(v, 0), Math.max(w, 0));
    return outside + Math.min(Math.max(u, v, w), 0) - rounding;
  };
  const solid: Shape = { distance, low: [-half[0], -half[1], -half[2]], high: half };
  return placed(solid, { origin: centre, axes: axes ?? BODY_FRAME.axes, scale: 1 });
}

/** Solids that flow into each other over a width of their own. */
export function union(pieces: readonly { shape: Shape; width: number }[]): Shape {
  const join = (near: readonly { distance: Distance; width: number }[]): Distance => {
    const [first, ...rest] = near;
    if (rest.length === 0) return first.distance;
    return (x, y, z) => {
      let d = first.distance(x, y, z);
      // Pieces are blended in one after the other, each over its own width; the first one's width
      // plays no part in this.
      for (const { distance, width } of rest) d = blendMin(d, distance(x, y, z), width);
      return d;
    };
  };
  const all = join(pieces.map(({ shape, width }) => ({ distance: shape.distance, width })));
  return {
    ...boxAround(pieces.map(piece => piece.shape)),
    distance: all,
    within(box) {
      // A piece outside the box can still bulge the surface inside it through blending, so the
      // search reaches out by the widest blend.
      const wide = growBox(box, Math.max(...pieces.map(piece => piece.width)));
      const near = pieces.filter(({ shape }) => boxesMeet(shape, wide));
      if (near.length === 0) return all;
      return join(near.map(({ shape, width }) => ({ distance: distanceWithin(shape, wide), width })));
    },
  };
}

/** The solid, `by` centimetres thicker; a pattern makes that less in places. */
export function thickened(shape: Shape, by: number, pattern: Distance = () => 1): Shape {
  const thicker = (distance: Distance): Distance => {
    return (x, y, z) => distance(x, y, z) - by * pattern(x, y, z);
  };
  // The box grows by the full amount, so the pattern must not exceed 1, or the solid would stick
  // out of it.
  return {
    ...growBox(shape, by),
    distance: thicker(shape.distance),
    within: box => thicker(distanceWithin(shape, growBox(box, by))),
  };
}

/** The solid in a part's own space, put into the body's. */
export function placed(shape: Shape, frame: Frame): Shape {
  const {
    origin: o,
    axes: [i, j, k],
    scale,
  } = frame;
  // Takes a point into the part's space, measures there and scales the result back to the body's
  // lengths. At scale 2, a point 6 from the origin is measured at 3, and a distance of 1 there
  // returns as 2.
  const turn =
    (distance: Distance): Distance =>
    (x, y, z) => {
      const [px, py, pz] = [(x - o[0]) / scale, (y - o[1]) / scale, (z - o[2]) / scale];
      return (
        scale *
        distance(
          px * i[0] + py * i[1] + pz * i[2],
          px * j[0] + py * j[1] + pz * j[2],
          px * k[0] + py * k[1] + pz * k[2],
        )
      );
    };
  // All eight corners are turned, since any of them may end up outermost; the new box can be
  // roomier than the solid.
  return {
    ...boxAround(corners(shape).map(corner => point(toBody(frame, corner)))),
    distance: turn(shape.distance),
    within: box =>
      turn(distanceWithin(shape, boxAround(corners(box).map(corner => point(toPart(frame, corner)))))),
  };
}

/**
 * The result is meant for places inside the box only, as a union may have dropped pieces beyond
 * it. Solids without `within` give their full distance.
 */
export function distanceWithin(shape: Shape, box: Box): Distance {
  return shape.within?.(box) ?? shape.distance;
}

function point(at: Point): Box {
  return { low: at, high: at };
}

function corners({ low, high }: Box): Point[] {
  return [0, 1, 2, 3, 4, 5, 6, 7].map(n => [
    (n & 1 ? high : low)[0],
    (n & 2 ? high : low)[1],
    (n & 4 ? high : low)[2],
  ]);
}
