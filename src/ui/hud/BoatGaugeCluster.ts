/*
 * Builds the boat's instruments once as HTML and SVG strings, then keeps them up to date from the
 * readings handed to `setBoatGauges`. That method makes each reading a number in its range and
 * passes it to a `_show…` method, which rounds it, compares it with the last one shown and leaves
 * the page alone when they agree. The remembered values start as the markup is written, at zero,
 * so a first reading of zero changes nothing. Arc, ticks and moving head share `polar` and the two
 * dial constants, which keeps them on one circle.
 */
import { clamp } from '../../math/numbers.ts';
import { findPart, makeElement, uniqueId } from '../elements.ts';
import { translate } from '../translation.ts';
import { compassNames } from './compassNames.ts';
import { numberOr0 } from './numbers.ts';
import './BoatGaugeCluster.css';

/**
 * A reading that is absent or not finite counts as 0, and an absent `visible` hides the cluster.
 */
export interface BoatGauges {
  readonly visible?: boolean;
  readonly speedKnots?: number;
  /** 0 to 1 of the engine's maximum */
  readonly rpm?: number;
  /** −1 full astern to 1 full ahead */
  readonly throttle?: number;
  /** degrees clockwise from north */
  readonly heading?: number;
}

/**
 * Degrees clockwise from +x on a page whose y grows downwards: 135 is the lower left. The sweep
 * ends at 405, the same as 45, the lower right, which leaves a gap of 90° at the bottom for the
 * rpm text.
 */
const DIAL_START = 135;
const DIAL_SWEEP = 270;
/**
 * The red stretch in `dialMarkup` repeats this share as a dash of 14 shifted by 86 on a path of
 * length 100, so the two have to change together.
 */
const RED_LINE = 0.86;

/** Throttle lever, speed within the engine's dial, and a compass: the boat's instruments. */
export class BoatGaugeCluster {
  readonly boatEl = makeElement('div', 'qx-boat', { 'aria-hidden': 'true' });
  private readonly _ahead: HTMLElement;
  private readonly _astern: HTMLElement;
  private readonly _bThrText: HTMLElement;
  private readonly _bSpeed: HTMLElement;
  private readonly _bArc: SVGElement;
  private readonly _bHead: SVGElement;
  private readonly _bRpmText: SVGElement;
  private readonly _bCard: SVGElement;
  private readonly _bHdgText: HTMLElement;
  private readonly _bHdgCard: HTMLElement;
  private _boatOn = false;
  /**
   * What the page shows now, in the unit each method compares: text for the speed, thousandths for
   * rpm, percent for the throttle, tenths of a degree for the heading.
   */
  private _bSpd = '0.0';
  private _bRpm = 0;
  private _bThr = 0;
  private _bHdg = 0;

  constructor() {
    const el = this.boatEl;
    // The markup has to be in place before the lookups below, because `findPart` throws when a
    // selector matches nothing. A class renamed here must be renamed there too.
    el.innerHTML = `<div class="qx-throttle"><div class="qx-throttle-bar"><i class="qx-throttle-ahead"></i><i class="qx-throttle-astern"></i></div><b class="qx-throttle-text">0%</b></div>${dialMarkup()}${compassMarkup()}`;
    this._ahead = findPart(el, '.qx-throttle-ahead');
    this._astern = findPart(el, '.qx-throttle-astern');
    this._bThrText = findPart(el, '.qx-throttle-text');
    this._bSpeed = findPart(el, '.qx-speed');
    this._bArc = findPart(el, '.qx-rpm-arc');
    this._bHead = findPart(el, '.qx-rpm-head');
    this._bRpmText = findPart(el, '.qx-rpm-text');
    this._bCard = findPart(el, '.qx-compass-card');
    this._bHdgText = findPart(el, '.qx-heading');
    this._bHdgCard = findPart(el, '.qx-cardinal');
  }

  setBoatGauges(gauges: BoatGauges = {}): void {
    const visible = Boolean(gauges.visible);
    if (visible !== this._boatOn) {
      this._boatOn = visible;
      this.boatEl.classList.toggle('is-on', visible);
    }
    // Hidden gauges keep their last values on the page and in the fields alike, so the first
    // visible reading writes just the differences.
    if (!visible) return;
    this._showSpeed(numberOr0(gauges.speedKnots));
    this._showRpm(clamp(numberOr0(gauges.rpm), 0, 1));
    this._showThrottle(clamp(numberOr0(gauges.throttle), -1, 1));
    // The remainder keeps the sign of its left side, hence the second round: −90 gives −90, then
    // 270; 450 gives 90, then 450, then 90 again.
    this._showHeading(((numberOr0(gauges.heading) % 360) + 360) % 360);
  }

  private _showSpeed(knots: number): void {
    // Going astern shows no sign: −3.26 reads 3.3.
    const text = Math.abs(knots).toFixed(1);
    if (text === this._bSpd) return;
    this._bSpd = text;
    this._bSpeed.textContent = text;
  }

  private _showRpm(rpm: number): void {
    const thousandths = Math.round(rpm * 1000);
    if (thousandths === this._bRpm) return;
    this._bRpm = thousandths;
    // Half of the maximum gives 135 + 135 = 270°, the top of the dial, so the head moves to 60.00,
    // 10.00.
    const [x, y] = polar(60, 50, DIAL_START + DIAL_SWEEP * rpm);
    // The path counts as 100 long, so the dash is the percentage itself. The gap of 200 is longer
    // than the path and keeps a second dash from appearing.
    this._bArc.setAttribute('stroke-dasharray', `${(rpm * 100).toFixed(2)} 200`);
    this._bHead.setAttribute('cx', x);
    this._bHead.setAttribute('cy', y);
    this._bRpmText.textContent = `rpm ${Math.round(rpm * 100)}%`;
    this.boatEl.classList.toggle('is-redline', rpm > RED_LINE);
  }

  private _showThrottle(throttle: number): void {
    // A slight astern throttle such as −0.004 rounds to −0; `|| 0` makes that a plain 0.
    const percent = Math.round(throttle * 100) || 0;
    if (percent === this._bThr) return;
    this._bThr = percent;
    // One lever position drives two bars, and the one on the other side gets 0: −0.5 gives 0.000
    // ahead and 0.500 astern.
    this._ahead.style.transform = `scaleY(${Math.max(0, throttle).toFixed(3)})`;
    this._astern.style.transform = `scaleY(${Math.max(0, -throttle).toFixed(3)})`;
    this._bThrText.textContent = percent === 0 ? '0%' : `${percent > 0 ? '+' : '−'}${Math.abs(percent)}%`;
    this.boatEl.classList.toggle('is-reverse', percent < 0);
  }

  private _showHeading(heading: number): void {
    const tenths = Math.round(heading * 10);
    if (tenths === this._bHdg) return;
    this._bHdg = tenths;
    // The card turns against the boat, so that the heading comes to rest under the fixed mark: at
    // 90 it turns by −90 and brings E to the top.
    this._bCard.setAttribute('transform', `rotate(${(-heading).toFixed(1)} 50 50)`);
    // Rounding can reach 360, which has to read as 000: 359.6 becomes 360, then 0.
    this._bHdgText.textContent = `${String(Math.round(heading) % 360).padStart(3, '0')}°`;
    // Each name covers 22.5° to either side. 337 / 45 rounds to 7, NW, while 337.5 / 45 rounds to
    // 8, which wraps to 0, N.
    this._bHdgCard.textContent = translate(compassNames[Math.round(heading / 45) % 8] ?? 'N');
  }
}

/** A point at an angle in degrees that grows clockwise from +x, as the page draws it. */
function polar(centre: number, radius: number, degrees: number): [string, string] {
  const angle = (degrees * Math.PI) / 180;
  return [(centre + radius * Math.cos(angle)).toFixed(2), (centre + radius * Math.sin(angle)).toFixed(2)];
}

function tick(centre: number, inner: number, outer: number, degrees: number, major: boolean): string {
  const [x1, y1] = polar(centre, inner, degrees);
  const [x2, y2] = polar(centre, outer, degrees);
  return `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"${major ? ' class="is-major"' : ''}/>`;
}

function dialMarkup(): string {
  // Ids belong to the whole document, so a fixed one would clash as soon as a second dial is
  // built.
  const gradient = uniqueId('qx-rpm');
  const [startX, startY] = polar(60, 50, DIAL_START);
  const [endX, endY] = polar(60, 50, DIAL_START + DIAL_SWEEP);
  // The first 1 picks the longer way round, needed as 270° is more than half a circle; the second
  // draws it clockwise. `pathLength` lets the dashes be given in percent.
  const arc = `d="M${startX} ${startY}A50 50 0 1 1 ${endX} ${endY}" pathLength="100"`;
  // Eleven ticks 27° apart fill the 270° sweep; numbers 0, 5 and 10 are the long ones, at its
  // start, top and end.
  const ticks = Array.from({ length: 11 }, (_, i) =>
    tick(60, i % 5 ? 40.5 : 37.5, 44, DIAL_START + 27 * i, i % 5 === 0),
  );
  return `<div class="qx-dial"><svg viewBox="0 0 120 120" fill="none">
<defs><linearGradient id="${gradient}" gradientUnits="userSpaceOnUse" x1="24.6" y1="95.4" x2="95.4" y2="24.6"><stop stop-color="#3fc0d6"/><stop offset=".62" stop-color="#5fe3d4"/><stop offset="1" stop-color="#ffb86b"/></linearGradient></defs>
<path class="qx-rpm-back" ${arc}/>
<path class="qx-rpm-red" ${arc} stroke-dasharray="14 200" stroke-dashoffset="-86"/>
<path class="qx-rpm-arc" ${arc} stroke="url(#${gradient})" stroke-dasharray="0 200"/>
<g class="qx-ticks">${ticks.join('')}</g>
<circle class="qx-rpm-head" r="3" cx="${startX}" cy="${startY}"/>
<text class="qx-rpm-text" x="60" y="105" text-anchor="middle">rpm 0%</text>
</svg><div class="qx-dial-mid"><b class="qx-speed">0.0</b><span>knots</span></div></div>`;
}

function compassMarkup(): string {
  // `polar` has 0 at the right but north belongs at the top, hence the −90. Every third tick, 30°
  // apart, is a long one.
  const ticks = Array.from({ length: 36 }, (_, i) => tick(50, i % 3 ? 40 : 37, 44, i * 10 - 90, i % 3 === 0));
  // Each letter is drawn at the top and then turned about the centre, E by 90° and S by 180°.
  const letters = ['N', 'E', 'S', 'W'].map(
    (letter, i) =>
      `<text x="50" y="21" dy=".36em" text-anchor="middle" transform="rotate(${i * 90} 50 50)"${i ? '' : ' class="is-north"'}>${letter}</text>`,
  );
  return `<div class="qx-compass"><svg viewBox="0 0 100 100" fill="none">
<circle class="qx-compass-ring" cx="50" cy="50" r="47"/>
<g class="qx-compass-card"><g class="qx-ticks">${ticks.join('')}</g>${letters.join('')}</g>
<path class="qx-lubber" d="M45.5 1.5h9L50 8.5z"/>
</svg><div class="qx-dial-mid"><b class="qx-heading">000°</b><span class="qx-cardinal">N</span></div></div>`;
}
