/*
 * Turns per-frame timings into a rate, a frame time, an optional GPU time and a small graph. Each
 * call of `setStats` feeds the graph's running worst value, while the texts are renewed at a
 * slower pace of their own. The graph takes its colour from the level that `_showRate` last chose,
 * so it can lag behind the newest sample until the texts are next renewed.
 */
import { findPart, makeElement } from '../elements.ts';
import { type DisplayedSize, prepareCanvas } from './canvas2d.ts';
import { numberOr0 } from './numbers.ts';
import './FrameStatsBlock.css';

/**
 * Of `fps` and `frameMs` one is enough, as the other is worked out from it. Without `gpuMs` its
 * line is hidden.
 */
export interface FrameStats {
  readonly fps?: number;
  readonly frameMs?: number;
  readonly gpuMs?: number;
}

type Level = 'good' | 'warn' | 'bad';

const LEVEL_COLORS: Readonly<Record<Level, string>> = {
  good: '95, 227, 212',
  warn: '255, 184, 107',
  bad: '255, 122, 133',
};

const SAMPLES = 60;
const SAMPLE_INTERVAL = 100;
const TEXT_INTERVAL = 250;
const BUDGET_60_FPS = 1000 / 60;

/** The frame rate with the worst frame time of every tenth of a second over the last six. */
export class FrameStatsBlock {
  readonly statsEl = makeElement('div', 'qx-stats qx-glass', {
    'aria-hidden': 'true',
    'data-level': 'good',
    html: `<div class="qx-stats-top"><span class="qx-fps">--</span><span class="qx-fps-unit">fps</span><canvas class="qx-spark"></canvas></div>
<div class="qx-stats-line"><span class="qx-kv"><i>frame</i><b class="qx-ms">--</b></span><span class="qx-kv qx-gpu-kv" hidden><i>gpu</i><b class="qx-gpu">--</b></span></div>`,
  });
  readonly fpsEl = findPart(this.statsEl, '.qx-fps');
  readonly msEl = findPart(this.statsEl, '.qx-ms');
  readonly gpuEl = findPart(this.statsEl, '.qx-gpu');
  readonly gpuKv = findPart(this.statsEl, '.qx-gpu-kv');
  readonly sparkEl = findPart<HTMLCanvasElement>(this.statsEl, '.qx-spark');

  /**
   * Oldest first, at most `SAMPLES` long.
   */
  readonly _spark: number[] = [];
  /** Until the window changes its own. */
  private _sparkSize?: DisplayedSize;
  /**
   * The longest frame since the last sample; 0 means that none has been timed.
   */
  private _sparkAcc = 0;
  /**
   * Lets the first call pass the interval check, whatever the clock says.
   */
  private _sparkT = Number.NEGATIVE_INFINITY;
  private _statsT = Number.NEGATIVE_INFINITY;
  private _lvl: Level = 'good';
  private _fpsTxt = '--';

  setStats(stats: FrameStats = {}): void {
    let fps = numberOr0(stats.fps);
    let frameMs = numberOr0(stats.frameMs);
    // A frame of 20 ms gives 50 fps, and 40 fps gives 25 ms. When both are missing they stay 0 and
    // the old texts remain.
    if (fps <= 0 && frameMs > 0) fps = 1000 / frameMs;
    else if (frameMs <= 0 && fps > 0) frameMs = 1000 / fps;
    const now = performance.now();
    // Comes before the early return, so that a slow frame between two text updates still reaches
    // the graph.
    this._sample(frameMs, now);
    if (now - this._statsT < TEXT_INTERVAL) return;
    this._statsT = now;
    if (fps > 0) this._showRate(fps);
    if (frameMs > 0) this.msEl.textContent = `${frameMs.toFixed(1)} ms`;
    const { gpuMs } = stats;
    // 0 is a valid time and is shown; NaN and negative values fail the comparison and hide the
    // line.
    const timed = typeof gpuMs === 'number' && gpuMs >= 0;
    this.gpuKv.hidden = !timed;
    if (timed) this.gpuEl.textContent = `${gpuMs.toFixed(1)} ms`;
  }

  redraw(): void {
    // Makes the next drawing measure the canvas again instead of using the remembered size.
    this._sparkSize = undefined;
    if (this._spark.length) this._drawSpark();
  }

  private _sample(frameMs: number, now: number): void {
    if (frameMs > 0) this._sparkAcc = Math.max(this._sparkAcc, frameMs);
    // Frames of 16, 41 and 17 ms within one interval leave a single sample of 41. If nothing was
    // timed, the clock isn't reset, and the next timed frame is sampled at once.
    if (now - this._sparkT < SAMPLE_INTERVAL || this._sparkAcc <= 0) return;
    this._sparkT = now;
    this._spark.push(this._sparkAcc);
    if (this._spark.length > SAMPLES) this._spark.shift();
    this._sparkAcc = 0;
    this._drawSpark();
  }

  private _showRate(fps: number): void {
    const text = String(Math.round(fps));
    if (text !== this._fpsTxt) {
      this._fpsTxt = text;
      this.fpsEl.textContent = text;
    }
    // Judged on the unrounded rate: 49.6 reads 50 but is already `warn`.
    const level = fps >= 50 ? 'good' : fps >= 30 ? 'warn' : 'bad';
    if (level !== this._lvl) {
      this._lvl = level;
      this.statsEl.dataset.level = level;
    }
  }

  /** Longer frames stand higher; the dashed line is the budget of 60 frames a second. */
  private _drawSpark(): void {
    const canvas = prepareCanvas(this.sparkEl, this._sparkSize);
    if (!canvas) return;
    // Remembered only after a successful preparation, so a canvas that had no size is measured
    // again next time.
    this._sparkSize = { clientWidth: canvas.width, clientHeight: canvas.height };
    const { context, width, height } = canvas;
    const samples = this._spark;
    // The floor of 34 gives a top of at least 37.4 ms, so that small variations don't rescale the
    // graph; a frame of 60 ms raises it to 66.
    const top = 1.1 * Math.max(34, ...samples);
    const yOf = (ms: number) => height - 1.5 - (Math.min(ms, top) / top) * (height - 4);
    // The newest sample stays 2 units from the right edge and older ones step left by a fixed
    // distance, so a short history grows from the right.
    const xOf = (i: number) => width - 2 - ((samples.length - 1 - i) * (width - 4)) / (SAMPLES - 1);

    const budget = Math.round(yOf(BUDGET_60_FPS)) + 0.5;
    context.lineWidth = 1;
    context.strokeStyle = 'rgba(255, 255, 255, 0.18)';
    context.setLineDash([2, 3]);
    context.beginPath();
    context.moveTo(0, budget);
    context.lineTo(width, budget);
    context.stroke();
    // The dash pattern stays with the context and would otherwise break up the curve below.
    context.setLineDash([]);
    if (samples.length < 2) return;

    const color = LEVEL_COLORS[this._lvl];
    const newest = samples.length - 1;
    const curve = new Path2D();
    samples.forEach((ms, i) => {
      curve.lineTo(xOf(i), yOf(ms));
    });
    // A copy, because the corners added to close the area must not show up in the stroked curve.
    const area = new Path2D(curve);
    area.lineTo(xOf(newest), height);
    area.lineTo(xOf(0), height);
    area.closePath();
    const fade = context.createLinearGradient(0, 0, 0, height);
    fade.addColorStop(0, `rgba(${color}, 0.32)`);
    fade.addColorStop(1, `rgba(${color}, 0)`);
    context.fillStyle = fade;
    context.fill(area);

    context.strokeStyle = `rgba(${color}, 0.95)`;
    context.lineWidth = 1.25;
    context.lineJoin = 'round';
    context.stroke(curve);
    context.fillStyle = `rgb(${color})`;
    context.beginPath();
    context.arc(xOf(newest), yOf(samples[newest] ?? 0), 1.8, 0, 2 * Math.PI);
    context.fill();
  }
}
