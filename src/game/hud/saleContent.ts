/*
 * Builds the panel for selling the catch: one row with its own button for each fish, and a button
 * at the foot that sells everything. The vendor may be undefined, in which case fixed texts stand
 * in for his name and words.
 */
import { translate, translateFormat } from '../../ui/translation.ts';
import type { GameState } from '../GameState.ts';
import type { GameVendor } from '../GameWorld.ts';
import { emptyRow, fishRow } from './fishRow.ts';
import { type PanelContent, panelButton } from './GamePanel.ts';

/** What the fish buyer pays for the catch. */
export function saleContent(state: GameState, vendor: GameVendor | undefined): PanelContent {
  const { inventory, holdValue } = state;
  const rows = inventory.map(fish =>
    fishRow(state, fish, panelButton('sell', translate('Sell'), { id: fish.id, look: 'small' })),
  );
  const greeting = vendor?.greeting || "Let's see what you caught.";
  const idle = vendor?.idle || "Come back when you've got fish.";
  // His order is for one fish; the first that fits it earns the bonus.
  const ordered = inventory.find(fish => state.orderFor(fish));
  // With a hold worth 120 and a bonus of 30 the button reads "Sell all · $150"; with no fitting
  // fish it shows the hold's value alone.
  const bonus = ordered ? state.orderBonus(ordered) : 0;
  const sellAll = translateFormat('Sell all · ${0}', holdValue + bonus);
  return {
    heading: translate(vendor?.name ?? 'Fish buyer'),
    sub: translate(rows.length ? greeting : idle),
    list: rows.join('') || emptyRow('Your cooler is empty.'),
    foot:
      panelButton('close', translate('Leave (E)'), { look: 'ghost' }) +
      panelButton('sellAll', sellAll, { disabled: !rows.length }),
  };
}
