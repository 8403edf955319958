import type { Point } from '../Figure.ts';
import { type Box, blendMax, blendMin, boxesMeet, type Distance, FAR, growBox, type Shape } from './Shape.ts';
import { distanceWithin } from './solids.ts';

/** Turns the distance so far into another one. */
export type Change = (distance: number, x: number, y: number, z: number) => number;

interface Step {
  /** Without a shape the step is felt everywhere. */
  shape?: Shape;
  width: number;
  bind(distance: Distance | undefined): Change;
}

/** Solids that are put on, cut away and bent one after the other, as a sculptor works in clay. */
export class Sculpture implements Shape {
  low: Point = [Infinity, Infinity, Infinity];
  high: Point = [-Infinity, -Infinity, -Infinity];
  private readonly _steps: Step[] = [];
  private _distance: Distance | undefined;

  /** Puts a solid on; the joint is filled over the width. */
  add(shape: Shape, width = 0): this {
    const { low, high } = this;
    this.low = [0, 1, 2].map(c => Math.min(low[c], shape.low[c] - width / 4)) as unknown as Point;
    this.high = [0, 1, 2].map(c => Math.max(high[c], shape.high[c] + width / 4)) as unknown as Point;
    return this._step(shape, width, distance => (d, x, y, z) => blendMin(d, distance(x, y, z), width));
  }

  /** Takes a solid away; the edge is rounded over the width. */
  cut(shape: Shape, width = 0): this {
    return this._step(shape, width, distance => (d, x, y, z) => blendMax(d, -distance(x, y, z), width));
  }

  /**
   * Raises the surface to a ridge where it passes through a thin solid, as cloth folds and skin wrinkles; a negative
   * height presses a crease. `radius` is the solid's own, at which the ridge has its full height.
   */
  raise(line: Shape, height: number, radius: number): this {
    return this._step(line, 0, distance => (d, x, y, z) => {
      const depth = -distance(x, y, z) / radius;
      return depth > 0 ? d - height * Math.min(1, depth) ** 1.5 : d;
    });
  }

  /** Keeps only what lies where `limit` is negative. */
  keep(limit: Distance, width = 0): this {
    return this.change((d, x, y, z) => blendMax(d, limit(x, y, z), width));
  }

  /** Bends the surface everywhere, as folds do. */
  change(change: Change): this {
    this._steps.push({ width: 0, bind: () => change });
    this._distance = undefined;
    return this;
  }

  readonly distance: Distance = (x, y, z) => {
    this._distance ??= this._join(this._steps, step => step.shape?.distance);
    return this._distance(x, y, z);
  };

  within(box: Box): Distance {
    // Beyond its own width a solid is still felt through wider joints that come after it.
    let reach = 0;
    const near: Step[] = [];
    const distances = new Map<Step, Distance>();
    for (const step of this._steps.toReversed()) {
      reach = Math.max(reach, 1.5 * step.width);
      const wide = growBox(box, reach);
      if (step.shape && !boxesMeet(step.shape, wide)) continue;
      if (step.shape) distances.set(step, distanceWithin(step.shape, wide));
      near.push(step);
    }
    return this._join(near.reverse(), step => distances.get(step));
  }

  private _step(shape: Shape, width: number, bind: (distance: Distance) => Change): this {
    this._steps.push({ shape, width, bind: distance => bind(distance ?? shape.distance) });
    this._distance = undefined;
    return this;
  }

  private _join(steps: readonly Step[], distanceOf: (step: Step) => Distance | undefined): Distance {
    const changes = steps.map(step => step.bind(distanceOf(step)));
    return (x, y, z) => {
      let d = FAR;
      for (const change of changes) d = change(d, x, y, z);
      return d;
    };
  }
}
