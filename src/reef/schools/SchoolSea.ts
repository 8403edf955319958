import type { SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { EscortedWhale } from './EscortedWhale.ts';
import type { FlockSums } from './FlockSums.ts';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolWaters } from './SchoolWaters.ts';

/** What all groups share while they swim. */
export interface SchoolSea {
  readonly waters: SchoolWaters;
  readonly groups: readonly SchoolGroup[];
  readonly fish: SchoolFish;
  readonly sums: FlockSums;
  /** Seconds and frames since the start. */
  readonly time: number;
  readonly frame: number;
  /** Takes the splashes of those that leap. */
  readonly spray?: Pick<SprayParticles, 'emit'>;
  readonly whale?: EscortedWhale;
}
