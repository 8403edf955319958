/*
 * Builds the markup for a fish in a list and for a list with nothing in it. The buttons come
 * finished from the caller, so the row itself knows nothing of the actions behind them.
 */
import { translate } from '../../ui/translation.ts';
import type { GameState } from '../GameState.ts';
import type { InventoryItem } from '../saveRecord.ts';
import { speciesTable } from '../species.ts';

const tag = (text: string) => `<em class="gm-tag">${translate(text)}</em>`;

/** One fish of the hold, with what can be done to it. */
export function fishRow(state: GameState, fish: InventoryItem, buttons: string, showRecord = false): string {
  const { species, cm, kg, record, cooked } = fish;
  // Each entry is a word or something falsy, and the filter lets only the words through to become
  // tags. The record tag also needs the caller's consent, which is off by default.
  const tags = [record && showRecord && 'record', cooked && 'cooked', state.orderFor(fish) && "Joe's order"]
    .filter(text => typeof text === 'string')
    .map(tag)
    .join(' ');
  return `<div class="gm-row gm-fish">
    <span class="gm-name">${translate(speciesTable[species].name)} ${tags}</span>
    <span class="gm-num">${cm} cm</span>
    <span class="gm-num">${kg.toFixed(2)} kg</span>
    <span class="gm-num gm-price">$${state.valueOf(fish)}</span>
    <span class="gm-buttons">${buttons}</span>
  </div>`;
}

export function emptyRow(text: string): string {
  return `<p class="gm-empty">${translate(text)}</p>`;
}
