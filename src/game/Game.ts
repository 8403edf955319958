import type { InteractionPrompt } from '../player/PlayerController.ts';
import { translate, translateFormat } from '../ui/translation.ts';
import { Angling } from './Angling.ts';
import { BoatUpkeep } from './BoatUpkeep.ts';
import { DayAndStrength } from './DayAndStrength.ts';
import { Encounters } from './Encounters.ts';
import { fishingPrompt } from './fishingPrompt.ts';
import type { GameState } from './GameState.ts';
import type { GameDisplay, GamePlaces, GameWorld, HudFrameState, LandedFish, Rod } from './GameWorld.ts';
import type { GameGuide } from './guide/GameGuide.ts';
import type { Minimap } from './minimap/Minimap.ts';
import type { RandomSource } from './random.ts';
import { Trading } from './Trading.ts';

/** Nobody sleeps on a boat that makes more way than this (m/s). Adrift in the swell she makes up to two and a half. */
const SLEEP_SPEED = 3;

export interface GameOptions {
  world: GameWorld;
  state: GameState;
  rod: Rod;
  /** Without one a landed fish is told of, but not seen. */
  display?: LandedFish;
  places: GamePlaces;
  /** Switches the boat's floodlights. */
  setFloodlights?: (on: boolean) => void;
  random?: RandomSource;
}

/** The game itself: what the player does with rod, money and days, once a frame after the player has moved. */
export class Game {
  readonly world: GameWorld;
  readonly state: GameState;
  readonly rod: Rod;
  readonly display: LandedFish | undefined;
  readonly places: GamePlaces;
  readonly angling: Angling;
  readonly trading: Trading;
  readonly boatUpkeep: BoatUpkeep;
  readonly days: DayAndStrength;
  /** Comes with the interface; without one the game tells what it has to tell on the console. */
  hud: GameDisplay | undefined;
  minimap: Minimap | undefined;
  guide: GameGuide | undefined;

  private readonly _encounters: Encounters;
  private readonly _setFloodlights: ((on: boolean) => void) | undefined;
  private _lmb = false;
  private _rmb = false;

  constructor({ world, state, rod, display, places, setFloodlights, random }: GameOptions) {
    this.world = world;
    this.state = state;
    this.rod = rod;
    this.display = display;
    this.places = places;
    this.angling = new Angling(this, random);
    this.trading = new Trading(this);
    this.boatUpkeep = new BoatUpkeep(this);
    this.days = new DayAndStrength(this, random);
    this._encounters = new Encounters(this);
    this._setFloodlights = setFloodlights;
    state.onChange(() => this.applyGear());
    this.applyGear();
  }

  get hour(): number {
    return this.world.settings.timeOfDay;
  }

  /** Whether the player may hold the rod now. */
  get canFish(): boolean {
    const { mode } = this.world.player;
    return (mode === 'walk' || mode === 'deck') && !this.world.isWatching();
  }

  get isFighting(): boolean {
    return this.angling.fight !== null;
  }

  /** What the rod lets one do now. */
  get prompt(): InteractionPrompt | null {
    return fishingPrompt(this);
  }

  toast(text: string, ms = 2600) {
    if (this.hud) this.hud.toast(text, ms);
    else console.info('[game]', text);
  }

  /** Tells of the achievements that have just been earned. */
  celebrate() {
    for (const { name, hint } of this.state.checkAchievements()) {
      this.toast(translateFormat('Achievement · {0} — {1}', translate(name), translate(hint)), 4200);
    }
  }

  /** Whatever the player has bought works from now on. */
  applyGear() {
    const { castM, reelSpeed, speedMul, deckLights } = this.state.stats;
    this.rod.setGear({ castM, reelSpeed });
    this.boatUpkeep.fitEngine(speedMul);
    this._setFloodlights?.(deckLights);
  }

  update(dt: number) {
    const { angling, rod, world, places, hud } = this;
    const { player } = world;
    const { canFish } = this;
    angling.cardDismissed = false;
    // Who takes a picture in the middle of a fight finds the fish still on the line.
    if (angling.fight && world.isWatching()) rod.update(0, { visible: true, fight: angling.fight });
    else this._fish(dt, canFish);

    player.busy = rod.lineInWater || rod.state === 'windup';
    player.holdsRod = rod.equipped;
    const isAboard = player.mode === 'boat' || player.mode === 'deck';
    this.boatUpkeep.update(dt, isAboard);
    this.days.update(dt);
    this.state.visit(player.position.x, player.position.z);
    places.campfire.update(dt);
    for (const vendor of places.vendors) vendor.update(dt, player.mode === 'walk' ? player.position : null);
    this._encounters.update();
    if (canFish) player.prompt ??= this.prompt;
    hud?.update(this._hudFrame(isAboard), dt);
    this.minimap?.update(dt);
    this.guide?.update(dt);
  }

  private _fish(dt: number, canFish: boolean) {
    const { angling, rod, world } = this;
    const { input } = world;
    this._readKeys(canFish);
    const pressed = this._useRod();
    if (rod.state === 'floating') angling.updateBite(dt);
    else if (!angling.fight) rod.dip = Math.max(0, rod.dip - 4 * dt);
    angling.updateFight(dt, this._lmb && !this._isPanelOpen());
    rod.update(dt, { visible: canFish, fight: angling.fight });
    angling.updateLanding(dt, canFish, pressed || input.hit('KeyE') || input.hit('Escape'));
  }

  private _isPanelOpen(): boolean {
    return !!this.hud && (this.hud.invOpen || this.hud.standOpen);
  }

  private _readKeys(canFish: boolean) {
    const { world, rod, angling, hud } = this;
    const { input, player } = world;
    if (canFish && !angling.fight && input.hit('KeyR')) {
      rod.equip(!rod.equipped);
      if (!rod.equipped) angling.bite = null;
      this.toast(rod.equipped ? 'Rod out · hold left mouse to cast' : 'Rod away', 1600);
    } else if (!canFish && rod.equipped) {
      angling.cancelLine();
      rod.equip(false);
    }
    const isAboard = player.mode === 'boat' || player.mode === 'deck';
    if (isAboard && !angling.fight && !world.isWatching() && input.hit('KeyG')) this._goToBed();
    if (!hud) return;
    if (input.hit('KeyI') || input.hit('Tab')) hud.toggleInventory();
    if (!input.hit('Escape')) return;
    hud.toggleInventory(false);
    hud.closeStand();
  }

  private _goToBed() {
    const { boat } = this.world;
    if (boat && boat.speed > SLEEP_SPEED) this.toast('Stop the boat before you go to bed', 2400);
    else this.days.sleep();
  }

  /** Casts, strikes and reels in with the mouse; true when the left button went down. */
  private _useRod(): boolean {
    const { rod, angling } = this;
    const { enabled, mouseDown, rightDown } = this.world.input;
    const lmb = enabled && mouseDown;
    const rmb = enabled && rightDown;
    const pressed = lmb && !this._lmb;
    const released = !lmb && this._lmb;
    const pulled = rmb && !this._rmb;
    this._lmb = lmb;
    this._rmb = rmb;
    if (this._isPanelOpen()) {
      // Nobody winds up with a hand in the cooler.
      if (rod.state === 'windup') rod.setState('idle');
      return pressed;
    }
    if (!rod.equipped) return pressed;
    if (rod.state === 'idle' && pressed) rod.startWindup();
    else if (rod.state === 'windup' && released) rod.release();
    else if (rod.state === 'floating' && pressed) angling.strike();
    else if ((rod.state === 'floating' || rod.state === 'flying') && pulled) {
      angling.bite = null;
      rod.retrieve();
    }
    return pressed;
  }

  private _hudFrame(isAboard: boolean): HudFrameState {
    const { state, rod, angling, boatUpkeep } = this;
    const { fuelL, finder } = state.stats;
    return {
      fuel: isAboard ? { litres: state.fuelL, tank: fuelL } : null,
      sonar: isAboard && finder ? boatUpkeep.sonar : null,
      fight: angling.fight,
      casting: rod.state === 'windup',
      power: rod.power,
      bite: angling.bite?.phase === 'take',
      aiming: rod.equipped && !rod.lineInWater,
    };
  }
}
