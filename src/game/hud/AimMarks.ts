import { makeElement } from '../../ui/elements.ts';
import { LiveElement } from '../../ui/LiveElement.ts';
import type { HudFrameState } from '../GameWorld.ts';
import './AimMarks.css';

/** What the angler sees in the middle of the view: where the cast goes, how far, and the bite. */
export class AimMarks {
  private readonly _bite = new LiveElement(makeElement('div', 'gm-bite', { text: '!' }));
  private readonly _power = new LiveElement(makeElement('i'));
  private readonly _cast = new LiveElement(makeElement('div', 'gm-cast', {}, this._power.el));
  private readonly _dot = new LiveElement(makeElement('div', 'gm-dot'));
  readonly elements: readonly HTMLElement[] = [this._bite.el, this._cast.el, this._dot.el];

  update({ bite, casting, power, aiming }: HudFrameState, panelOpen: boolean): void {
    this._bite.toggle('is-on', bite);
    this._cast.toggle('is-on', casting);
    this._power.style('width', 100 * power, '%');
    this._dot.toggle('is-on', aiming && !panelOpen);
  }
}
