/*
 * Edits a number by dragging, by keys or by typing. Internally it works with a position from 0 to
 * 1 along the track: _positionOf turns a value into one, and _valueAt goes back and rounds to what
 * the slider allows. User input is stored through setValue only if the value really differs, and
 * update then redraws thumb, fill and text. The bounds, step and scale are fixed at construction,
 * in an order in which later ones build on earlier ones.
 */
import { clamp } from '../../math/numbers.ts';
import { escapeHtml, makeElement } from '../elements.ts';
import { translate } from '../translation.ts';
import { rangeDecimals, stepDecimals, valuesDiffer } from '../values.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import { pointerDrag } from './pointerDrag.ts';
import { openTypedEntry } from './typedEntry.ts';
import './SliderControl.css';

export interface SliderOptions extends ControlOptions<number> {
  readonly min?: number;
  readonly max?: number;
  /** absent: continuous */
  readonly step?: number;
  readonly log?: boolean;
  readonly unit?: string;
  readonly format?: (value: number) => string;
  readonly decimals?: number;
  onFinishChange?(value: number, control: SliderControl): void;
}

const TIGHT_UNITS = new Set(['°', '%', '×', 'x']);
/** Shift slows a drag to a tenth of the pointer's way. */
const FINE_DRAG = 0.1;
/**
 * Upper limit on the search in _nudge.
 */
const MOST_NUDGES = 200;

export class SliderControl extends Control<number> {
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly log: boolean;
  readonly unit: string;
  readonly format?: (value: number) => string;
  readonly onFinishChange: SliderOptions['onFinishChange'];
  readonly decimals: number;
  readonly valueEl = makeElement('button', 'qx-value', {
    type: 'button',
    tabindex: -1,
    'data-tip': 'Click to type a value',
  });
  readonly track: HTMLElement;
  private readonly _fill = makeElement('i', 'qx-slider-fill');
  private readonly _mark = makeElement('i', 'qx-slider-mark');
  private readonly _thumb = makeElement('i', 'qx-slider-thumb');
  private readonly _rail = makeElement('div', 'qx-slider-rail', {}, this._fill, this._mark, this._thumb);
  /** where the fill starts: at 0 on a two-sided slider */
  private readonly _t0: number;
  private _editing = false;
  private _shownT?: number;
  private _shownText?: string;

  /**
   * State of the running drag. _dragT is the position before rounding to a step, so that a new
   * anchor in mid-drag does not shift the thumb to the nearest step.
   */
  private _dragT = 0;
  private _anchorT = 0;
  private _anchorX = 0;
  private _railWidth = 1;
  private _fine = false;

  constructor(parent: ControlParent, options: SliderOptions) {
    super(parent, 'slider', options);
    const ends = [Number(options.min ?? 0), Number(options.max ?? 1)];
    // Ends given the wrong way round are swapped: 10 and 0 become 0 to 10.
    this.min = Math.min(...ends);
    this.max = Math.max(...ends);
    // 0 stands for continuous; a missing, zero or negative step ends up here.
    this.step = options.step && options.step > 0 ? options.step : 0;
    // A logarithmic scale divides by min and takes a logarithm, so it needs a min above 0;
    // otherwise the slider is linear.
    this.log = Boolean(options.log) && this.min > 0;
    this.unit = options.unit ?? '';
    this.format = typeof options.format === 'function' ? options.format : undefined;
    this.onFinishChange = options.onFinishChange;
    this.decimals =
      options.decimals ?? (this.step ? stepDecimals(this.step) : rangeDecimals(this.max - this.min));
    this._default = this.value;
    // From -50 to 150 this is 50 / 200 = 0.25. It relies on min, max and log being set already.
    this._t0 = !this.log && this.min < 0 && this.max > 0 ? this._positionOf(0) : 0;
    if (typeof this._default === 'number') this._mark.style.left = percent(this._positionOf(this._default));

    this.track = makeElement(
      'div',
      'qx-slider',
      {
        role: 'slider',
        tabindex: 0,
        'aria-label': translate(this.label),
        'aria-valuemin': this.min,
        'aria-valuemax': this.max,
      },
      this._rail,
    );
    this.el.append(makeElement('div', 'qx-row', {}, this._makeLabel(), this.valueEl), this.track);
    this.valueEl.addEventListener('click', () => this._edit());
    this.track.addEventListener('keydown', event => this._onKey(event));
    this._bindDrag();
    this.update();
  }

  override update(): void {
    const t = this._positionOf(this.value);
    if (t !== this._shownT) {
      this._shownT = t;
      // The fill spans from the start point to the thumb on either side. With a start at 0.25 and
      // a thumb at 0.2 it begins at 20% and is 5% wide.
      const from = Math.min(t, this._t0);
      this._fill.style.left = percent(from);
      this._fill.style.width = percent(Math.max(t, this._t0) - from);
      this._thumb.style.left = percent(t);
    }
    const numberText = this._numberText();
    const formatted = this._formatted();
    // Formatted text stands alone; the unit is added only to the plain number.
    const text = formatted ?? (this.unit ? `${numberText} ${this.unit}` : numberText);
    if (text !== this._shownText) {
      this._shownText = text;
      const unitClass = TIGHT_UNITS.has(this.unit) ? 'qx-unit is-tight' : 'qx-unit';
      const unit = this.unit && `<span class="${unitClass}">${escapeHtml(this.unit)}</span>`;
      // Unit and formatted text come from the options and are inserted as markup, hence the
      // escaping.
      this.valueEl.innerHTML =
        formatted === undefined ? escapeHtml(numberText) + unit : escapeHtml(formatted);
      this.track.setAttribute('aria-valuenow', String(Number.isFinite(this.value) ? this.value : 0));
      this.track.setAttribute('aria-valuetext', text);
    }
    this._syncModified();
  }

  private _positionOf(value: number): number {
    if (!Number.isFinite(value)) return 0;
    // From 1 to 100, a value of 10 lies at 0.5. The fallback to 0 is for NaN, as 0 / 0 gives when
    // both ends are equal.
    if (this.log) return clamp(Math.log(value / this.min) / Math.log(this.max / this.min), 0, 1) || 0;
    return this.max === this.min ? 0 : clamp((value - this.min) / (this.max - this.min), 0, 1);
  }

  private _valueAt(t: number): number {
    // The inverse of _positionOf: from 1 to 100, position 0.5 gives 1 * 100 ** 0.5 = 10.
    const value = this.log ? this.min * (this.max / this.min) ** t : this.min + (this.max - this.min) * t;
    return this._quantise(value);
  }

  private _quantise(value: number): number {
    const inside = clamp(value, this.min, this.max);
    if (this.step) {
      // Linear steps count from min, so min 5 with step 10 allows 5, 15 and 25, and 17 becomes 15.
      // Logarithmic ones are multiples of the step itself.
      const base = this.log ? 0 : this.min;
      const snapped = base + Math.round((inside - base) / this.step) * this.step;
      // toFixed removes floating-point residue: with one decimal, 0.30000000000000004 becomes 0.3.
      // The second clamp matters when rounding passes the end: from 0 to 10 in steps of 4, 10
      // snaps to 12 and comes back to 10.
      return clamp(Number(snapped.toFixed(Math.min(12, this.decimals + 3))), this.min, this.max);
    }
    // Six significant digits: 31.6227766 becomes 31.6228.
    return this.log ? Number(inside.toPrecision(6)) : inside;
  }

  private _setPosition(t: number): void {
    this._setIfNew(this._valueAt(t));
  }

  private _setIfNew(value: number): void {
    // Pointer moves within the same step end here, so onChange is not called for them.
    if (valuesDiffer(value, this.value)) this.setValue(value);
  }

  private _numberText(): string {
    const { value } = this;
    if (value === undefined || value === null) return '—';
    if (!Number.isFinite(value)) return String(value);
    const places = this.log && !this.step ? magnitudeDecimals(Math.abs(value)) : this.decimals;
    const text = value.toFixed(places);
    // A small negative number can round to -0.00, which loses its sign; other negatives get a
    // typographic minus.
    return Number(text) === 0 ? text.replace('-', '') : text.replace('-', '−');
  }

  private _formatted(): string | undefined {
    try {
      return this.format?.(this.value);
    } catch {
      return undefined; // the plain number says it too
    }
  }

  private _bindDrag(): void {
    // Ties a pointer place to a track position; later moves are measured from this pair rather
    // than from the previous event.
    const anchor = (event: PointerEvent, t: number) => {
      this._anchorT = t;
      this._anchorX = event.clientX;
      this._fine = event.shiftKey;
      this._dragT = t;
    };
    pointerDrag({
      handle: this.track,
      shown: this.el,
      ui: this.ui,
      enabled: () => this.enabled,
      start: event => {
        this.track.focus({ preventScroll: true });
        const rail = this._rail.getBoundingClientRect();
        // At least 1, since the pointer's way is divided by it and a rail without layout has width
        // 0.
        this._railWidth = Math.max(1, rail.width);
        // Gripping the thumb keeps the value until the pointer moves. A press elsewhere on the
        // track jumps there at once.
        if (event.target === this._thumb) {
          anchor(event, this._positionOf(this.value));
          return;
        }
        anchor(event, clamp((event.clientX - rail.left) / this._railWidth, 0, 1));
        this._setPosition(this._dragT);
      },
      move: event => {
        // Pressing or releasing Shift starts a new anchor; otherwise the whole way so far would be
        // rescaled and the thumb would jump.
        if (event.shiftKey !== this._fine) anchor(event, this._dragT);
        // On a rail 200 pixels wide, 50 pixels are 0.25 of the track, or 0.025 with Shift.
        const way = ((event.clientX - this._anchorX) / this._railWidth) * (this._fine ? FINE_DRAG : 1);
        this._dragT = clamp(this._anchorT + way, 0, 1);
        this._setPosition(this._dragT);
      },
      end: () => this.onFinishChange?.(this.value, this),
    });
  }

  private _onKey(event: KeyboardEvent): void {
    if (!this.enabled) return;
    const range = this.max - this.min || 1;
    // A share of the track: step 0.5 on 0 to 10 gives 0.05, and Shift makes it 0.5. Very fine
    // steps are raised to 0.001, so step 1 on 0 to 10000 moves by 10.
    const step =
      Math.max(0.001, this.log || !this.step ? 0.01 : this.step / range) * (event.shiftKey ? 10 : 1);
    const actions: Readonly<Record<string, () => void>> = {
      ArrowRight: () => this._nudge(step),
      ArrowUp: () => this._nudge(step),
      ArrowLeft: () => this._nudge(-step),
      ArrowDown: () => this._nudge(-step),
      PageUp: () => this._nudge(0.1),
      PageDown: () => this._nudge(-0.1),
      Home: () => this._setPosition(0),
      End: () => this._setPosition(1),
      Enter: () => this._edit(),
      NumpadEnter: () => this._edit(),
    };
    const action = actions[event.code];
    // Keys without an action go on to the browser and to outer handlers.
    if (!action) return;
    event.preventDefault();
    event.stopPropagation();
    action();
  }

  /** Moves along the track until the value changes, so that a key press always shows. */
  private _nudge(step: number): void {
    const start = this.value;
    let t = this._positionOf(start);
    // One move may round back to the same value. From 0 to 1 in steps of 0.5, PageUp at 0 tries
    // 0.1 and 0.2, which both round to 0, and then 0.3, which gives 0.5.
    for (let i = 0; i < MOST_NUDGES; i++) {
      const next = clamp(t + step, 0, 1);
      // The end of the track is reached and there is nowhere left to go.
      if (next === t) return;
      t = next;
      const value = this._valueAt(t);
      if (valuesDiffer(value, start)) {
        this.setValue(value);
        return;
      }
    }
  }

  private _edit(): void {
    // One entry at a time; the flag is cleared when the entry reports that it is done.
    if (!this.enabled || this._editing) return;
    this._editing = true;
    const { value } = this;
    openTypedEntry({
      button: this.valueEl,
      text: Number.isFinite(value) ? String(Number(value.toFixed(Math.max(this.decimals, 4)))) : '',
      decimal: true,
      commit: text => {
        // Accepts a decimal comma and the typographic minus that the slider itself displays.
        const typed = Number.parseFloat(text.replace(',', '.').replace('−', '-'));
        // Typed numbers obey range and step too: 150 on a slider up to 100 stores 100. Text that
        // is no number changes nothing.
        if (Number.isFinite(typed)) this._setIfNew(this._quantise(typed));
      },
      done: refocus => {
        this._editing = false;
        this.update();
        if (refocus) this.track.focus({ preventScroll: true });
      },
    });
  }
}

function percent(t: number): string {
  // Three decimals at most: a third of the track gives 33.333%, and a half gives 50%.
  return `${Number((t * 100).toFixed(3))}%`;
}

/** On a logarithmic scale the places follow the size of the number. */
function magnitudeDecimals(size: number): number {
  // Keeps about three significant digits: 0.0500, 0.500, 3.14, 31.6 and 316.
  if (size < 0.1) return 4;
  if (size < 1) return 3;
  if (size < 10) return 2;
  return size < 100 ? 1 : 0;
}
