import type { Vector2 } from 'three';

/** The sequence begins anew after so many frames. */
const LENGTH = 1024;

/**
 * Moves the points at which the frames sample the scene, so that several frames together see more than one
 * can. The pattern fills a whole drawn pixel, in motion too: less leaves edges in steps and breaks ropes into
 * dashes.
 */
export class SubPixelJitter {
  private _index = 0;

  /** Writes this frame's offset from the pixel centres, with y down; the pattern has `phases` points. */
  aim(out: Vector2, phases: number): Vector2 {
    const point = (this._index % phases) + 1;
    return out.set(radicalInverse(point, 2) - 0.5, radicalInverse(point, 3) - 0.5);
  }

  /** To the next frame. */
  advance() {
    this._index = (this._index + 1) % LENGTH;
  }
}

/** The digits of `i` mirrored about the radix point: numbers that fill 0 to 1 ever more densely. */
function radicalInverse(i: number, base: number): number {
  let sum = 0;
  let digit = 1 / base;
  for (let rest = i; rest > 0; rest = Math.floor(rest / base)) {
    sum += (rest % base) * digit;
    digit /= base;
  }
  return sum;
}
