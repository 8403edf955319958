/*
 * Draws a push button inside the control kit's frame and hands clicks to its handler; it shows no
 * bound value, so a refresh has nothing to redraw.
 */
import { makeElement } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import './ButtonControl.css';

export interface ButtonOptions extends ControlOptions<unknown> {
  readonly variant?: 'default' | 'primary' | 'ghost';
  readonly icon?: string;
  onClick?(control: ButtonControl, event: MouseEvent): void;
}

export class ButtonControl extends Control {
  readonly btn: HTMLElement;

  constructor(parent: ControlParent, options: ButtonOptions) {
    super(parent, 'button', options);
    const variant =
      options.variant === 'primary' || options.variant === 'ghost' ? options.variant : 'default';
    this._labelText = makeElement('span', 'qx-btn-text', { text: this.label });
    this.btn = makeElement('button', `qx-btn qx-btn-${variant}`, {
      type: 'button',
      'data-tip': options.tooltip,
    });
    // The icon goes in first, because assigning innerHTML replaces whatever the button already
    // holds, the label included.
    if (options.icon) this.btn.innerHTML = iconSvg(options.icon);
    this.btn.append(this._labelText);
    this.btn.addEventListener('click', event => {
      // A handler that throws is logged by _guard under the current label, so text set later by
      // setLabel appears in the message.
      if (this.enabled) this._guard(`button "${this.label}" failed`, () => options.onClick?.(this, event));
    });
    this.el.append(this.btn);
  }

  override update(): void {}
}
