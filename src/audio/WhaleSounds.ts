/*
 * Turns the whale's state in each frame into a song bed and single sounds placed in the world. One
 * update steers the song, requests the clips, compares the whale with the last look to find what
 * has just happened, and then stores the new look. The song runs through nodes of the graph, the
 * events through Voices, where they share the whale category and its limit of four.
 */
import { approach, lerp, smoothstep } from '../math/numbers.ts';
import { jitter, spread } from './chance.ts';
import { dbToGain } from './loudness.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import type { HeardWhale } from './SoundWorld.ts';
import { type SpriteName, whaleEventSounds } from './soundBank.ts';
import { moveTo, steer } from './steer.ts';
import type { Shot } from './Voices.ts';

const WHALE_HEAR_RANGE = 100;

type Brain = HeardWhale['brain'];

/** The whale sings, blows and leaps. What happened out of earshot is never heard later. */
export class WhaleSounds implements MixStep {
  /** 0.1 while it does something else than travel, up to 1. */
  private _singing = 1;
  /** As it was at the last look; absent until it was first seen. */
  private _seen: { blowing: boolean; flukeUp: number; breaches: number; splashes: number } | undefined;

  constructor(private readonly _kit: SoundKit) {}

  update(dt: number) {
    const { world, env, clips, beds } = this._kit;
    const { whale } = world;
    if (!whale?.ready) {
      beds.play('whale_song', mixLevels.whaleSong, 0, 1);
      return;
    }
    const { brain } = whale;
    const distance = env.distanceTo(brain.position);
    this._singing += ((brain.state === 'cruise' ? 1 : 0.1) - this._singing) * approach(1 / 4, dt);
    // Past 100 m the song is still steered while its bed plays, so that its share can sink to 0.
    // Distance alone gives 1 at 70 m and half at 85 m.
    if (distance < WHALE_HEAR_RANGE || beds.isPlaying('whale_song')) this._sing(brain, distance);
    // Requested from 150 m on, since Voices drops a sound whose recording isn't there yet.
    if (distance < 1.5 * WHALE_HEAR_RANGE) clips.request(whaleEventSounds);
    if (distance < WHALE_HEAR_RANGE) this._hearEvents(brain);
    // Last, and at any distance: done earlier it would hide every change from _hearEvents, and
    // skipped far away it would let an old leap sound on approach.
    this._remember(brain);
  }

  /** Far and dull through the surface, near and clear under water. */
  private _sing({ position }: Brain, distance: number) {
    const { graph, beds, env } = this._kit;
    const { context, songPan, songLP, songOut } = graph;
    const { underwater } = env;
    moveTo(context, songPan, position.x, position.y, position.z);
    // Blended by powers, so that equal steps are equal ratios: 420 Hz in the air, about 2592 Hz
    // halfway, 16000 Hz under water.
    steer(context, songLP.frequency, 420 ** (1 - underwater) * 16000 ** underwater, 0.08);
    steer(context, songOut.gain, lerp(dbToGain(-20), 1, underwater), 0.08);
    const share = this._singing * smoothstep(WHALE_HEAR_RANGE, 70, distance);
    beds.play('whale_song', mixLevels.whaleSong, share, 1.5);
  }

  private _hearEvents(brain: Brain) {
    const seen = this._seen;
    // The first look only fills the memory. Otherwise a whale with three leaps behind it would
    // seem to leap now.
    if (!seen) return;
    const { blow, flukeUp, breaches, splashes } = brain;
    if (blow > 0 && !seen.blowing) {
      const level = mixLevels.whaleBlow + jitter(1.5);
      this._play('whale_blow', brain, 4, 1, 10, { level, rate: spread(0.72, 0.12) });
    }
    if (breaches > seen.breaches) {
      this._play('big_splash', brain, 0, 1, 10, { level: mixLevels.whaleBurst, rate: spread(0.6, 0.1) });
    }
    if (splashes > seen.splashes) {
      this._play('big_splash', brain, 0, 0.5, 12, { level: mixLevels.whaleSplash, rate: spread(0.5, 0.08) });
      const level = mixLevels.whaleSplash - 4;
      this._play('surf_crash', brain, 3, 0.5, 12, { level, rate: spread(0.72, 0.08), delay: 0.06 });
    }
    if (flukeUp > 0.05 && seen.flukeUp <= 0.05) {
      this._play('emerge', brain, -9, 2, 8, { level: mixLevels.whaleDrip, rate: spread(0.7, 0.1) });
    }
    // Counts only a drop from above 0.8 to exactly 0 between two looks: 0.9, 0.5, 0 stays silent.
    if (flukeUp === 0 && seen.flukeUp > 0.8) {
      this._play('big_splash', brain, -9, 0, 10, { level: mixLevels.whaleFluke, rate: spread(0.78, 0.1) });
    }
  }

  /** `ahead` metres toward the head, `height` above the water. */
  private _play(
    name: SpriteName,
    { position, yaw, water }: Brain,
    ahead: number,
    height: number,
    refDistance: number,
    shot: Omit<Shot, 'category'>,
  ) {
    // At yaw 0 the head points along +z, so -9 ahead lies 9 m toward -z, at the flukes.
    const place = {
      x: position.x + ahead * Math.sin(yaw),
      y: water + height,
      z: position.z + ahead * Math.cos(yaw),
    };
    this._kit.voices.playAt(name, place, { ...shot, category: 'whale', refDistance });
  }

  private _remember({ blow, flukeUp, breaches, splashes }: Brain) {
    this._seen ??= { blowing: false, flukeUp: 0, breaches: 0, splashes: 0 };
    this._seen.blowing = blow > 0;
    this._seen.flukeUp = flukeUp;
    this._seen.breaches = breaches;
    this._seen.splashes = splashes;
  }
}
