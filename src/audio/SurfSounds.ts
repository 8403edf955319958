import { clamp } from '../math/numbers.ts';
import { jitter, spread } from './chance.ts';
import { InventedSurf } from './InventedSurf.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import type { ShoreSource } from './SoundWorld.ts';
import { buildSurfStations, SURF_STATION_SAMPLES, type SurfStation } from './surfStations.ts';
import { crestWobble, waveAmplitude } from './surfWaves.ts';

/** Share of a period from the start of the swash to the start of the backwash: the surf's uprush. */
const BACKWASH_PHASE = 0.4;
/** Seconds by which sounds are set ahead, and by which one may be late. */
const AHEAD = 0.2;
const LATE = 0.1;
/** Amplitude (m) of the waves that the levels are meant for: smaller ones are softer, those of a storm roar. */
const USUAL_SURF = 0.34;
/** Smaller waves (m) break without a sound. */
const LEAST_BREAKER = 0.06;
/** The listener walks so far (m) before he hears another stretch of coast. */
const STRIDE = 12;

/** The moments of one wave at one station. */
type Moment = keyof SurfStation['last'];

/** What the swash sounds like, and where: metres out to sea from the waterline, and above it. */
const swashSounds = {
  wash: { sound: 'surf_wash', level: mixLevels.wash, earshot: 70, seaward: 1, height: 0.1 },
  back: { sound: 'surf_backwash', level: mixLevels.backwash, earshot: 60, seaward: 2, height: 0 },
} as const;

const place = { x: 0, y: 0, z: 0 };

/** Each wave that breaks near the listener: its crash where it breaks, its wash up the sand, its way back. */
export class SurfSounds implements MixStep {
  private _source: ShoreSource | undefined;
  private _stations: readonly SurfStation[] | undefined;
  private _builtAt = { x: 0, z: 0 };
  private readonly _invented: InventedSurf;

  constructor(private readonly _kit: SoundKit) {
    this._invented = new InventedSurf(_kit);
  }

  update(dt: number) {
    const source = this._findSource();
    if (!source) {
      this._invented.update(dt);
      return;
    }
    if (source.shore.enabled.value < 0.5) return;
    for (const station of this._stationsNear(source)) this._listen(station, source.shore);
  }

  private _findSource(): ShoreSource | undefined {
    const { shore, shoreField: field, terrainData: terrain } = this._kit.world;
    if (!this._source && shore && field && terrain) this._source = { shore, field, terrain };
    return this._source;
  }

  private _stationsNear(source: ShoreSource): readonly SurfStation[] {
    const { x, z } = this._kit.env.position;
    if (!this._stations || Math.hypot(x - this._builtAt.x, z - this._builtAt.z) > STRIDE) {
      this._stations = buildSurfStations(source, { x, z });
      this._builtAt = { x, z };
    }
    return this._stations;
  }

  private _listen(station: SurfStation, shore: ShoreSource['shore']) {
    if (this._distanceTo(station) > 160) return;
    const period = Math.max(1, shore.period.value);
    const time = shore.time.value;
    const wobble = crestWobble(station.along);
    const current = Math.floor((time - station.swashArrival) / period + wobble);
    for (let m = current; m <= current + 2; m++) {
      const size = waveAmplitude(shore, m, station.along);
      const strength = size / USUAL_SURF;
      const louder = 16 * Math.log10(clamp(strength * station.exposure, 0.05, 2.5)) - this._kit.env.surfShade;
      const rolled = (m - wobble) * period - time;
      const out = breakingPoint(station, size, shore.gamma.value);
      const untilCrash = station.arrival[out] + rolled;
      const untilWash = station.swashArrival + rolled;
      const untilBack = untilWash + BACKWASH_PHASE * period;
      if (isDue(station, 'crash', m, untilCrash) && size > LEAST_BREAKER) {
        this._crash(station, out, strength, louder, untilCrash);
      }
      if (isDue(station, 'wash', m, untilWash)) this._swash('wash', station, louder, untilWash);
      if (isDue(station, 'back', m, untilBack)) this._swash('back', station, louder, untilBack);
    }
  }

  /** `out`: metres out to sea. `louder`: dB that the wave adds. */
  private _crash(station: SurfStation, out: number, strength: number, louder: number, delay: number) {
    placeAt(station, out, 0.4);
    if (this._distanceTo(place) > 150) return;
    this._kit.voices.playAt('surf_crash', place, {
      category: 'crash',
      level: mixLevels.crash + louder + jitter(1.5),
      // Large waves sound deeper.
      rate: clamp(1.06 - 0.25 * strength, 0.82, 1.08) * spread(0.96, 0.08),
      delay,
      // Nor do they come from one point: a tall crest falls along many metres.
      refDistance: 10 * Math.sqrt(clamp(strength, 1, 3)),
      rolloff: 0.65,
    });
  }

  private _swash(category: keyof typeof swashSounds, station: SurfStation, louder: number, delay: number) {
    const { sound, level, earshot, seaward, height } = swashSounds[category];
    if (this._distanceTo(station) >= earshot) return;
    placeAt(station, seaward, height);
    this._kit.voices.playAt(sound, place, {
      category,
      level: level + louder + jitter(1.5),
      rate: spread(0.95, 0.1),
      delay,
      refDistance: 5,
      rolloff: 0.8,
    });
  }

  private _distanceTo({ x, z }: { readonly x: number; readonly z: number }): number {
    const { position } = this._kit.env;
    return Math.hypot(x - position.x, z - position.z);
  }
}

/** Whether a wave's moment has come, once for each wave, heard or not. */
function isDue({ last }: SurfStation, moment: Moment, m: number, seconds: number): boolean {
  if (m <= last[moment] || seconds < -LATE || seconds >= AHEAD) return false;
  last[moment] = m;
  return true;
}

/** Metres out to sea where a wave of this size breaks: a little inside the first place that is too shallow for it. */
function breakingPoint({ depth }: SurfStation, size: number, gamma: number): number {
  const breakDepth = 0.92 * ((size * 3.556) / gamma) ** 0.8;
  for (let out = 0; out < SURF_STATION_SAMPLES; out++) if (depth[out] >= breakDepth) return out;
  return SURF_STATION_SAMPLES - 1;
}

function placeAt({ x, z, dx, dz }: SurfStation, out: number, height: number) {
  place.x = x - out * dx;
  place.y = height;
  place.z = z - out * dz;
}
