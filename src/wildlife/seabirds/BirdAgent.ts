import { seededRandom } from '../../math/numbers.ts';
import { BirdKind } from '../birds/BirdKind.ts';
import { BirdFlight } from '../flight/BirdFlight.ts';

/** The seabirds, each with its species. */
export const seabirdKinds = {
  gull: BirdKind.GULL,
  tern: BirdKind.TERN,
  pelican: BirdKind.PELICAN,
  frigate: BirdKind.FRIGATE,
} as const;

export type SeabirdKind = keyof typeof seabirdKinds;

/** A seabird that lives its life. The soundscape reads who calls from where: `kind`, `visible` and `f.P.pos`. */
export class BirdAgent<State extends string = string> {
  readonly f: BirdFlight;
  /** Runs up or down, as the state wants (s). */
  t = 0;
  /** False under water. */
  visible = true;

  constructor(
    readonly kind: SeabirdKind,
    /** Place in the list of agents. */
    readonly id: number,
    public state: State,
    rng: () => number,
  ) {
    const seed = rng();
    this.f = new BirdFlight(seabirdKinds[kind], seed, seededRandom(Math.floor(rng() * 1e9)));
  }
}
