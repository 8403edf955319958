import { Vector3 } from 'three';
import { clamp } from '../../src/math/numbers.ts';
import { directions } from '../picture/directions.ts';
import { cutStrips } from './cutStrips.ts';
import { groupBy } from './groupBy.ts';
import { pack, texels } from './pack.ts';
import type { Rays } from './Rays.ts';
import type { Triangle } from './Skin.ts';

/** Texels between two charts. */
const GAP = 6;
const LOOKS = directions(24);
/** Of finely built charts only so many triangles are looked at. */
const SAMPLES = 40;

/**
 * Gives each chart its place on the prop's texture, in texels from the top left. What is seen gets the most
 * texels: `hidden` is the side from which nobody looks at the prop.
 */
export function layOut(triangles: Triangle[], rays: Rays, side: number, hidden: Vector3) {
  const charts = cutStrips([...groupBy(triangles, triangle => triangle.chart).values()]);
  const flat = charts.map(chart => flatten(chart, rays, hidden));
  const { scale, places } = pack(flat, side, GAP);
  flat.forEach((chart, i) => {
    const { x, y, turned } = places[i];
    const size = texels(chart, scale, turned);
    for (const { corner, u, v } of chart.corners) {
      const [s, t] = [u / chart.width, v / chart.height];
      corner.u = x + size.width * (turned ? 1 - t : s);
      corner.v = y + size.height * (1 - (turned ? s : t));
    }
  });
}

/** A chart's corners from its own corner, in metres as wide as they deserve. */
function flatten(chart: Triangle[], rays: Rays, hidden: Vector3) {
  const { piece } = chart[0];
  const detail = piece.detail * (chart[0].chart.detail ?? 1);
  const corners = chart.flatMap(triangle => triangle.corners);
  const bands = bandsOf(chart);
  const worth = bands.slice(1).map((end, i) => {
    const within = chart.filter(({ corners: [a, b, c] }) => {
      const v = (a.v + b.v + c.v) / 3;
      return v >= bands[i] && v <= end;
    });
    const step = Math.ceil(within.length / SAMPLES);
    const some = within.filter((_, k) => k % step === 0);
    const seen = Math.max(0, ...some.map(triangle => visible(triangle, rays, hidden)));
    return detail * clamp(3 * (seen - 0.12), 0.3, 1);
  });
  const tops = [0];
  worth.forEach((share, i) => {
    tops.push(tops[i] + share * (bands[i + 1] - bands[i]));
  });
  const stretch = Math.max(...worth) * (piece.texelRatio ?? 1);
  const left = Math.min(...corners.map(({ u }) => u));
  const flat = corners.map(corner => {
    const band = Math.max(
      0,
      bands.findLastIndex((start, i) => start <= corner.v && i + 1 < bands.length),
    );
    const v = tops[band] + worth[band] * (corner.v - bands[band]);
    return { corner, u: stretch * (corner.u - left), v };
  });
  return {
    corners: flat,
    width: Math.max(1e-5, ...flat.map(({ u }) => u)),
    height: Math.max(1e-5, tops[tops.length - 1]),
  };
}

function bandsOf(chart: Triangle[]): number[] {
  const { bands } = chart[0].chart;
  if (bands) return bands;
  const heights = chart.flatMap(({ corners }) => corners.map(({ v }) => v));
  return [Math.min(...heights), Math.max(...heights)];
}

/** The share of looks along which somebody can see the middle of a triangle. */
function visible({ corners, normal }: Triangle, rays: Rays, hidden: Vector3): number {
  const middle = new Vector3();
  for (const { position } of corners) middle.addScaledVector(position, 1 / 3);
  middle.addScaledVector(normal, 1e-4);
  const look = new Vector3();
  let seen = 0;
  for (const [x, y, z] of LOOKS) {
    look.set(x, y, z).add(normal).normalize();
    if (look.dot(hidden) > 0.3) continue;
    if (rays.cast(middle.x, middle.y, middle.z, look.x, look.y, look.z, 2, true) < 0) seen++;
  }
  return seen / LOOKS.length;
}
