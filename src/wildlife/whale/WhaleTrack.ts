import { Quaternion } from 'three';

const ENTRIES = 2048;

const older = new Quaternion();

/** How she was turned along the way that she has swum: her tail follows where her head has been. */
export class WhaleTrack {
  /** Metres swum, and the turn there: a ring. */
  readonly hArc = new Float64Array(ENTRIES);
  readonly hQ = new Float32Array(4 * ENTRIES);
  /** The newest entry. */
  hHead = -1;
  hCount = 0;

  append(arc: number, turn: Quaternion) {
    this.hHead = (this.hHead + 1) % ENTRIES;
    this.hCount = Math.min(this.hCount + 1, ENTRIES);
    this.hArc[this.hHead] = arc;
    turn.toArray(this.hQ, 4 * this.hHead);
  }

  /** The turn at a place of the way; beyond its ends that of the nearest entry. */
  at(arc: number, out: Quaternion): Quaternion {
    const { hArc, hCount } = this;
    // Counted back from the newest: `near` lies at the place or ahead of it, `far` behind.
    let near = 0;
    let far = hCount - 1;
    if (arc >= hArc[this._entry(near)]) return out.fromArray(this.hQ, 4 * this._entry(near));
    if (arc <= hArc[this._entry(far)]) return out.fromArray(this.hQ, 4 * this._entry(far));
    while (far - near > 1) {
      const middle = (near + far) >> 1;
      if (hArc[this._entry(middle)] >= arc) near = middle;
      else far = middle;
    }
    const ahead = this._entry(near);
    const behind = this._entry(far);
    older.fromArray(this.hQ, 4 * behind);
    out.fromArray(this.hQ, 4 * ahead);
    return out.slerp(older, (hArc[ahead] - arc) / (hArc[ahead] - hArc[behind]));
  }

  private _entry(back: number): number {
    return (this.hHead - back + ENTRIES) % ENTRIES;
  }
}
