/*
 * Draws one chip per preset and keeps the index of the highlighted one, from which value is
 * derived. A click goes through apply, which moves the highlight, runs the preset, refreshes the
 * host and then tells the listener. Setting the value from code moves the highlight and does
 * nothing else.
 */
import { clamp } from '../../math/numbers.ts';
import { makeElement } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { translate } from '../translation.ts';
import { Control } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import './PresetsControl.css';

export interface Preset {
  readonly label: string;
  readonly id?: string;
  readonly icon?: string;
  readonly tooltip?: string;
  readonly description?: string;
  apply?(preset: Preset, index: number): void;
}

export interface PresetsOptions {
  readonly label?: string;
  readonly presets: readonly Preset[];
  /** index, label or id */
  readonly active?: number | string;
  onChange?(preset: Preset, index: number): void;
}

/** A row of chips that each set several values at once; later edits by hand leave the highlight. */
export class PresetsControl extends Control<string | undefined> {
  readonly presets: readonly Preset[];
  active = -1;
  private readonly _chips: HTMLElement[];
  private readonly _onPreset: PresetsOptions['onChange'];
  private _shownActive?: number;

  constructor(parent: ControlParent, options: PresetsOptions) {
    // Only the label goes to the base class: this onChange takes a preset and an index, so it is
    // kept apart and called by apply.
    super(parent, 'presets', { label: options.label });
    this.presets = options.presets;
    this._onPreset = options.onChange;
    this.active = this._indexOf(options.active);
    this._chips = this.presets.map((preset, i) => {
      const chip = makeElement('button', 'qx-chip', {
        type: 'button',
        role: 'radio',
        'data-tip': preset.tooltip ?? preset.description,
      });
      if (preset.icon) chip.innerHTML = iconSvg(preset.icon);
      chip.append(makeElement('span', '', { text: preset.label }));
      chip.addEventListener('click', () => this.apply(i));
      return chip;
    });
    if (this.label) {
      this._labelText = makeElement('span', 'qx-label-text', { text: this.label });
      this.el.append(makeElement('div', 'qx-row', {}, makeElement('div', 'qx-label', {}, this._labelText)));
    }
    const group = makeElement(
      'div',
      'qx-presets',
      { role: 'radiogroup', 'aria-label': this.label && translate(this.label) },
      ...this._chips,
    );
    // Between 1 and 4: seven presets give 4, and none gives 1.
    group.style.setProperty('--n', String(clamp(this.presets.length, 1, 4)));
    this.el.append(group);
    this.update();
  }

  override get value(): string | undefined {
    return this.presets[this.active]?.label;
  }

  /**
   * Overridden together with the getter, since a class that redefines just one of the two hides
   * the inherited other.
   */
  override set value(preset: number | string | undefined) {
    this.setActive(preset);
  }

  /** Moves the highlight only. */
  setActive(preset: number | string | undefined): this {
    this.active = this._indexOf(preset);
    this.update();
    return this;
  }

  /**
   * Calls no handler, unlike the base method, and has no emit parameter.
   */
  override setValue(preset: string | undefined): this {
    return this.setActive(preset);
  }

  apply(index: number): void {
    const preset = this.presets[index];
    // An index outside the list finds no preset and ends here.
    if (!this.enabled || !preset) return;
    this.setActive(index);
    this._guard(`preset "${preset.label}" failed`, () => preset.apply?.(preset, index));
    // Runs even if the preset failed, as it may have written some values before that. The listener
    // comes after it and so finds the controls redrawn.
    this.ui.refresh();
    try {
      this._onPreset?.(preset, index);
    } catch (error) {
      console.error(error);
    }
  }

  /**
   * The row owns none of the values its presets write, so a reset leaves the highlight where it
   * is.
   */
  override reset(): void {}

  override isModified(): boolean {
    return false;
  }

  override update(): void {
    // The remembered index starts undefined, so the first call sets aria-checked on the chips even
    // when the active index is -1.
    if (this.active === this._shownActive) return;
    this._shownActive = this.active;
    this._chips.forEach((chip, i) => {
      chip.classList.toggle('is-active', i === this.active);
      chip.setAttribute('aria-checked', String(i === this.active));
    });
  }

  private _indexOf(preset: number | string | undefined): number {
    // Taken without a range check: 9 among three presets highlights nothing and makes value
    // undefined.
    if (typeof preset === 'number') return preset;
    return this.presets.findIndex(
      ({ label, id }) => preset !== undefined && (label === preset || id === preset),
    );
  }
}
