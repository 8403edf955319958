import { makeElement } from '../../ui/elements.ts';
import { translate } from '../../ui/translation.ts';
import type { Game } from '../Game.ts';
import type { CatchRecord } from '../GameState.ts';
import { type CoachTip, coachTips } from './coachTips.ts';
import type { SeenFlags } from './SeenFlags.ts';

const TIP_TIME = 7.5;
/** From this part of the hold on it counts as full. */
const FULL_HOLD = 0.92;
const BOAT_REACH = 9;
/** Of 100: still enough to do something about it. */
const TIRED = 60;

/** When a tip comes too late; of the others the moment lasts. */
const PASSED: Partial<Record<CoachTip, (game: Game) => boolean>> = {
  rodOut: ({ rod }) => !rod.equipped || rod.lineInWater,
  nibble: ({ angling }) => !angling.bite || angling.bite.phase === 'wait',
  fishOn: ({ angling }) => !angling.fight,
};

/** Small hints at the lower right, each at the moment when its subject first comes up. */
export class Coach {
  readonly el: HTMLElement;
  private readonly _text = makeElement('p');
  private _timeLeft = 0;
  private _current: CoachTip | null = null;
  private readonly _queue: CoachTip[] = [];
  /** A catch is talked about when its card is gone. */
  private _hasCaught = false;

  // As they were in the last frame.
  private _wasEquipped = false;
  private _wasFighting = false;
  private _lastCatch: CatchRecord | null;
  private _cooked: number;

  constructor(
    private readonly _game: Game,
    private readonly _seen: SeenFlags,
  ) {
    const label = makeElement('span', 'gm-eyebrow', { text: 'Tip' });
    this.el = makeElement('div', 'gm-coach qx-glass', { role: 'status' }, label, this._text);
    this._lastCatch = _game.state.lastCatch;
    this._cooked = this._countCooked();
  }

  /** The catch card or one of the game's panels lies over the view. */
  get isBlocked(): boolean {
    const { hud } = this._game;
    return !!hud && (hud.catchOpen || hud.invOpen || hud.standOpen);
  }

  tip(id: CoachTip): void {
    if (this._seen.has(id) || this._queue.includes(id) || this._current === id) return;
    this._queue.push(id);
  }

  forget(): void {
    this._queue.length = 0;
    this._hide();
  }

  update(dt: number): void {
    this._watchFishing();
    this._watchHold();
    if (this._game.state.energy < TIRED) this.tip('tired');
    this._watchWay();
    const { isBlocked } = this;
    while (this._queue.length && this._isLate(this._queue[0])) this._queue.shift();
    if (this._current) {
      this._timeLeft -= dt;
      // What is said of a moment gone by makes room for what matters now.
      const isOver = this._timeLeft <= 0 || (this._queue.length > 0 && this._isLate(this._current));
      if (isOver || isBlocked) this._hide();
    } else if (!isBlocked) this._showNext();
  }

  private _isLate(id: CoachTip): boolean {
    return PASSED[id]?.(this._game) ?? false;
  }

  private _showNext(): void {
    const id = this._queue.shift();
    if (!id) return;
    this._current = id;
    this._timeLeft = TIP_TIME;
    this._seen.add(id);
    this._text.innerHTML = translate(coachTips[id]);
    this.el.classList.add('is-on');
  }

  private _hide(): void {
    this._current = null;
    this.el.classList.remove('is-on');
  }

  private _watchFishing(): void {
    const { rod, angling, state, hud } = this._game;
    if (rod.equipped && !this._wasEquipped) this.tip('rodOut');
    if (angling.bite?.phase === 'nibble') this.tip('nibble');
    if (angling.fight && !this._wasFighting) this.tip('fishOn');
    if (state.lastCatch !== this._lastCatch && state.lastCatch?.kept) this._hasCaught = true;
    if (this._hasCaught && !hud?.catchOpen && !angling.landing) {
      this.tip('caught');
      this._hasCaught = false;
    }
    this._wasEquipped = rod.equipped;
    this._wasFighting = !!angling.fight;
    this._lastCatch = state.lastCatch;
  }

  private _watchHold(): void {
    const { state } = this._game;
    if (state.holdKg >= FULL_HOLD * state.stats.holdKg) this.tip('full');
    const cooked = this._countCooked();
    if (cooked > this._cooked) this.tip('cooked');
    this._cooked = cooked;
  }

  private _watchWay(): void {
    const { world, places } = this._game;
    const { player, boat } = world;
    if (player.mode !== 'walk') return;
    const { position } = player;
    if (boat && Math.hypot(boat.position.x - position.x, boat.position.z - position.z) < BOAT_REACH) {
      this.tip('boat');
    }
    for (const vendor of places.vendors) if (vendor.inRange(position)) this.tip(vendor.id);
  }

  private _countCooked(): number {
    const { inventory, rawCount } = this._game.state;
    return inventory.length - rawCount;
  }
}
