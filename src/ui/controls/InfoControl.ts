/*
 * Shows a value as text, read either from a getter or from the bound record, and writes to the
 * page only when the text has changed. It has no default and takes no edits.
 */
import { makeElement } from '../elements.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';

export interface InfoOptions extends ControlOptions<unknown> {
  readonly get?: () => unknown;
}

/** A read-only row. */
export class InfoControl extends Control {
  private readonly _getter: () => unknown;
  private readonly _valEl = makeElement('span', 'qx-info-value');
  private _shownText?: string;

  constructor(parent: ControlParent, options: InfoOptions) {
    super(parent, 'info', options);
    // A getter takes precedence over a bound property.
    this._getter = typeof options.get === 'function' ? options.get : () => this.value;
    this._labelText = makeElement('span', 'qx-label-text', { text: this.label, 'data-tip': options.tooltip });
    this.labelEl = makeElement('div', 'qx-label', {}, this._labelText);
    this.el.append(this.labelEl, this._valEl);
    this.update();
  }

  /**
   * Lets a reset of the whole container pass without effect here.
   */
  override reset(): void {}

  override isModified(): boolean {
    return false;
  }

  override update(): void {
    const text = this._text();
    if (text === this._shownText) return;
    this._shownText = text;
    this._valEl.textContent = text;
  }

  private _text(): string {
    let value: unknown;
    try {
      value = this._getter();
    } catch {
      return '—'; // what can't be read now may be there at the next refresh
    }
    // Only missing values and empty text become a dash; 0 and false are shown as they are.
    if (value === undefined || value === null || value === '') return '—';
    if (typeof value !== 'number') return String(value);
    // 12345 reads 12,345 and 3.14159 reads 3.14.
    return Number.isInteger(value) ? value.toLocaleString('en-US') : value.toFixed(2);
  }
}
