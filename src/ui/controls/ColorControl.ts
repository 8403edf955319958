/*
 * Shows a colour as hex text and a swatch, and edits it with the browser's colour input. Whatever
 * form the bound value has, it is reduced to a hex string for display and comparison, and setValue
 * turns that string back into the form found in the record. Both directions test for a colour
 * object before a plain r, g, b record.
 */
import { clamp } from '../../math/numbers.ts';
import { hexToRgb, normalizeHex, rgbToHex } from '../colors.ts';
import { makeElement } from '../elements.ts';
import { translate } from '../translation.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import './ColorControl.css';

/** A colour object of the math library, which converts between sRGB and linear itself. */
interface HexColor {
  getHexString(): string;
  setHex(hex: number): unknown;
}

interface RgbRecord {
  r: number;
  g: number;
  b: number;
}

export type ColorValue = string | number | HexColor | RgbRecord;
export type ColorOptions = ControlOptions<ColorValue>;

/** Edits a colour in whatever form the bound record keeps it. */
export class ColorControl extends Control<ColorValue> {
  private readonly _hexEl = makeElement('span', 'qx-hex');
  private readonly _swatch = makeElement('i', 'qx-swatch');
  private readonly _input: HTMLInputElement;
  private readonly _defaultHex: string;
  private _shownHex?: string;

  constructor(parent: ControlParent, options: ColorOptions) {
    super(parent, 'color', options);
    // Kept as a string, since a bound colour object is changed in place and a reference to it
    // would change along with it.
    this._defaultHex = this.hex;
    this._default = this._defaultHex;
    this._input = makeElement('input', 'qx-color-input', {
      type: 'color',
      'aria-label': translate(this.label),
    });
    this._input.addEventListener('input', () => this.setValue(this._input.value));
    // The label element wraps the input, so a click on the text or the swatch opens the picker
    // too.
    this.el.append(
      this._makeLabel(),
      makeElement('label', 'qx-color', {}, this._hexEl, this._swatch, this._input),
    );
    this.update();
  }

  get hex(): string {
    return toHex(this.value);
  }

  override setValue(value: ColorValue, emit = true): this {
    const hex = toHex(value);
    const bound = this.value;
    // The six digits as one number: #ff8000 gives 16744448.
    const bits = Number.parseInt(hex.slice(1), 16);
    // Colour objects and records are changed in place, so other holders of the reference see the
    // new colour. An object with setHex that also has r, g and b must take this branch, which
    // leaves the conversion to it.
    if (isHexColor(bound)) bound.setHex(bits);
    else if (isRgbRecord(bound)) {
      const [r, g, b] = hexToRgb(hex);
      // Records hold channels from 0 to 1, hence the division.
      Object.assign(bound, { r: r / 255, g: g / 255, b: b / 255 });
    } else Reflect.set(this.object, this.key, typeof bound === 'number' ? bits : hex);
    this.update();
    if (emit) this._emit();
    return this;
  }

  override isModified(): boolean {
    return this.hex !== this._defaultHex;
  }

  override update(): void {
    const { hex } = this;
    if (hex !== this._shownHex) {
      this._shownHex = hex;
      this._hexEl.textContent = hex.slice(1).toUpperCase();
      this._swatch.style.background = hex;
      this._input.value = hex;
    }
    this._syncModified();
  }
}

function isHexColor(value: unknown): value is HexColor {
  return typeof value === 'object' && value !== null && 'getHexString' in value && 'setHex' in value;
}

function isRgbRecord(value: unknown): value is RgbRecord {
  return typeof value === 'object' && value !== null && 'r' in value && 'g' in value && 'b' in value;
}

function toHex(value: ColorValue): string {
  if (isHexColor(value)) return normalizeHex(value.getHexString());
  if (!isRgbRecord(value)) return normalizeHex(value);
  // Channels outside 0 to 1 are cut off first: 1.2 becomes 255 and -0.1 becomes 0.
  const byte = (x: number) => clamp(x, 0, 1) * 255;
  return rgbToHex(byte(value.r), byte(value.g), byte(value.b));
}
