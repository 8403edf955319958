/*
 * Carries out deals through GameState and tells the player how they went. The state moves the
 * money, fish and upgrades; this class adds the toasts, the sound and the word to boatUpkeep. buy,
 * sell and sellAll run inside _with, which compares the vendor's hearts before and after and then
 * calls celebrate. refuel does without it, as filling the tank earns no friendship points.
 */
import { translate, translateFormat } from '../ui/translation.ts';
import type { Game } from './Game.ts';
import type { SaleResult } from './GameState.ts';
import { type UpgradeTrack, upgradeTable } from './upgrades.ts';
import { friendHearts, friendPoints, type VendorId, vendorNames } from './vendorTalk.ts';

/** Dealing with Joe and Marta: the messages, and the friendship that grows with it. */
export class Trading {
  constructor(private readonly _game: Game) {}

  buy(track: UpgradeTrack) {
    const { state } = this._game;
    return this._with('marta', () => {
      const bought = state.buy(track);
      // A refused purchase returns null and shows no message.
      if (bought) {
        // A bigger tank comes full.
        if (track === 'fuel') this._game.boatUpkeep.refuelled();
        const { cost, baseCost, discount, label } = bought;
        const percent = Math.min(100, Math.round(discount * 100));
        // With 5 percent off a base of 1400, the player reads that $70 was saved.
        const suffix = discount
          ? translateFormat(' (Marta took {0}% off · saved ${1})', percent, baseCost - cost)
          : '';
        const name = translate(upgradeTable[track].name);
        this._game.toast(translateFormat('{0}: {1} · ${2}{3}', name, translate(label), cost, suffix), 2600);
      }
      return bought;
    });
  }

  sell(ids: readonly number[]): SaleResult {
    return this._with('joe', () => {
      const sale = this._game.state.sell(ids);
      const { total, bonus, count, questDone } = sale;
      // The total shown already contains the bonus, so the two amounts must not be added up.
      if (count && questDone) {
        this._game.toast(translateFormat('Sold for ${0} · order bonus +${1}!', total, bonus), 3600);
      } else if (count) this._game.toast(translateFormat('Sold for ${0}', total), 2600);
      return sale;
    });
  }

  sellAll(): SaleResult {
    return this._with('joe', () => {
      const sale = this._game.state.sell();
      const { total, bonus, count, questDone, tieredUp, tierAfter } = sale;
      if (count && questDone) {
        const text = "Sold {0} fish for ${1} · Joe's order bonus +${2}!";
        this._game.toast(translateFormat(text, count, total, bonus), 3600);
      } else if (count) this._game.toast(translateFormat('Sold {0} fish for ${1}', count, total), 2600);
      if (count && tieredUp) {
        // The other tiers name somebody.
        const text = tierAfter === 'Trusted' ? 'Reputation up · now {0}' : 'Reputation up · now a {0}';
        this._game.toast(translateFormat(text, translate(tierAfter)), 3600);
      }
      this._game.world.sounds?.coin();
      return sale;
    });
  }

  refuel(): number {
    const litres = this._game.state.refuel();
    if (litres > 0) {
      this._game.boatUpkeep.refuelled();
      this._game.toast(translateFormat('Filled up · {0} L', Math.round(litres)), 2600);
    }
    return litres;
  }

  private _with<Result>(vendor: VendorId, deal: () => Result): Result {
    const { state } = this._game;
    // Has to be read before the deal, which raises the points in the state itself.
    const before = friendHearts(friendPoints(state, vendor));
    const result = deal();
    const hearts = friendHearts(friendPoints(state, vendor));
    // Most deals add points without completing a heart, and those pass without a word.
    if (hearts > before) {
      const name = translate(vendorNames[vendor]);
      this._game.toast(translateFormat('Friends with {0} — heart {1}', name, hearts), 3200);
    }
    this._game.celebrate();
    return result;
  }
}
