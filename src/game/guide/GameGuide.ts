/*
 * Shows the pages of the guide over the game and, while they are closed, lets the coach give its
 * tips. A countdown in update opens the first page when no finished guide is on record, and only
 * runs while nothing else covers the view. Once open, the guide catches keys and mouse presses
 * before other listeners, keeps the mouse free and tells the way to the vendors on its last page.
 * Guide and coach share one set of seen flags, so a replay resets both.
 */
import { findPart, makeElement } from '../../ui/elements.ts';
import { translate } from '../../ui/translation.ts';
import type { UiShell } from '../../ui/UiShell.ts';
import type { Game } from '../Game.ts';
import type { Minimap } from '../minimap/Minimap.ts';
import { chandlerySite, fishStandSite } from '../places/sites.ts';
import { Coach } from './Coach.ts';
import type { CoachTip } from './coachTips.ts';
import { compassPoint } from './compassPoint.ts';
import { guidePages, pageMarkup } from './guidePages.ts';
import { SeenFlags } from './SeenFlags.ts';
import './GameGuide.css';

/** Seconds between the start of the first game and its guide. */
const FIRST_WAIT = 0.8;
const WHERE_INTERVAL = 0.25;
const LAST_PAGE = guidePages.length - 1;
/**
 * The keys must match the data-where ids in the markup of the last page, since _tellWay looks the
 * spans up by them.
 */
const SITES = { joe: fishStandSite, marta: chandlerySite };

/** Teaches a new player the game: three pages at the first start, then tips as things come up. */
export class GameGuide {
  open = false;
  step = 0;
  private readonly _seen = new SeenFlags();
  private readonly _coach: Coach;
  private readonly _overlay: HTMLElement;
  /** Seconds until the guide opens by itself; negative: never. */
  private _wait: number;
  private _whereDue = 0;

  constructor(
    readonly ui: UiShell,
    readonly game: Game,
    private readonly _minimap?: Pick<Minimap, 'highlight'>,
  ) {
    // Zero would still count as waiting, so a negative number switches the countdown off.
    this._wait = this._seen.has('intro') ? -1 : FIRST_WAIT;
    this._coach = new Coach(game, this._seen);
    const card = makeElement('div', 'gm-guide-card qx-glass', {
      role: 'dialog',
      'aria-modal': 'true',
      'aria-live': 'polite',
      html: `<span class="gm-eyebrow"></span><h2></h2><div class="gm-guide-body"></div>
        <footer><span class="gm-guide-dots">${guidePages.map(() => '<i></i>').join('')}</span>
          <span class="gm-guide-hint">Enter · Esc to skip</span>
          <button type="button" class="gm-btn is-ghost">Skip</button>
          <button type="button" class="gm-btn gm-guide-next">Next</button></footer>`,
    });
    this._overlay = makeElement('div', 'gm-guide qx-interactive', {}, card);
    // One listener serves both buttons: a click on any button but Next skips the guide.
    this._overlay.addEventListener('click', event => {
      const button = event.target instanceof Element && event.target.closest('button');
      if (!button) return;
      if (button.classList.contains('gm-guide-next')) this.next();
      else this.close();
    });
    ui.root.append(this._overlay);
    ui.hud.append(this._coach.el);
    // Ahead of everybody else: what turns a page must not do anything more.
    window.addEventListener('keydown', event => this._onKey(event), true);
    window.addEventListener('mousedown', event => this._onPress(event), true);
  }

  /**
   * Fills the card and opens it if it was closed; the page must be an index into guidePages.
   */
  show(page: number): void {
    const { eyebrow, title } = guidePages[page];
    const write = (selector: string, text: string) => {
      findPart(this._overlay, selector).textContent = translate(text);
    };
    this.step = page;
    write('.gm-eyebrow', eyebrow);
    write('h2', title);
    write('.gm-guide-next', page === LAST_PAGE ? "Let's fish" : 'Next');
    findPart(this._overlay, '.gm-guide-body').innerHTML = pageMarkup(guidePages[page]);
    this._overlay
      .querySelectorAll('.gm-guide-dots i')
      .forEach((dot, i) => void dot.classList.toggle('is-on', i === page));
    this._minimap?.highlight(page === LAST_PAGE ? ['joe', 'marta'] : []);
    // The new markup has empty distance spans, so the next update must fill them at once instead
    // of after the interval.
    this._whereDue = 0;
    this.open = true;
    this._overlay.classList.add('is-on');
  }

  next(): void {
    if (this.step < LAST_PAGE) this.show(this.step + 1);
    else this.close();
  }

  /**
   * Only here is the intro marked as seen: a guide still open when the browser page goes away
   * comes back with the next game. Setting the wait below zero keeps the countdown from opening it
   * again in this one.
   */
  close(): void {
    if (!this.open) return;
    this.open = false;
    this._wait = -1;
    this._overlay.classList.remove('is-on');
    this.ui.mouse.giveBack();
    this._minimap?.highlight();
    this._seen.add('intro');
  }

  /** Starts from the beginning, tips included. */
  replay(): void {
    // Clearing the flags alone would leave old tips in the queue or on the screen, so the coach
    // has to forget them too.
    this._seen.clear();
    this._coach.forget();
    this.ui.toggleHelp(false);
    this.show(0);
  }

  /** Asks for a tip, which appears as soon as there is room, if it never has. */
  tip(id: CoachTip): void {
    this._coach.tip(id);
  }

  update(dt: number): void {
    // Covered time pauses the countdown and does not restart it: after 0.5 seconds and a look at
    // the settings, 0.3 remain.
    if (this._wait >= 0 && !this._isCovered) {
      this._wait -= dt;
      if (this._wait < 0) this.show(0);
    }
    // The coach stands still while the pages are open, and so does the time left of its tip.
    if (!this.open) {
      this._coach.update(dt);
      return;
    }
    // In every frame: the view may still be on its way to lock it.
    this.ui.mouse.take();
    this._tellWay(dt);
  }

  /** The player is looking at something else, and needs the mouse for it. */
  private get _isCovered(): boolean {
    const { ui } = this;
    return ui._start || ui.photoMode || ui.panelOpen || ui.helpOpen || this._coach.isBlocked;
  }

  private _tellWay(dt: number): void {
    this._whereDue -= dt;
    // The countdown may run far below zero on earlier pages, which does no harm as show resets it.
    if (this.step !== LAST_PAGE || this._whereDue > 0) return;
    this._whereDue = WHERE_INTERVAL;
    const { x, z } = this.game.world.player.position;
    for (const [id, site] of Object.entries(SITES)) {
      const distance = Math.round(Math.hypot(site.x - x, site.z - z));
      findPart(this._overlay, `[data-where=${id}]`).textContent =
        `${distance} m ${translate(compassPoint(x, z, site.x, site.z))}`;
    }
  }

  private _onKey(event: KeyboardEvent): void {
    if (!this.open) return;
    const actions: Readonly<Record<string, () => void>> = {
      Escape: () => this.close(),
      Enter: () => this.next(),
      Space: () => this.next(),
      ArrowRight: () => this.next(),
      ArrowLeft: () => this.show(Math.max(0, this.step - 1)),
      // Does nothing, but being listed keeps the browser from opening its own help.
      F1: () => {},
    };
    // Other keys would open panels behind the sheet.
    event.stopImmediatePropagation();
    const action = actions[event.code];
    if (!action) return;
    event.preventDefault();
    // A held key is swallowed without acting, or holding Enter would rush through all the pages.
    if (!event.repeat) action();
  }

  private _onPress(event: MouseEvent): void {
    if (!this.open) return;
    event.stopImmediatePropagation();
    const isOnButton = event.target instanceof Element && event.target.closest('.gm-guide button');
    // The click that follows does the button's work. Going on here would turn one page on the
    // press and a second on the click.
    if (isOnButton) return;
    event.preventDefault();
    this.next();
  }
}
