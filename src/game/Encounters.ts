/*
 * Finds the one thing a walking player can deal with, offers a prompt for it and carries out what
 * E does there. Vendors, the campfire and the order board are fixed places, ranked by distance and
 * by whether the player looks at them; forage counts when none of these is in reach. Each update
 * first keeps the open stand in step with the player's position, and only then handles prompt and
 * key. The result of an action goes to the game's state and is told in a toast, except that
 * trading opens a stand where there is a HUD.
 */
import type { InteractionPrompt } from '../player/PlayerController.ts';
import { formatClock } from '../ui/dayClock.ts';
import { translate, translateFormat } from '../ui/translation.ts';
import type { Game } from './Game.ts';
import type { ForageItem, ForageKind, GameVendor, Reachable } from './GameWorld.ts';
import { speciesTable } from './species.ts';
import {
  friendHearts,
  friendPoints,
  vendorHours,
  vendorLine,
  vendorNames,
  vendorOpen,
} from './vendorTalk.ts';

/**
 * The kind decides both the prompt and the action, so a new kind needs a branch in _promptFor and
 * one in update, where whatever is left over is treated as a vendor.
 */
type Encounter =
  | { kind: 'vendor'; vendor: GameVendor }
  | { kind: 'campfire' }
  | { kind: 'board' }
  | { kind: 'forage'; item: ForageItem };

/**
 * Two names each, because the prompt and the message afterwards may need different words, as for
 * driftwood. Both are passed through translate before use.
 */
const FORAGE_NAMES: Record<ForageKind, { prompt: string; taken: string }> = {
  coconut: { prompt: 'Coconut', taken: 'Coconut' },
  shell: { prompt: 'Shell', taken: 'Shell' },
  coral: { prompt: 'Coral', taken: 'Coral' },
  driftwood: { prompt: 'Driftwood', taken: 'Piece of driftwood' },
};

/** Cosine of the angle from the middle of the view within which one looks at something. */
const IN_VIEW = Math.cos(Math.PI / 4);
/** What one turns away from comes after all that one looks at, as if it were this much farther away (m). */
const BEHIND = 100;

/** Whom and what the player meets on foot, and what E does there. */
export class Encounters {
  /** Of those in reach at the same distance the first one counts. */
  private readonly _places: readonly { at: Reachable; met: Encounter }[];

  constructor(private readonly _game: Game) {
    const { vendors, campfire, questBoard } = _game.places;
    this._places = [
      ...vendors.map(vendor => ({ at: vendor, met: { kind: 'vendor', vendor } as const })),
      { at: campfire, met: { kind: 'campfire' } },
      { at: questBoard, met: { kind: 'board' } },
    ];
  }

  update() {
    const { hud, angling, places, world } = this._game;
    const { player, input } = world;
    // Who flies off with the camera leaves the body behind, perhaps beside somebody.
    const met = player.mode === 'walk' && !world.isWatching() ? this._nearest() : null;
    // Undefined while no stand is open, so that the loop below marks no vendor as talking.
    const customerOf = hud?.standOpen ? hud.vendor : undefined;
    for (const vendor of places.vendors) vendor.talking = vendor === customerOf;
    // Closes the stand when the player walks off, stops walking or has come nearer to something
    // else.
    if (customerOf && !(met?.kind === 'vendor' && met.vendor === customerOf)) hud?.closeStand();
    // Stands after the upkeep of the stand, which must go on during a fight or behind a catch
    // card. The key press that put a card away would otherwise also set off an action here.
    if (!met || angling.fight || angling.cardDismissed || hud?.catchOpen) return;
    // A prompt that is already set stays; E still acts on what was met.
    player.prompt ??= this._promptFor(met);
    if (!input.take('KeyE')) return;
    if (met.kind === 'campfire') this._cook();
    else if (met.kind === 'board') this._readOrder();
    else if (met.kind === 'forage') this._take(met.item);
    else this._callOn(met.vendor);
  }

  private _nearest(): Encounter | null {
    const { places, world } = this._game;
    const { position, yaw } = world.player;
    let nearest: Encounter | null = null;
    let least = Number.POSITIVE_INFINITY;
    for (const { at, met } of this._places) {
      const dx = at.position.x - position.x;
      const dz = at.position.z - position.z;
      // At yaw 0 the view runs along -z. A place 3 m aside and 4 m ahead gives 4, more than 0.707
      // × 5 = 3.54, and is seen; 4 m aside and 3 m ahead gives 3 and is not.
      const ahead = -dx * Math.sin(yaw) - dz * Math.cos(yaw);
      const isSeen = ahead >= IN_VIEW * Math.hypot(dx, dz);
      // Someone 1 m behind counts as 101 m away and loses to someone 3 m ahead, but is still found
      // when nobody else is in reach.
      const distance = at.position.distanceTo(position) + (isSeen ? 0 : BEHIND);
      if (distance >= least || !at.inRange(position)) continue;
      least = distance;
      nearest = met;
    }
    if (nearest) return nearest;
    const item = places.forage.inRange(position);
    return item && { kind: 'forage', item };
  }

  private _promptFor(met: Encounter): InteractionPrompt {
    const { state, hud, hour } = this._game;
    if (met.kind === 'campfire') {
      return { key: 'E', text: state.rawCount ? 'Cook your catch over the fire' : 'The fire crackles' };
    }
    if (met.kind === 'board') return { key: 'E', text: "Read today's order" };
    if (met.kind === 'forage') {
      const { kind, energy, value } = met.item;
      const name = translate(FORAGE_NAMES[kind].prompt);
      const text = energy
        ? translateFormat('Pick up {0} (+{1} energy) (+${2})', name, energy, value)
        : translateFormat('Pick up {0} (+${1})', name, value);
      return { key: 'E', text };
    }
    const { vendor } = met;
    // Asked before the opening hours, so that a customer who stays past closing time is still
    // shown the way out.
    if (hud?.standOpen) return { key: 'E', text: 'Leave' };
    if (!vendorOpen(vendor.id, hour)) return this._closedPrompt(vendor);
    return { key: 'E', text: this._lineOf(vendor) ?? vendor.greeting };
  }

  /** Whoever waits before a closed stand must know for what, and that the clock may stand still. */
  private _closedPrompt({ id }: GameVendor): InteractionPrompt {
    const name = translate(vendorNames[id]);
    const opening = formatClock(vendorHours[id].open);
    // At a speed of 0 the opening hour would not come by itself, so the prompt names T instead of
    // E.
    if (this._game.world.settings.timeSpeed) {
      return { key: 'E', text: translateFormat('{0} opens at {1}', name, opening) };
    }
    return { key: 'T', text: translateFormat('{0} opens at {1} · let time run', name, opening) };
  }

  /**
   * Null when the vendor has nothing particular to say: the prompt then falls back on the
   * greeting, and a closed stand stays silent.
   */
  private _lineOf({ id }: GameVendor): string | null {
    const { state, hour } = this._game;
    return vendorLine(id, friendHearts(friendPoints(state, id)), hour, state.reputation);
  }

  private _callOn(vendor: GameVendor) {
    const { hud, trading, hour } = this._game;
    // Also after hours: the last customer may leave.
    if (hud?.standOpen) hud.closeStand();
    else if (!vendorOpen(vendor.id, hour)) {
      const line = this._lineOf(vendor);
      // Without a HUD there is no stand to open, so Joe buys the catch directly and the other
      // vendors do nothing.
      if (line) this._game.toast(line, 2400);
    } else if (hud) hud.openStand(vendor);
    else if (vendor.id === 'joe') trading.sellAll();
  }

  private _cook() {
    const cooked = this._game.state.cookAll();
    if (cooked) {
      const text = 'Cooked {0} fish over the fire · they restore more and sell for more';
      this._game.toast(translateFormat(text, cooked), 3200);
    } else this._game.toast('Nothing raw in the cooler to cook', 1800);
  }

  private _readOrder() {
    const { day, dailyQuest } = this._game.state;
    if (!dailyQuest) return;
    const { species, minKg, mult, done, premium } = dailyQuest;
    const name = translate(speciesTable[species].name);
    const extra = premium ? translate(' · premium order') : '';
    if (done) {
      const text = 'Day {0} · Joe already has his {1}{2} · thanks!';
      this._game.toast(translateFormat(text, day, name, extra), 3000);
    } else {
      // The last two places read as one phrase, such as "pays 2× · premium order"; the addition
      // brings its own separator, so an ordinary order ends cleanly after the ×.
      const text = 'Day {0} · Joe wants: {1} ≥ {2} kg · pays {3}×{4}';
      this._game.toast(translateFormat(text, day, name, minKg, mult, extra), 4200);
    }
  }

  private _take(item: ForageItem) {
    const { places, state } = this._game;
    // Nothing is charged or credited unless the piece could really be taken.
    if (!places.forage.take(item)) return;
    const { kind, energy, value } = item;
    // The effort costs 2 points whatever the piece gives back.
    state.drainEnergy(2);
    const [next] = places.forage.items;
    const id = next
      ? `${next.position
          .toArray()
          .map(metres => Math.round(metres * 100))
          .join('_')}_${kind}`
      : `${kind}_${state.forageTaken.length}`;
    state.takeForage(kind, id, energy, value);
    // Energy or price of 0 leaves its part out of the message, separator included.
    const gain = energy ? translateFormat(' · +{0} energy', energy) : '';
    const price = value ? translateFormat(' · +${0}', value) : '';
    const name = translate(FORAGE_NAMES[kind].taken);
    this._game.toast(translateFormat('{0} picked up{1}{2}', name, gain, price), 2400);
    this._game.celebrate();
  }
}
