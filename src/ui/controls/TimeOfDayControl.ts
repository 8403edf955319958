/*
 * Lets one bound hour of the day be set from a dial, a bar, the keyboard or typed text. Each input
 * is turned into an hour and handed to `_setHour`, which passes on real changes only. Painting
 * runs the other way: `update` reads the value, wraps it and repaints when the result differs from
 * `_painted`. The constructor has to build the drawing and look up its parts before the first
 * `update`, because painting writes straight to those elements.
 */
import { clamp, wrapHour } from '../../math/numbers.ts';
import { mixHex } from '../colors.ts';
import {
  dayPhaseName,
  formatClock,
  skyGradient,
  sunArc,
  sunArcHour,
  sunArcPoint,
  timeOfDayBarGradient,
} from '../dayClock.ts';
import { findPart, makeElement, uniqueId } from '../elements.ts';
import { translate } from '../translation.ts';
import { valuesDiffer } from '../values.ts';
import { Control, type ControlOptions } from './Control.ts';
import type { ControlParent } from './ControlHost.ts';
import { pointerDrag } from './pointerDrag.ts';
import { timeOfDaySvg } from './timeOfDaySvg.ts';
import { openTypedEntry } from './typedEntry.ts';
import './TimeOfDayControl.css';

export interface TimeOfDayOptions extends ControlOptions<number> {
  /**
   * Runs at the end of a drag, even a cancelled one or one that left the hour as it was.
   */
  onFinishChange?(hour: number, control: TimeOfDayControl): void;
}

/**
 * The bar stops at 23:59, because 24 would wrap to 0 and throw the knob back to the left end.
 */
const LAST_MINUTE = 24 - 1 / 60;

/** A small picture of the sky in which the sun is dragged to an hour of the day. */
export class TimeOfDayControl extends Control<number> {
  readonly onFinishChange: TimeOfDayOptions['onFinishChange'];
  /**
   * Kept out of the tab order; from the keyboard, Enter on the dial opens the same entry.
   */
  private readonly _valueEl = makeElement('button', 'qx-value qx-clock', {
    type: 'button',
    tabindex: -1,
    'data-tip': 'Click to type a time',
  });
  private readonly _svg: SVGElement;
  private readonly _zenith: SVGElement;
  private readonly _low: SVGElement;
  private readonly _sea: SVGElement;
  private readonly _stars: SVGElement;
  private readonly _haze: SVGElement;
  private readonly _glint: SVGElement;
  private readonly _moon: SVGElement;
  private readonly _sun: SVGElement;
  private readonly _glow: SVGElement;
  private readonly _disc: SVGElement;
  private readonly _phase: SVGElement;
  private readonly _knob = makeElement('i', 'qx-tod-knob');
  private readonly _bar = makeElement('div', 'qx-tod-bar', {}, this._knob);
  private readonly _track = makeElement('div', 'qx-tod-track', {}, this._bar);
  private _editing = false;
  /**
   * The wrapped hour last painted; undefined makes the next `update` paint in any case.
   */
  private _painted?: number;

  constructor(parent: ControlParent, options: TimeOfDayOptions) {
    super(parent, 'time', { ...options, label: options.label ?? 'Time of day' });
    this.onFinishChange = options.onFinishChange;
    this._default = this._hour();
    const drawing = makeElement('div', 'qx-tod');
    // The gradients, mask and clip path are referenced by id, so each control needs its own
    // prefix.
    drawing.innerHTML = timeOfDaySvg(uniqueId('qx-tod'));
    const part = (name: string) => findPart<SVGElement>(drawing, `.qx-tod-${name}`);
    this._svg = part('svg');
    this._zenith = part('zenith');
    this._low = part('low');
    this._sea = part('sea');
    this._stars = part('stars');
    this._haze = part('haze');
    this._glint = part('glint');
    this._moon = part('moon');
    this._sun = part('sun');
    // The glow has no class of its own and is found as the first circle in the sun's group, so it
    // must stay ahead of the disc in the markup.
    this._glow = findPart(this._sun, 'circle');
    this._disc = part('disc');
    this._phase = part('phase');
    this._bar.style.background = timeOfDayBarGradient;
    const scale = makeElement('div', 'qx-tod-scale', { 'aria-hidden': 'true' });
    for (const hour of ['00', '06', '12', '18', '24']) {
      const mark = makeElement('span');
      mark.textContent = hour;
      mark.style.left = `${(Number(hour) / 24) * 100}%`;
      scale.append(mark);
    }
    this.el.append(
      makeElement('div', 'qx-row', {}, this._makeLabel(), this._valueEl),
      drawing,
      this._track,
      scale,
    );
    this._valueEl.addEventListener('click', () => this._edit());
    this._svg.addEventListener('keydown', event => this._onKey(event));
    this._bindDrag(this._svg, event => this._hourOnDial(event));
    this._bindDrag(this._track, event => this._hourOnBar(event));
    this.update();
  }

  override isModified(): boolean {
    return valuesDiffer(this._hour(), this._default);
  }

  override update(): void {
    // Wrapping serves the painting only: a bound 25 is shown as 1 o'clock but stays 25.
    const hour = wrapHour(this._hour());
    if (hour !== this._painted) {
      this._painted = hour;
      this._paintSky(hour);
      this._paintTexts(hour);
    }
    this._syncModified();
  }

  private _hour(): number {
    // A value that gives no number, such as undefined or NaN, counts as midnight.
    return Number(this.value) || 0;
  }

  private _setHour(hour: number): void {
    if (valuesDiffer(hour, this.value)) this.setValue(hour);
  }

  private _paintSky(hour: number): void {
    const { x, y, elevation } = sunArcPoint(hour);
    const { zenith, horizon } = skyGradient(hour);
    this._zenith.setAttribute('stop-color', zenith);
    this._low.setAttribute('stop-color', horizon);
    this._sea.setAttribute('stop-color', mixHex(horizon, '#04121c', 0.72));

    this._sun.setAttribute('transform', `translate(${x.toFixed(2)} ${y.toFixed(2)})`);
    // The blend reaches its end at an elevation of 1 / 2.2, about 0.45; below the horizon the
    // colour is fixed.
    const disc = elevation < 0 ? '#ffd2a0' : mixHex('#ffe2b4', '#fff8ec', clamp(2.2 * elevation, 0, 1));
    this._disc.setAttribute('fill', disc);
    // Full from an elevation of 0.13 up, fading to a floor of 0.2 at -0.07.
    setOpacity(this._glow, clamp((elevation + 0.12) / 0.25, 0.2, 1));
    this.el.classList.toggle('is-night', elevation < -0.02);

    // None above an elevation of 0.08, about 0.27 with the sun on the horizon, full from -0.22
    // down.
    const starlight = clamp((0.08 - elevation) / 0.3, 0, 1);
    // The moon takes the sun's place of twelve hours later, so it stands opposite on the same
    // path.
    const moon = sunArcPoint(hour + 12);
    setOpacity(this._stars, starlight);
    setOpacity(this._moon, 0.95 * starlight);
    this._moon.setAttribute('transform', `translate(${moon.x.toFixed(2)} ${moon.y.toFixed(2)})`);

    // Strongest with the sun on the horizon and gone at 0.6 above it: an elevation of 0.3 gives (1
    // - 0.5) squared, 0.25.
    const haze = elevation > -0.25 ? (1 - Math.min(1, Math.abs(elevation) / 0.6)) ** 2 : 0;
    this._haze.setAttribute('cx', x.toFixed(2));
    setOpacity(this._haze, 0.85 * haze);

    // 1 with the sun on or below the horizon, 0 at the top; the reflection is 22 units in
    // half-length at the first and 6 at the second.
    const low = 1 - clamp(elevation, 0, 1);
    const length = 6 + 16 * low;
    this._glint.setAttribute('cx', x.toFixed(2));
    // The centre lies 0.95 of the half-length down, so the upper tip stays just over the horizon
    // whatever the length.
    this._glint.setAttribute('cy', (sunArc.horizon + 0.95 * length).toFixed(2));
    this._glint.setAttribute('rx', (2.5 + 3 * low).toFixed(2));
    this._glint.setAttribute('ry', length.toFixed(2));
    // Without the test, a sun below the horizon would make the base exceed 1 and the reflection
    // brighten.
    setOpacity(this._glint, elevation > 0 ? 0.85 * (1 - elevation) ** 1.5 : 0);
  }

  private _paintTexts(hour: number): void {
    const clock = formatClock(hour);
    const phase = dayPhaseName(hour);
    this._valueEl.textContent = clock;
    this._phase.textContent = translate(phase);
    this._knob.style.left = `${((hour / 24) * 100).toFixed(2)}%`;
    this._svg.setAttribute('aria-valuenow', hour.toFixed(2));
    this._svg.setAttribute('aria-valuetext', `${clock}, ${phase}`);
  }

  private _bindDrag(handle: HTMLElement | SVGElement, hourAt: (event: PointerEvent) => number): void {
    pointerDrag({
      handle,
      shown: this.el,
      ui: this.ui,
      enabled: () => this.enabled,
      start: event => {
        // Keys are heard on the dial alone, so a drag on the bar focuses it too and arrows can
        // follow either.
        this._svg.focus({ preventScroll: true });
        this._setHour(hourAt(event));
      },
      move: event => this._setHour(hourAt(event)),
      end: () => this.onFinishChange?.(this.value, this),
    });
  }

  private _hourOnDial(event: PointerEvent): number {
    // Scales screen pixels to the drawing's units, each axis by itself, which fits while the
    // element keeps the proportions of the viewBox. The minimum of 1 avoids dividing by zero when
    // it has no size.
    const at = this._svg.getBoundingClientRect();
    const x = ((event.clientX - at.left) * sunArc.width) / Math.max(1, at.width);
    const y = ((event.clientY - at.top) * sunArc.height) / Math.max(1, at.height);
    // Rounding can reach 24, as 23.995 does; on the round dial that is simply 0.
    return snap(sunArcHour(x, y), event.shiftKey) % 24;
  }

  private _hourOnBar(event: PointerEvent): number {
    const at = this._bar.getBoundingClientRect();
    // A captured pointer may leave the bar, so the fraction is held between its ends.
    const t = clamp((event.clientX - at.left) / Math.max(1, at.width), 0, 1);
    return Math.min(LAST_MINUTE, snap(t * 24, event.shiftKey));
  }

  private _onKey(event: KeyboardEvent): void {
    if (!this.enabled) return;
    const step = event.shiftKey ? 1 : 0.25;
    const changes: Readonly<Record<string, number>> = {
      ArrowRight: step,
      ArrowUp: step,
      ArrowLeft: -step,
      ArrowDown: -step,
      PageUp: 3,
      PageDown: -3,
    };
    // Keys outside the table give undefined and, unless they are Enter, are left to the page.
    const change = changes[event.code];
    // Steps run across midnight: PageDown at 1 gives -2, which wraps to 22.
    if (change !== undefined) this._setHour(wrapHour(this._hour() + change));
    else if (event.code === 'Enter' || event.code === 'NumpadEnter') this._edit();
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  private _edit(): void {
    // The button is out of the document while the field is open, so a second entry must not start.
    if (!this.enabled || this._editing) return;
    this._editing = true;
    openTypedEntry({
      button: this._valueEl,
      text: formatClock(this._hour()),
      commit: text => {
        const hour = parseHour(text);
        // Text without a number changes nothing, while 25 becomes 1 and -3 becomes 21.
        if (Number.isFinite(hour)) this._setHour(wrapHour(hour));
      },
      done: refocus => {
        this._editing = false;
        // Forces a repaint even when the entry left the hour unchanged.
        this._painted = undefined;
        this.update();
        if (refocus) this._svg.focus({ preventScroll: true });
      },
    });
  }
}

/** Whole minutes, or quarter hours while Shift is held. */
function snap(hour: number, coarse: boolean): number {
  // 16.2 stays 16.2 in minutes (972 / 60) but becomes 16.25 in quarters (65 / 4).
  const perHour = coarse ? 4 : 60;
  return Math.round(hour * perHour) / perHour;
}

/** "6:30", "6h30" or a decimal number of hours; NaN for anything else. */
export function parseHour(text: string): number {
  // Minutes may exceed 59 and carry over: "7:75" is 7 + 1.25 = 8.25. Other text goes to
  // `parseFloat`, which takes a decimal comma as a point here and ignores what follows the number.
  const clock = /^(\d{1,2}) ?[:h] ?(\d{1,2})$/i.exec(text.trim());
  return clock ? Number(clock[1]) + Number(clock[2]) / 60 : Number.parseFloat(text.replace(',', '.'));
}

function setOpacity(element: SVGElement, opacity: number): void {
  element.setAttribute('opacity', opacity.toFixed(3));
}
