import type { Vector3Like } from 'three';
import { clamp } from '../math/numbers.ts';
import { jitter, spread } from './chance.ts';
import { mixLevels } from './mixLevels.ts';
import type { ReelMotion } from './ReelSounds.ts';
import type { SoundKit } from './SoundKit.ts';
import { finite, Surroundings } from './Surroundings.ts';
import { rodSounds, type SoundName, type SpriteName } from './soundBank.ts';
import type { Shot } from './Voices.ts';

/** What one treads on: its sound, and how much louder (dB) than the others. */
const footstepSounds = {
  sand: ['step_sand', 3],
  wetsand: ['step_wetsand', 3],
  wood: ['step_wood', 5],
  water: ['step_water', 0],
  grass: ['step_grass', 0],
  rock: ['step_rock', 1],
} as const satisfies Record<string, readonly [SpriteName, number]>;

const engineSounds = ['boat_engine', 'boat_rush', 'boat_lap', 'hull_slap'] as const;

type Bus = 'above' | 'under' | 'near' | 'foot' | 'boatSum' | 'rod';

/** Everything that the game asks to be heard, in its own words. Before there is sound, nothing happens. */
export class SoundCues {
  /** The listener's world. */
  readonly env = new Surroundings();
  protected _kit: SoundKit | undefined;
  protected readonly _controls = { engineOn: false };
  protected readonly _reel: ReelMotion = { crank: 0, drag: 0, tension: 0 };

  footstep(surface: keyof typeof footstepSounds) {
    const [sound, louder] = footstepSounds[surface];
    const level = mixLevels.step + louder + jitter(1.5);
    // Nobody walks like clockwork.
    this._play(sound, 'foot', { category: 'step', level, rate: spread(0.94, 0.12), delay: spread(0, 0.04) });
  }

  /** Strengths and powers go from 0 to 1. */
  splash(strength = 0.5) {
    const s = share(strength, 0.5);
    if (s < 0.6) {
      const level = mixLevels.splashSoft + 6 * s;
      this._play('swim', 'above', { category: 'splash', level, rate: spread(0.9, 0.1) });
    } else {
      const level = mixLevels.splash - 8 * (1 - s);
      this._play('splash', 'above', { category: 'splash', level, rate: spread(0.95, 0.1) });
    }
  }

  swimStroke() {
    if (this.env.underwater > 0.5) {
      const level = mixLevels.uwSwim + jitter(1.5);
      this._play('uw_swim', 'under', { category: 'swim', level, rate: spread(0.9, 0.2) });
    } else {
      const level = mixLevels.swim + jitter(1.5);
      this._play('swim', 'above', { category: 'swim', level, rate: spread(0.92, 0.16) });
    }
  }

  submerge() {
    this._play('submerge', 'near', {
      category: 'trans',
      level: mixLevels.submerge,
      rate: spread(0.95, 0.1),
    });
  }

  emerge() {
    this._play('emerge', 'near', { category: 'trans', level: mixLevels.emerge, rate: spread(0.95, 0.1) });
  }

  /** The player takes the helm. */
  engineStart() {
    this._controls.engineOn = true;
    this._request(engineSounds);
  }

  engineStop() {
    this._controls.engineOn = false;
  }

  /** The hull falls onto the water; hard, and it throws spray. */
  hullSlap(strength = 0.5) {
    const s = share(strength, 0.5);
    const level = mixLevels.hullSlap - 10 * (1 - s);
    this._play('hull_slap', 'boatSum', { category: 'hull', level, rate: spread(0.85, 0.2) });
    if (s <= 0.45) return;
    const spray = mixLevels.spray - 6 * (1 - s);
    this._play('splash', 'boatSum', { category: 'hull', level: spray, rate: spread(1.15, 0.2) });
  }

  /** The rod is taken out. */
  rodReady() {
    this._request(rodSounds);
  }

  whoosh(power = 1) {
    const p = share(power, 1);
    const level = mixLevels.rodSwish - 9 * (1 - p);
    this._play('rod_swish', 'rod', { category: 'rod', level, rate: spread(0.9 + 0.2 * p, 0.06) });
  }

  bail(open: boolean) {
    this._play('bail_click', 'rod', {
      category: 'rod',
      level: mixLevels.bail + (open ? 0 : 2),
      rate: spread(open ? 1.08 : 0.92, 0.06),
    });
  }

  lineOut(power = 1) {
    const p = share(power, 1);
    const level = mixLevels.lineOut - 6 * (1 - p);
    this._play('line_out', 'rod', { category: 'rod', level, rate: 1.25 - 0.35 * p });
  }

  /** The bobber lands on the water. */
  plop(at: Vector3Like) {
    this._kit?.voices.playAt('plop', at, {
      category: 'fish',
      level: mixLevels.plop,
      rate: spread(0.95, 0.15),
      refDistance: 4,
    });
  }

  /** Every frame of the rod: turns of the reel per second, line that the fish takes (m/s), and its tension. */
  rodLoop(crankRate: number, drag: number, tension: number) {
    this._reel.crank = clamp(finite(crankRate, 0), 0, 3);
    this._reel.drag = clamp(finite(drag, 0), 0, 5);
    this._reel.tension = clamp(finite(tension, 0), 0, 2);
  }

  lineSnap() {
    this._play('line_snap', 'rod', { category: 'rod', level: mixLevels.lineSnap, rate: spread(0.95, 0.1) });
  }

  fishSplash(at: Vector3Like, strength = 0.5) {
    const s = share(strength, 0.5);
    this._kit?.voices.playAt('fish_splash', at, {
      category: 'fish',
      level: mixLevels.fishSplash - 10 * (1 - s),
      // Small fish sound higher.
      rate: spread(0.9 + 0.15 * (1 - s), 0.2),
      refDistance: 6,
    });
  }

  /** The landed fish, at the player's feet. */
  fishFlop() {
    this._play('fish_flop', 'near', { category: 'rod', level: mixLevels.fishFlop, rate: spread(0.9, 0.2) });
  }

  coin() {
    this._play('coins', 'near', { category: 'coin', level: mixLevels.coins, rate: spread(0.97, 0.06) });
  }

  private _play(sound: SpriteName, bus: Bus, shot: Shot) {
    this._kit?.voices.play(sound, this._kit.graph[bus], shot);
  }

  private _request(sounds: readonly SoundName[]) {
    this._kit?.clips.request(sounds);
  }
}

function share(value: number, otherwise: number): number {
  return clamp(finite(value, otherwise), 0, 1);
}
