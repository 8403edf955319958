import { clamp, smoothstep } from '../../src/math/numbers.ts';
import type { Part } from './parts.ts';
import type { Point } from './Surface.ts';

/** A place on a part: shares of the way along it and around it. */
export interface Spot {
  along: number;
  around: number;
}

/** The skin of one part, texel by texel, on which marks are put one after the other. */
export class Canvas {
  readonly width: number;
  readonly height: number;
  /** Where each texel lies on her, three numbers each. */
  readonly places: Float32Array;
  /** Linear colours, three numbers a texel. */
  readonly colour: Float32Array;
  readonly roughness: Float32Array;
  /** Metres above the smooth shape. */
  readonly relief: Float32Array;

  constructor({ surface, island }: Part) {
    this.width = island.width;
    this.height = island.height;
    const count = island.width * island.height;
    this.places = new Float32Array(3 * count);
    this.colour = new Float32Array(3 * count);
    this.roughness = new Float32Array(count);
    this.relief = new Float32Array(count);
    for (let x = 0; x < island.width; x++) {
      const ring = surface.ring(x / (island.width - 1));
      for (let y = 0; y < island.height; y++) {
        this.places.set(ring(y / (island.height - 1)), 3 * (y * island.width + x));
      }
    }
  }

  /** Visits every texel with the shares at which it lies. */
  each(visit: (texel: number, along: number, around: number) => void) {
    for (let texel = 0; texel < this.relief.length; texel++) {
      const x = texel % this.width;
      visit(texel, x / (this.width - 1), (texel - x) / this.width / (this.height - 1));
    }
  }

  /**
   * Smooths away steps between neighbouring texels, which would glitter, and lets the relief run out towards both
   * ends, where all texels of a column lie in one point.
   */
  finishRelief() {
    const { width, height, relief } = this;
    const round = height - 1;
    const rough = relief.slice();
    this.each((texel, along) => {
      const x = texel % width;
      const y = (texel - x) / width;
      const row = (from: number) => {
        const first = ((((y + from) % round) + round) % round) * width;
        return (
          (rough[first + Math.max(0, x - 1)] +
            2 * rough[first + x] +
            rough[first + Math.min(width - 1, x + 1)]) /
          4
        );
      };
      const end = Math.min(along, 1 - along) * (width - 1);
      relief[texel] = (smoothstep(0, 8, end) * (row(-1) + 2 * row(0) + row(1))) / 4;
    });
  }

  /** Visits the texels within `radius` metres, with their way from the middle along and around the part. */
  dab(spot: Spot, radius: number, visit: (texel: number, along: number, around: number) => void) {
    const { width, places } = this;
    const middle = this.texelAt(spot);
    const [stepAlong, stepAround] = this.steps(middle);
    const [x, y] = [middle % width, Math.floor(middle / width)];
    const wide = Math.min(width, Math.ceil((1.5 * radius) / stepAlong.length));
    const high = Math.min(this.height >> 1, Math.ceil((1.5 * radius) / stepAround.length));
    for (let row = y - high; row <= y + high; row++) {
      for (let column = Math.max(0, x - wide); column <= Math.min(width - 1, x + wide); column++) {
        for (const texel of this.texelsAt(column, row)) {
          const [dx, dy, dz] = [0, 1, 2].map(c => places[3 * texel + c] - places[3 * middle + c]);
          if (dx * dx + dy * dy + dz * dz > radius * radius) continue;
          visit(texel, dot(stepAlong.way, dx, dy, dz), dot(stepAround.way, dx, dy, dz));
        }
      }
    }
  }

  texelAt({ along, around }: Spot): number {
    const x = Math.round(clamp(along, 0, 1) * (this.width - 1));
    const y = Math.round((around - Math.floor(around)) * (this.height - 1));
    return y * this.width + x;
  }

  /** The texels of a column at any row: the seam's first and last rows are the same place on her. */
  texelsAt(column: number, row: number): number[] {
    const round = this.height - 1;
    const wrapped = ((row % round) + round) % round;
    const texel = wrapped * this.width + column;
    return wrapped === 0 ? [texel, texel + round * this.width] : [texel];
  }

  /** How far apart the texels lie along and around the part, and in which direction. */
  steps(texel: number): [along: Step, around: Step] {
    const x = clamp(texel % this.width, 1, this.width - 2);
    const y = clamp(Math.floor(texel / this.width), 1, this.height - 2);
    const at = y * this.width + x;
    return [this.step(at - 1, at + 1), this.step(at - this.width, at + this.width)];
  }

  private step(from: number, to: number): Step {
    const [x, y, z] = [0, 1, 2].map(c => this.places[3 * to + c] - this.places[3 * from + c]);
    const length = Math.max(1e-5, Math.hypot(x, y, z));
    return { length: length / 2, way: [x / length, y / length, z / length] };
  }
}

interface Step {
  length: number;
  way: Point;
}

function dot([a, b, c]: Point, x: number, y: number, z: number): number {
  return a * x + b * y + c * z;
}
