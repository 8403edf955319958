/*
 * Moves the day on by the seconds of each step and starts the next one, either when the player
 * sleeps or when energy runs out. A step rolls for weather, then for a shark, then charges the
 * effort of fighting or hurrying, and last counts down a legendary fish's stay. Sharks and effort
 * rest while the world is being watched; weather and legend go on. The shark comes before the
 * energy check, so an attack that empties the player ends the day in the same step.
 */
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { translate, translateFormat } from '../ui/translation.ts';
import { weatherIds } from './bites.ts';
import { MOST_POWER } from './FishFight.ts';
import type { Game } from './Game.ts';
import type { RandomSource } from './random.ts';
import { speciesTable } from './species.ts';

const DAWN = 6.5;
/** Seconds between two changes of the weather, and how likely each is. */
const WEATHER_INTERVAL = 60;
/**
 * With neighbours on both sides the weather changes in 4 of 10 rolls; at either end of the list
 * half the steps lead nowhere, which leaves 2 of 10.
 */
const WEATHER_CHANCE = 0.4;
const SHARK_DEPTH = 8;
/** Below this the player can't hurry. */
const SPRINT_ENERGY = 25;
/**
 * Reputation from which the second piece of news about a legend is told; exactly 5000 is enough.
 */
const LEGEND_REPUTATION = 5000;

/** What the hours take and bring: weather, sharks, strength, sleep, and each new day's news. */
export class DayAndStrength {
  private _weatherDue = WEATHER_INTERVAL;

  constructor(
    private readonly _game: Game,
    private readonly _random: RandomSource = Math.random,
  ) {}

  update(dt: number) {
    this._updateWeather(dt);
    if (!this._game.world.isWatching()) {
      this._updateShark(dt);
      this._updateEnergy(dt);
    }
    this._updateLegendary(dt);
  }

  /** On the boat: the next morning comes at once. */
  sleep() {
    const { state, angling, rod } = this._game;
    // Drops bite and fight first, so that no fish is left pulling at a rod that is put away.
    angling.cancelLine();
    rod.equip(false);
    state.energy = 100;
    // Must come before the news, which reads day, run and legend from the advanced state.
    this._startDay();
    this._game.toast(this._morningNews(), 4200);
    if (!state.legendary || state.reputation < LEGEND_REPUTATION) return;
    const name = translate(speciesTable[state.legendary.species].name);
    const news =
      'Joe leans over the rail: "I\'ve seen {0} signs offshore — the wind\'s right. Get out there before it moves on."';
    this._game.toast(translateFormat(news, name), 6000);
  }

  private _startDay() {
    this._game.world.settings.timeOfDay = DAWN;
    this._game.state.advanceDay();
    this._game.places.forage.respawn();
  }

  private _morningNews(): string {
    const { day, fishRun, legendary } = this._game.state;
    const run = fishRun && translate(speciesTable[fishRun.species].name);
    const legend = legendary && translate(speciesTable[legendary.species].name);
    if (run && legend) {
      return translateFormat(
        'Dawn · day {0} · the {1} are running, and a {2} is on the line.',
        day,
        run,
        legend,
      );
    }
    if (run) {
      const text = 'Dawn · day {0} · the {1} are running today ({2}× more bites)';
      return translateFormat(text, day, run, fishRun.mult);
    }
    if (legend) {
      const text = 'Dawn · day {0} · a {1} has been spotted — the catch of a lifetime.';
      return translateFormat(text, day, legend);
    }
    return translateFormat('You bed down in the wheelhouse and wake rested at first light. Day {0}.', day);
  }

  private _passOut() {
    const { state, world, angling, rod } = this._game;
    const { player, terrain, boat } = world;
    angling.cancelLine();
    rod.equip(false);
    const { x, z } = WorldLayout.start.position;
    player.mode = 'walk';
    player.position.set(x, player.groundAt(x, z, terrain.heightAt(x, z) + 5), z);
    player.velocity.set(0, 0, 0);
    // Whoever found the player brought her home too: out at sea with an empty tank she would be lost.
    boat?.reset();
    // Must be above 0, or the next energy check would have the player pass out again; 40 also
    // exceeds SPRINT_ENERGY, so that check allows hurrying.
    state.energy = 40;
    this._startDay();
    const { day, fishRun } = state;
    const text = fishRun
      ? translateFormat(
          'You passed out and woke on the boardwalk at dawn. Day {0} · {1} are running ({2}×)',
          day,
          translate(speciesTable[fishRun.species].name),
          fishRun.mult,
        )
      : 'You pushed past your limit and passed out. You wake on the boardwalk at dawn.';
    this._game.toast(text, 4200);
  }

  private _updateWeather(dt: number) {
    this._weatherDue -= dt;
    if (this._weatherDue > 0) return;
    this._weatherDue = WEATHER_INTERVAL;
    if (this._random() >= WEATHER_CHANCE) return;
    const { state } = this._game;
    const step = this._random() < 0.5 ? -1 : 1;
    // Before the first entry or past the last the lookup gives undefined, and the weather stays
    // until the next roll.
    const next = weatherIds[weatherIds.indexOf(state.weather) + step];
    if (!next) return;
    state.weather = next;
    this._game.toast(translateFormat('Weather: {0}', translate(next)), 2200);
  }

  private _updateShark(dt: number) {
    const { world, state, hour } = this._game;
    const { player, terrain } = world;
    if (player.mode !== 'swim') return;
    // Heights count from the water's surface, so the ground must lie at -8 or lower.
    if (terrain.heightAt(player.position.x, player.position.z) > -SHARK_DEPTH) return;
    const isNight = hour < 5.5 || hour > 19.5;
    // The chance grows with the length of the step, which keeps attacks about equally frequent at
    // any frame rate: at night 0.008 for 1/60 s and 0.016 for 1/30 s.
    if (this._random() >= (isNight ? 0.008 : 0.0035) * dt * 60) return;
    state.drainEnergy(25);
    player.position.y = 0.3;
    player.velocity.y = 0;
    this._game.toast('A shadow under the water · you scramble back to the surface!', 3600);
  }

  private _updateEnergy(dt: number) {
    const { state, world, angling } = this._game;
    const { player } = world;
    // Only the strongest fish cost a point a second: one that hardly pulls hardly tires the arms.
    let drain = (angling.fight?.power ?? 0) / MOST_POWER;
    // Who stands still tires of nothing, whatever key is held.
    const hurries = player.sprinting && player.velocity.length() > 1;
    if (hurries && player.mode === 'walk') drain += 1.4;
    if (hurries && player.mode === 'swim') drain += 2.2;
    if (drain) state.drainEnergy(drain * dt);
    // Set whether or not anything was drained, so that energy regained by other means lets the
    // player hurry again once it exceeds 25.
    player.canSprint = state.energy > SPRINT_ENERGY;
    if (state.energy <= 0) this._passOut();
  }

  private _updateLegendary(dt: number) {
    const { state } = this._game;
    if (!state.legendary) return;
    // Runs on dt, not on the clock of the day, so setting the time to dawn takes nothing from it.
    state.legendary.duration -= dt;
    if (state.legendary.duration > 0) return;
    state.legendary = null;
    state.save();
    this._game.toast('The legendary run has moved on. Maybe next time.', 3600);
  }
}
