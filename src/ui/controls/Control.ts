/*
 * Holds what the widgets have in common: the binding to a record, the frame element, the default,
 * and the enabled and modified states. Reads go straight to the record, while setValue stores,
 * redraws and then notifies, in that order. Each control enters itself in the host's set and in
 * its parent's body on construction. Subclasses fill the frame, set the default if they have one,
 * and make the first update themselves.
 */
import { makeElement, restartAnimation } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { translate } from '../translation.ts';
import { valuesDiffer } from '../values.ts';
import type { ControlHost, ControlParent, RegisteredControl } from './ControlHost.ts';
import './Control.css';

/** The record and property that a control edits in place, checked against each other. */
export interface Bound<T extends object> {
  readonly object?: T;
  readonly key?: keyof T & string;
}

export interface ControlOptions<V> {
  readonly label?: string;
  readonly tooltip?: string;
  readonly object?: object;
  readonly key?: string;
  /** start value of a control that is bound to nothing */
  readonly value?: V;
  onChange?(value: V, control: Control<V>): void;
}

export type ControlType = 'slider' | 'toggle' | 'select' | 'color' | 'button' | 'presets' | 'info' | 'time';

/**
 * A widget that shows and edits one property of a plain record. The record owns the value and may
 * change behind the control's back; `update` brings the control in line again.
 */
export class Control<V = unknown> implements RegisteredControl {
  readonly parent: ControlParent;
  readonly ui: ControlHost;
  readonly opts: ControlOptions<V>;
  readonly type: ControlType;
  label: string;
  readonly object: object;
  readonly key: string;
  readonly onChange: ControlOptions<V>['onChange'];
  enabled = true;
  /** a control without default is never modified and ignores `reset` */
  protected _default?: V;
  /**
   * Whether the element carries is-modified now; it lets _syncModified leave the class list alone
   * when nothing changed.
   */
  private _mod = false;
  readonly el: HTMLElement;
  labelEl?: HTMLElement;
  protected _labelText?: HTMLElement;

  /**
   * Does not call update: a subclass's fields are initialised only after this constructor returns,
   * so an overridden update would find them unset.
   */
  constructor(parent: ControlParent, type: ControlType, options: ControlOptions<V>) {
    this.parent = parent;
    this.ui = parent.ui;
    this.opts = options;
    this.type = type;
    this.label = options.label ?? options.key ?? '';
    // Without both an object and a key the control owns a small record of its own, so that reading
    // and writing work the same way in either case. The value option counts only then.
    this.object = options.object && options.key ? options.object : { value: options.value };
    this.key = options.object && options.key ? options.key : 'value';
    this.onChange = options.onChange;
    this.el = makeElement('div', `qx-ctl qx-ctl-${type}`);
    parent.body.append(this.el);
    this.ui._controls.add(this);
  }

  get value(): V {
    return Reflect.get(this.object, this.key);
  }

  set value(value: V) {
    this.setValue(value);
  }

  /**
   * The redraw comes before the handler, which therefore meets a control that already shows the
   * new value. Passing false for emit changes the value without calling onChange.
   */
  setValue(value: V, emit = true): this {
    Reflect.set(this.object, this.key, value);
    this.update();
    if (emit) this._emit();
    return this;
  }

  update(): void {
    this._syncModified();
  }

  /**
   * Goes through setValue, so onChange hears of a reset like of any other edit.
   */
  reset(): void {
    if (this._default === undefined || !this.isModified()) return;
    this.setValue(this._default);
    this._flash();
  }

  isModified(): boolean {
    return this._default !== undefined && valuesDiffer(this.value, this._default);
  }

  setVisible(shown: boolean): this {
    this.el.hidden = !shown;
    return this;
  }

  setEnabled(enabled: boolean): this {
    this.enabled = enabled;
    this.el.classList.toggle('is-disabled', !enabled);
    // Inert keeps pointer and focus out of the element, while the enabled flag is for the
    // handlers. Neither stops setValue or reset called from code.
    this.el.inert = !enabled;
    return this;
  }

  setLabel(text: string): this {
    this.label = text;
    if (this._labelText) this._labelText.textContent = translate(text);
    return this;
  }

  dispose(): void {
    this.el.remove();
    this.ui._controls.delete(this);
  }

  /**
   * Asks upwards through the parents, so one closed folder on the way is enough to make the answer
   * false.
   */
  _isShown(): boolean {
    return !this.el.hidden && this.parent._isShown();
  }

  protected _emit(): void {
    // Passes on what the record holds now, in the record's own form: a colour kept as a number
    // reaches the handler as a number.
    this._guard(`onChange failed for "${this.label}"`, () => this.onChange?.(this.value, this));
  }

  /** A failing handler is reported; the value stays stored and the panel goes on. */
  protected _guard(failure: string, action: () => void): void {
    try {
      action();
    } catch (error) {
      console.error(`[UI] ${failure}`, error);
    }
  }

  protected _syncModified(): void {
    const modified = this.isModified();
    if (modified === this._mod) return;
    this._mod = modified;
    this.el.classList.toggle('is-modified', modified);
  }

  protected _flash(): void {
    restartAnimation(this.el, 'is-flash');
  }

  /**
   * Also stores the text element, without which setLabel has nothing to rewrite.
   */
  protected _makeLabel(text = this.label, tooltip = this.opts.tooltip): HTMLElement {
    this._labelText = makeElement('span', 'qx-label-text', {
      text,
      'data-tip': tooltip,
      'data-tip-hint': tooltip && 'Double-click to reset',
    });
    const reset = makeElement('button', 'qx-reset', {
      type: 'button',
      tabindex: -1,
      'aria-label': `${translate('Reset')} ${translate(text)}`,
      'data-tip': 'Reset to default',
      html: iconSvg('reset'),
    });
    this.labelEl = makeElement('div', 'qx-label', {}, this._labelText, reset);
    // A double click on the reset button arrives here three times, as two clicks and one dblclick.
    // Once the first has restored the default, the others find nothing modified.
    const resetOnly = (event: Event) => {
      event.stopPropagation();
      event.preventDefault();
      this.reset();
    };
    reset.addEventListener('click', resetOnly);
    this.labelEl.addEventListener('dblclick', resetOnly);
    return this.labelEl;
  }
}
