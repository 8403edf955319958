import type { Vector2Like } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import type { BirdKind } from '../birds/BirdKind.ts';
import { BirdPose } from './BirdPose.ts';
import { type BirdFlightParams, birdFlightParams } from './birdFlightParams.ts';
import { poseFlight } from './poseFlight.ts';

/** How willing a bird is to beat its wings. */
export const FlapMode = { GLIDE: 0, NORMAL: 1, POWER: 2 } as const;
export type FlapMode = (typeof FlapMode)[keyof typeof FlapMode];

/** Flies one bird toward a point in banked turns, and holds its body and wings to match. */
export class BirdFlight {
  readonly species: BirdKind;
  readonly sp: BirdPose['sp'];
  readonly cfg: BirdFlightParams;
  readonly rng: () => number;
  readonly P: BirdPose;

  x = 0;
  y = 0;
  z = 0;
  vx = 0;
  vy = 0;
  vz = 0;
  /** 0 flies toward +z, a quarter turn toward +x. */
  yaw = 0;
  /** Angle of the path, positive when climbing. */
  gamma = 0;
  /** Positive where it turns toward greater yaw. */
  bank = 0;
  /** Positive with the bill up. */
  pitch = 0;
  /** Through the air, along the path (m/s). */
  speed: number;

  /** Of the wingbeat; 0 with the wings up. */
  phase: number;
  /** From 0, gliding, over 1 to 1.25 in a hard climb; and what it is to become. */
  flap = 0;
  flapWant = 0;
  /** Seconds until the bird starts or stops to beat its wings. */
  burst: number;
  bursting = false;
  freqMul: number;
  /** Phase of its small detours. */
  wander: number;

  headYaw = 0;
  /** Positive lowers the bill. */
  headPitch = 0;
  tailSpread = 1;
  /** From 0, drawn in, to 1, lowered. */
  legs = 0;
  /** Postures from 0 to 1. */
  flare = 0;
  dive = 0;
  hover = 0;
  /** Share of the wind that carries the bird along. */
  windK = 0.35;
  fold = 0;
  extraPitch = 0;
  /** Roll beyond the bank. */
  twirl = 0;
  /** Carried up over what it would fly into (m/s). */
  lift = 0;

  constructor(species: BirdKind, seed: number, rng: () => number) {
    this.species = species;
    this.cfg = birdFlightParams[species];
    this.rng = rng;
    this.P = new BirdPose(species, seed);
    this.sp = this.P.sp;
    this.speed = this.cfg.speed;
    this.P.scale = 0.92 + 0.16 * rng();
    this.phase = 2 * Math.PI * rng();
    this.burst = 3 * rng();
    this.freqMul = 0.94 + 0.12 * rng();
    this.wander = 100 * rng();
  }

  /** Puts the bird into the air somewhere else. */
  place(x: number, y: number, z: number, yaw: number) {
    this.x = x;
    this.y = y;
    this.z = z;
    this.yaw = yaw;
    this.vx = Math.sin(yaw) * this.speed;
    this.vy = 0;
    this.vz = Math.cos(yaw) * this.speed;
    this.P.fresh = true;
  }

  /** Flies on toward a point, at a speed that it would like to have. */
  steer(
    dt: number,
    tx: number,
    ty: number,
    tz: number,
    speed: number,
    mode: FlapMode = FlapMode.NORMAL,
    turnGain = 1,
    wind?: Readonly<Vector2Like>,
  ) {
    this._turnToward(dt, tx, tz, turnGain);
    this._climbToward(dt, ty, speed, mode);
    this._chooseFlapping(dt, speed, mode);
    const ground = Math.cos(this.gamma) * this.speed;
    this.vx = Math.sin(this.yaw) * ground;
    this.vz = Math.cos(this.yaw) * ground;
    if (wind) {
      this.vx += this.windK * wind.x;
      this.vz += this.windK * wind.y;
    }
    this.x += this.vx * dt;
    this.y += this.vy * dt;
    this.z += this.vz * dt;
  }

  /** Moves wings, tail, head and legs, and writes the pose. Once a frame, after the bird has moved. */
  animate(dt: number) {
    poseFlight(this, dt);
  }

  private _turnToward(dt: number, tx: number, tz: number, turnGain: number) {
    this.wander += 0.35 * dt;
    const detour = 0.12 * Math.sin(1.3 * this.wander) + 0.1 * Math.sin(0.47 * this.wander + 2);
    const error = angleDelta(Math.atan2(tx - this.x, tz - this.z) + detour * turnGain, this.yaw);
    const v = Math.max(this.speed, 1);
    const fastest = (GRAVITY * Math.tan(this.cfg.maxBank)) / v;
    const rate = clamp(1.2 * error * turnGain, -fastest, fastest);
    const bank = Math.atan((rate * v) / GRAVITY);
    const roll = this.cfg.roll * dt;
    this.bank += clamp(bank - this.bank, -roll, roll);
    this.yaw += ((GRAVITY * Math.tan(this.bank)) / v) * dt;
  }

  /** Climbing costs speed, sinking gains it. */
  private _climbToward(dt: number, ty: number, speed: number, mode: FlapMode) {
    const { climb, sink, minSpeed } = this.cfg;
    const highest = climb * (mode === FlapMode.POWER ? 1.6 : 1);
    this.vy += (clamp(0.6 * (ty - this.y), -3.5 * sink, highest) - this.vy) * approach(2.5, dt);
    this.gamma = Math.asin(clamp(this.vy / Math.max(this.speed, 1), -0.9, 0.9));
    this.speed += (speed - 0.4 * this.vy - this.speed) * approach(1.2, dt);
    this.speed = Math.max(this.speed, 0.5 * minSpeed);
  }

  private _chooseFlapping(dt: number, speed: number, mode: FlapMode) {
    const { cfg, rng } = this;
    this.burst -= dt;
    if (this.burst <= 0) {
      this.bursting = rng() < cfg.duty;
      this.burst = this.bursting ? 0.8 + 2.2 * rng() : 1.5 + 4 * rng();
    }
    if (mode === FlapMode.GLIDE) {
      this.flapWant = 0;
      return;
    }
    const isHard = mode === FlapMode.POWER;
    const need = isHard
      ? 1.3
      : 1.1 * clamp(this.vy / cfg.climb, 0, 1) + 0.6 * clamp((speed - this.speed) / 2, 0, 1);
    this.flapWant = clamp(Math.max(need, this.bursting ? 0.75 * mode : 0), 0, isHard ? 1.25 : 1);
  }
}
