/*
 * Shows a depth as a number and as a scale drawn on a canvas. `setDepth` decides separately
 * whether the text and the drawing need renewing, and `_drawDepth` then paints the whole tape
 * again with the current depth at mid-height. Marks fade towards both ends, and the water's
 * surface is drawn last when it is near enough to be seen.
 */
import { findPart, makeElement } from '../elements.ts';
import { prepareCanvas } from './canvas2d.ts';
import { numberOr0 } from './numbers.ts';
import './DepthGauge.css';

export interface DepthReading {
  readonly visible?: boolean;
  /** metres below the surface */
  readonly meters?: number;
}

/** Metres of water that the tape shows from end to end. */
const TAPE_SPAN = 14;
/**
 * In metres. On a tape 140 units high a metre takes 10, so smaller moves shift the marks by 0.04
 * at most.
 */
const REDRAW_STEP = 0.004;

/** A tape of depths that slides past a fixed marker. */
export class DepthGauge {
  readonly depthEl = makeElement('div', 'qx-depth', {
    'aria-hidden': 'true',
    html: '<div class="qx-depth-tape"><canvas></canvas><i></i></div><div class="qx-depth-read"><b>0.0</b><span>m</span><em>Depth</em></div>',
  });
  private readonly _depthCanvas = findPart<HTMLCanvasElement>(this.depthEl, 'canvas');
  private readonly _depthNum = findPart(this.depthEl, 'b');
  private _depthOn = false;
  private _depthTxt = '0.0';
  private _depthDrawn?: number;

  setDepth(reading: DepthReading = {}): void {
    const visible = Boolean(reading.visible);
    if (visible !== this._depthOn) {
      this._depthOn = visible;
      // Forgetting the drawn depth makes the next visible reading draw, even at an unchanged
      // depth.
      this._depthDrawn = undefined;
      this.depthEl.classList.toggle('is-on', visible);
    }
    if (!visible) return;
    // Above the surface the gauge stays at 0.
    const depth = Math.max(0, numberOr0(reading.meters));
    const text = depth.toFixed(1);
    if (text !== this._depthTxt) {
      this._depthTxt = text;
      this._depthNum.textContent = text;
    }
    if (this._depthDrawn === undefined || Math.abs(depth - this._depthDrawn) > REDRAW_STEP) {
      this._depthDrawn = depth;
      this._drawDepth(depth);
    }
  }

  _drawDepth(depth: number): void {
    const canvas = prepareCanvas(this._depthCanvas);
    if (!canvas) return;
    const { context, width, height } = canvas;
    const middle = height / 2;
    const perMetre = height / TAPE_SPAN;
    // 1 at the middle and 0 at either end; halfway out, a power of 1.6 gives about 0.33. The inner
    // limit keeps the base from going negative, which would give NaN with a fractional power.
    const fade = (y: number, power: number) => (1 - Math.min(1, Math.abs(y - middle) / middle)) ** power;

    context.font = `500 ${Math.max(8, height / 21).toFixed(1)}px "JetBrains Mono Variable", "JetBrains Mono", monospace`;
    context.textAlign = 'right';
    context.textBaseline = 'middle';
    context.lineWidth = 1;
    // Counts half metres as whole numbers, over half a tape span to each side and never above the
    // surface: a depth of 3 runs from 0 to 20, marks for 0 to 10 m.
    for (let half = 2 * Math.max(0, Math.floor(depth - 7)); half <= 2 * Math.ceil(depth + 7); half++) {
      const metres = half / 2;
      // The half centres a line one unit wide on a row of pixels, so that it isn't smeared over
      // two.
      const y = Math.round(middle + (metres - depth) * perMetre) + 0.5;
      const alpha = fade(y, 1.6);
      if (alpha <= 0.01) continue;
      const labelled = metres % 5 === 0;
      const whole = half % 2 === 0;
      const length = width * (labelled ? 0.42 : whole ? 0.22 : 0.11);
      context.strokeStyle = `rgba(196, 236, 242, ${alpha * (labelled ? 0.9 : whole ? 0.5 : 0.28)})`;
      context.beginPath();
      context.moveTo(width - length, y);
      context.lineTo(width, y);
      context.stroke();
      if (labelled) {
        context.fillStyle = `rgba(196, 236, 242, ${alpha * 0.85})`;
        context.fillText(String(metres), width - length - 4, y);
      }
    }
    this._drawSurface(context, width, middle - depth * perMetre, fade);
  }

  private _drawSurface(
    context: CanvasRenderingContext2D,
    width: number,
    surface: number,
    fade: (y: number, power: number) => number,
  ): void {
    // At depths past 7 m the surface lies above the canvas; the margin of 4 leaves room for the
    // wave and the line's width.
    if (surface < -4) return;
    context.strokeStyle = `rgba(95, 227, 212, ${0.95 * fade(surface, 1.2)})`;
    context.lineWidth = 1.5;
    context.beginPath();
    // On an empty path the first `lineTo` only sets the starting point.
    for (let x = 0; x <= width; x += 2) context.lineTo(x, surface + 1.4 * Math.sin(0.45 * x));
    context.stroke();
  }
}
