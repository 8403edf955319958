/*
 * Builds the card that takes over the view after a catch, together with the scrim that goes with
 * it. Each showing writes the markup anew from the catch record and hands back an empty canvas;
 * the caller tries to draw on it and then reports through setPictured() whether that worked. The
 * functions below the class turn the record into strings of markup and touch no elements
 * themselves.
 */
import { makeElement, restartAnimation } from '../../ui/elements.ts';
import { translate, translateFormat } from '../../ui/translation.ts';
import type { CatchRecord } from '../GameState.ts';
import { speciesTable } from '../species.ts';
import './CatchCard.css';

const CM_PER_INCH = 2.54;
const LB_PER_KG = 2.20462;
const DROPLETS = 26;

/** The whole view belongs to the fish that has just been landed. */
export class CatchCard {
  readonly scrim = makeElement('div', 'gm-catch-scrim');
  readonly el = makeElement('div', 'gm-catch qx-glass', { 'aria-live': 'polite' });

  /** `hold` names where the fish would go. Returns the stage on which a picture of the fish may appear. */
  show(fish: CatchRecord, ms: number, hold: 'hold' | 'cooler'): HTMLCanvasElement {
    const { name, sci } = speciesTable[fish.species];
    const canvas = makeElement('canvas', 'gm-catch-fish');
    const splash = makeElement('div', 'gm-splash');
    splash.innerHTML = Array.from({ length: DROPLETS }, (_, i) => droplet(i)).join('');
    const stage = makeElement('div', 'gm-catch-stage', {}, canvas, splash);

    const top = makeElement('div', 'gm-catch-top');
    top.innerHTML = `${badge(fish)}<h2>${translate(name)}</h2><p>${sci}</p>`;
    const bottom = makeElement('div', 'gm-catch-bottom');
    bottom.innerHTML = `<div class="gm-stats">${stats(fish)}</div>${note(fish, hold)}
      <footer>${translate('<kbd>Click</kbd> or <kbd>E</kbd> to continue')}<i class="gm-catch-timer"></i></footer>`;

    // The time only reaches the stylesheet, as in "9000ms". Taking the card away is left to a call
    // of hide().
    this.el.style.setProperty('--gm-catch-ms', `${ms}ms`);
    // The former canvas goes out with the old children, so a picture has to be attached again
    // after each showing.
    this.el.replaceChildren(top, stage, bottom);
    restartAnimation(this.el, 'is-on');
    this.scrim.classList.add('is-on');
    return canvas;
  }

  /** Without a picture the texts take its place. */
  setPictured(pictured: boolean): void {
    this.el.classList.toggle('is-pictured', pictured);
  }

  hide(): void {
    this.el.classList.remove('is-on');
    this.scrim.classList.remove('is-on');
  }
}

function badge({ record, newSpecies }: CatchRecord): string {
  // A record outranks a new species, and note() below keeps the same order.
  const [look, text] = record
    ? ['is-record', '★ New record']
    : newSpecies
      ? ['is-new', 'New species']
      : ['is-plain', 'Catch'];
  return `<span class="gm-badge ${look}">${translate(text)}</span>`;
}

function stats({ cm, kg, value, kept }: CatchRecord): string {
  const tile = (label: string, figure: string, more: string, look = '') =>
    `<div class="gm-stat ${look}"><span>${translate(label)}</span><b>${figure}</b><small>${more}</small></div>`;
  // A fish of 63 cm and 0.95 kg reads 24.8 in, 0.95 kg and 2.1 lb. From 1 kg up one decimal is
  // enough, below it a second one keeps small fish apart.
  return (
    tile('Length', `${cm}<i>cm</i>`, `${(cm / CM_PER_INCH).toFixed(1)} in`) +
    tile('Weight', `${kg.toFixed(kg < 1 ? 2 : 1)}<i>kg</i>`, `${(kg * LB_PER_KG).toFixed(1)} lb`) +
    tile('Value', `$${value}`, translate(kept ? 'in the cooler' : 'let go'), 'is-value')
  );
}

function note(fish: CatchRecord, hold: 'hold' | 'cooler'): string {
  const { kg, record, newSpecies, prevBestKg, prevBestCm, kept } = fish;
  const best = prevBestKg.toFixed(2);
  // This comes before the other cases: a record that found no room still wears the record badge,
  // but the note tells of the loss.
  if (!kept) {
    const text = translateFormat('No room in the {0} · you let it go', translate(hold));
    return `<p class="gm-catch-note is-warn">${text}</p>`;
  }
  const text = record
    ? translateFormat(
        'Previous best <b>{0} kg</b> · {1} cm. Beaten by {2} kg.',
        best,
        prevBestCm,
        (kg - prevBestKg).toFixed(2),
      )
    : newSpecies
      ? translate('First one in your fish log.')
      : translateFormat('Your best: {0} kg · {1} cm', best, prevBestCm);
  return `<p class="gm-catch-note">${text}</p>`;
}

/** A flat, wide burst. */
function droplet(i: number): string {
  // The 26 droplets start about 0.24 radians apart, and the random part of up to 0.3 hides the
  // even spacing.
  const angle = (i / DROPLETS) * 2 * Math.PI + 0.3 * Math.random();
  const reach = 90 + 260 * Math.random();
  const size = (4 + 12 * Math.random()).toFixed(1);
  // With a reach of 90 to 350, a droplet gets at most 630 px sideways but less than 193 px up or
  // down, before the 40 shifts the whole burst.
  const x = Math.round(1.8 * Math.cos(angle) * reach);
  const y = Math.round(0.55 * Math.sin(angle) * reach - 40);
  const delay = Math.round(250 + 220 * Math.random());
  return `<i style="--s:${size}px;--x:${x}px;--y:${y}px;--d:${delay}ms"></i>`;
}
