import type { Triangle } from './Skin.ts';

/** Position, normal and place of each of a triangle's corners. */
const NUMBERS = 27;

/** Which triangle covers each texel of a square, and where in it the texel's middle lies. */
export class Texels {
  /** −1 where there is none. */
  readonly owner: Int32Array;
  /** A number for each chart: relief and blur end at its border. */
  readonly chart: Int32Array;
  private readonly second: Float32Array;
  private readonly third: Float32Array;
  private readonly corners: Float64Array;

  constructor(
    readonly triangles: Triangle[],
    readonly side: number,
    /** Texels of the layout to one of these. */
    shrink = 1,
  ) {
    this.owner = new Int32Array(side * side).fill(-1);
    this.chart = new Int32Array(side * side).fill(-1);
    this.second = new Float32Array(side * side);
    this.third = new Float32Array(side * side);
    this.corners = Float64Array.from(
      triangles.flatMap(({ corners }) =>
        corners.flatMap(({ position, normal, place }) => [...position, ...normal, ...place]),
      ),
    );
    const charts = new Map<unknown, number>();
    triangles.forEach((triangle, index) => {
      if (!charts.has(triangle.chart)) charts.set(triangle.chart, charts.size);
      this.draw(triangle, index, charts.get(triangle.chart) ?? -1, shrink);
    });
  }

  /** Writes position, normal and place at a texel into `out`, nine numbers. */
  read(texel: number, out: Float64Array) {
    const first = this.owner[texel] * NUMBERS;
    const b = this.second[texel];
    const c = this.third[texel];
    const a = 1 - b - c;
    for (let i = 0; i < 9; i++) {
      const k = first + i;
      out[i] = a * this.corners[k] + b * this.corners[k + 9] + c * this.corners[k + 18];
    }
    const length = Math.hypot(out[3], out[4], out[5]);
    for (let i = 3; i < 6; i++) out[i] /= length;
  }

  private draw({ corners }: Triangle, index: number, chart: number, shrink: number) {
    const { side } = this;
    const [ax, bx, cx] = corners.map(({ u }) => u / shrink - 0.5);
    const [ay, by, cy] = corners.map(({ v }) => v / shrink - 0.5);
    const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
    if (area === 0) return;
    const [left, right] = [Math.ceil(Math.min(ax, bx, cx)), Math.floor(Math.max(ax, bx, cx))];
    const [top, bottom] = [Math.ceil(Math.min(ay, by, cy)), Math.floor(Math.max(ay, by, cy))];
    for (let y = Math.max(0, top); y <= Math.min(side - 1, bottom); y++) {
      for (let x = Math.max(0, left); x <= Math.min(side - 1, right); x++) {
        const second = ((x - ax) * (cy - ay) - (cx - ax) * (y - ay)) / area;
        const third = ((bx - ax) * (y - ay) - (x - ax) * (by - ay)) / area;
        if (second < -1e-7 || third < -1e-7 || second + third > 1 + 1e-7) continue;
        const texel = y * side + x;
        this.owner[texel] = index;
        this.chart[texel] = chart;
        this.second[texel] = second;
        this.third[texel] = third;
      }
    }
  }
}
