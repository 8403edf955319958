import { approach, clamp } from '../math/numbers.ts';
import { findPart } from './elements.ts';
import { translate } from './translation.ts';

export interface LoaderState {
  /** progress at the start of the current stage, 0 to 1 */
  from: number;
  /** progress that the current stage creeps towards */
  until: number;
  /** progress on the bar; it never falls */
  shown: number;
  /** when the stage began, and the time constant of its creep (ms) */
  stageT: number;
  tau: number;
  /** the status in English */
  status: string;
  readonly t0: number;
  stopped: boolean;
  readonly fill: HTMLElement;
  readonly pct: HTMLElement;
  readonly time: HTMLElement;
  readonly statusEl: HTMLElement;
  raf: number;
  lastT?: number;
}

const PLAIN_STAGE_CREEP = 6000;
/** Compiling shaders takes as long as the graphics card needs: the bar creeps on for minutes. */
const LONG_STAGE_CREEP = 40_000;
const FADE_OUT = 920;

/** Drives the page's own element `#loader`; on a page without one every operation does nothing. */
export class LoadingScreen {
  _ld?: LoaderState;
  private _loaderGone?: Promise<void>;
  /** The page has said its last word: what still runs in it must not talk over that. */
  private _isOver = false;
  private readonly _reload: () => void;

  constructor(reload: () => void = () => location.reload()) {
    this._reload = reload;
  }

  /** Starts a stage at `fraction`; the bar then creeps towards `target`, or a little further. */
  setLoading(fraction?: number, status?: string, target?: number): void {
    const loader = this._loaderElement();
    if (!loader || this._isOver) return;
    this._ld ??= this._loaderState(loader);
    const state = this._ld;
    if (typeof fraction === 'number' && Number.isFinite(fraction)) {
      const f = clamp(fraction, 0, 1);
      state.from = Math.max(f, state.shown);
      state.until = clamp(target ?? f + 0.05, state.from, f >= 1 ? 1 : Math.max(state.from, 0.995));
      state.stageT = performance.now();
      state.tau = target === undefined ? PLAIN_STAGE_CREEP : LONG_STAGE_CREEP;
      if (f >= 1) state.shown = 1;
    }
    if (status !== undefined) {
      state.status = status;
      state.statusEl.textContent = translate(status);
      loader.classList.toggle('is-compiling', /shader/i.test(status));
    }
    this._loaderPaint();
  }

  /** Says that the page is about to start once more. */
  showRestart(): void {
    this._uncover();
    this.setLoading(0, 'The GPU is being reset, restarting…');
    this._isOver = true;
  }

  /** Shows why the game can't run; the next click reloads the page. */
  setLoadingError(message: string): void {
    const loader = this._loaderElement();
    if (!loader || this._isOver) return;
    this._isOver = true;
    this._uncover();
    this._ld ??= this._loaderState(loader);
    const state = this._ld;
    loader.classList.add('qx-error');
    loader.classList.remove('is-compiling');
    state.status = message;
    state.statusEl.textContent = message;
    state.stopped = true;
    cancelAnimationFrame(state.raf);
    findPart(loader, '.loader-note').textContent = translate(
      'Startup failed. Click anywhere to reload; if it keeps failing, update your graphics driver.',
    );
    loader.addEventListener('click', this._reload, { once: true });
  }

  /** Fills the bar and fades out; resolves once the screen is gone, which it never is after a failure. */
  hideLoader(): Promise<void> {
    const loader = this._loaderElement();
    if (!loader) return Promise.resolve();
    if (this._isOver) return new Promise(() => {});
    this._loaderGone ??= new Promise(resolve => {
      this.setLoading(1, 'Ready');
      loader.classList.remove('is-compiling');
      loader.classList.add('qx-hidden');
      setTimeout(() => {
        if (this._ld) {
          this._ld.stopped = true;
          cancelAnimationFrame(this._ld.raf);
        }
        loader.style.display = 'none';
        resolve();
      }, FADE_OUT);
    });
    return this._loaderGone;
  }

  /** Puts the screen back over a game that runs no longer, and frees the mouse for it. */
  private _uncover(): void {
    const loader = this._loaderElement();
    loader?.classList.remove('qx-hidden');
    loader?.style.removeProperty('display');
    if (document.pointerLockElement) document.exitPointerLock();
  }

  private _loaderElement(): HTMLElement | null {
    const loader = document.getElementById('loader');
    loader?.setAttribute('aria-label', translate('Loading Saltmere'));
    return loader;
  }

  private _loaderState(loader: HTMLElement): LoaderState {
    const now = performance.now();
    return {
      from: 0,
      until: 0.05,
      shown: 0,
      stageT: now,
      tau: PLAIN_STAGE_CREEP,
      status: '',
      t0: now,
      stopped: false,
      fill: findPart(loader, '.loader-fill'),
      pct: findPart(loader, '.loader-pct'),
      time: findPart(loader, '.loader-time'),
      statusEl: findPart(loader, '.loader-status'),
      raf: requestAnimationFrame(this._loaderFrame),
    };
  }

  private readonly _loaderFrame = (): void => {
    const state = this._ld;
    if (!state || state.stopped) return;
    this._loaderPaint();
    state.raf = requestAnimationFrame(this._loaderFrame);
  };

  private _loaderPaint(): void {
    const state = this._ld;
    if (!state) return;
    const now = performance.now();
    const creep = 1 - Math.exp(-(now - state.stageT) / state.tau);
    const aim = state.from + (state.until - state.from) * creep;
    const dt = Math.min(0.1, (now - (state.lastT ?? now)) / 1000);
    state.lastT = now;
    state.shown += (Math.max(aim, state.shown) - state.shown) * approach(9, dt);
    state.fill.style.transform = `scaleX(${Math.max(0.02, state.shown).toFixed(4)})`;
    state.pct.textContent = `${Math.floor(state.shown * 100)}%`;
    const seconds = Math.floor((now - state.t0) / 1000);
    state.time.textContent = `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
  }
}
