import { addCoconut } from '../../debris/builders/coconut.ts';
import { addCoralPiece } from '../../debris/builders/coral.ts';
import type { DebrisSite } from '../../debris/builders/DebrisSite.ts';
import { addDriftStick } from '../../debris/builders/driftStick.ts';
import { addShell } from '../../debris/builders/shell.ts';
import type { ForageKind } from '../GameWorld.ts';

interface ForageEntry {
  /** How often it is found, next to the others. */
  weight: number;
  energy: number;
  /** Dollars. */
  value: number;
  /** Lays one on the ground at (0, 0). */
  lay(site: DebrisSite): void;
}

/** What the sea leaves on the beach: the finest of all that lies about there. */
export const forageTable: Readonly<Record<ForageKind, ForageEntry>> = {
  coconut: {
    weight: 3,
    energy: 25,
    value: 5,
    lay: site => addCoconut(site, 0, 0, { scale: 1.1, age: 0.5 }),
  },
  shell: {
    weight: 4,
    energy: 6,
    value: 3,
    lay: site => addShell(site, 0, 0, 0.13),
  },
  coral: {
    weight: 2,
    energy: 10,
    value: 8,
    lay: site => addCoralPiece(site, 0, 0, 0.24, { bleach: 0.95 }),
  },
  driftwood: {
    weight: 2,
    energy: 0,
    value: 12,
    lay(site) {
      addDriftStick(site, 0, 0, 2 * Math.PI * site.rand(), 0.9, 0.045, { twigs: 2 });
    },
  },
};
