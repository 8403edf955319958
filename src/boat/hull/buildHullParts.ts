/*
 * Passes the same parts and lines to six builders, which together make up the hull. None of them
 * reads what another has added to parts.
 */
import type { BoatBuilder } from '../boatParts.ts';
import { buildBulwarkLining, buildDecks } from './decks.ts';
import { buildHullShell } from './hullShell.ts';
import { buildKeel } from './keel.ts';
import { buildCapRails, buildRubRails } from './rails.ts';

/** The boat without her house and her gear. */
export const buildHullParts: BoatBuilder = (parts, lines) => {
  buildHullShell(parts, lines);
  buildKeel(parts, lines);
  buildBulwarkLining(parts, lines);
  buildDecks(parts, lines);
  buildCapRails(parts, lines);
  buildRubRails(parts, lines);
};
