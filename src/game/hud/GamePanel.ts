import { blurWithin, findPart, makeElement } from '../../ui/elements.ts';
import { isolate } from '../../ui/isolate.ts';
import { translate } from '../../ui/translation.ts';
import './GamePanel.css';

/** Markup in the player's language. */
export interface PanelContent {
  heading: string;
  sub: string;
  list: string;
  foot: string;
}

export type PanelActions = Readonly<Record<string, (id: string) => void>>;

interface ButtonOptions {
  /** What the action is done to. */
  id?: string | number;
  look?: 'ghost' | 'small' | 'ghost small';
  disabled?: boolean;
  title?: string;
}

/** A button that runs one of its panel's actions. */
export function panelButton(
  action: string,
  text: string,
  { id = '', look, disabled = false, title }: ButtonOptions = {},
): string {
  const classes = ['gm-btn', ...(look?.split(' ') ?? []).map(name => `is-${name}`)].join(' ');
  const hint = title ? ` title="${translate(title)}"` : '';
  const off = disabled ? ' disabled' : '';
  return `<button type="button" class="${classes}" data-action="${action}" data-id="${id}"${hint}${off}>${text}</button>`;
}

/** A panel in the middle of the view, which is written anew whenever the game's state changes. */
export class GamePanel {
  readonly el: HTMLElement;

  constructor(className: string, actions: PanelActions) {
    this.el = makeElement('section', `gm-panel ${className} qx-glass qx-interactive`, {
      html: '<header><h2></h2><p></p></header><div class="gm-list"></div><footer></footer>',
    });
    isolate(this.el);
    this.el.addEventListener('click', event => {
      const button = event.target instanceof Element && event.target.closest<HTMLElement>('button');
      if (!button) return;
      // The keys belong to the game again.
      button.blur();
      actions[button.dataset.action ?? '']?.(button.dataset.id ?? '');
    });
  }

  render({ heading, sub, list, foot }: PanelContent): void {
    findPart(this.el, 'h2').textContent = heading;
    findPart(this.el, 'header p').textContent = sub;
    // The list's element stays, and with it the place to which it was scrolled.
    findPart(this.el, '.gm-list').innerHTML = list;
    findPart(this.el, 'footer').innerHTML = foot;
  }

  setOpen(open: boolean): void {
    this.el.classList.toggle('is-open', open);
    if (!open) blurWithin(this.el);
  }
}
