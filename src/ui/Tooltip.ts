/*
 * Two pointer listeners on the root serve every tip through one shared element: entering a target
 * starts a timer, the timer fills and places the tip, and leaving the target undoes both. The
 * current target and its timer are all the state, and hide() resets them, so at most one tip is
 * waiting or shown.
 */
import { clamp } from '../math/numbers.ts';
import { escapeHtml, makeElement } from './elements.ts';
import { translate } from './translation.ts';

const DELAY = 520;
const RAIL_DELAY = 220;
const MARGIN = 8;

/**
 * Shows the English text in an element's `data-tip` (with `data-tip-hint` as a second line) after a
 * moment's hover, above it or, with `data-tip-side="left"`, to its left.
 */
export class Tooltip {
  readonly tipEl = makeElement('div', 'qx-tip', { role: 'tooltip', 'aria-hidden': 'true' });
  private _target?: HTMLElement;
  private _timer?: ReturnType<typeof setTimeout>;

  constructor(root: HTMLElement, suppressed: () => boolean) {
    root.addEventListener('pointerover', event => {
      const target = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-tip]') : null;
      // Moving between children of one target must not restart its delay.
      if (target === (this._target ?? null)) return;
      this.hide();
      if (!target || suppressed()) return;
      this._target = target;
      this._timer = setTimeout(() => this._show(target), target.closest('.qx-rail') ? RAIL_DELAY : DELAY);
    });
    root.addEventListener('pointerout', event => {
      const next = event.relatedTarget;
      if (this._target && !(next instanceof Node && this._target.contains(next))) this.hide();
    });
  }

  hide(): void {
    clearTimeout(this._timer);
    this._target = undefined;
    this.tipEl.classList.remove('is-on');
  }

  private _show(target: HTMLElement): void {
    // By the time the delay is over, the element may have left the page or its tab become active.
    if (!target.isConnected || target.matches('.qx-tab.is-active')) return;
    const { tip, tipHint, tipSide } = target.dataset;
    const hint = tipHint ? `<small>${escapeHtml(translate(tipHint))}</small>` : '';
    this.tipEl.innerHTML = escapeHtml(translate(tip)) + hint;
    this.tipEl.classList.add('is-on');
    const anchor = target.getBoundingClientRect();
    // The size can be read only now that the text is in.
    const width = this.tipEl.offsetWidth;
    const height = this.tipEl.offsetHeight;
    let x = anchor.left + anchor.width / 2 - width / 2;
    let y = anchor.top - height - MARGIN;
    if (tipSide === 'left') {
      x = anchor.left - width - 10;
      y = anchor.top + anchor.height / 2 - height / 2;
    } else if (y < MARGIN) {
      // No room above: a tip 30 px high over an anchor at 20 would start at 20 - 30 - 8 = -18.
      y = anchor.bottom + MARGIN;
    }
    this.tipEl.style.left = `${Math.round(clamp(x, MARGIN, innerWidth - width - MARGIN))}px`;
    this.tipEl.style.top = `${Math.round(clamp(y, MARGIN, innerHeight - height - MARGIN))}px`;
  }
}
