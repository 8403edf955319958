/*
 * Runs one countdown for gulls and one for terns, and at the end of each draws a caller from the
 * flock, with near birds more likely. The cry is placed where that bird is at the moment of
 * calling. With no flock at all, a gull is made up in the direction of the shore, but no tern.
 */
import type { Vector3Like } from 'three';
import { jitter, spread } from './chance.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import type { HeardBird } from './SoundWorld.ts';

const NOBODY: readonly HeardBird[] = [];

/** Gulls and terns call from where they fly. */
export class SeabirdCalls implements MixStep {
  private _untilGull = 6;
  private _untilTern = 4;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    const { env, world } = this._kit;
    // Returning before the countdowns are touched freezes them in the dark and under water;
    // afterwards they go on from where they stopped.
    if (env.daylight < 0.35 || env.underwater > 0.5) return;
    const flock = world.wildlife?.birds?.agents ?? NOBODY;
    this._untilGull -= dt;
    if (this._untilGull <= 0) {
      // With no birds and the shore 300 or more away, nothing resets the countdown, so the
      // question is asked again at every step.
      if (flock.length > 0) this._callGull(flock);
      else if (env.shoreDistance < 300) this._inventGull();
    }
    this._untilTern -= dt;
    if (this._untilTern <= 0) this._callTern(flock);
  }

  private _callGull(flock: readonly HeardBird[]) {
    const gull = this._pickBird(flock, 'gull', 170);
    this._untilGull = gull ? spread(5, 15) : 3;
    if (gull) this._cryAt(gull.f.P.pos);
  }

  private _callTern(flock: readonly HeardBird[]) {
    const tern = this._pickBird(flock, 'tern', 190);
    this._untilTern = tern ? spread(7, 18) : 4;
    if (!tern) return;
    this._kit.voices.playAt('tern', tern.f.P.pos, {
      category: 'tern',
      level: mixLevels.tern + jitter(2),
      rate: spread(0.95, 0.1),
      refDistance: 10,
    });
  }

  /** Without a flock there is still a gull somewhere over the water. */
  private _inventGull() {
    const { position, shoreward, shoreDistance } = this._kit.env;
    // Far from the coast gulls are rarer: 200 from the shore adds 10 seconds to the wait.
    this._untilGull = spread(7, 18) + 0.05 * shoreDistance;
    const bearing = Math.atan2(shoreward.y, shoreward.x) + spread(-1.2, 2.4);
    const distance = spread(25, 55);
    this._cryAt({
      x: position.x + distance * Math.cos(bearing),
      y: position.y + spread(6, 19),
      z: position.z + distance * Math.sin(bearing),
    });
  }

  private _cryAt(place: Vector3Like) {
    this._kit.voices.playAt('gull', place, {
      category: 'gull',
      level: mixLevels.gull + jitter(2),
      rate: spread(0.93, 0.14),
      refDistance: 10,
    });
  }

  /** Any of them may call, the near ones more often. */
  private _pickBird(flock: readonly HeardBird[], kind: string, range: number): HeardBird | undefined {
    let total = 0;
    for (const bird of flock) total += this._weight(bird, kind, range);
    let rest = Math.random() * total;
    let last: HeardBird | undefined;
    for (const bird of flock) {
      const weight = this._weight(bird, kind, range);
      // Skipping comes before `last` is set, or a hidden bird or one of another kind could be
      // returned. If all weigh 0, the result is undefined and the callers retry after 3 or 4
      // seconds.
      if (weight === 0) continue;
      last = bird;
      rest -= weight;
      if (rest <= 0) break;
    }
    return last;
  }

  private _weight(bird: HeardBird, kind: string, range: number): number {
    if (bird.kind !== kind || bird.visible === false) return 0;
    const distance = this._kit.env.distanceTo(bird.f.P.pos);
    // The 15 keeps a bird close by from winning nearly every draw: at 5 it weighs 1/20 and at 85
    // 1/100, so it is five times as likely.
    return distance < range ? 1 / (15 + distance) : 0;
  }
}
