/*
 * Shows a fight as a shouted call, a distance, the fish's stamina and a track on which a needle
 * marks the tension against the wanted band. The constructor builds the elements once, and
 * update() then only changes their texts, classes and widths. Choosing the call is a plain
 * function that needs three numbers of the fight and no elements.
 */
import { makeElement } from '../../ui/elements.ts';
import { LiveElement } from '../../ui/LiveElement.ts';
import { translate } from '../../ui/translation.ts';
import type { FishFight } from '../FishFight.ts';
import './FightGauge.css';

/** Tension at the right end of the track. */
const TRACK_END = 1.05;

type Call = readonly [text: string, style?: 'is-warn' | 'is-good'];

/** What the one at the angler's side would shout. */
export function fightCall({ tension, surge, band }: Pick<FishFight, 'tension' | 'surge' | 'band'>): Call {
  // The first match wins, so danger to the line comes before news of the fish: a tension of 0.9
  // with a surge of 0.9 gives "Ease off!".
  if (tension > 0.88) return ['Ease off!', 'is-warn'];
  if (surge > 0.55) return ["It's running!", 'is-warn'];
  if (tension < 0.15) return ['Slack line!', 'is-warn'];
  // Both ends of the band count as good. What falls through lies beside the band: with 0.3 to
  // 0.85, a tension of 0.87 ends at "Reel in".
  if (tension >= band[0] && tension <= band[1]) return ['Good pressure', 'is-good'];
  return ['Reel in'];
}

const live = (className: string) => new LiveElement(makeElement('i', className));

/** How the line and the fish fare, low in the middle of the view. */
export class FightGauge {
  readonly el: HTMLElement;
  private readonly _root: LiveElement;
  private readonly _call = new LiveElement(makeElement('b', 'gm-fight-call', { text: 'Fish on!' }));
  private readonly _distance = new LiveElement(makeElement('span', 'gm-fight-distance', { text: '0 m' }));
  private readonly _band = live('gm-fight-band');
  private readonly _needle = live('gm-fight-needle');
  private readonly _stamina = live('');

  constructor() {
    const head = makeElement('div', 'gm-fight-head', {}, this._call.el, this._distance.el);
    const danger = makeElement('i', 'gm-fight-danger');
    const track = makeElement('div', 'gm-fight-track', {}, this._band.el, danger, this._needle.el);
    const bar = makeElement('span', 'gm-bar', {}, this._stamina.el);
    const fish = makeElement('div', 'gm-fight-fish', {}, makeElement('span', '', { text: 'Fish' }), bar);
    this.el = makeElement('div', 'gm-fight qx-glass', {}, head, track, fish);
    this._root = new LiveElement(this.el);
  }

  update(fight: FishFight | null): void {
    this._root.toggle('is-on', !!fight);
    // Without a fight the last figures stay in place, out of use until the next one overwrites
    // them.
    if (!fight) return;
    const { tension, band, stamina, distance } = fight;
    const [call, style] = fightCall(fight);
    this._call.text(translate(call));
    this._call.toggle('is-warn', style === 'is-warn');
    this._call.toggle('is-good', style === 'is-good');
    this._distance.number(distance, 1, ' m');
    // A tension of 0.84 puts the needle at 80%, and anything from 1.05 up holds it at the right
    // end.
    this._needle.style('left', (100 * Math.min(tension, TRACK_END)) / TRACK_END, '%');
    this._needle.toggle('is-hot', tension > band[1]);
    this._band.style('left', (100 * band[0]) / TRACK_END, '%');
    // The band uses the needle's scale, or the two would not line up: 0.3 to 0.85 starts at 28.6%
    // and is 52.4% wide.
    this._band.style('width', (100 * (band[1] - band[0])) / TRACK_END, '%');
    this._stamina.style('width', 100 * stamina, '%');
  }
}
