import { Vector3 } from 'three';
import { clamp, lerp, seededRandom, smoothMin } from '../../../src/math/numbers.ts';
import type { Sheet } from '../cutSheet.ts';
import type { Cloth } from '../inflateCloth.ts';
import type { Chart, Shape } from '../Shape.ts';
import { wrapping } from '../shapes/wrapping.ts';
import { toRoundedBox } from '../toRoundedBox.ts';

export const CELL = 0.0085;
/** Left, bottom, right and top of the cloth that it is cut from. */
export const CLOTH = [-0.391, -0.49, 0.391, 0.666] as const;
/** Heights of the rows where front and back are sewn together, on the grid. */
export const ROWS = [0.226, -0.182].map(y => CLOTH[1] + Math.round((y - CLOTH[1]) / CELL) * CELL);
/** How much larger it is cut than it will be once filled. */
const EXTRA = { x: 1.07, y: 1.13 };
/** The height of its middle: painters count from there. */
export const MIDDLE = (EXTRA.y * (-0.43 + 0.25 + 0.302 / 0.95)) / 2;

/** The cover in the flat: two long panels, and a yoke round the neck. */
export function outline(u: number, v: number): number {
  const [x, y] = [Math.abs(u) / EXTRA.x, v / EXTRA.y];
  const panel = smoothMin(toRoundedBox(x - 0.178, y + 0.17, 0.166, 0.26, 0.05), shoulder(x, y), 0.05);
  const yoke = y < 0.25 ? 9 : Math.abs(Math.hypot(x, 0.95 * (y - 0.25)) - 0.19) - 0.112;
  const distance = Math.min(panel, yoke);
  return EXTRA.x * (y > 0.2 ? distance : Math.max(distance, 0.012 - x));
}

/** A strip that narrows upward, from the chest to the neck. */
function shoulder(x: number, y: number): number {
  const t = clamp(((x - 0.2) * -0.01 + (y - 0.02) * 0.23) / (0.01 ** 2 + 0.23 ** 2), 0, 1);
  return Math.hypot(x - 0.2 + 0.01 * t, y - 0.02 - 0.23 * t) - lerp(0.135, 0.112, t);
}

/** Front and back sheet, which share their vertices along the rim and the rows. */
export function sew({ positions, cells, rims }: Sheet) {
  const random = seededRandom(12);
  const rim = new Set(rims.flat());
  const flat: number[] = [];
  const places: Vector3[] = [];
  const front: number[] = [];
  const back: number[] = [];
  const add = (x: number, y: number, side: number) => {
    // A trace of disorder lets the cloth find its own folds.
    flat.push(x, y, side * (0.004 + 0.003 * random()));
    places.push(new Vector3(x, y, 0.01 * side));
    return places.length - 1;
  };
  for (let i = 0; i < positions.length / 2; i++) {
    const [x, y] = positions.slice(2 * i, 2 * i + 2);
    const isInRow = ROWS.some(row => Math.abs(y - row) < 1e-6) && outline(x, y) < -0.018;
    const sewn = rim.has(i) || isInRow;
    front[i] = add(x, y, sewn ? 0 : 1);
    back[i] = sewn ? front[i] : add(x, y, -1);
  }
  const faces: { corners: Cloth['cells'][number]; side: 1 | -1 }[] = [];
  for (const [a, b, c, d] of cells) {
    faces.push({ corners: [front[a], front[b], front[c], front[d]], side: 1 });
    if ([a, b, c, d].some(i => front[i] !== back[i])) {
      faces.push({ corners: [back[d], back[c], back[b], back[a]], side: -1 });
    }
  }
  const charts = new Map<string, Chart>();
  for (const { corners, side } of faces) {
    const x = corners.reduce((sum, i) => sum + places[i].x, 0);
    const y = corners.reduce((sum, i) => sum + places[i].y, 0) / 4;
    const part = [side, y > ROWS[0] ? 'yoke' : Math.sign(x)].join();
    const chart = charts.get(part) ?? { faces: [], detail: side > 0 ? 1 : 0.45 };
    charts.set(part, chart);
    chart.faces.push(corners.map(point => ({ point, u: side * places[point].x, v: -places[point].y })));
  }
  const shape: Omit<Shape, 'points'> = { places, charts: [...charts.values()] };
  return {
    shape,
    front,
    cloth: { positions: Float64Array.from(flat), cells: faces.map(({ corners }) => corners) },
  };
}

/** Tape folded over the rim. */
export function binding({ positions, rims }: Sheet, points: Vector3[], front: number[]): Shape {
  const rim = rims[0];
  const path = smooth(rim.map(i => points[front[i]]));
  const outward = rim.map(i => {
    const [x, y] = positions.slice(2 * i, 2 * i + 2);
    const reach = 0.002;
    return new Vector3(
      outline(x + reach, y) - outline(x - reach, y),
      outline(x, y + reach) - outline(x, y - reach),
      0,
    );
  });
  const rings = Array.from({ length: 9 }, (_, k) => {
    const angle = Math.PI * (0.5 + (2 * k) / 8);
    return path.map((point, i) => {
      const ahead = path[(i + 1) % path.length]
        .clone()
        .sub(path[(i + path.length - 1) % path.length])
        .normalize();
      const out = outward[i].clone().addScaledVector(ahead, -outward[i].dot(ahead)).normalize();
      const through = new Vector3().crossVectors(ahead, out);
      return point
        .clone()
        .addScaledVector(out, 0.0065 * Math.sin(angle) - 0.0035)
        .addScaledVector(through, 0.0032 * Math.cos(angle));
    });
  });
  rings[8] = rings[0];
  return wrapping(rings, { strips: 12, straight: true });
}

function smooth(path: Vector3[]): Vector3[] {
  const near = (i: number) => path[(i + path.length) % path.length];
  return path.map((point, i) =>
    point
      .clone()
      .multiplyScalar(2)
      .add(near(i - 1))
      .add(near(i + 1))
      .divideScalar(4),
  );
}
