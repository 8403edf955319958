import { BirdKind } from '../birds/BirdKind.ts';
import { birdFlightParams } from '../flight/birdFlightParams.ts';
import type { BirdBay } from './BirdBay.ts';
import { SquadPath } from './SquadPath.ts';

/** m/s. */
export const SQUAD_SPEED = 11;

const BEAT = 1 / birdFlightParams[BirdKind.PELICAN].freq;

/** What the pelicans of a line share: their way, and the wingbeats that run from the first to the last. */
export class PelicanSquad {
  readonly path = new SquadPath();
  /** How far the leader has come (m). */
  s: number;
  /** Seconds until the next beats. */
  flapIn = 3;
  /** When the last ones began, and how many they were. */
  beatAt = -1000;
  beats = 0;

  constructor(rng: () => number) {
    this.s = rng() * this.path.length;
  }

  update(dt: number, { time, rng }: BirdBay) {
    this.s = (this.s + SQUAD_SPEED * dt) % this.path.length;
    this.flapIn -= dt;
    if (this.flapIn > 0) return;
    this.flapIn = 5 + 7 * rng();
    this.beatAt = time;
    this.beats = 3 + Math.floor(4 * rng());
  }

  /** Seconds since the beats reached a bird, and whether it still beats. */
  sinceBeat(time: number, slot: number): number {
    return time - this.beatAt - 0.38 * slot;
  }

  isBeating(since: number): boolean {
    return since > 0 && since < this.beats * BEAT;
  }
}
