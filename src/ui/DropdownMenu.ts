/*
 * Builds a listbox of buttons when asked, places it in window coordinates next to its anchor, and
 * removes it from the page on close. The menu and its anchor are set and cleared together, and
 * `open` closes an earlier menu first, so there is at most one. Clicks and keys inside the menu
 * end in `close`, which can hand the focus back to the anchor.
 */
import { clamp } from '../math/numbers.ts';
import { makeElement } from './elements.ts';
import { iconSvg } from './icons.ts';
import { isolate } from './isolate.ts';

const MARGIN = 8;
const GAP = 6;

/** The one open option menu of the shell. */
export class DropdownMenu {
  _menu?: HTMLElement;
  _menuAnchor?: HTMLElement;
  private readonly _root: HTMLElement;

  constructor(root: HTMLElement) {
    this._root = root;
  }

  open(
    anchor: HTMLElement,
    labels: readonly string[],
    selected: number,
    pick: (index: number) => void,
  ): void {
    this.close();
    const options = labels.map((label, i) => {
      const chosen = i === selected;
      const option = makeElement(
        'button',
        `qx-option${chosen ? ' is-active' : ''}`,
        { type: 'button', role: 'option', 'aria-selected': String(chosen), tabindex: -1 },
        makeElement('span', '', { text: label }),
      );
      if (chosen) option.insertAdjacentHTML('beforeend', iconSvg('check'));
      option.addEventListener('click', event => {
        pick(i);
        // A click made with the keyboard has detail 0 and returns the focus to the anchor; a click
        // with the mouse leaves it.
        this.close(event.detail === 0);
      });
      return option;
    });
    const menu = makeElement('div', 'qx-menu qx-interactive', { role: 'listbox' }, ...options);
    menu.addEventListener('keydown', event => this._onKey(event, options));
    isolate(menu);
    this._root.append(menu);
    // Comes after the append, since a detached menu measures 0 by 0.
    this._place(menu, anchor);
    anchor.setAttribute('aria-expanded', 'true');
    this._menu = menu;
    this._menuAnchor = anchor;
    menu.classList.add('is-open');
    // With nothing selected (-1) the first option gets the focus; an empty list opens without any.
    const focused = options[Math.max(0, selected)];
    if (!focused) return;
    // Centres the option: at offset 300 and 30 high in a menu of 200, it scrolls to 300 - 85 =
    // 215.
    menu.scrollTop = Math.max(0, focused.offsetTop - (menu.clientHeight - focused.offsetHeight) / 2);
    focused.focus({ preventScroll: true });
  }

  close(refocus = false): void {
    const anchor = this._menuAnchor;
    if (!this._menu || !anchor) return;
    this._menu.remove();
    this._menu = undefined;
    this._menuAnchor = undefined;
    anchor.setAttribute('aria-expanded', 'false');
    if (refocus) anchor.focus({ preventScroll: true });
  }

  private _onKey(event: KeyboardEvent, options: readonly HTMLElement[]): void {
    // This is -1 when no option has the focus, and ArrowDown then goes to the first.
    const current = options.indexOf(document.activeElement as HTMLElement);
    const last = options.length - 1;
    const targets: Readonly<Record<string, number>> = {
      ArrowDown: Math.min(last, current + 1),
      ArrowUp: Math.max(0, current - 1),
      Home: 0,
      End: last,
    };
    const target = targets[event.code];
    if (target !== undefined) options[target]?.focus();
    else if (event.code === 'Escape' || event.code === 'Tab') this.close(true);
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  /** Below the anchor with right edges aligned, or above it where the window ends. */
  private _place(menu: HTMLElement, anchor: HTMLElement): void {
    const at = anchor.getBoundingClientRect();
    menu.style.minWidth = `${Math.round(at.width)}px`;
    const width = menu.offsetWidth;
    const height = menu.offsetHeight;
    let top = at.bottom + GAP;
    // In a window 800 high, an anchor from 700 to 730 and a menu of 200 would end at 936, past
    // 792, so the top becomes 494.
    if (top + height > innerHeight - MARGIN) top = Math.max(MARGIN, at.top - GAP - height);
    // The inner maximum keeps the upper bound from falling below the lower when the menu is wider
    // than the window.
    const left = clamp(at.right - width, MARGIN, Math.max(MARGIN, innerWidth - width - MARGIN));
    menu.style.top = `${Math.round(top)}px`;
    menu.style.left = `${Math.round(left)}px`;
  }
}
