/*
 * Shows a boolean as a switch and flips it on a click anywhere in the control's element. Clicks
 * lead to `setValue`, while `update` reads the value back and touches the DOM only when the state
 * differs from `_on`.
 */
import { makeElement } from '../elements.ts';
import { translate } from '../translation.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import './ToggleControl.css';

export type ToggleOptions = ControlOptions<boolean>;

export class ToggleControl extends Control<boolean> {
  private readonly _switchEl: HTMLElement;
  /**
   * Undefined at first, so the first `update` writes `aria-checked` even for a switch that is off.
   */
  private _on?: boolean;

  constructor(parent: ControlParent, options: ToggleOptions) {
    super(parent, 'toggle', options);
    this._default = Boolean(this.value);
    this._switchEl = makeElement(
      'button',
      'qx-switch',
      { type: 'button', role: 'switch', 'aria-label': translate(this.label) },
      makeElement('i', 'qx-switch-knob'),
    );
    this.el.append(this._makeLabel(), this._switchEl);
    // Clicks on the button bubble up to here; those made by a key have a `detail` of 0 and pass
    // too.
    this.el.addEventListener('click', event => {
      // the second click of a double-click belongs to the reset
      if (this.enabled && event.detail <= 1) this.setValue(!this.value);
    });
    this.update();
  }

  override isModified(): boolean {
    return Boolean(this.value) !== this._default;
  }

  override update(): void {
    const on = Boolean(this.value);
    if (on !== this._on) {
      this._on = on;
      this._switchEl.setAttribute('aria-checked', String(on));
      this.el.classList.toggle('is-on', on);
    }
    this._syncModified();
  }
}
