/*
 * Turns a fixed table of keys into markup once, in the constructor, and from then on only shows
 * and hides the resulting dialog. The close button and a click on the backdrop don't hide it
 * themselves: they call `onClose`, and the visible state changes in `setOpen` alone. There the
 * `hidden` attribute and the class `is-open` change at different moments, which leaves time for a
 * fade both ways.
 */
import { blurWithin, makeElement } from './elements.ts';
import { iconSvg } from './icons.ts';
import { keyCapText } from './keyCapText.ts';
import { translate } from './translation.ts';
import './HelpSheet.css';

/** Keys, what they do, and a smaller second line. A key of several words makes several caps. */
type Row = readonly [keys: readonly string[], text: string, more?: string];

/**
 * Titles and texts go into the markup as they stand, so a `<` or `&` in them has to be written as
 * an entity. The key 'mouse' in lower case stands for an icon instead of a letter.
 */
const SECTIONS: readonly (readonly [title: string, rows: readonly Row[]])[] = [
  [
    'Move',
    [
      [['W', 'A', 'S', 'D'], 'Move'],
      [['mouse'], 'Look around', 'Click to capture'],
      [['Shift'], 'Sprint, boat boost'],
      [['Space'], 'Jump, swim up'],
      [['C'], 'Dive'],
    ],
  ],
  [
    'Interact',
    [
      [['E'], 'Interact', 'Board, helm, step ashore, trade'],
      [['V'], 'Boat camera', '1st / 3rd person'],
      [['R'], 'Fishing rod', 'Take out / put away'],
      [['LMB'], 'Cast, strike, reel', 'Hold to wind up / reel'],
      [['RMB'], 'Reel in an empty line'],
      [['I'], 'Cooler and fish log'],
      [['G'], 'Sleep aboard until dawn'],
      [['F'], 'Free camera'],
      [['T'], 'Let time run, or stop it'],
      [['L'], 'Flashlight'],
      [['M'], 'Mute'],
    ],
  ],
  [
    'Interface',
    [
      [['H'], 'Settings panel'],
      [['P'], 'Photo mode', 'Hides all interface'],
      [['F1', '?'], 'This sheet'],
      [['Esc'], 'Release the mouse'],
    ],
  ],
];

/**
 * Milliseconds between losing `is-open` and being hidden; a longer fade in the style sheet would
 * be cut off.
 */
const FADE_OUT = 280;

/** The sheet that lists every control, over a dimmed view. */
export class HelpSheet {
  /**
   * The backdrop with the card in it. It is built here but not put into the page, which is left to
   * the owner.
   */
  readonly helpEl: HTMLElement;
  /** How to play, and the way back to the first lesson. */
  readonly guideEl: HTMLElement;
  private readonly _close: HTMLElement;
  private _hideTimer?: ReturnType<typeof setTimeout>;

  constructor(onClose: () => void, onReplayGuide: () => void) {
    this._close = makeElement('button', 'qx-icon-btn', {
      type: 'button',
      'aria-label': translate('Close'),
      'data-tip': 'Close (F1)',
      html: iconSvg('close'),
    });
    this._close.addEventListener('click', onClose);
    const replay = makeElement('button', 'gm-btn is-ghost', { type: 'button', text: 'Replay the guide' });
    replay.addEventListener('click', onReplayGuide);

    const heading = makeElement('div', '', {
      html: '<h2 id="qx-help-title">Controls</h2><p>Click the view to capture the mouse. Esc releases it.</p>',
    });
    const sections = makeElement('div', 'qx-help-sections', { html: SECTIONS.map(sectionMarkup).join('') });
    const guideText = makeElement('p', '', {
      html: '<b>How to play:</b> <span>catch fish, sell them to Joe at the fish stand by the pier, and buy upgrades from Marta at the chandlery by the boathouse. Both are on the map (lower right).</span>',
    });
    this.guideEl = makeElement('div', 'qx-help-guide', {}, guideText, replay);
    const card = makeElement(
      'div',
      'qx-help-card qx-glass',
      {},
      makeElement('header', 'qx-help-head', {}, heading, this._close),
      sections,
      this.guideEl,
    );
    this.helpEl = makeElement(
      'div',
      'qx-help qx-interactive',
      { role: 'dialog', 'aria-modal': 'true', 'aria-labelledby': 'qx-help-title', hidden: true },
      card,
    );
    this.helpEl.addEventListener('click', event => {
      // Clicks on the card bubble up to here too, but with another target, so only the bare
      // backdrop closes the sheet.
      if (event.target === this.helpEl) onClose();
    });
  }

  setOpen(open: boolean): void {
    // Without this, a sheet opened again within 280 ms of closing would be hidden by the timer of
    // that earlier close.
    clearTimeout(this._hideTimer);
    if (open) {
      this.helpEl.hidden = false;
      void this.helpEl.offsetWidth; // so that the fade has a state to start from
      this.helpEl.classList.add('is-open');
      // The focus moves to the close button only when the mouse is free; while an element holds
      // it, the focus stays put.
      if (!document.pointerLockElement) this._close.focus({ preventScroll: true });
      return;
    }
    this.helpEl.classList.remove('is-open');
    // Done at the start of the fade, because the sheet stays displayed for another 280 ms.
    blurWithin(this.helpEl);
    this._hideTimer = setTimeout(() => {
      this.helpEl.hidden = true;
    }, FADE_OUT);
  }
}

function sectionMarkup([title, rows]: (typeof SECTIONS)[number]): string {
  return `<section><h3>${title}</h3><dl>${rows.map(rowMarkup).join('')}</dl></section>`;
}

/**
 * Makes one cap for each key, side by side in a single `dt`: ['F1', '?'] gives two `kbd` elements,
 * and a row without `more` gets no second line.
 */
function rowMarkup([keys, text, more]: Row): string {
  const caps = keys.map(key =>
    key === 'mouse'
      ? `<kbd role="img" aria-label="${translate('Mouse')}">${iconSvg('mouse')}</kbd>`
      : `<kbd>${keyCapText(key)}</kbd>`,
  );
  // Goes by the count and not by the letters: any other row of four keys would get the same
  // layout.
  const wasd = keys.length === 4 ? ' class="qx-wasd"' : '';
  return `<div><dt${wasd}>${caps.join('')}</dt><dd>${text}${more ? `<small>${more}</small>` : ''}</dd></div>`;
}
