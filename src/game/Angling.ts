import { approach, lerp } from '../math/numbers.ts';
import { translate, translateFormat } from '../ui/translation.ts';
import { biteWaitSeconds, fishRunBiteFactor, pickSpecies, rollFishKg, weatherBiteFactor } from './bites.ts';
import { FishFight } from './FishFight.ts';
import type { Game } from './Game.ts';
import type { CatchRecord } from './GameState.ts';
import { type HabitatProfile, habitatSum } from './habitat.ts';
import { habitatAtPoint } from './habitatAt.ts';
import type { RandomSource } from './random.ts';
import { type SpeciesKey, speciesTable } from './species.ts';
import { speciesAllowed, zoneAt, zoneTable, zoneUnlocked } from './zones.ts';

/** How long a catch card stays up (ms). */
const CARD_TIME = 9000;
/** Tries to find a fish that may bite here, and the seconds to wait when there is none. */
const TRIES = 5;
const NOBODY_HOME = 8;
/** Where the fish live that everybody may catch. */
const SHORE: HabitatProfile = { shallows: 1, reef: 0, pier: 1, bay: 0, deep: 0 };

type Bite =
  | { phase: 'wait'; t: number }
  | { phase: 'nibble'; t: number; species: SpeciesKey; kg: number; nibbles: number; pulse: number }
  | { phase: 'take'; t: number; species: SpeciesKey; kg: number };

interface CaughtFish {
  species: SpeciesKey;
  kg: number;
  /** The card that tells of it, and for how long it has been up. */
  card?: CatchRecord;
  cardT: number;
  shown: boolean;
}

/** From the bobber on the water to the fish in the hold. */
export class Angling {
  bite: Bite | null = null;
  fight: FishFight | null = null;
  landing: CaughtFish | null = null;
  /** The catch card was put away in this frame: its key must do nothing else. */
  cardDismissed = false;
  /** This run of the fish has been heard. */
  private _splashed = false;

  constructor(
    private readonly _game: Game,
    private readonly _random: RandomSource = Math.random,
  ) {
    _game.rod.onLand = surface => this._bobberDown(surface);
  }

  strike() {
    const { _game: game, bite } = this;
    if (bite?.phase === 'nibble') game.toast('Not yet · wait for it to pull under', 1500);
    if (bite?.phase !== 'take') return;
    const { species, kg } = bite;
    const { lineKg, reelSpeed, surgeMul } = game.state.stats;
    const distance = Math.max(3, game.rod.lineOut);
    this.fight = new FishFight({ species, kg, lineKg, reelSpeed, surgeMul, distance, random: this._random });
    this.bite = null;
    this._splashed = false;
    game.rod.hook();
    game.toast('Fish on!', 1200);
  }

  /** Forgets bite and fight, and puts the line away. */
  cancelLine() {
    const { rod } = this._game;
    this.fight = null;
    this.bite = null;
    if (rod.state !== 'stowed') rod.setState(rod.equipped ? 'idle' : 'stowed');
  }

  updateBite(dt: number) {
    const { rod } = this._game;
    const { bite } = this;
    if (!bite) {
      rod.dip = Math.max(0, rod.dip - 3 * dt);
      return;
    }
    bite.t -= dt;
    if (bite.phase === 'wait') rod.dip = Math.max(0, rod.dip - 3 * dt);
    else if (bite.phase === 'take') rod.dip = lerp(rod.dip, 1.4, approach(14, dt));
    else {
      rod.dip = Math.max(0, Math.sin(Math.min(1, bite.pulse) * Math.PI) * 0.45);
      bite.pulse += 3.2 * dt;
    }
    if (bite.t <= 0) this.bite = this._nextPhase(bite);
  }

  updateFight(dt: number, reeling: boolean) {
    const { fight } = this;
    if (!fight) return;
    const { rod, world } = this._game;
    const state = fight.update(dt, reeling);
    if (fight.surge > 0.6 && !this._splashed) {
      world.sounds?.fishSplash(rod.bobber, 0.3 + 0.5 * Math.min(1, fight.kg / 8));
      this._splashed = true;
    } else if (fight.surge < 0.3) this._splashed = false;
    if (state === 'fighting') return;
    this.fight = null;
    rod.dip = 0;
    if (state === 'caught') this._landFish(fight);
    else if (state === 'snapped') {
      this._game.toast('Snap! The line broke', 2400);
      world.sounds?.lineSnap();
      rod.setState('idle');
    } else {
      this._game.toast('It threw the hook', 2000);
      rod.endFight();
    }
  }

  /** Shows the fish that has been landed, until it has been seen. */
  updateLanding(dt: number, canFish: boolean, dismissed: boolean) {
    const { rod, display, world } = this._game;
    const { landing } = this;
    if (!landing || rod.state !== 'landing' || !canFish) {
      if (landing || display?.shown) this.endLanding();
    } else if (landing.card) this._showCard(landing, landing.card, dt, dismissed);
    else {
      const { x, z } = world.camera.position;
      const yaw = Math.atan2(x - rod.bobber.x, rod.bobber.z - z);
      display?.show(landing.species, landing.kg, rod.bobber, yaw, dt);
      if (rod.t > 2.8) this.endLanding();
    }
  }

  endLanding() {
    const { rod, display, hud } = this._game;
    this.landing = null;
    display?.hide();
    if (hud?.catchOpen) hud.hideCatch();
    if (rod.state === 'landing') rod.setState('idle');
    this._game.celebrate();
    for (const zone of this._game.state._recomputeExplore()) {
      const label = translate(zoneTable[zone].label);
      this._game.toast(translateFormat('New zone unlocked · {0}', label), 3600);
    }
  }

  private _bobberDown(surface: 'water' | 'ground') {
    if (surface === 'water') {
      this.bite = { phase: 'wait', t: this._waitTime() * (this._game.state.legendary ? 0.5 : 1) };
      return;
    }
    this._game.toast('Landed on the sand', 1400);
    this._game.rod.retrieve();
  }

  private _habitat() {
    const { bobber, depth } = this._game.rod;
    return habitatAtPoint(bobber.x, bobber.z, depth);
  }

  private _waitTime(): number {
    const { state, hour } = this._game;
    const { weather, fishRun, stats } = state;
    const eagerness = fishRunBiteFactor(fishRun) * (stats.biteMul ?? 1);
    const wait = biteWaitSeconds(this._habitat(), hour, this._random, weatherBiteFactor(weather), eagerness);
    // Too little water for any fish may be the trough of a wave.
    return Number.isFinite(wait) ? wait : NOBODY_HOME;
  }

  private _nextPhase(bite: Bite): Bite {
    const { rod, world } = this._game;
    if (bite.phase === 'wait') {
      const species = this._whoBites();
      if (!species) return { phase: 'wait', t: NOBODY_HOME };
      const kg = rollFishKg(species, this._random);
      const nibbles = 1 + Math.floor(3 * this._random());
      return { phase: 'nibble', species, kg, nibbles, t: 0.7 + 0.8 * this._random(), pulse: 0 };
    }
    if (bite.phase === 'take') {
      this._game.toast('It took the bait and ran', 1800);
      return { phase: 'wait', t: this._waitTime() };
    }
    const { species, kg } = bite;
    const nibbles = bite.nibbles - 1;
    if (nibbles > 0) return { ...bite, nibbles, t: 0.6 + this._random(), pulse: 0 };
    world.sounds?.fishSplash(rod.bobber, 0.35);
    return { phase: 'take', species, kg, t: 2.4 - 0.5 * speciesTable[species].fight };
  }

  private _whoBites(): SpeciesKey | null {
    const { state, hour, rod } = this._game;
    const habitat = this._habitat();
    // Beyond the last ground the ocean goes on.
    const zone = zoneAt(rod.bobber.x, rod.bobber.z) ?? 'open';
    const { legendary } = state;
    // A legend keeps to the deep, out at sea: inshore it would take every bite, and break every beginner's line.
    const isOffshore = zone === 'open' && habitat.deep > 0.1;
    if (legendary && isOffshore && speciesAllowed(legendary.species, state)) return legendary.species;
    for (let attempt = 0; attempt < TRIES; attempt++) {
      const species = pickSpecies(habitat, hour, this._random, state.fishRun);
      if (species && speciesAllowed(species, state, zone)) return species;
    }
    // In waters that are open to the player some fish of the shore strays by: a beginner's long cast from the pier
    // must not wait for ever.
    if (!zoneUnlocked(state, zone) || habitatSum(habitat) < 0.05) return null;
    const stray = pickSpecies(SHORE, hour, this._random);
    return stray && speciesAllowed(stray, state, zone) ? stray : null;
  }

  private _landFish({ species, kg }: FishFight) {
    const { state, world, rod, hud, hour } = this._game;
    const item = state.addFish(species, kg, hour);
    world.sounds?.fishSplash(rod.bobber, 0.8);
    world.sounds?.fishFlop();
    this.landing = { species, kg, cardT: 0, shown: false };
    if (hud && state.lastCatch) this.landing.card = state.lastCatch;
    else {
      const name = translate(speciesTable[species].name);
      const text = item
        ? translateFormat(
            '{0}{1} · {2} kg · ${3}',
            item.record ? translate('New record! ') : '',
            name,
            item.kg.toFixed(2),
            item.value,
          )
        : translateFormat(
            '{0} · {1} kg · no room in the {2}, let it go',
            name,
            kg.toFixed(1),
            translate(state.upgrades.hold > 0 ? 'hold' : 'cooler'),
          );
      this._game.toast(text, 3600);
    }
    rod.land();
  }

  private _showCard(landing: CaughtFish, card: CatchRecord, dt: number, dismissed: boolean) {
    const { rod, hud, display } = this._game;
    if (!landing.shown) {
      if (rod.t <= 0.3) return;
      hud?.showCatch(card, CARD_TIME);
      landing.shown = true;
    }
    display?.hide();
    landing.cardT += dt;
    if (!dismissed && landing.cardT <= CARD_TIME / 1000) return;
    this.cardDismissed = true;
    this.endLanding();
  }
}
