/*
 * Assembles the overlay from the statistics, messages, boat gauges and depth tape, and runs two
 * lines of its own: the current mode and a key prompt. For these it remembers the last values
 * given and compares before touching the page. Real changes replay a short animation, and some are
 * reported through the callback from the constructor.
 */
import { brandMark } from '../brandMark.ts';
import { makeElement, restartAnimation } from '../elements.ts';
import { iconSvg, modeIcon } from '../icons.ts';
import { keyCapText } from '../keyCapText.ts';
import { translate } from '../translation.ts';
import { BoatGaugeCluster } from './BoatGaugeCluster.ts';
import { DepthGauge } from './DepthGauge.ts';
import { FrameStatsBlock } from './FrameStatsBlock.ts';
import { Toasts } from './Toasts.ts';
import './Hud.css';

/** The passive layer over the view. Its setters run every frame and write only what changed. */
export class Hud {
  readonly stats = new FrameStatsBlock();
  readonly toasts = new Toasts();
  readonly boat = new BoatGaugeCluster();
  readonly depth = new DepthGauge();
  readonly el: HTMLElement;

  private readonly _modeIco = makeElement('span', 'qx-mode-ico');
  private readonly _modeText = makeElement('span', 'qx-mode-text');
  readonly modeEl = makeElement(
    'div',
    'qx-mode',
    { role: 'status', hidden: true },
    this._modeIco,
    this._modeText,
  );
  private readonly _promptKey = makeElement('kbd', 'qx-prompt-key');
  private readonly _promptText = makeElement('span', 'qx-prompt-text');
  readonly promptEl = makeElement(
    'div',
    'qx-prompt',
    { 'aria-live': 'polite' },
    this._promptKey,
    this._promptText,
  );

  /**
   * Called when the mode changes, also to an empty one, and when the prompt appears, but not when
   * a visible prompt merely changes its text.
   */
  private readonly _activity: () => void;
  private _mode = '';
  private _modeIcon = '';
  /**
   * The key and text last written, kept while the prompt is hidden; `_pOn` alone tells whether it
   * shows.
   */
  private _pKey = '';
  private _pText = '';
  private _pOn = false;

  constructor(onActivity: () => void) {
    this._activity = onActivity;
    const brand = makeElement('div', 'qx-brand', {
      html: `${brandMark()}<span class="qx-brand-name">盐沼港</span>`,
    });
    brand.append(this.modeEl);
    this.el = makeElement(
      'div',
      'qx-hud',
      {},
      makeElement('div', 'qx-top-left', {}, this.stats.statsEl, brand),
      this.toasts.toastsEl,
      this.promptEl,
      this.boat.boatEl,
      this.depth.depthEl,
    );
  }

  /** The mode in English; an empty one hides the line. */
  setMode(mode?: string | null): void {
    // Null and undefined count as the empty mode, which is also the starting value, so clearing an
    // unset mode does nothing.
    const text = mode ?? '';
    if (text === this._mode) return;
    this._mode = text;
    this.modeEl.hidden = !text;
    this._modeText.textContent = translate(text);
    const icon = modeIcon(text);
    // Two modes may share an icon, and then its markup isn't parsed again.
    if (icon !== this._modeIcon) {
      this._modeIcon = icon;
      this._modeIco.innerHTML = iconSvg(icon);
    }
    restartAnimation(this.modeEl, 'is-bump');
    this._activity();
  }

  /** A key and what it does, in English; without a key the prompt hides. */
  setPrompt(key?: string | null, text?: string | null): void {
    const on = Boolean(key);
    // Hiding skips this block and leaves the old words in place. Showing the same key and text
    // again then only switches the class.
    if (key && (key !== this._pKey || (text ?? '') !== this._pText)) {
      this._pKey = key;
      this._pText = text ?? '';
      this._promptKey.textContent = keyCapText(key);
      this._promptText.textContent = translate(this._pText);
      restartAnimation(this.promptEl, 'is-bump');
    }
    if (on === this._pOn) return;
    this._pOn = on;
    this.promptEl.classList.toggle('is-on', on);
    if (on) this._activity();
  }

  redraw(): void {
    // The statistics hold on to a measured canvas size, which has to be dropped here; the depth
    // tape measures its canvas at each drawing.
    this.stats.redraw();
  }
}
