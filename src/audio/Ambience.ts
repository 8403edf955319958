import { approach, clamp, lerp, smoothstep } from '../math/numbers.ts';
import { spread } from './chance.ts';
import { DEEP } from './Hearing.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import { steer } from './steer.ts';

/** Wind (m/s) at which the recordings are at their own level. */
const FRESH_WIND = 7;
/** Wind that blows without lulls. */
const GALE = 20;

/** What one hears without anything happening: far surf, wind, palms, crickets, the pier, the reef. */
export class Ambience implements MixStep {
  private _gust = 0.4;
  private _gustTarget = 0.6;
  private _untilGust = 0;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    const { beds, env } = this._kit;
    this._updateReef();
    // Off the beach the sea breaks under the wind alone.
    const whitecaps = clamp(env.wind / FRESH_WIND, 0.5, 3);
    const surfShare = (1.25 / (1 + env.shoreDistance / 200)) * (0.6 + 0.7 * env.surf);
    beds.play('surf_far', mixLevels.surfFar - env.surfShade, surfShare * whitecaps, 0.5);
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

  /** What this moment has of the wind. The harder it blows, the less the lulls bring relief. */
  private _gustiness(): number {
    return lerp(this._gust, 1, 0.45 * smoothstep(FRESH_WIND, GALE, this._kit.env.wind));
  }

  private _updateWind() {
    const { graph, beds, env } = this._kit;
    const { boat } = env;
    const apparent = Math.hypot(env.wind, boat.active ? 0.9 * boat.speed : 0);
    // Under way there are no lulls.
    const headwind = boat.active ? 0.5 * smoothstep(1, 3, boat.speed) : 0;
    const gust = Math.max(headwind, this._gustiness());
    // A gust whistles higher, too, and the recording never runs twice at the same pace.
    beds.play('wind', mixLevels.wind, roar(apparent) * gust, 0.3, 0.92 + 0.16 * gust);
    steer(graph.context, graph.windLP.frequency, 400 + (60 + 120 * gust) * apparent, 0.4);
  }

  private _updatePalms() {
    const { beds, env } = this._kit;
    const inland = env.onLand ? smoothstep(6, 30, env.shoreDistance) : 0;
    // The recording holds the insects of the day.
    const share = inland * Math.max(0.2, roar(env.wind)) * this._gustiness();
    beds.play('palms', mixLevels.palms, share * (0.3 + 0.7 * env.daylight), 0.5);
  }

  private _updateCrickets() {
    const { beds, env } = this._kit;
    const night = smoothstep(0.3, 0.12, env.daylight);
    // They live in the woods. As loud on the beach, they would squeal in the roar of the surf like a train's wheels.
    const near = env.onLand
      ? 0.2 + 0.8 * smoothstep(5, 40, env.shoreDistance)
      : 0.2 - 0.1 * smoothstep(0, 30, env.shoreDistance);
    beds.play('crickets', mixLevels.crickets, night * near, 1);
  }
}

/** How loud the wind is, beside a fresh one: twice the speed makes it three times as strong. */
function roar(wind: number): number {
  return Math.min(6, (wind / FRESH_WIND) ** 1.6);
}

const UNDERWATER_SOUNDS = ['uw_swim', 'submerge', 'emerge'] as const;
