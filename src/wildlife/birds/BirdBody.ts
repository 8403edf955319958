import { type BirdShape, type BodySection, type Profile, profileAt } from './BirdShape.ts';

/** The body's measures anywhere between tail and bill. */
export class BirdBody {
  readonly rear: number;
  readonly front: number;
  private readonly _y: Profile;
  private readonly _halfWidth: Profile;
  private readonly _up: Profile;
  private readonly _low: Profile;

  constructor({ body }: BirdShape) {
    this.rear = body[0][0];
    this.front = body[body.length - 1][0];
    const column = (k: 1 | 2 | 3 | 4): Profile => body.map((row: BodySection) => [row[0], row[k]]);
    this._y = column(1);
    this._halfWidth = column(2);
    this._up = column(3);
    this._low = column(4);
  }

  sectionAt(z: number): BodySection {
    return [
      z,
      profileAt(this._y, z),
      profileAt(this._halfWidth, z),
      profileAt(this._up, z),
      profileAt(this._low, z),
    ];
  }

  /** How far the flank stands out at a height; 0 above, below, ahead and behind the body. */
  halfWidthAt(y: number, z: number): number {
    if (z < this.rear || z > this.front) return 0;
    const [, middle, halfWidth, up, low] = this.sectionAt(z);
    const k = (y - middle) / (y > middle ? up : low);
    return Math.abs(k) < 1 ? halfWidth * Math.sqrt(1 - k * k) : 0;
  }
}
