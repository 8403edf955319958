/*
 * Keeps a short list of visible messages, each with an element, a timer and a bar for its
 * remaining life. `toast` either renews an entry with the same text or adds one, and timer, caller
 * and overflow all end in `_dismiss`. An entry leaves the list at once, but its element stays in
 * the page until the leaving animation has had its time.
 */
import { makeElement, restartAnimation } from '../elements.ts';
import { translate } from '../translation.ts';
import './Toasts.css';

export interface ToastEntry {
  /** the text as shown */
  readonly text: string;
  readonly el: HTMLElement;
  readonly life: HTMLElement;
  timer?: ReturnType<typeof setTimeout>;
  leaving: boolean;
  readonly dismiss: () => void;
}

const MOST_AT_ONCE = 4;
const LEAVING_TIME = 360;

/** Short messages at the top of the view, the newest lowest; a repeated one stays instead of stacking. */
export class Toasts {
  readonly toastsEl = makeElement('div', 'qx-toasts', { 'aria-live': 'polite' });
  readonly _toasts: ToastEntry[] = [];

  /** Shows an English text for `life` milliseconds; the result dismisses it earlier. */
  toast(message: string, life = 2500): () => void {
    const text = translate(message);
    // Callers get a function in this case too, so they can dismiss without checking.
    if (!text) return () => {};
    // Compares translated texts. A message on its way out has already left the list, so repeating
    // it makes a new entry.
    const shown = this._toasts.find(entry => entry.text === text);
    if (shown) {
      restartAnimation(shown.el, 'is-bump');
      this._live(shown, life);
      return shown.dismiss;
    }
    const bar = makeElement('i', 'qx-toast-life');
    const line = makeElement('span', 'qx-toast-text');
    line.textContent = text;
    const el = makeElement(
      'div',
      'qx-toast qx-glass',
      { role: 'status' },
      makeElement('i', 'qx-toast-dot'),
      line,
      bar,
    );
    const entry: ToastEntry = {
      text,
      el,
      life: bar,
      leaving: false,
      dismiss: () => this._dismiss(entry),
    };
    this.toastsEl.append(el);
    this._toasts.push(entry);
    this._live(entry, life);
    // Dismissing shortens the list at once, which ends the loop: a fifth message pushes out the
    // oldest.
    while (this._toasts.length > MOST_AT_ONCE) this._toasts[0]?.dismiss();
    return entry.dismiss;
  }

  dispose(): void {
    for (const entry of this._toasts) clearTimeout(entry.timer);
    this._toasts.length = 0;
  }

  private _live(entry: ToastEntry, life: number): void {
    // Without this, the earlier timer would end a renewed message too soon.
    clearTimeout(entry.timer);
    entry.timer = setTimeout(entry.dismiss, life);
    entry.life.style.animationDuration = `${life}ms`;
    restartAnimation(entry.life, 'is-running');
  }

  private _dismiss(entry: ToastEntry): void {
    // A second run would find no index, and `splice(-1, 1)` would take the last message off the
    // list instead.
    if (entry.leaving) return;
    entry.leaving = true;
    clearTimeout(entry.timer);
    // Gives the stylesheet the height in pixels, measured before the leaving class can alter it.
    entry.el.style.setProperty('--h', `${entry.el.offsetHeight}px`);
    entry.el.classList.add('is-leaving');
    this._toasts.splice(this._toasts.indexOf(entry), 1);
    setTimeout(() => entry.el.remove(), LEAVING_TIME);
  }
}
