/*
 * Builds the shop panel: a diesel row, then one row for each upgrade track. Each row sets what the
 * player has now beside an offer, which is a button, or a short note when there is nothing to buy.
 * Prices and conditions are worked out from the state on every call.
 */
import { translate, translateFormat } from '../../ui/translation.ts';
import type { GameState } from '../GameState.ts';
import type { GameVendor } from '../GameWorld.ts';
import {
  DIESEL_PRICE,
  nextUpgrade,
  ownedLevel,
  type UpgradeTrack,
  upgradeTable,
  upgradeTracks,
} from '../upgrades.ts';
import { martaDiscount } from '../vendorTalk.ts';
import { type PanelContent, panelButton } from './GamePanel.ts';

/** With less room in the tank than this (L) it counts as full. */
const FULL_TANK = 0.5;

/** Diesel and gear, and what they cost the player. */
export function shopContent(state: GameState, { name, greeting }: GameVendor): PanelContent {
  const money = translateFormat('You have ${0}', state.money.toLocaleString());
  return {
    heading: translate(name),
    sub: `${translate(greeting)} · ${money}`,
    list: dieselRow(state) + upgradeTracks.map(track => upgradeRow(state, track)).join(''),
    foot:
      `<span>${translate('Upgrades take effect at once')}</span>` +
      panelButton('close', translate('Leave (E)'), { look: 'ghost' }),
  };
}

/**
 * Takes texts that are already translated, unlike `note`, which translates its own.
 */
function shopRow(name: string, now: string, offer: string, className = ''): string {
  return `<div class="gm-row gm-ware ${className}"><span class="gm-name">${name}<small>${now}</small></span>${offer}</div>`;
}

function note(text: string): string {
  return `<span class="gm-note">${translate(text)}</span>`;
}

function dieselRow({ fuelL, stats, refuelCost, money }: GameState): string {
  // With 59.8 of 60 L in the tank the row says "Full", since only 0.2 L is missing. The button
  // needs money for a single litre, not for the whole `refuelCost`.
  const offer =
    stats.fuelL - fuelL > FULL_TANK
      ? panelButton('refuel', translateFormat('Fill · ${0}', refuelCost), {
          look: 'small',
          disabled: money < DIESEL_PRICE,
        })
      : note('Full');
  const price = translateFormat('Diesel · ${0} / L', DIESEL_PRICE.toFixed(2));
  return shopRow(price, translateFormat('Tank: {0} of {1} L', fuelL.toFixed(0), stats.fuelL), offer);
}

function upgradeRow(state: GameState, track: UpgradeTrack): string {
  const { name, levels } = upgradeTable[track];
  // The owned level serves as an index into the track's levels.
  const owned = translate(levels[ownedLevel(state.upgrades, track)].label);
  const now = translateFormat('Now: {0}', owned);
  const next = nextUpgrade(state.upgrades, track);
  if (!next)
    return shopRow(translateFormat('{0}: {1}', translate(name), owned), now, note('Top of the line'));
  const { reputation, money } = state;
  // A level without `rep` has no condition, and a reputation that just equals it is enough.
  if ((next.rep ?? 0) > reputation) {
    const condition = translateFormat('Unlock at {0} reputation · you have {1}', next.rep, reputation);
    return shopRow(translate(name), condition, note('locked'), 'is-locked');
  }
  const discount = martaDiscount(state, 'marta');
  // A cost of 250 with a discount of 0.1 gives a price of 225 and a saving of 25. However large
  // the discount, the price stays at 1 or more.
  const price = Math.max(1, Math.round(next.cost * (1 - discount)));
  const saving = discount > 0 ? `<small> (-$${next.cost - price})</small>` : '';
  // The button names the track and not the level.
  const offer = panelButton('buy', `$${price}${saving}`, {
    id: track,
    look: 'small',
    disabled: price > money,
  });
  return shopRow(translateFormat('{0}: {1}', translate(name), translate(next.label)), now, offer);
}
