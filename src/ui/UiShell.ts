/*
 * Builds the interface under one root and joins its parts. The HUD, sheets, overlay, tooltip and
 * dropdown do their own work, while the shell holds the flags for what is open and decides what
 * closes what. Window and document listeners feed it: keys switch the sheets and photo mode,
 * pointer events tell whether the pointer is over the interface, and both count as activity that
 * holds off dimming. The toggle methods change state and call a hook; the private switch methods
 * also hand a borrowed mouse back. An interval and the listeners run until dispose().
 */
import './styles/shell.css';
import { BorrowedMouse } from './BorrowedMouse.ts';
import type { ControlHost, RegisteredControl } from './controls/ControlHost.ts';
import type { PanelTab } from './controls/PanelTab.ts';
import { DropdownMenu } from './DropdownMenu.ts';
import { blurWithin, isEditableTarget, makeElement } from './elements.ts';
import { HelpSheet } from './HelpSheet.ts';
import type { BoatGauges } from './hud/BoatGaugeCluster.ts';
import type { DepthReading } from './hud/DepthGauge.ts';
import type { FrameStats } from './hud/FrameStatsBlock.ts';
import { Hud } from './hud/Hud.ts';
import { type Hook, invokeGuarded } from './invokeGuarded.ts';
import { isolate } from './isolate.ts';
import { LoadingScreen } from './LoadingScreen.ts';
import { SettingsSheet } from './SettingsSheet.ts';
import { StartOverlay } from './StartOverlay.ts';
import { Tooltip } from './Tooltip.ts';

/**
 * In milliseconds, like the two below. Idleness is noticed only on a tick, so dimming comes a
 * little after IDLE_AFTER.
 */
const TICK = 250;
const IDLE_AFTER = 5000;
const PHOTO_HINT_TIME = 2400;

/**
 * The interface layer over the view. Every other room speaks to the player through it, and it keeps
 * interface and game apart: what starts on an interface element never reaches the game's input.
 */
export class UiShell implements ControlHost {
  readonly container: HTMLElement;
  readonly root = makeElement('div', 'qx-root', { 'data-panel': 'closed' });
  readonly hud: HTMLElement;
  readonly photoHint = makeElement('div', 'qx-photo-hint qx-glass', {
    html: '<kbd>P</kbd><span>Exit photo mode</span>',
  });
  readonly rail: HTMLElement;
  readonly panel: HTMLElement;
  readonly helpEl: HTMLElement;
  readonly startEl: HTMLElement;
  readonly tipEl: HTMLElement;

  /** Of the view, for whatever panel or sheet needs it. */
  readonly mouse = new BorrowedMouse();

  /**
   * The tick, refresh and resetAll walk this set.
   */
  readonly _controls = new Set<RegisteredControl>();
  _panelOpen = false;
  _photo = false;
  _help = false;
  _start = false;
  /**
   * What the last pointer event found; isPointerOverUI weighs it against the other reasons.
   */
  private _overUI = false;
  /**
   * A count, not a flag: when two drags overlap, the end of the first must not end the state.
   */
  private _drag = 0;
  private _idle = false;
  private _lastAct = performance.now();

  /**
   * The hooks for photo mode, panel and help run after the flag has changed, so a handler reads
   * the new state. When one sheet replaces another, the hook of the closing sheet runs first.
   */
  onPhotoMode?: Hook<[on: boolean]>;
  onPanelInteract?: Hook<[event: PointerEvent]>;
  onPanelToggle?: Hook<[open: boolean]>;
  onHelpToggle?: Hook<[open: boolean]>;
  onReplayGuide?: Hook<[]>;
  /** opening the panel or the help gives the player the mouse back */
  releasePointerOnPanel = true;

  private readonly _hud: Hud;
  private readonly _settings: SettingsSheet;
  private readonly _helpSheet: HelpSheet;
  private readonly _startOverlay = new StartOverlay();
  private readonly _loading = new LoadingScreen();
  private readonly _tooltip: Tooltip;
  /**
   * Field initializers run in order, so `root` has to stay above this line.
   */
  private readonly _dropdown = new DropdownMenu(this.root);
  private readonly _listeners = new AbortController();
  private readonly _timer: ReturnType<typeof setInterval>;
  private _photoT?: ReturnType<typeof setTimeout>;

  constructor(container: HTMLElement = document.body) {
    this.container = container;
    document.getElementById('fps')?.remove();
    this._hud = new Hud(() => this._activity());
    // The sheet acts on the shell through these. Panel and help go through the switch methods, so
    // that closing the last sheet here returns the mouse just as a key does.
    this._settings = new SettingsSheet(this, {
      photoMode: () => this.setPhotoMode(true),
      toggleHelp: () => this._switchHelp(),
      togglePanel: open => this._switchPanel(open),
      closeFloating: () => this._closeFloating(),
    });
    this._helpSheet = new HelpSheet(
      () => this._switchHelp(false),
      () => invokeGuarded(this.onReplayGuide),
    );
    this._tooltip = new Tooltip(this.root, () => this._drag > 0 || isPointerLocked());
    this.hud = this._hud.el;
    this.rail = this._settings.rail;
    this.panel = this._settings.panel;
    this.helpEl = this._helpSheet.helpEl;
    this.startEl = this._startOverlay.startEl;
    this.tipEl = this._tooltip.tipEl;
    this.root.append(this.hud, this.photoHint, this.rail, this.panel, this.helpEl, this.startEl, this.tipEl);
    // A key such as Space on a focused button stays inside these elements, while H still gets
    // through to the window.
    for (const element of [this.panel, this.rail, this.helpEl, this.startEl]) isolate(element);
    container.append(this.root);
    // Needs the panel, rail and help elements assigned above.
    this._bindGlobal();
    this._timer = setInterval(() => this._tick(), TICK);
  }

  // The HUD

  toast(text: string, life?: number): () => void {
    return this._hud.toasts.toast(text, life);
  }

  setStats(stats?: FrameStats): void {
    this._hud.stats.setStats(stats);
  }

  setMode(mode?: string | null): void {
    this._hud.setMode(mode);
  }

  setPrompt(key?: string | null, text?: string | null): void {
    this._hud.setPrompt(key, text);
  }

  setBoatGauges(gauges?: BoatGauges): void {
    this._hud.boat.setBoatGauges(gauges);
  }

  setDepth(reading?: DepthReading): void {
    this._hud.depth.setDepth(reading);
  }

  // The settings panel and the help sheet

  get tabs(): ReadonlyMap<string, PanelTab> {
    return this._settings.tabs;
  }

  get activeTab(): PanelTab | undefined {
    return this._settings.activeTab;
  }

  addTab(id: string, label?: string, iconName?: string): PanelTab {
    return this._settings.addTab(id, label, iconName);
  }

  getTab(id: string): PanelTab | undefined {
    return this._settings.getTab(id);
  }

  selectTab(id: string, store?: boolean): PanelTab | undefined {
    return this._settings.selectTab(id, store);
  }

  get panelOpen(): boolean {
    return this._panelOpen;
  }

  /**
   * Returns the state it ends in; without an argument it flips the panel. Opening closes the help,
   * and toggleHelp does the reverse. Only opening calls the other method, and with false, so the
   * two can't go round in circles. Closing here leaves the mouse with the player.
   */
  togglePanel(open = !this._panelOpen): boolean {
    if (open === this._panelOpen) return open;
    this._panelOpen = open;
    this.root.dataset.panel = open ? 'open' : 'closed';
    // The panel has come or gone under a pointer that may be still, so the old finding no longer
    // holds.
    this._overUI = false;
    this._closeFloating();
    this._settings.setOpen(open);
    if (open) {
      this.toggleHelp(false);
      this._releasePointer();
    }
    this._activity();
    invokeGuarded(this.onPanelToggle, open);
    return open;
  }

  get helpOpen(): boolean {
    return this._help;
  }

  toggleHelp(open = !this._help): boolean {
    if (open === this._help) return open;
    this._help = open;
    if (open) {
      this.togglePanel(false);
      this._closeFloating();
      this._releasePointer();
    }
    // Looked at on each toggle, because the hook may be set long after the shell is built.
    this._helpSheet.guideEl.hidden = !this.onReplayGuide;
    this._helpSheet.setOpen(open);
    this._activity();
    invokeGuarded(this.onHelpToggle, open);
    return open;
  }

  private _releasePointer(): void {
    // With releasePointerOnPanel off, a sheet opens and the lock stays as it is.
    if (this.releasePointerOnPanel) this.mouse.take();
  }

  /**
   * The way for keys and the sheets' own buttons. If H is pressed while the help is open, the help
   * closes, but the panel is now open and the mouse stays out.
   */
  private _switchPanel(open?: boolean): void {
    this.togglePanel(open);
    this._returnMouse();
  }

  private _switchHelp(open?: boolean): void {
    this.toggleHelp(open);
    this._returnMouse();
  }

  /** Only when the player has put the last of them away: what closes to make room for another keeps the mouse. */
  private _returnMouse(): void {
    if (!this._panelOpen && !this._help) this.mouse.giveBack();
  }

  /** Every control re-reads its value. */
  refresh(): this {
    for (const control of this._controls) control.update();
    return this;
  }

  resetAll(): this {
    for (const control of this._controls) control.reset();
    return this;
  }

  // Photo mode

  get photoMode(): boolean {
    return this._photo;
  }

  setPhotoMode(on: boolean): void {
    if (on === this._photo) return;
    this._photo = on;
    this.root.classList.toggle('is-photo', on);
    if (on) {
      // Help and panel are never open together, so the help was the last sheet and the mouse goes
      // back to the view.
      if (this._help) this._switchHelp(false);
      this._closeFloating();
      // A button left with the focus would go on catching Space.
      blurWithin(this.root);
      this._pokePhotoHint();
    } else {
      clearTimeout(this._photoT);
      this.photoHint.classList.remove('is-on');
      this._activity();
    }
    this._overUI = false;
    invokeGuarded(this.onPhotoMode, on);
  }

  /**
   * Each call starts the time anew: moves at 0 and 2000 ms keep the hint up until 4400.
   */
  private _pokePhotoHint(): void {
    if (!this._photo) return;
    this.photoHint.classList.add('is-on');
    clearTimeout(this._photoT);
    this._photoT = setTimeout(() => this.photoHint.classList.remove('is-on'), PHOTO_HINT_TIME);
  }

  // The way into the game

  setLoading(fraction?: number, status?: string, target?: number): void {
    this._loading.setLoading(fraction, status, target);
  }

  setLoadingError(message: string): void {
    this._loading.setLoadingError(message);
  }

  /** Says that the page is about to start once more. */
  showRestart(): void {
    this._loading.showRestart();
  }

  hideLoader(): Promise<void> {
    return this._loading.hideLoader();
  }

  /** Resolves when the player starts. The callback may lock the pointer and start the sound. */
  showStartOverlay(onStart?: () => unknown): Promise<void> {
    // Set first, because H, P and isPointerOverUI go by it. A second call while the overlay waits
    // gets the pending promise, and its onStart is never run.
    this._start = true;
    this.root.classList.add('is-starting');
    return this._startOverlay.show(() => {
      this._start = false;
      this.root.classList.remove('is-starting');
      this._overUI = false;
      this._activity();
      // Last, so that the callback finds the start state already cleared. It still runs within the
      // player's click or key, which browsers require for pointer lock and sound.
      invokeGuarded(onStart);
    });
  }

  // Services for controls

  _dragStart(): void {
    this._drag++;
    this.root.classList.add('is-dragging');
    this._tooltip.hide();
  }

  _dragEnd(): void {
    // An end without a start stays at 0; at -1 the next drag would bring the count only to 0 and
    // go unnoticed.
    this._drag = Math.max(0, this._drag - 1);
    if (!this._drag) this.root.classList.remove('is-dragging');
  }

  get _menu(): HTMLElement | undefined {
    return this._dropdown._menu;
  }

  get _menuAnchor(): HTMLElement | undefined {
    return this._dropdown._menuAnchor;
  }

  _openMenu(
    anchor: HTMLElement,
    labels: readonly string[],
    selected: number,
    pick: (index: number) => void,
  ): void {
    this._dropdown.open(anchor, labels, selected, pick);
  }

  _closeMenu(refocus = false): void {
    this._dropdown.close(refocus);
  }

  private _closeFloating(): void {
    this._closeMenu();
    this._tooltip.hide();
  }

  // Interface and game apart

  /** While true, a click on the view does not take the mouse. */
  get isPointerOverUI(): boolean {
    // A drag counts even after the pointer has slid off its control. Under pointer lock the mouse
    // has no place on the page, so _overUI is left out.
    return this._drag > 0 || this._start || this._help || (this._overUI && !isPointerLocked());
  }

  dispose(): void {
    clearInterval(this._timer);
    // One abort removes the listeners on window and document; those on the shell's own elements go
    // with the elements.
    this._listeners.abort();
    this._hud.toasts.dispose();
    this._closeMenu();
    this.root.remove();
    this._controls.clear();
    this._settings.tabs.clear();
  }

  private _activity(): void {
    this._lastAct = performance.now();
    // Waking doesn't wait for a tick. The class is touched only on a change, as this runs on every
    // pointer move.
    if (this._idle) this._setIdle(false);
  }

  private _setIdle(idle: boolean): void {
    this._idle = idle;
    this.root.classList.toggle('is-idle', idle);
  }

  private _tick(): void {
    // Controls are asked again and again, so that values changed elsewhere show up; what isn't on
    // show is skipped.
    if (this._panelOpen && !this._photo) {
      for (const control of this._controls) if (control._isShown()) control.update();
    }
    const idle = performance.now() - this._lastAct > IDLE_AFTER;
    if (idle !== this._idle) this._setIdle(idle);
  }

  private _bindGlobal(): void {
    const { signal } = this._listeners;
    for (const element of [this.panel, this.rail]) {
      element.addEventListener('pointerdown', event => {
        this._activity();
        invokeGuarded(this.onPanelInteract, event);
      });
    }
    for (const element of [this.panel, this.rail, this.helpEl]) {
      // a button clicked with the mouse gives the keys back to the game
      element.addEventListener('click', event => {
        const button = event.target instanceof Element ? event.target.closest('button') : null;
        // `detail` counts mouse clicks and is 0 when Enter or Space pressed the button; then the
        // focus has to stay for the keyboard user. Buttons with qx-dd keep it in either case.
        if (event.detail > 0 && !button?.classList.contains('qx-dd')) button?.blur();
      });
    }
    const passive = { passive: true, signal };
    const capture = { passive: true, capture: true, signal };
    // Runs while the event bubbles, so an element nearer the target can keep a key from it. The
    // next listener captures, and so counts even those keys as activity.
    window.addEventListener('keydown', event => this._onKey(event), { signal });
    window.addEventListener('keydown', () => this._activity(), capture);
    window.addEventListener('wheel', () => this._activity(), capture);
    window.addEventListener('pointermove', event => this._onPointerMove(event), passive);
    window.addEventListener('pointerdown', event => this._onPointerDown(event), capture);
    window.addEventListener('resize', () => this._onResize(), { signal });
    window.addEventListener('blur', () => this._leaveUI(), { signal });
    document.addEventListener(
      'pointerout',
      event => {
        // With no relatedTarget the pointer has left the page, and no move will come to correct
        // the flag.
        if (!event.relatedTarget) this._overUI = false;
      },
      passive,
    );
    document.addEventListener('pointerlockchange', () => this._onLockChange(), { signal });
  }

  private _onPointerMove(event: PointerEvent): void {
    const locked = isPointerLocked();
    this._overUI = !locked && isInterfaceElement(event.target);
    this._activity();
    if (!locked) this._pokePhotoHint();
  }

  private _onPointerDown(event: PointerEvent): void {
    const { target } = event;
    const overInterface = isInterfaceElement(target);
    // A tap may come with no move before it. The capture phase brings the flag up to date before
    // handlers on the view ask for it.
    this._overUI = overInterface && !isPointerLocked();
    // A press in the open menu or on its anchor is left to them; any other closes the menu.
    if (target instanceof Node && !this._menu?.contains(target) && !this._menuAnchor?.contains(target)) {
      this._closeMenu();
    }
    // A press on the view takes the focus off the controls, so that keys go to the game again.
    if (!overInterface) blurWithin(this.root);
    this._tooltip.hide();
  }

  /**
   * The browser can end the lock by itself, so the shell follows the event and not its own calls.
   */
  private _onLockChange(): void {
    const locked = isPointerLocked();
    this.root.classList.toggle('is-locked', locked);
    if (locked) {
      this._leaveUI();
      this._closeMenu();
      blurWithin(this.root);
    } else this._activity();
  }

  private _onResize(): void {
    this._closeFloating();
    this._hud.redraw();
  }

  private _leaveUI(): void {
    this._overUI = false;
    this._tooltip.hide();
  }

  private _onKey(event: KeyboardEvent): void {
    // Typing in a field and shortcuts with Ctrl, Meta or Alt are not for the shell.
    if (isEditableTarget(event.target) || event.ctrlKey || event.metaKey || event.altKey) return;
    if (event.code === 'F1' || event.key === '?') {
      // Before the check for repeats, so that a held F1 doesn't bring up the browser's own help
      // either.
      event.preventDefault();
      if (event.repeat) return;
      // Does nothing, and calls no hook, when photo mode is already off.
      this.setPhotoMode(false);
      this._switchHelp();
    } else if (event.code === 'Escape') {
      // One layer for each press: the menu, then the help, then the panel.
      if (this._menu) this._closeMenu(true);
      else if (this._help) this._switchHelp(false);
      else if (this._panelOpen) this._switchPanel(false);
    } else if (!event.repeat && !this._start) {
      // The start overlay bars only H and P; F1 and Escape still work, so the help can be read
      // over it.
      if (event.code === 'KeyH') {
        this.setPhotoMode(false);
        this._switchPanel();
      } else if (event.code === 'KeyP') this.setPhotoMode(!this._photo);
    }
  }
}

function isPointerLocked(): boolean {
  return document.pointerLockElement !== null;
}

function isInterfaceElement(target: EventTarget | null): boolean {
  // closest() also tests the element itself; window and document are event targets but not
  // Elements, and count as outside.
  return target instanceof Element && target.closest('.qx-interactive') !== null;
}
