import { approach } from '../math/numbers.ts';
import type { RandomSource } from './random.ts';
import { type SpeciesKey, speciesTable } from './species.ts';

/** No fish pulls harder, relative to the line. */
export const MOST_POWER = 2.2;

export interface FishFightOptions {
  species: SpeciesKey;
  kg: number;
  /** Breaking strain of the line in kilograms. */
  lineKg?: number;
  /** Metres of line won per second of reeling. */
  reelSpeed?: number;
  /** Good tackle breaks the force of a surge. */
  surgeMul?: number;
  /** Metres of line out at the strike. */
  distance?: number;
  random?: RandomSource;
}

export type FightState = 'fighting' | 'snapped' | 'escaped' | 'caught';

/** One hooked fish, from the strike to its end: reeling wins line and raises the tension, letting go gives line. */
export class FishFight {
  readonly species: SpeciesKey;
  readonly kg: number;
  readonly reelSpeed: number;
  readonly surgeMul: number;
  /** The fish's pull relative to the line: 1 is a fish of full strength at half the line's rating. */
  readonly power: number;
  /** Seconds of good fighting that the fish can stand. */
  readonly staminaMax: number;
  /** Line out at which the fish runs free. */
  readonly maxDistance: number;
  /** The tension to hold: a fish tires in it. */
  readonly band: readonly [low: number, high: number] = [0.3, 0.85];
  stamina = 1;
  distance: number;
  /** 1 is the breaking point. */
  tension = 0.3;
  surge = 0;
  /** Seconds of slack line, and above the breaking point. */
  slack = 0;
  overload = 0;
  time = 0;
  state: FightState = 'fighting';
  private readonly _random: RandomSource;
  private _nextSurge: number;
  private _surgeTimer = 0;

  constructor(options: FishFightOptions) {
    const {
      species,
      kg,
      lineKg = 7,
      reelSpeed = 1.1,
      surgeMul = 1,
      distance = 15,
      random = Math.random,
    } = options;
    const { fight, stamina, kg: range } = speciesTable[species];
    this.species = species;
    this.kg = kg;
    this.reelSpeed = reelSpeed;
    this.surgeMul = surgeMul;
    this.distance = distance;
    this._random = random;
    this.power = Math.min(MOST_POWER, (0.25 + 0.75 * fight) * (kg / Math.max(0.5 * lineKg, 0.2)) ** 0.55);
    this.staminaMax = stamina * Math.max(kg / range[1], 0.15) ** 0.35;
    this.maxDistance = Math.max(60, distance + 40);
    this._nextSurge = 1.2 + 2 * random();
  }

  update(dt: number, reeling: boolean): FightState {
    if (this.state !== 'fighting') return this.state;
    const tired = 1 - this.stamina;
    this.time += dt;
    this._surge(dt, tired);
    const pull = this.power * (0.35 + 0.65 * this.surge * this.surgeMul) * (1 - 0.65 * tired);
    const wanted = reeling ? 0.5 + 0.95 * pull : 0.72 * pull;
    this.tension += (wanted - this.tension) * approach(reeling ? 2.2 : 3, dt);
    const won = reeling ? this.reelSpeed * (1.15 - 0.6 * this.surge * (1 - tired)) : -1.4 * pull;
    this.distance = Math.max(0, this.distance - won * dt);
    const inBand = this.tension >= this.band[0] && this.tension <= this.band[1];
    this.stamina = Math.max(0, this.stamina - ((inBand ? 1 : 0.3) * dt) / this.staminaMax);
    this.overload = this.tension > 1 ? this.overload + dt : Math.max(0, this.overload - 2 * dt);
    this.slack = this.tension < 0.12 ? this.slack + dt : Math.max(0, this.slack - 2 * dt);
    if (this.overload > 0.45) this.state = 'snapped';
    else if (this.slack > 4 || this.distance > this.maxDistance) this.state = 'escaped';
    else if (this.distance < 1.2) this.state = 'caught';
    return this.state;
  }

  /** A tired fish surges more briefly and less often. */
  private _surge(dt: number, tired: number): void {
    this._nextSurge -= dt;
    if (this._nextSurge <= 0 && this._surgeTimer <= 0) {
      this._surgeTimer = 0.8 + 1.2 * this._random() * (1 - 0.6 * tired);
      this._nextSurge = (2 + 3 * this._random()) * (1 + tired);
    }
    this._surgeTimer -= dt;
    this.surge += ((this._surgeTimer > 0 ? 1 : 0) - this.surge) * approach(6, dt);
  }
}
