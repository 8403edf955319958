/*
 * Puts a label and a number over a bar whose width follows a fraction. The owner writes the texts
 * and switches the classes through the public parts; the label given at the start is translated
 * here, the value is taken as it stands.
 */
import { clamp } from '../../math/numbers.ts';
import { makeElement } from '../../ui/elements.ts';
import { LiveElement } from '../../ui/LiveElement.ts';
import { translate } from '../../ui/translation.ts';

/** A label and a number over a bar. */
export class Gauge {
  readonly root: LiveElement;
  readonly label = new LiveElement(makeElement('span', 'gm-gauge-label'));
  readonly value = new LiveElement(makeElement('b'));
  private readonly _fill = new LiveElement(makeElement('i'));

  constructor(className: string, label: string, value: string) {
    this.label.text(translate(label));
    this.value.text(value);
    const bar = makeElement('span', 'gm-bar', {}, this._fill.el);
    this.root = new LiveElement(makeElement('span', className, {}, this.label.el, this.value.el, bar));
  }

  fill(fraction: number): void {
    // A fraction of 1.2 still gives 100%, and a negative one gives 0, so the bar stays within its
    // frame.
    this._fill.style('width', 100 * clamp(fraction, 0, 1), '%');
  }
}
