/*
 * Counts down to the next wave and, when it is due, crashes it on the shoreward side of the
 * listener, followed near the coast by a delayed wash and backwash. The countdown is the only
 * state kept here; position and shore are read anew for each wave.
 */
import { jitter, spread } from './chance.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';

/** Waves for a coast whose surf nobody knows: they break somewhere toward the shore. */
export class InventedSurf implements MixStep {
  private _untilWave = 3;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    this._untilWave -= dt;
    if (this._untilWave > 0) return;
    this._untilWave = spread(2.5, 4);
    const { voices, env } = this._kit;
    // With the shore 2 away, the wash still lies 6 from the listener and the crash 18.
    const distance = Math.max(6, env.shoreDistance);
    const aside = spread(-30, 60);
    voices.playAt('surf_crash', this._toward(distance + 12, aside, 0.4), {
      category: 'crash',
      level: mixLevels.crash + jitter(3),
      rate: spread(0.92, 0.12),
      refDistance: 10,
    });
    if (distance >= 70) return;
    voices.playAt('surf_wash', this._toward(distance, aside, 0.1), {
      category: 'wash',
      level: mixLevels.wash + jitter(2),
      delay: 3.5,
      refDistance: 5,
    });
    voices.playAt('surf_backwash', this._toward(distance, aside, 0), {
      category: 'back',
      level: mixLevels.backwash + jitter(2),
      delay: 7,
      refDistance: 5,
    });
  }

  private _toward(distance: number, aside: number, y: number) {
    // `shoreward` is flat, and its `y` runs along the world's z. Toward (1, 0), a distance of 18
    // and an aside of 10 give x + 18 and z + 10.
    const { position, shoreward } = this._kit.env;
    return {
      x: position.x + distance * shoreward.x - aside * shoreward.y,
      y,
      z: position.z + distance * shoreward.y + aside * shoreward.x,
    };
  }
}
