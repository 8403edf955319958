/*
 * Keeps a short list of singers, each with a perch, a voice and a number of phrases left. Each
 * step sets the dawn chorus, perhaps invites a new singer, then counts down the waits of those
 * present and lets the ones that are due sing or leave. The hour, or else the daylight, decides
 * how lively it is, and closeness to land scales that.
 */
import type { Vector3Like } from 'three';
import { smoothstep, wrapHour } from '../math/numbers.ts';
import { birdActivity, dawnChorus, middayLull } from './birdActivity.ts';
import { jitter, spread } from './chance.ts';
import { findPerch } from './findPerch.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import { birdSliceGroups } from './soundBank.ts';

const MOST_SINGERS = 3;

interface Singer {
  readonly perch: Vector3Like;
  readonly bank: 'bird_forest' | 'bird_dove';
  /** The slices of `bird_forest` that are its voice. */
  readonly group: readonly number[] | undefined;
  readonly rate: number;
  readonly level: number;
  phrases: number;
  /** Seconds to the next phrase. */
  wait: number;
}

/** Songbirds and doves: each comes to a tree, sings a few phrases and leaves. At dawn all sing together. */
export class Songbirds implements MixStep {
  private readonly _singers: Singer[] = [];
  private _untilSinger = 2;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    const { env, world } = this._kit;
    const clock = env.hour ?? world.settings?.timeOfDay;
    const hour = clock === undefined ? undefined : wrapHour(clock);
    // Whoever knows no hour goes by the light.
    const activity = hour === undefined ? smoothstep(0.35, 0.6, env.daylight) : birdActivity(hour);
    this._singInChorus(hour === undefined ? 0 : dawnChorus(hour));
    this._untilSinger -= dt;
    if (this._untilSinger <= 0) this._invite(activity, hour === undefined ? 0 : middayLull(hour));
    // Counting backward lets `splice` remove a singer without the next one being skipped.
    for (let i = this._singers.length - 1; i >= 0; i--) {
      const singer = this._singers[i];
      singer.wait -= dt;
      if (singer.wait > 0) continue;
      // Leaving is decided only once the wait is over, so a singer's last phrase and the pause
      // after it have passed before it goes.
      if (singer.phrases === 0 || env.underwater > 0.5 || activity < 0.01) this._singers.splice(i, 1);
      else this._sing(singer);
    }
  }

  private _singInChorus(chorus: number) {
    const { beds, env } = this._kit;
    // On land the chorus grows from 0.3 at the shoreline to 1 at 45 inland; at sea it fades from
    // 0.3 to nothing at 150.
    const near = env.onLand
      ? 0.3 + 0.7 * smoothstep(0, 45, env.shoreDistance)
      : 0.3 * (1 - smoothstep(20, 150, env.shoreDistance));
    beds.play('birds_dawn', mixLevels.birdChorus, chorus * near * (1 - env.underwater), 2);
  }

  private _invite(activity: number, lull: number) {
    const { env, world, clips } = this._kit;
    const habitat = env.onLand
      ? 0.25 + 0.75 * smoothstep(0, 45, env.shoreDistance)
      : 0.25 * (1 - smoothstep(20, 90, env.shoreDistance));
    const life = activity * habitat;
    // The less life, the longer the wait: an activity of 0.5 on land right at the shoreline gives
    // 0.5 * 0.25 = 0.125, eight times the wait of full life. The limit of 0.02 also keeps the
    // division away from zero.
    this._untilSinger = life > 0.02 ? spread(4, 20) / life : 3;
    if (life <= 0.02 || env.underwater > 0.5 || this._singers.length >= MOST_SINGERS) return;
    const perch = findPerch(env, world.terrainData);
    if (!perch) return;
    const dove = Math.random() < 0.15 + 0.25 * lull;
    const bank = dove ? 'bird_dove' : 'bird_forest';
    clips.want(bank);
    this._singers.push({
      perch,
      bank,
      group: dove ? undefined : pick(birdSliceGroups),
      rate: spread(0.93, 0.14),
      level: (dove ? mixLevels.dove : mixLevels.bird) + jitter(3),
      phrases: 1 + Math.floor(Math.random() * (dove ? 2 : 4)),
      wait: spread(0, 0.5),
    });
  }

  private _sing(singer: Singer) {
    const { clips, voices } = this._kit;
    const { bank, group, rate } = singer;
    // While the recording isn't there, the singer tries again a second later and loses no phrase.
    if (!clips.want(bank)) {
      singer.wait = 1;
      return;
    }
    const voice = voices.playAt(bank, singer.perch, {
      category: 'bird',
      level: singer.level + jitter(1),
      rate: rate * spread(0.98, 0.04),
      refDistance: 10,
      slice: group && pickPhrase(group, voices.lastSlice(bank)),
    });
    singer.phrases--;
    // A higher rate makes the recording shorter, hence the division. If no voice was given, only
    // the pause remains, and the phrase counts as sung.
    singer.wait = (voice?.duration ?? 0) / rate + spread(0.8, 4.5);
  }
}

/** Nobody sings the same phrase twice running. */
function pickPhrase(group: readonly number[], last: number | undefined): number {
  const phrase = pick(group);
  // With the group [4, 5, 6] and 6 played last, drawing 6 again wraps round to 4. A group of one
  // has nothing else to offer and repeats.
  return phrase === last ? group[(group.indexOf(phrase) + 1) % group.length] : phrase;
}

function pick<T>(from: readonly T[]): T {
  return from[Math.floor(Math.random() * from.length)];
}
