/*
 * Builds the panel and the rail as two separate elements over one set of tabs: each tab has a
 * button in the tab bar, a second one in the rail, and a page. `addTab` puts all three in place,
 * and `selectTab` is where the active tab changes, together with its marks, its scroll position
 * and the stored choice. Photo mode, help and opening or closing go out through the actions;
 * `setOpen` is told the result and moves only input and focus.
 */
import type { ControlHost } from './controls/ControlHost.ts';
import { PanelTab } from './controls/PanelTab.ts';
import { blurWithin, makeElement } from './elements.ts';
import { iconSvg } from './icons.ts';
import { translate } from './translation.ts';
import './SettingsSheet.css';

/**
 * The storage key of the last chosen tab; under another name the choice made so far would be
 * forgotten.
 */
export const TAB_KEY = 'saltmere.ui.tab';

/**
 * The first three are taken out of their object before they are called, so they can't rely on
 * `this`. `photoMode` and `toggleHelp` also serve as click listeners and receive the event.
 */
export interface SettingsSheetActions {
  photoMode(): void;
  toggleHelp(): void;
  togglePanel(open?: boolean): void;
  /** closes menus and tooltips that belong to what is about to move */
  closeFloating(): void;
}

/**
 * The button shows only an icon, so its name for screen readers comes from `label`, or from the
 * tip, shortcut included, when none is given.
 */
function iconButton(
  className: string,
  icon: string,
  tip: string,
  onClick: () => void,
  label = tip,
): HTMLElement {
  const button = makeElement('button', className, {
    type: 'button',
    'aria-label': translate(label),
    'data-tip': tip,
    html: iconSvg(icon),
  });
  button.addEventListener('click', onClick);
  return button;
}

/** The settings panel along the right edge, and the narrow rail that stands there while it is closed. */
export class SettingsSheet {
  /**
   * Keeps the order in which tabs were added, which is also the order the arrow keys follow.
   */
  readonly tabs = new Map<string, PanelTab>();
  activeTab?: PanelTab;
  readonly panel: HTMLElement;
  readonly rail: HTMLElement;
  /**
   * The bar, the pages and the rail's tab list exist before the constructor body runs, so the
   * build methods can insert them.
   */
  readonly tabBar = makeElement('div', 'qx-tabs', {
    role: 'tablist',
    'aria-label': translate('Settings sections'),
  });
  readonly pages = makeElement('div', 'qx-pages');
  readonly railTabs = makeElement('div', 'qx-rail-tabs');
  private readonly _host: ControlHost;
  private readonly _actions: SettingsSheetActions;

  constructor(host: ControlHost, actions: SettingsSheetActions) {
    this._host = host;
    this._actions = actions;
    // Both build methods read `_actions`, so it has to be set before them.
    this.panel = this._buildPanel();
    this.rail = this._buildRail();
    this.tabBar.addEventListener('keydown', event => this._onTabKey(event));
    this.pages.addEventListener('scroll', () => actions.closeFloating(), { passive: true });
    this.setOpen(false);
  }

  /** The tab of that id, made when there is none yet. The tab of an earlier run takes over when it comes. */
  addTab(id: string, label = id, iconName = id): PanelTab {
    const key = String(id);
    const existing = this.tabs.get(key);
    if (existing) return existing;
    const tab = new PanelTab(this._host, key, label, iconName);
    this.tabs.set(key, tab);
    this.tabBar.append(tab.btn);
    this.railTabs.append(tab.railBtn);
    this.pages.append(tab.page);
    // The first tab opens at once, so that there is always a page, and the stored one replaces it
    // when added. Neither is stored here, or the first tab would overwrite the remembered id
    // before its tab came.
    if (!this.activeTab || storedTab() === key) this.selectTab(key, false);
    return tab;
  }

  getTab(id: string): PanelTab | undefined {
    return this.tabs.get(String(id));
  }

  selectTab(id: string, store = true): PanelTab | undefined {
    const tab = this.getTab(id);
    // An unknown id gives undefined and changes nothing; the tab that is already active is
    // returned without being stored again.
    if (!tab || tab === this.activeTab) return tab;
    if (this.activeTab) {
      // All pages scroll in one shared element, so each tab remembers its own position. It is read
      // before the page is hidden, since less content would cut it short.
      this.activeTab._scroll = this.pages.scrollTop;
      this._mark(this.activeTab, false);
    }
    this._mark(tab, true);
    this.activeTab = tab;
    // Comes after the new page is shown: while it was hidden there might be nothing to scroll, and
    // the position would be lost.
    this.pages.scrollTop = tab._scroll;
    tab.refresh();
    this._actions.closeFloating();
    // A button outside the page measures 0; by the next frame a sheet that was filled while being
    // built can be in place.
    requestAnimationFrame(() => this._revealButton(tab.btn));
    if (store) storeTab(tab.id);
    return tab;
  }

  /** Whichever of panel and rail is away takes neither focus nor input. */
  setOpen(open: boolean): void {
    this.panel.inert = !open;
    this.rail.inert = open;
    if (open) this.activeTab?.refresh();
    else blurWithin(this.panel);
  }

  private _mark(tab: PanelTab, active: boolean): void {
    tab.btn.setAttribute('aria-selected', String(active));
    // The Tab key stops only at the active tab's button; the arrow keys lead to the others.
    tab.btn.tabIndex = active ? 0 : -1;
    tab.btn.classList.toggle('is-active', active);
    tab.railBtn.classList.toggle('is-active', active);
    tab.page.hidden = !active;
  }

  private _revealButton(button: HTMLElement): void {
    const bar = this.tabBar;
    const left = button.offsetLeft - 4;
    const right = button.offsetLeft + button.offsetWidth + 4;
    // Scrolls no further than needed, with 4 pixels to spare: in a bar 200 wide, a button from 180
    // to 240 needs its right edge at 244, so the bar scrolls to 44.
    if (left < bar.scrollLeft) bar.scrollLeft = left;
    else if (right > bar.scrollLeft + bar.clientWidth) bar.scrollLeft = right - bar.clientWidth;
  }

  private _onTabKey(event: KeyboardEvent): void {
    const forward = event.code === 'ArrowRight';
    if (!forward && event.code !== 'ArrowLeft') return;
    event.preventDefault();
    event.stopPropagation();
    // Hidden tabs are left out, so the arrows never land on a button that can't be seen.
    const visible = [...this.tabs.values()].filter(tab => !tab.btn.hidden);
    const current = this.activeTab ? visible.indexOf(this.activeTab) : -1;
    // Wraps around at both ends: with three tabs, left from the first is (0 + 2) % 3, the last.
    // With none visible the index is NaN and nothing is selected.
    const next = visible[(current + (forward ? 1 : visible.length - 1)) % visible.length];
    if (!next) return;
    this.selectTab(next.id);
    next.btn.focus();
  }

  private _buildPanel(): HTMLElement {
    // `togglePanel` is wrapped in a function below, or the click event would arrive as its `open`
    // argument.
    const { photoMode, toggleHelp, togglePanel } = this._actions;
    const header = makeElement(
      'header',
      'qx-panel-head',
      {},
      makeElement('h2', '', { text: 'Settings' }),
      iconButton('qx-icon-btn', 'viewfinder', 'Photo mode (P)', photoMode),
      iconButton('qx-icon-btn', 'help', 'Controls (F1)', toggleHelp),
      iconButton('qx-icon-btn', 'chevrons-right', 'Collapse (H)', () => togglePanel(false)),
    );
    const footer = makeElement('footer', 'qx-panel-foot', {
      html: '<span><kbd>H</kbd>Hide</span><span><kbd>F1</kbd>Controls</span><span><kbd>P</kbd>Photo mode</span>',
    });
    return makeElement(
      'aside',
      'qx-panel qx-glass qx-interactive',
      { 'aria-label': translate('Settings') },
      header,
      this.tabBar,
      this.pages,
      footer,
    );
  }

  private _buildRail(): HTMLElement {
    const { toggleHelp, togglePanel } = this._actions;
    const open = iconButton(
      'qx-rail-btn',
      'sliders',
      'Settings (H)',
      () => togglePanel(true),
      'Open settings',
    );
    const help = iconButton('qx-rail-btn', 'help', 'Controls (F1)', toggleHelp, 'Controls');
    for (const button of [open, help]) button.dataset.tipSide = 'left';
    return makeElement(
      'nav',
      'qx-rail qx-glass qx-interactive',
      { 'aria-label': translate('Settings') },
      open,
      makeElement('i', 'qx-rail-sep'),
      this.railTabs,
      makeElement('i', 'qx-rail-sep'),
      help,
    );
  }
}

function storedTab(): string | null {
  try {
    // Reading storage can itself throw where the browser blocks it, so the access has to be inside
    // the `try`.
    return localStorage.getItem(TAB_KEY);
  } catch {
    return null; // without storage the first tab opens
  }
}

function storeTab(id: string): void {
  try {
    localStorage.setItem(TAB_KEY, id);
  } catch {
    // without storage nothing is remembered
  }
}
