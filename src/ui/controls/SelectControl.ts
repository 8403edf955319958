/*
 * Lets the user choose one of several options, either as a row of segments or as a button that
 * opens the host's menu. setOptions decides between the two and builds the elements anew, and
 * update then marks the option that matches the bound value. Clicks, arrow keys and menu choices
 * all end in _pick, which stores the option's own value. A bound value that matches no option is
 * kept and shown as such.
 */
import { makeElement } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { translate } from '../translation.ts';
import { normalizeOptions, type Option, type OptionList } from '../values.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import './SelectControl.css';

export interface SelectOptions<V = unknown> extends ControlOptions<V> {
  readonly options?: OptionList;
  /** absent: up to four options stand side by side */
  readonly segmented?: boolean;
}

const MOST_SEGMENTS = 4;

export class SelectControl<V = unknown> extends Control<V> {
  options: Option[] = [];
  segmented = false;
  private readonly _segmentedOption?: boolean;
  private _segments: HTMLElement[] = [];
  private _group?: HTMLElement;
  private _dropdownText?: HTMLElement;
  /**
   * What the present elements show, as an index for segments and as text for the dropdown;
   * undefined means nothing has been drawn yet.
   */
  private _shownIndex?: number;
  private _shownText?: string;

  constructor(parent: ControlParent, options: SelectOptions<V>) {
    super(parent, 'select', options);
    this._segmentedOption = options.segmented;
    // Must precede setOptions, whose update already compares the value with it.
    this._default = this.value;
    this.setOptions(options.options);
  }

  /**
   * May be called again later. The bound value stays as it is, even if the new list does not
   * contain it.
   */
  setOptions(options?: OptionList): this {
    this.options = normalizeOptions(options);
    // An explicit false counts as a choice; only an absent setting leaves it to the number of
    // options.
    this.segmented = this._segmentedOption ?? this.options.length <= MOST_SEGMENTS;
    this.el.replaceChildren();
    this.el.classList.toggle('is-segmented', this.segmented);
    this.el.classList.toggle('is-dropdown', !this.segmented);
    // The new elements are blank. With the old memory kept, an unchanged index or text would look
    // as if it were already drawn.
    this._shownIndex = undefined;
    this._shownText = undefined;
    if (this.segmented) this._buildSegments();
    else this._buildDropdown();
    this.update();
    return this;
  }

  override isModified(): boolean {
    return this.value !== this._default;
  }

  override update(): void {
    const index = this._selectedIndex();
    if (this.segmented) this._showSegment(index);
    else this._showText(index);
    this._syncModified();
  }

  private _selectedIndex(): number {
    const { value } = this;
    // Tries strict equality before comparing as text. With the options '1' and 1, a value of 1
    // finds the second, while a stored '2' still finds the option 2. No match gives -1.
    const exact = this.options.findIndex(option => option.value === value);
    return exact >= 0 ? exact : this.options.findIndex(option => String(option.value) === String(value));
  }

  private _pick(index: number): void {
    const option = this.options[index];
    // Choosing the current value again calls no handler. A value that matched only as text does
    // differ and is replaced by the option's own.
    if (this.enabled && option && option.value !== this.value) this.setValue(option.value as V);
  }

  private _showSegment(index: number): void {
    if (index === this._shownIndex) return;
    this._shownIndex = index;
    this._group?.style.setProperty('--i', String(Math.max(0, index)));
    this._group?.classList.toggle('is-none', index < 0);
    this._segments.forEach((segment, i) => {
      segment.classList.toggle('is-active', i === index);
      segment.setAttribute('aria-checked', String(i === index));
      // Only one segment is in the Tab order, and arrow keys reach the rest. With nothing selected
      // it is the first, or the group could not be reached by keyboard.
      segment.tabIndex = i === Math.max(0, index) ? 0 : -1;
    });
  }

  private _showText(index: number): void {
    const { value } = this;
    // A value outside the list is shown as it is, and a missing one as a dash.
    const text = this.options[index] ? translate(this.options[index].label) : String(value ?? '—');
    if (text === this._shownText || !this._dropdownText) return;
    this._shownText = text;
    this._dropdownText.textContent = text;
  }

  private _buildSegments(): void {
    this._segments = this.options.map((option, i) => {
      const segment = makeElement('button', 'qx-seg-btn', {
        type: 'button',
        role: 'radio',
        text: option.label,
      });
      segment.addEventListener('click', () => this._pick(i));
      return segment;
    });
    const group = makeElement(
      'div',
      'qx-seg',
      { role: 'radiogroup', 'aria-label': translate(this.label) },
      makeElement('i', 'qx-seg-ind'),
      ...this._segments,
    );
    group.style.setProperty('--n', String(Math.max(1, this.options.length)));
    group.addEventListener('keydown', event => this._onSegmentKey(event));
    this._group = group;
    this.el.append(makeElement('div', 'qx-row', {}, this._makeLabel()), group);
  }

  private _onSegmentKey(event: KeyboardEvent): void {
    const forward = event.code === 'ArrowRight' || event.code === 'ArrowDown';
    // Other keys leave before preventDefault, so Tab and the like keep working.
    if (!forward && event.code !== 'ArrowLeft' && event.code !== 'ArrowUp') return;
    event.preventDefault();
    event.stopPropagation();
    const count = this.options.length;
    if (!count) return;
    // Wraps at both ends: with three options, left from 0 gives (0 + 2) % 3 = 2 and right from 2
    // gives 0. Adding count - 1 avoids a negative remainder.
    const next = (Math.max(0, this._selectedIndex()) + (forward ? 1 : count - 1)) % count;
    this._pick(next);
    // Focus follows the choice, because the update has just moved the Tab stop to that segment.
    this._segments[next]?.focus();
  }

  private _buildDropdown(): void {
    const text = makeElement('span', 'qx-dd-text');
    const button = makeElement(
      'button',
      'qx-dd',
      {
        type: 'button',
        'aria-haspopup': 'listbox',
        'aria-expanded': 'false',
        'aria-label': translate(this.label),
      },
      text,
      makeElement('span', 'qx-dd-chev', { html: iconSvg('chevron-down') }),
    );
    button.addEventListener('click', () => {
      // A second click on the same button closes the menu it opened.
      if (this.ui._menuAnchor === button) this.ui._closeMenu();
      else this._openMenu(button);
    });
    button.addEventListener('keydown', event => {
      // Arrows open the menu and leave the value alone. Enter and Space need no case here, since a
      // button turns them into clicks.
      if (event.code !== 'ArrowDown' && event.code !== 'ArrowUp') return;
      event.preventDefault();
      event.stopPropagation();
      this._openMenu(button);
    });
    this._dropdownText = text;
    this.el.append(this._makeLabel(), button);
  }

  private _openMenu(button: HTMLElement): void {
    if (!this.enabled) return;
    // Read at each opening, in the order of the options, so the index handed back fits _pick.
    const labels = this.options.map(option => option.label);
    this.ui._openMenu(button, labels, this._selectedIndex(), index => this._pick(index));
  }
}
