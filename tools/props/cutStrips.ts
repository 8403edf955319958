/*
 * Halves charts at a corner near their middle until none is longer in u than 0.7 of the side of a
 * square as large as all their bounding boxes together, or no cut divides it. Triangles are
 * changed in place: each strip gets its own copy of the chart object, so comparing charts by
 * identity tells strips apart.
 */
import type { Triangle } from './Skin.ts';

/** Cuts charts across their length until none is so long that all others would have to shrink to let it in. */
export function cutStrips(charts: Triangle[][]): Triangle[][] {
  const area = charts.reduce((sum, chart) => sum + length(chart, 'u') * length(chart, 'v'), 0);
  return charts.flatMap(chart => cut(chart, 0.7 * Math.sqrt(area)));
}

function cut(chart: Triangle[], most: number): Triangle[][] {
  if (length(chart, 'u') <= most) return [chart];
  const places = chart.flatMap(({ corners }) => corners.map(({ u }) => u));
  const middle = (Math.min(...places) + Math.max(...places)) / 2;
  const seam = places.reduce((best, u) => (Math.abs(u - middle) < Math.abs(best - middle) ? u : best));
  const halves = [true, false].map(isLeft => {
    const own = { ...chart[0].chart };
    const half = chart.filter(({ corners: [a, b, c] }) => (a.u + b.u + c.u) / 3 < seam === isLeft);
    for (const triangle of half) triangle.chart = own;
    return half;
  });
  // With one half empty the other is the whole chart again, and cutting on would never end.
  return halves.some(half => half.length === 0) ? [chart] : halves.flatMap(half => cut(half, most));
}

function length(chart: Triangle[], axis: 'u' | 'v'): number {
  const places = chart.flatMap(({ corners }) => corners.map(corner => corner[axis]));
  return Math.max(...places) - Math.min(...places);
}
