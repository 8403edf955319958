import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { Game } from './Game.ts';
import type { GameWorld, SonarReading } from './GameWorld.ts';
import { habitatSum } from './habitat.ts';
import { habitatAtPoint } from './habitatAt.ts';
import { fuelBurnRate } from './upgrades.ts';

/** Metres from her place at the pier. */
const FAR_OUT = 150;
const SONAR_INTERVAL = 0.5;
/** Sum of the habitats' weights at which the fish finder shows all it can. */
const FULL_SONAR = 1.4;

/** The boat's fuel, engine and fish finder. */
export class BoatUpkeep {
  /** The player has been told that the tank is empty. */
  fuelOut = false;
  sonar: SonarReading | null = null;
  private _sonarDue = 0;
  private _wasDriven = false;
  /** The engine as it was built, which upgrades multiply. */
  private readonly _engine: { maxThrust: number; pitchSpeed: number } | undefined;

  constructor(private readonly _game: Game) {
    const { boat } = _game.world;
    this._engine = boat && { maxThrust: boat.maxThrust, pitchSpeed: boat.pitchSpeed };
  }

  fitEngine(speedMul: number) {
    const { boat } = this._game.world;
    if (!boat || !this._engine) return;
    boat.maxThrust = this._engine.maxThrust * speedMul ** 2;
    boat.pitchSpeed = this._engine.pitchSpeed * speedMul;
  }

  update(dt: number, aboard: boolean) {
    const { state, world } = this._game;
    const { boat } = world;
    if (!boat) return;
    if (boat.driven) this._burnFuel(boat, dt);
    else if (this._wasDriven) state.save();
    this._wasDriven = boat.driven;
    if (aboard && state.stats.finder) this._listen(boat, dt);
  }

  /** There is diesel in the tank again. Far from the pier, where one could only swim to her, she is brought home with it. */
  refuelled() {
    const { boat } = this._game.world;
    if (this.fuelOut && boat && boat.position.distanceTo(WorldLayout.boatDock.position) > FAR_OUT)
      boat.reset();
    this.fuelOut = false;
  }

  private _burnFuel(boat: NonNullable<GameWorld['boat']>, dt: number) {
    const { state, world } = this._game;
    const ran = boat.hasFuel && this._wasDriven;
    boat.hasFuel = state.burn(fuelBurnRate(boat.rpm) * dt) > 0;
    if (boat.hasFuel) return;
    boat.throttle = 0;
    // Whoever takes the helm has turned the key.
    if (ran || !this._wasDriven) world.sounds?.engineStop();
    if (this.fuelOut) return;
    this.fuelOut = true;
    this._game.toast('Out of fuel · buy diesel at the chandlery by the boathouse', 4000);
  }

  private _listen({ position: { x, z } }: { position: { x: number; z: number } }, dt: number) {
    this._sonarDue -= dt;
    if (this._sonarDue > 0) return;
    this._sonarDue = SONAR_INTERVAL;
    const depth = Math.max(0, -this._game.world.terrain.heightAt(x, z));
    this.sonar = { depth, fish: Math.min(1, habitatSum(habitatAtPoint(x, z, depth)) / FULL_SONAR) };
  }
}
