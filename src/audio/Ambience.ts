import { approach, clamp, smoothstep } from '../math/numbers.ts';
import { spread } from './chance.ts';
import { DEEP } from './Hearing.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import { steer } from './steer.ts';

/** Wind (m/s) at which the recordings are at their own level. */
const FRESH_WIND = 7;

/** What one hears without anything happening: far surf, wind, palms, crickets, the pier, the reef. */
export class Ambience implements MixStep {
  private _gust = 0.4;
  private _gustTarget = 0.6;
  private _untilGust = 0;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    const { beds, env } = this._kit;
    this._updateReef();
    const surfShare = (1.25 / (1 + env.shoreDistance / 200)) * (0.6 + 0.7 * env.surf);
    beds.play('surf_far', mixLevels.surfFar, surfShare, 0.5);
    this._blow(dt);
    this._updateWind();
    this._updatePalms();
    this._updateCrickets();
    beds.play('pier_lap', mixLevels.pierLap, env.nearPier ? 1 : 0, 0.6);
  }

  /** It already plays for swimmers and sailors, unheard, so that it is there when a head goes under. */
  private _updateReef() {
    const { beds, clips, env } = this._kit;
    const wanted = env.underwater > 0 || (!env.onLand && env.position.y < 2.5);
    const share = 0.8 + 0.3 * clamp(env.depth / DEEP, 0, 1);
    beds.play('under_reef', mixLevels.reef, wanted ? share : 0, 0.5);
    if (wanted) clips.request(UNDERWATER_SOUNDS);
  }

  /** Gusts and lulls, a few seconds each. */
  private _blow(dt: number) {
    this._untilGust -= dt;
    if (this._untilGust <= 0) {
      const lull = Math.random() < 0.35;
      this._gustTarget = lull ? spread(0.03, 0.12) : spread(0.3, 0.7);
      this._untilGust = spread(2, 6);
    }
    this._gust += (this._gustTarget - this._gust) * approach(1 / 1.4, dt);
  }

  private _updateWind() {
    const { graph, beds, env } = this._kit;
    const { boat } = env;
    const apparent = Math.hypot(env.wind, boat.active ? 0.9 * boat.speed : 0);
    const headwind = boat.active && boat.speed > 3;
    const gust = headwind ? Math.max(0.5, this._gust) : this._gust;
    beds.play('wind', mixLevels.wind, clamp(apparent / FRESH_WIND, 0, 2.5) * gust, 0.3);
    steer(graph.context, graph.windLP.frequency, 400 + (80 + 60 * gust) * apparent, 0.4);
  }

  private _updatePalms() {
    const { beds, env } = this._kit;
    const inland = env.onLand ? smoothstep(6, 30, env.shoreDistance) : 0;
    const wind = clamp(env.wind / FRESH_WIND, 0.2, 1.8);
    // The recording holds the insects of the day.
    beds.play('palms', mixLevels.palms, inland * wind * this._gust * (0.3 + 0.7 * env.daylight), 0.5);
  }

  private _updateCrickets() {
    const { beds, env } = this._kit;
    const night = smoothstep(0.3, 0.12, env.daylight);
    const near = env.onLand ? 0.35 + 0.65 * smoothstep(5, 40, env.shoreDistance) : 0.1;
    beds.play('crickets', mixLevels.crickets, night * near, 1);
  }
}

const UNDERWATER_SOUNDS = ['uw_swim', 'submerge', 'emerge'] as const;
