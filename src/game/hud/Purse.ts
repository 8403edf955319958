/*
 * Keeps the row of money, order, weather and gauges up to date. What changes with the game's state
 * is written by refresh(), while energy, fuel and sonar come with every update(). Parts that apply
 * only at times, such as a fish run or the boat's gauges, are built once and shown by a class, so
 * nothing is added or removed later.
 */
import { makeElement, restartAnimation } from '../../ui/elements.ts';
import { LiveElement } from '../../ui/LiveElement.ts';
import { translate, translateFormat } from '../../ui/translation.ts';
import type { DailyOrder } from '../dailyRolls.ts';
import type { GameState } from '../GameState.ts';
import type { HudFrameState } from '../GameWorld.ts';
import { speciesTable } from '../species.ts';
import { Gauge } from './Gauge.ts';
import './Purse.css';

/**
 * Turns the state's weather keys into texts for translation. A key not listed here is used as its
 * own text.
 */
const WEATHER: Readonly<Record<string, string>> = {
  clear: 'Clear',
  cloudy: 'Cloudy',
  rain: 'Rain',
  storm: 'Storm',
};
/** Below these parts of 100 points, and of a full tank, a bar warns. */
const LOW_ENERGY = 25;
/**
 * For a tank of 40 litres the warning starts below 6.
 */
const LOW_FUEL = 0.15;
/**
 * For a cooler of 30 kg this means more than 27 kg.
 */
const FULL_HOLD = 0.9;
const SONAR_DOTS = 4;

const chip = (className: string, text = '') => {
  const element = new LiveElement(makeElement('span', className));
  element.text(text);
  return element;
};

/** What the player owns and how the day goes, in a row at the top right. */
export class Purse {
  readonly el: HTMLElement;
  private readonly _money = chip('gm-money', '$0');
  private readonly _order = chip('gm-quest', '—');
  private readonly _weather = chip('gm-weather', translate('Clear'));
  private readonly _run = chip('gm-run');
  private readonly _legend = chip('gm-legend', '★');
  private readonly _energy = new Gauge('gm-gauge gm-energy is-on', 'Energy', '100');
  private readonly _cooler = new Gauge('gm-cooler', 'Cooler', '0 / 30 kg');
  private readonly _fuel = new Gauge('gm-gauge gm-fuel', 'Fuel', '40 L');
  private readonly _depth = chip('', '0 m');
  private readonly _dots = chip('gm-dots');
  private readonly _sonar: LiveElement;
  /**
   * Undefined until the first refresh, so that the starting money doesn't count as a change.
   */
  private _lastMoney: number | undefined;

  constructor() {
    const label = makeElement('span', 'gm-gauge-label', { text: 'Sonar' });
    this._sonar = new LiveElement(
      makeElement('span', 'gm-gauge gm-sonar', {}, label, this._depth.el, this._dots.el),
    );
    const group = (...parts: readonly LiveElement[]) =>
      makeElement('div', '', {}, ...parts.map(({ el }) => el));
    this.el = makeElement(
      'div',
      'gm-purse qx-glass',
      {},
      group(this._money, this._order, this._weather, this._run, this._legend),
      group(this._energy.root, this._cooler.root, this._fuel.root, this._sonar),
    );
  }

  /** After every change of the game's state. */
  refresh(state: GameState): void {
    const { money, dailyQuest, weather, fishRun, legendary, holdKg, stats, upgrades, day } = state;
    this._money.text(`$${money.toLocaleString()}`);
    // Without an order the chip keeps its last text, at the start a dash.
    if (dailyQuest) this._showOrder(dailyQuest, day);
    this._weather.text(translate(WEATHER[weather] ?? weather));
    this._weather.toggle('is-rain', weather === 'rain');
    this._weather.toggle('is-storm', weather === 'storm');

    this._run.toggle('is-on', !!fishRun);
    // The species can be looked up only while there is a run. Afterwards the old text remains,
    // with the class taken off.
    if (fishRun) {
      const name = translate(speciesTable[fishRun.species].name);
      this._run.text(translateFormat('{0} run ×{1}', name, fishRun.mult));
    }
    this._legend.toggle('is-on', !!legendary);
    this._legend.text(legendary ? `★ ${translate(speciesTable[legendary.species].name)}` : '');

    // One gauge serves both: the first hold upgrade only changes its label.
    this._cooler.label.text(translate(upgrades.hold > 0 ? 'Hold' : 'Cooler'));
    this._cooler.value.text(`${holdKg.toFixed(1)} / ${stats.holdKg} kg`);
    // The state's own holdKg is the load and the one in stats is the room for it, so 15 of 30 kg
    // fills half the bar.
    this._cooler.fill(holdKg / stats.holdKg);
    this._cooler.root.toggle('is-full', holdKg > FULL_HOLD * stats.holdKg);

    // Gains and losses both bump the row. The comparison has to come before the new amount is
    // stored, or it would never find a difference.
    if (this._lastMoney !== undefined && this._lastMoney !== money) restartAnimation(this.el, 'is-bump');
    this._lastMoney = money;
  }

  update(energy: number, { fuel, sonar }: HudFrameState): void {
    this._energy.fill(energy / 100);
    this._energy.value.number(energy);
    this._energy.root.toggle('is-low', energy < LOW_ENERGY);

    this._fuel.root.toggle('is-on', !!fuel);
    // Null hides the gauge, and the litres and the tank are read only when there are some.
    if (fuel) {
      this._fuel.fill(fuel.litres / fuel.tank);
      this._fuel.value.number(fuel.litres, 0, ' L');
      this._fuel.root.toggle('is-low', fuel.litres < LOW_FUEL * fuel.tank);
    }
    this._sonar.toggle('is-on', !!sonar);
    if (sonar) {
      this._depth.number(sonar.depth, 1, ' m');
      // The fish value has to lie between 0 and 1: 0.49 gives two filled dots and two empty ones,
      // while more than 4 filled would make the second count negative, which repeat() rejects with
      // an error.
      const filled = Math.round(sonar.fish * SONAR_DOTS);
      this._dots.text('●'.repeat(filled) + '○'.repeat(SONAR_DOTS - filled));
    }
  }

  private _showOrder({ species, minKg, mult, done, premium }: DailyOrder, day: number): void {
    const name = translate(speciesTable[species].name);
    this._order.toggle('is-done', done);
    // An open order is kept short, as in a name followed by "≥2kg ×3", with a star for a premium
    // one. Once done, only the day is left.
    this._order.text(
      done ? translateFormat('✓ Day {0}', day) : `${name} ≥${minKg}kg ×${mult}${premium ? ' ★' : ''}`,
    );
    const wanted = 'Joe wants a {0} ≥ {1} kg at {2}× — read the board by the stand';
    // The full sentence goes into the tooltip, where the chip's short form is spelled out.
    this._order.el.title = done
      ? translateFormat('Day {0} order complete', day)
      : translateFormat(wanted, name, minKg, mult);
  }
}
