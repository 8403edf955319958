/*
 * Joins the game's state to the interface and decides which of the game's panels is open. Changes
 * of state arrive through refresh(), which redraws the purse and whatever panel is open, while
 * update() carries the values of a single frame. Clicks run the other way, through the action
 * tables into the state or the trading. The open flags are set together with their panel's class
 * in two private setters, and _sharePointer() reads the flags, so it has to come after them.
 */
import { translate, translateFormat } from '../../ui/translation.ts';
import type { UiShell } from '../../ui/UiShell.ts';
import type { Game } from '../Game.ts';
import type { CatchRecord } from '../GameState.ts';
import type { GameDisplay, GameVendor, HudFrameState } from '../GameWorld.ts';
import { type SpeciesKey, speciesTable } from '../species.ts';
import type { UpgradeTrack } from '../upgrades.ts';
import './gameLayout.css';
import { AimMarks } from './AimMarks.ts';
import { CatchCard } from './CatchCard.ts';
import { FightGauge } from './FightGauge.ts';
import { GamePanel } from './GamePanel.ts';
import { inventoryContent } from './inventoryContent.ts';
import { Purse } from './Purse.ts';
import { saleContent } from './saleContent.ts';
import { shopContent } from './shopContent.ts';

/** Draws the landed fish on the catch card, alive. */
export interface CatchPortrait {
  /** False when it can't draw there. */
  attach(canvas: HTMLCanvasElement): boolean;
  show(species: SpeciesKey, kg: number): void;
  /**
   * Also called when attach() refused or threw, because hideCatch() doesn't keep track of that.
   */
  detach(): void;
  update(dt: number): void;
}

/** The game's own layer of the interface. */
export class GameHud implements GameDisplay {
  invOpen = false;
  standOpen = false;
  catchOpen = false;
  vendor: GameVendor | undefined;
  /** Absent, the card does without a picture. */
  portrait: CatchPortrait | undefined;

  private readonly _purse = new Purse();
  private readonly _fight = new FightGauge();
  private readonly _marks = new AimMarks();
  private readonly _card = new CatchCard();
  private readonly _inventory: GamePanel;
  private readonly _stand: GamePanel;

  constructor(
    readonly ui: UiShell,
    readonly game: Game,
  ) {
    const { state, trading } = game;
    // Actions receive the button's data-id as a string, hence the conversion to a number for a
    // fish.
    this._inventory = new GamePanel('gm-inventory', {
      close: () => this.toggleInventory(false),
      eat: id => this._eat(Number(id)),
      release: id => state.release(Number(id)),
    });
    // The sale and the shop are drawn into this one panel, so its table holds the actions of both.
    this._stand = new GamePanel('gm-stand', {
      close: () => this.closeStand(),
      sell: id => trading.sell([Number(id)]),
      sellAll: () => trading.sellAll(),
      buy: track => trading.buy(track as UpgradeTrack),
      refuel: () => trading.refuel(),
    });
    const { scrim, el: card } = this._card;
    ui.hud.append(scrim, this._purse.el, this._fight.el, ...this._marks.elements, card);
    ui.root.append(this._inventory.el, this._stand.el);
    // One panel at a time.
    ui.onPanelToggle = ui.onHelpToggle = open => {
      // Only opening matters. _sharePointer() itself closes the shell's panel and help, and
      // reacting to that would shut the panel just opened.
      if (!open) return;
      this._setInvOpen(false);
      this._setStandOpen(false);
    };
    state.onChange(() => this.refresh());
    this.refresh();
  }

  /** Shows what has changed in the game's state. */
  refresh(): void {
    this._purse.refresh(this.game.state);
    // Closed panels are skipped and may be out of date, which is why opening one draws it first.
    if (this.invOpen) this.renderInventory();
    if (this.standOpen) this._renderOffers();
  }

  update(frame: HudFrameState, dt: number): void {
    this.portrait?.update(dt);
    this._purse.update(this.game.state.energy, frame);
    this._fight.update(frame.fight);
    this._marks.update(frame, this.invOpen || this.standOpen);
  }

  toast(text: string, ms?: number): void {
    this.ui.toast(text, ms);
  }

  /** In photo mode nobody would see what has opened. */
  toggleInventory(open = !this.invOpen && !this.ui.photoMode): void {
    // An explicit true gets past photo mode, as the default is worked out only when no argument is
    // given.
    if (open) {
      this._setStandOpen(false);
      this.renderInventory();
    }
    this._setInvOpen(open);
    this._sharePointer();
  }

  openStand(vendor: GameVendor): void {
    // The vendor comes first, because its kind decides between shop and sale in the next step.
    this.vendor = vendor;
    this._renderOffers();
    this._setInvOpen(false);
    this._setStandOpen(true);
    this._sharePointer();
  }

  closeStand(): void {
    this._setStandOpen(false);
    this._sharePointer();
  }

  renderInventory(): void {
    this._inventory.render(inventoryContent(this.game.state));
  }

  renderStand(): void {
    this._stand.render(saleContent(this.game.state, this.vendor));
  }

  renderShop(): void {
    if (this.vendor) this._stand.render(shopContent(this.game.state, this.vendor));
  }

  showCatch(record: CatchRecord, ms = 9000): void {
    const canvas = this._card.show(record, ms, this.game.state.upgrades.hold > 0 ? 'hold' : 'cooler');
    this._setCatchOpen(true);
    // The portrait is tried only once the canvas is on the card, and the outcome decides whether
    // picture or texts are shown.
    this._card.setPictured(this._portray(canvas, record));
  }

  hideCatch(): void {
    this._card.hide();
    this._setCatchOpen(false);
    this.portrait?.detach();
  }

  private _setInvOpen(open: boolean): void {
    this.invOpen = open;
    this._inventory.setOpen(open);
  }

  private _setStandOpen(open: boolean): void {
    this.standOpen = open;
    this._stand.setOpen(open);
  }

  private _sharePointer(): void {
    // An open game panel takes the mouse and sends the shell's own panel and help away. With both
    // game panels closed the mouse goes back only if neither of those is still open.
    if (this.invOpen || this.standOpen) {
      this.ui.togglePanel(false);
      this.ui.toggleHelp(false);
      this.ui.mouse.take();
    } else if (!this.ui.helpOpen && !this.ui.panelOpen) this.ui.mouse.giveBack();
  }

  private _renderOffers(): void {
    // A vendor of another kind, or none at all, leads to the sale.
    if (this.vendor?.kind === 'shop') this.renderShop();
    else this.renderStand();
  }

  /** The map and the rail make room for the card, and in a small window the purse. */
  private _setCatchOpen(open: boolean): void {
    this.catchOpen = open;
    this.ui.root.classList.toggle('is-catch', open);
  }

  private _portray(canvas: HTMLCanvasElement, { species, kg }: CatchRecord): boolean {
    // A picture is a nicety: an error while attaching or drawing is logged and answered with
    // false, so the card still appears with its texts.
    try {
      if (!this.portrait?.attach(canvas)) return false;
      this.portrait.show(species, kg);
      return true;
    } catch (error) {
      console.warn('fish portrait unavailable', error);
      return false;
    }
  }

  private _eat(id: number): void {
    const eaten = this.game.state.eatFish(id);
    // When nothing was eaten there is nothing to announce.
    if (!eaten) return;
    const { species, cooked, gain } = eaten;
    const name = translate(speciesTable[species].name);
    const how = translate(cooked ? 'cooked' : 'raw');
    this.toast(translateFormat('Ate the {0} {1} · +{2} energy', name, how, gain), 2000);
  }
}
