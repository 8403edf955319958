import { brandMark } from './brandMark.ts';
import { blurWithin, makeElement } from './elements.ts';
import { iconSvg } from './icons.ts';
import './StartOverlay.css';

const FADE_OUT = 700;

/** The invitation into the view. The player's click or key lets the game take the mouse and sound. */
export class StartOverlay {
  readonly startEl: HTMLElement;
  private _startPromise?: Promise<void>;
  private _hideTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    const mouse = iconSvg('mouse');
    this.startEl = makeElement('div', 'qx-start qx-interactive', {
      hidden: true,
      html: `<div class="qx-start-content">${brandMark('qx-start-mark')}
<p class="qx-start-sub" aria-hidden="true">SALTMERE</p><h1>盐沼港</h1>
<button type="button" class="qx-start-cta"><i class="qx-start-ring"></i>${mouse}<span>Click to explore</span></button>
<ul class="qx-start-keys"><li><kbd>W</kbd><kbd>A</kbd><kbd>S</kbd><kbd>D</kbd><span>Move</span></li><li><kbd>${mouse}</kbd><span>Look</span></li><li><kbd>E</kbd><span>Interact</span></li><li><kbd>H</kbd><span>Settings</span></li><li><kbd>F1</kbd><span>All controls</span></li></ul></div>`,
    });
  }

  /** Resolves when the player starts; `onStart` runs inside the handling of that click or key. */
  show(onStart: () => void): Promise<void> {
    this._startPromise ??= new Promise(resolve => {
      clearTimeout(this._hideTimer);
      const { startEl } = this;
      startEl.hidden = false;
      void startEl.offsetWidth; // so that the fade has a state to start from
      startEl.classList.add('is-on');
      const listeners = new AbortController();
      const start = () => {
        listeners.abort();
        this._startPromise = undefined;
        startEl.classList.remove('is-on');
        blurWithin(startEl);
        this._hideTimer = setTimeout(() => {
          startEl.hidden = true;
        }, FADE_OUT);
        onStart();
        resolve();
      };
      startEl.addEventListener('click', start, { signal: listeners.signal });
      window.addEventListener(
        'keydown',
        event => {
          if (event.key !== 'Enter' && event.code !== 'Space') return;
          // The help may lie over the invitation: its buttons keep their keys.
          if (event.target instanceof Element && event.target.closest('.qx-help')) return;
          event.preventDefault();
          event.stopImmediatePropagation();
          start();
        },
        { capture: true, signal: listeners.signal },
      );
    });
    return this._startPromise;
  }
}
