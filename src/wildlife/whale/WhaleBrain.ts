import { Euler, Quaternion, Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { clamp, seededRandom } from '../../math/numbers.ts';
import type { WaterQuery } from '../../ocean/query/WaterQuery.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { stepFlippers, WhaleFin, type WhaleSlap } from './stepFlippers.ts';
import { type WhaleCompany, WhaleLookout } from './WhaleLookout.ts';
import { WhaleRoute } from './WhaleRoute.ts';
import { WhaleTrack } from './WhaleTrack.ts';
import { CRUISE, planSequence, STAY_DOWN, type WhaleKey, type WhaleSequence } from './whaleSequence.ts';

export interface WhaleBrainOptions extends WhaleCompany {
  /** Without it the sea is deep everywhere. */
  terrain?: Pick<TerrainData, 'heightAt'>;
  /** Without it the sea is flat. */
  query?: Pick<WaterQuery, 'allocate' | 'setPoint' | 'cpu' | 'cpuValid'>;
  seed?: number;
}

const LONGEST_FRAME = 0.1;
/** In longer steps she would leap higher. */
const STEP = 1 / 60;
const DEEP = -50;
/** Share of a lap at which she sets out, and between which she comes up. */
const START = 0.19;
const SURFACING = [0.25, 0.3] as const;
/** Her back, above her middle. */
const BACK = 1.25;
/** Where she feels for the floor, ahead of her middle; and under her body. */
const FEELERS = [-9, -5, 0, 5, 10, 16, 24];
const BODY = [-5, 0, 5];
/** Her middle keeps so far above the floor, and never comes nearer than the second. */
const CLEARANCE = 5.2;
const LEAST_CLEARANCE = 4.6;
/** From her middle to the snout, and what her head leaves free below it. */
const SNOUT_REACH = 6.5;
const SNOUT_ROOM = 2;
/** From so deep she leaps clear of the water (m); after so many seconds without room she doesn't leap at all. */
const RUN_UP = 8;
const RUN_UP_TIME = 90;
/** Per second: how fast she topples in the air. */
const TOPPLING = 1.6;
/** Seconds into the key at which the breath begins, and how long it lasts. */
const BLOW_DELAY = 0.6;
const BLOW_TIME = 1.4;
/** Metres of the way behind her that she knows from the start. */
const KNOWN_WAY = 24;

const euler = new Euler();
const last = new Vector3();

/**
 * The life of the whale: round and round the open bay, up once a lap to breathe, sometimes out of the water whole.
 * She knows nothing of how she looks. Those who react to her compare her counters with what they saw last.
 */
export class WhaleBrain extends WhaleRoute {
  /** Metres along the route, and metres swum across the map. */
  u = START * this.length;
  arc = 0;
  /** Her middle, and the change of its place (m/s). */
  readonly position = new Vector3();
  readonly velocity = new Vector3();
  readonly quaternion = new Quaternion();
  y = -9;
  vy = 0;
  speed = CRUISE.speed;
  yaw = 0;
  yawRate = 0;
  /** Nose up. */
  pitch = 0;
  /** What the stroke adds to it. */
  bob = 0;
  roll = 0;
  rollV = 0;
  breachRoll = 0;

  /** Height of the sea near her, smoothed. */
  water = 0;
  /** The highest ground round her and ahead, smoothed. */
  floor = DEEP;
  /** Seconds since her back came out of the water; 0 below it. */
  wetAge = 100;

  strokePhase = 0;
  strokeAmp = CRUISE.stroke;
  arch = 0;
  headPitch = 0;
  follow = CRUISE.follow;

  /** Left and right. */
  readonly fin = [new WhaleFin(), new WhaleFin()] as const;
  slap: WhaleSlap | undefined;
  slapTimer = 12;

  state: 'cruise' | 'surface' = 'cruise';
  seq: WhaleSequence | undefined;
  breaches = 0;
  splashes = 0;
  slaps = 0;
  /** Strength of her breath, 0 to 1. */
  blow = 0;
  /** How far the flukes are up, 0 to 1. */
  flukeUp = 0;

  time = 0;
  readonly rand: () => number;
  readonly track = new WhaleTrack();
  readonly slot: number | undefined;
  readonly lookout: WhaleLookout;

  private readonly _terrain: WhaleBrainOptions['terrain'];
  private readonly _query: WhaleBrainOptions['query'];
  private _hasSurfaced = false;
  private readonly _rates = {
    floor: 0,
    pitch: 0,
    breachRoll: 0,
    arch: 0,
    follow: 0,
    strokeAmp: 0,
    headPitch: 0,
  };

  constructor({ terrain, query, boat, player, seed = 1 }: WhaleBrainOptions = {}) {
    super();
    this._terrain = terrain;
    this._query = query;
    this.lookout = new WhaleLookout(this, { boat, player });
    this.rand = seededRandom(seed);
    this.slot = query?.allocate('whale', 1);
    this._place(0);
    this.floor = this._highestFloor(FEELERS);
    this.y = Math.max(this.y, this.floor + CLEARANCE);
    this._place(0);
    for (let back = KNOWN_WAY; back >= 0; back -= 0.4) this.track.append(-back, this.quaternion);
  }

  /** Metres of water over her back. */
  get backDepth(): number {
    return this.water - (this.y + BACK);
  }

  update(seconds: number) {
    const frame = Math.min(seconds, LONGEST_FRAME);
    const steps = Math.max(1, Math.round(frame / STEP));
    for (let i = 0; i < steps; i++) this._step(frame / steps);
  }

  floorAt(x: number, z: number): number {
    return this._terrain?.heightAt(x, z) ?? DEEP;
  }

  /** How she was turned when she was so many metres back on her way. */
  pathRotation(back: number, out: Quaternion): Quaternion {
    return this.track.at(this.arc - back, out);
  }

  /** Turn of the left (0) or right (1) flipper about its root. */
  flipperRotation(side: 0 | 1, out: Quaternion): Quaternion {
    const { sweep, lift, twist } = this.fin[side];
    const s = side === 0 ? 1 : -1;
    return out.setFromEuler(euler.set(twist, s * (0.12 + sweep), s * (-0.28 + lift), 'YZX'));
  }

  private _step(dt: number) {
    this.time += dt;
    this._feelWater(dt);
    this.wetAge = this.backDepth < 0.05 ? this.wetAge + dt : 0;
    this.lookout.update(dt, this.u, this.speed);
    this._startSequence();
    const key = this._stepSequence(dt);
    this._moveUpAndDown(key, dt);
    this._ease(key, dt);
    this.strokePhase += 2 * Math.PI * (0.09 + 0.042 * this.speed) * dt;
    this.bob = -0.12 * this.strokeAmp * Math.sin(this.strokePhase + 0.5);
    stepFlippers(this, dt, key);

    const way = this.speed * Math.cos(this.pitch) * dt;
    this.u += way;
    this._place(dt);
    this.arc += way;
    this.track.append(this.arc, this.quaternion);
  }

  private _feelWater(dt: number) {
    const { _query: query, slot, position, yaw } = this;
    if (!query || slot === undefined) return;
    query.setPoint(slot, position.x + 3 * Math.sin(yaw), position.z + 3 * Math.cos(yaw));
    const height = query.cpu[4 * slot];
    if (query.cpuValid && Number.isFinite(height)) this.water += (height - this.water) * Math.min(1, 4 * dt);
  }

  /** Once a lap. */
  private _startSequence() {
    const lap = (this.u / this.length) % 1;
    if (lap < 0.15 || lap > 0.55) this._hasSurfaced = false;
    if (this.state !== 'cruise' || this._hasSurfaced) return;
    if (lap <= SURFACING[0] || lap >= SURFACING[1]) return;
    this._hasSurfaced = true;
    this.state = 'surface';
    this.seq = planSequence(this.rand);
  }

  /** The key that holds for this step. */
  private _stepSequence(dt: number): WhaleKey {
    const { seq } = this;
    this.blow = 0;
    this.flukeUp = 0;
    if (!seq) return CRUISE;
    const key = seq.keys[seq.index];
    if (this.lookout.staysDown && !key.breach) return this._stayDown(seq);
    seq.t += dt;
    const breath = (seq.t - BLOW_DELAY) / BLOW_TIME;
    if (key.blow && breath > 0 && breath < 1) this.blow = Math.sqrt(Math.sin(Math.PI * breath));
    if (key.fluke) this.flukeUp = Math.min(1, seq.t / key.t);
    if (seq.t < key.t) return key;
    if (key.runUp) {
      // Over a shallow floor she swims on until she finds room.
      const canLeap = this.y < this.water - RUN_UP && this.lookout.hasRoomToLeap(this.u);
      if (!canLeap && seq.t < RUN_UP_TIME) return CRUISE;
      if (!canLeap) while (seq.keys[seq.index + 1].breach) seq.index++;
    }
    this._nextKey(seq);
    return key;
  }

  /** Waits, and will then come up anew for what she was about to do. */
  private _stayDown(seq: WhaleSequence): WhaleKey {
    while (!seq.keys[seq.index].anew) seq.index--;
    seq.t = 0;
    this.slap = undefined;
    return STAY_DOWN;
  }

  private _nextKey(seq: WhaleSequence) {
    seq.index++;
    seq.t = 0;
    if (seq.index < seq.keys.length) return;
    this.seq = undefined;
    this.state = 'cruise';
  }

  private _moveUpAndDown(key: WhaleKey, dt: number) {
    this._bend('floor', this._highestFloor(FEELERS), 1.5, dt);
    const wanted = Math.max(this.water - key.depth, this.floor + CLEARANCE);
    const k = key.fluke ? 1 : 0.7;
    let acceleration = (wanted - this.y) * k ** 2 - 2 * k * this.vy;
    if (key.breach === 'launch') {
      acceleration = 14;
      this._leap();
    } else if (key.breach === 'air') {
      // Once she has fallen back, the water carries her.
      const flies = !this.seq?.splashed && (this.vy > 0 || this.y > this.water - 1);
      acceleration = flies ? -GRAVITY : (wanted - this.y) * 0.5 - 1.5 * this.vy;
      this._fall();
    }
    const isFlying = key.breach === 'air';
    this._bend('breachRoll', isFlying ? 1.9 : 0, isFlying ? 2.4 : 1.2, dt);
    this.vy += acceleration * dt;
    this.y += this.vy * dt;
    const lowest = this._highestFloor(BODY) + LEAST_CLEARANCE;
    if (this.y >= lowest) return;
    this.y = lowest;
    this.vy = Math.max(0, this.vy);
  }

  /** Near the surface the run-up ends, and she flies. */
  private _leap() {
    const { seq } = this;
    if (!seq || this.y <= this.water - 2.5) return;
    // The run-up may have used up its time in this very step.
    if (seq.keys[seq.index].breach !== 'launch' || seq.keys[seq.index + 1]?.breach !== 'air') return;
    this._nextKey(seq);
    this.breaches++;
  }

  private _fall() {
    const { seq } = this;
    if (!seq || seq.splashed || this.vy >= 0 || this.y >= this.water - 1.5) return;
    seq.splashed = true;
    this.splashes++;
  }

  private _highestFloor(feelers: readonly number[]): number {
    const { position, yaw } = this;
    const sin = Math.sin(yaw);
    const cos = Math.cos(yaw);
    let floor = -Infinity;
    for (const ahead of feelers) {
      floor = Math.max(floor, this.floorAt(position.x + ahead * sin, position.z + ahead * cos));
    }
    return floor;
  }

  private _ease(key: WhaleKey, dt: number) {
    this.speed += (key.speed - this.speed) * Math.min(1, 0.5 * dt);
    // In the air nothing turns her along her way: she topples, and falls flat.
    const isFlying = key.breach === 'air';
    const slope = isFlying ? 0 : 0.8 * Math.atan2(this.vy, Math.max(this.speed, 0.5)) + key.pitch;
    const haste = isFlying ? TOPPLING : key.breach ? 5 : key.fluke ? 2.2 : 1.8;
    // Her head keeps off the floor when she dives.
    const room = clamp((this.y - this.floor - SNOUT_ROOM) / SNOUT_REACH, 0, 1);
    this._bend('pitch', Math.max(slope, -Math.asin(room)), haste, dt);
    this._bend('arch', key.arch, 2.4, dt);
    this._bend('follow', key.follow, key.fluke ? 3 : 1.6, dt);
    this._bend('strokeAmp', key.stroke, 1.2, dt);
    this._bend('headPitch', key.blow ? 0.03 : 0, 2.4, dt);
  }

  /** Tons don't start at once: a critically damped spring, so that neither the bend nor its speed jumps. */
  private _bend(part: keyof WhaleBrain['_rates'], wanted: number, haste: number, dt: number) {
    const rates = this._rates;
    rates[part] += ((wanted - this[part]) * haste - 2 * rates[part]) * haste * dt;
    this[part] += rates[part] * dt;
  }

  /** Puts her where she is on the route, leaning into its bends. */
  private _place(dt: number) {
    const { position, u } = this;
    last.copy(position);
    this.routeAt(u, position).y = this.y;
    const { aside, drift } = this.lookout;
    const course = this.routeYaw(u);
    position.x += aside * Math.cos(course);
    position.z -= aside * Math.sin(course);
    const yaw = course + Math.atan2(drift, Math.max(this.speed, 1));
    if (dt > 0) {
      this.velocity.subVectors(position, last).divideScalar(dt);
      this.yawRate += ((yaw - this.yaw) / dt - this.yawRate) * Math.min(1, 1.2 * dt);
    } else {
      this.velocity.setScalar(0);
    }
    this.yaw = yaw;
    const curvature = (this.routeYaw(u + 3) - this.routeYaw(u - 3)) / 6;
    const lean = clamp(-1.6 * curvature * this.speed, -0.22, 0.22);
    this.rollV += ((lean - this.roll) * 0.6 - 1.4 * this.rollV) * dt;
    this.roll += this.rollV * dt;
    euler.set(-(this.pitch + this.bob), yaw, this.roll + this.breachRoll, 'YXZ');
    this.quaternion.setFromEuler(euler);
  }
}
