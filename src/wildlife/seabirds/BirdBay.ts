import { Vector2, Vector3, type Vector3Like } from 'three';
import type { BoatController } from '../../boat/BoatController.ts';
import type { BoatModel } from '../../boat/BoatModel.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { approach, clamp, seededRandom, smoothstep } from '../../math/numbers.ts';
import type { SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { FlapMode } from '../flight/BirdFlight.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import type { WildlifeWaterSlots } from '../WildlifeWaterSlots.ts';
import type { BirdAgent } from './BirdAgent.ts';
import { type BirdPerch, buildPerches, type PerchSites } from './BirdPerch.ts';
import { Skyline, type SkylineOptions } from './Skyline.ts';
import { StandingThings, type ThingShapes } from './StandingThings.ts';

export interface BirdBayOptions extends PerchSites, SkylineOptions {
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders?: ThingShapes;
  boat?: Pick<BoatController, 'toWorld' | 'getYaw' | 'driven' | 'speed'>;
  boatModel?: Pick<BoatModel, 'dimensions'>;
  water?: Pick<WildlifeWaterSlots, 'height'>;
  spray?: Pick<SprayParticles, 'emit'>;
  seed?: number;
}

/** Farther than any bird minds. */
const HARMLESS = 1e9;
/** A perch is taken only with nobody so near. */
const QUIET = 18;
/** A boat that drifts faster is no place to land (m/s). */
const ADRIFT = 0.5;
/** What rises so far over the way that a bird would climb to it turns the bird aside. */
const TOO_HIGH = 2;
/** A bird that much under its least height is lifted over what it would fly into, at most so fast (m/s). */
const SLACK = 1.5;
const FASTEST_LIFT = 5;

/** How far birds that fly low rise over the boat, from how far away on, and how near they do it in full. */
const BOAT_HEIGHT = 4.6;
const BOAT_SEEN = 30;
const BOAT_CLOSE = 7;

const point = new Vector3();
const middle = new Vector3();

/** What the seabirds know of the bay: where they may fly and rest, wind and light, and who comes near. */
export class BirdBay {
  readonly terrain: Pick<TerrainData, 'heightAt'>;
  readonly boat: BirdBayOptions['boat'];
  readonly water: BirdBayOptions['water'];
  readonly spray: BirdBayOptions['spray'];
  readonly rng: () => number;
  readonly skyline: Skyline;
  readonly things: StandingThings;
  readonly perches: readonly BirdPerch[];

  /** Seconds since the start. */
  time = 0;
  /** Where the wind blows to (x, z), m/s. In a storm birds find the calmer air. */
  readonly wind = new Vector2();
  lastViewer: WildlifeViewer | null = null;

  constructor(options: BirdBayOptions) {
    this.terrain = options.terrain;
    this.boat = options.boat;
    this.water = options.water;
    this.spray = options.spray;
    this.rng = seededRandom(options.seed ?? 11);
    this.skyline = new Skyline(options);
    this.things = new StandingThings(options.colliders);
    const { boatModel, ...sites } = options;
    this.perches = buildPerches({ ...sites, boatModel: options.boat && boatModel }, this.rng);
  }

  /** The heading into the wind. */
  get windYaw(): number {
    return Math.atan2(-this.wind.x, -this.wind.y);
  }

  /** From 0 at night to 1. */
  get daylight(): number {
    return 1 - sharedUniforms.night.value;
  }

  /** Evenly between two values. */
  between(low: number, high: number): number {
    return low + (high - low) * this.rng();
  }

  /** −1 or 1. */
  side(): number {
    return this.rng() < 0.5 ? -1 : 1;
  }

  /** The viewer's distance, as a bird at a point feels it: haste counts for more, height for less. */
  threat(x: number, y: number, z: number): number {
    const viewer = this.lastViewer;
    if (!viewer) return HARMLESS;
    const dy = 0.7 * (viewer.y - y);
    return Math.sqrt((viewer.x - x) ** 2 + dy * dy + (viewer.z - z) ** 2) - 0.6 * viewer.speed;
  }

  waterHeight(bird: BirdAgent): number {
    return this.water?.height(bird, bird.f.x, bird.f.z) ?? 0;
  }

  /** The boat moves. */
  perchPosition(perch: BirdPerch, out: Vector3): Vector3 {
    if (perch.local && this.boat) return this.boat.toWorld(perch.local, out);
    return out.set(perch.x, perch.y, perch.z);
  }

  /** To the middle of the boat. */
  boatDistance(x: number, z: number): number {
    if (!this.boat) return HARMLESS;
    const at = this.boat.toWorld(middle, point);
    return Math.hypot(at.x - x, at.z - z);
  }

  /** By how much a low way rises here, to clear the boat. */
  riseOverBoat(x: number, z: number): number {
    return BOAT_HEIGHT * smoothstep(BOAT_SEEN, BOAT_CLOSE, this.boatDistance(x, z));
  }

  /** Open water along a heading, at least so deep, that leads past the boat. */
  isFreeWater(from: Readonly<Vector3Like>, yaw: number, length: number, depth: number): boolean {
    const close = Math.min(BOAT_CLOSE, this.boatDistance(from.x, from.z));
    for (let d = 3; d <= length; d += 3) {
      if (this.boatDistance(from.x + d * Math.sin(yaw), from.z + d * Math.cos(yaw)) < close) return false;
    }
    return this.skyline.isOpenWater(from, yaw, length, depth);
  }

  /** Whether the perch moves too much, or somebody holds its helm. */
  isUnderWay({ kind }: BirdPerch, speed: number): boolean {
    return kind === 'boat' && !!this.boat && (this.boat.driven || Math.abs(this.boat.speed) > speed);
  }

  /** A free and quiet perch, rather a near one; for the night rather one off the ground. */
  pickPerch({ kind, f }: BirdAgent, toRoost = false): BirdPerch | null {
    let best: BirdPerch | null = null;
    let bestScore = Number.NEGATIVE_INFINITY;
    for (const perch of this.perches) {
      if (perch.bird || !perch.kinds.includes(kind) || this.isUnderWay(perch, ADRIFT)) continue;
      const { x, y, z } = this.perchPosition(perch, point);
      if (this.threat(x, y, z) < QUIET) continue;
      const score =
        -0.01 * Math.hypot(x - f.x, z - f.z) + 2 * this.rng() + (toRoost && perch.kind !== 'sand' ? 1 : 0);
      if (score <= bestScore) continue;
      bestScore = score;
      best = perch;
    }
    return best;
  }

  /** Flies a bird on toward a point, but over or round whatever stands in its way. */
  flyTo(
    { f, id }: BirdAgent,
    dt: number,
    x: number,
    y: number,
    z: number,
    speed: number,
    mode: FlapMode,
    turnGain = 1,
  ) {
    const { skyline } = this;
    const climb = 0.8 * f.cfg.climb;
    const floor = Math.max(skyline.floorAhead(f, f.vx, f.vz, climb), 1 + this.riseOverBoat(f.x, f.z));
    // A bird climbs the faster the higher it aims.
    const height = Math.max(y, floor + clamp(floor + 1 - f.y, 0, 4));
    if (floor > f.y + TOO_HIGH) {
      const left = skyline.floorAhead(f, f.vx + f.vz, f.vz - f.vx, climb);
      const right = skyline.floorAhead(f, f.vx - f.vz, f.vz + f.vx, climb);
      const yaw = f.yaw + (left < right || (left === right && id % 2) ? 1 : -1);
      f.steer(dt, f.x + 30 * Math.sin(yaw), height, f.z + 30 * Math.cos(yaw), speed, mode, 2, this.wind);
    } else {
      f.steer(dt, x, height, z, speed, mode, turnGain, this.wind);
    }
    const lowest = skyline.floorAt(f.x, f.z) - SLACK;
    const lift = clamp(3 * (lowest - f.y), 0, FASTEST_LIFT);
    f.lift += (lift - f.lift) * approach(8, dt);
    f.y += f.lift * dt;
    f.animate(dt);
  }
}
