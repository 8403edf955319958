import { approach, lerp, smoothstep } from '../math/numbers.ts';
import { jitter, spread } from './chance.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import { steer } from './steer.ts';

/** Metres within which the boat is heard when nobody steers her. */
const EARSHOT = 60;

/** Engine, bow wave and the water at her hull. */
export class BoatSounds implements MixStep {
  /** 0 while the engine stands, 1 when it is fully there. */
  private _engine = 0;
  private _untilSlap = 0;

  constructor(
    private readonly _kit: SoundKit,
    private readonly _controls: { readonly engineOn: boolean },
  ) {}

  update(dt: number) {
    this._runEngine(dt);
    this._wash();
    this._slap(dt);
  }

  private _runEngine(dt: number) {
    const { graph, beds, env } = this._kit;
    const { rpm } = env.boat;
    const on = this._controls.engineOn;
    this._engine += ((on ? 1 : 0) - this._engine) * approach(on ? 3 : 1.2, dt);
    const level = lerp(mixLevels.engineIdle, mixLevels.engineRun, rpm ** 0.8);
    const rate = (0.8 + 0.85 * rpm) * (0.75 + 0.25 * this._engine);
    beds.play('boat_engine', level, this._engine, 0.12, rate);
    // Idle, she still knocks: without that one would hear a distant helicopter.
    steer(graph.context, graph.engineLP.frequency, 2700 + 4700 * rpm ** 1.3, 0.12);
  }

  /** At rest the water laps at her, under way it rushes. */
  private _wash() {
    const { beds, env } = this._kit;
    const { speed } = env.boat;
    const heard = this._isHeard() ? 1 : 0;
    const rushRate = 0.85 + 0.02 * Math.min(12, speed);
    beds.play('boat_rush', mixLevels.boatRush, heard * smoothstep(0.4, 9, speed), 0.3, rushRate);
    beds.play('boat_lap', mixLevels.boatLap, heard * (1 - smoothstep(1.5, 5, speed)), 0.5);
  }

  /** The small waves that nobody reports. */
  private _slap(dt: number) {
    const { graph, voices, env } = this._kit;
    const { speed } = env.boat;
    if (!this._isHeard() || speed <= 1.2 || env.underwater >= 0.5) return;
    this._untilSlap -= dt;
    if (this._untilSlap > 0) return;
    const way = smoothstep(1.2, 9, speed);
    this._untilSlap = spread(0.3, 2.2 - 1.6 * way);
    voices.play('hull_slap', graph.boatSum, {
      category: 'hull',
      level: mixLevels.hullSlap - 14 + 8 * way + jitter(2),
      rate: spread(0.85, 0.3),
    });
  }

  private _isHeard(): boolean {
    const { boat, position } = this._kit.env;
    return boat.active || Math.hypot(boat.position.x - position.x, boat.position.z - position.z) <= EARSHOT;
  }
}
