import { seededRandom } from '../../math/numbers.ts';
import { BirdKind } from '../birds/BirdKind.ts';
import { BirdFlight } from '../flight/BirdFlight.ts';
import type { ShorebirdFlock } from './ShorebirdFlock.ts';

const { PI } = Math;

/** One sanderling of a flock. */
export class Shorebird {
  readonly f: BirdFlight;
  state: 'feed' | 'fly' = 'feed';
  x: number;
  y = 0;
  z = 0;
  yaw: number;
  /** On the ground (m/s). */
  v = 0;
  vx = 0;
  vz = 0;
  /** Its place along the beach, from the flock's centre. */
  readonly offset: number;
  /** 0 to 1: how far from the water it keeps. */
  readonly margin: number;
  /** Of its steps. */
  phase: number;
  peckT: number;
  /** 0 looking about to 1 pecking. */
  head = 0;
  /** Seconds left of a pause to feed. */
  stop = 0;
  /** Seconds left of a hop out of the water. */
  hop = 0;
  fold = 1;
  /** How far its feet still are from the ground on which it has just landed (m). */
  drop = 0;
  /** Seconds in flight; negative until it takes off. */
  t = 0;
  /** Seconds for which it still climbs, to clear something. */
  climb = 0;
  /** Where it will land. */
  lx = 0;
  lz = 0;
  /** Its place in the air, from the leader: aside, up and ahead. */
  readonly form: readonly [aside: number, up: number, ahead: number];
  /** The pose's scale without the shrinking of far birds. */
  readonly scale0: number;

  constructor(
    readonly F: ShorebirdFlock,
    readonly index: number,
    random: () => number,
  ) {
    const around = (reach: number) => (2 * random() - 1) * reach;
    this.f = new BirdFlight(BirdKind.SANDERLING, random(), seededRandom(Math.floor(random() * 1e9)));
    this.scale0 = this.f.P.scale;
    this.x = F.x + around(5);
    this.yaw = 2 * PI * random();
    this.offset = around(5.5);
    this.margin = random();
    this.phase = 2 * PI * random();
    this.peckT = random();
    this.form = [around(2), around(0.6), around(1.5)];
  }
}
