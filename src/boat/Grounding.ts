import { Vector3 } from 'three';
import { approach, clamp, lerp, smoothstep } from '../math/numbers.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import type { BoatController } from './BoatController.ts';

/** Where the hull may touch ground: keel, bilges, stem head. */
const KEEL_POINTS = [
  [0, -0.7, 3.2],
  [0, -0.75, 0],
  [0, -0.72, -3.4],
  [1.1, -0.4, 1.5],
  [-1.1, -0.4, 1.5],
  [1.2, -0.35, -2.5],
  [-1.2, -0.35, -2.5],
  [0, 0.2, 4.2],
].map(([x, y, z]) => new Vector3(x, y, z));
/** What the ground holds against her keel on the way up, and back down in her own furrow (N s/m). */
const CLIMBING_DRAG = 9000;
const SLIDING_DRAG = 1000;
/** A ledge throws her up no faster than this (m/s). */
const TOSS = 3.5;
/** Metres over which the slope of the ground is measured. */
const SLOPE_SPAN = 1;

/** Ways out to sea among which she takes the lowest, how far and how closely it is looked at (m). */
const WAYS = 24;
const OUTLOOK = 30;
const LOOK = 3;
/** Lower ground is in nobody's way. */
const CLEAR = -1.5;

/** What holds a boat that nobody steers where she has come to rest (N s/m), and the rise per metre that it withstands. */
const RESTING_DRAG = 15_000;
const RESTING_SLOPE = 0.2;

/** Seconds in which she comes loose: with her engine's help, without it, and left alone. */
const WORKED_LOOSE = 4;
const WASHED_LOOSE = 60;
const LEFT_ALONE = 240;
/** Once loose, the sea draws her out at this speed (m/s), with so much force for each m/s that she lacks (N s/m). */
const DRAWN_SPEED = 1;
const DRAWN_FORCE = 9000;
/** Torque against falling over when she touches ground (N m). */
const UPRIGHT = 40_000;
/** Loose, she scrapes over ground under water that reaches this far into her keel (m). */
const SCRAPED_DEPTH = 0.4;
/** She is wedged where the pushes from all sides leave less than this share of themselves. */
const WEDGED = 0.6;
/** Loose, but slower than this (m/s) for so many seconds, she is jammed: then rocks begin to let her pass. */
const JAMMED_SPEED = 0.25;
const JAMMED_TIME = 5;
const PASSING_TIME = 3;

const point = new Vector3();
const push = new Vector3();
const speed = new Vector3();
const bow = new Vector3();

/**
 * The ground under her. She runs up a shore with difficulty, and slides back down with ease. On a rocky shore, where she
 * would lie in a hollow for ever, she comes loose after a while, and the sea takes her out by the lowest way.
 */
export class Grounding {
  /** Level direction of the way out to sea. */
  readonly out = new Vector3();
  /** How far the sea has worked at her, 0 to 1. */
  private _worked = 0;
  private _jammed = 0;
  /** The pushes of rocks and piles over the last second, and what they would add up to from one side (m). */
  private readonly _squeeze = new Vector3();
  private _strain = 0;
  /** From 0 to 1 as she settles, with nobody at the helm. */
  private _rest = 0;

  constructor(private readonly _terrain: Pick<TerrainData, 'heightAt'>) {}

  /** From 0, held by the ground, to 1. */
  get loose(): number {
    return smoothstep(0.5, 1, this._worked);
  }

  /** How far rocks and piles let her pass on her way out, 0 to 1. */
  get passage(): number {
    return this.loose * smoothstep(JAMMED_TIME, JAMMED_TIME + PASSING_TIME, this._jammed);
  }

  /** She lies elsewhere now. */
  reset() {
    this.out.set(0, 0, 0);
    this._squeeze.set(0, 0, 0);
    this._worked = 0;
    this._jammed = 0;
    this._strain = 0;
    this._rest = 0;
  }

  touch(boat: BoatController, dt: number) {
    const { body } = boat;
    this._rest += ((boat.driven ? 0 : 1 - this.loose) - this._rest) * approach(1, dt);
    // Wedged: pushed from several sides, if only by turns.
    let touches = this._strain > 0.001 && this._squeeze.length() < WEDGED * this._strain;
    for (const keelPoint of KEEL_POINTS) {
      body.toWorld(keelPoint, point);
      const ground = this._terrain.heightAt(point.x, point.z);
      const depth = ground - point.y;
      if (depth <= 0) continue;
      touches = true;
      const scraped = SCRAPED_DEPTH * this.loose * smoothstep(0.2, -0.4, ground);
      if (depth > scraped) this._pushAt(body, depth - scraped);
    }
    if (touches) {
      push.set(0, UPRIGHT, 0).applyQuaternion(body.quaternion);
      body.torque.x -= push.z;
      body.torque.z += push.x;
    }
    // Her lines hold her where she is.
    if (boat.moored && !boat.driven) this._worked = 0;
    else if (touches) this._comeLoose(boat, dt);
    else this._worked = Math.max(0, this._worked - dt / WORKED_LOOSE);
    if (this._worked < 0.5) this._jammed = 0;
    else this._drawOut(boat, dt);
  }

  feelShapes(push: Vector3, strain: number, dt: number) {
    const share = approach(1, dt);
    this._squeeze.lerp(push, share);
    this._strain = lerp(this._strain, strain, share);
  }

  private _comeLoose(boat: BoatController, dt: number) {
    const { driven, throttle } = boat;
    this._findWayOut(boat.position);
    // Whoever goes astern wants to get away, wherever her stern points.
    const pull = driven ? throttle * (throttle < 0 ? -1 : boat.forward(bow).dot(this.out)) : 0;
    if (pull < -0.1) this._worked *= 1 - approach(1, dt);
    else {
      const washed = driven ? WASHED_LOOSE : LEFT_ALONE;
      this._worked = Math.min(1, this._worked + dt / (pull > 0.1 ? WORKED_LOOSE : washed));
    }
  }

  private _findWayOut({ x, z }: Vector3) {
    let least = Number.POSITIVE_INFINITY;
    for (let way = 0; way < WAYS; way++) {
      const angle = (2 * Math.PI * way) / WAYS;
      const sin = Math.sin(angle);
      const cos = Math.cos(angle);
      let obstacle = 0;
      for (let d = LOOK; d <= OUTLOOK; d += LOOK) {
        obstacle += Math.max(0, this._terrain.heightAt(x + d * sin, z + d * cos) - CLEAR);
      }
      if (obstacle >= least) continue;
      least = obstacle;
      this.out.set(sin, 0, cos);
    }
  }

  private _drawOut({ body, com }: BoatController, dt: number) {
    const pace = body.velocity.dot(this.out);
    const force = DRAWN_FORCE * this.loose * Math.max(0, DRAWN_SPEED - pace);
    // Drawn by her keel, where the ground holds her, she stays upright.
    body.toWorld(point.set(0, KEEL_POINTS[0].y, com.z), point);
    body.pushAt(push.copy(this.out).multiplyScalar(force), point);
    // Once rocks let her pass, they do so until she is off the ground.
    if (this._jammed > JAMMED_TIME || (this.loose === 1 && pace < JAMMED_SPEED)) this._jammed += dt;
    else this._jammed = Math.max(0, this._jammed - dt / 2);
  }

  private _pushAt(body: BoatController['body'], depth: number) {
    const { _terrain: terrain, out } = this;
    const { x: px, z: pz } = point;
    const reach = SLOPE_SPAN / 2;
    const { x, y, z } = body.velocityAt(point, speed);
    const slopeX = (terrain.heightAt(px + reach, pz) - terrain.heightAt(px - reach, pz)) / SLOPE_SPAN;
    const slopeZ = (terrain.heightAt(px, pz + reach) - terrain.heightAt(px, pz - reach)) / SLOPE_SPAN;
    const steepness = Math.hypot(slopeX, slopeZ);
    // A cliff pushes her away, and hardly up.
    const pressed = Math.max(400_000 * depth * clamp(1 - y / TOSS, 0, 1) - 30_000 * Math.min(y, 0), 0);
    const carried = pressed / (1 + steepness ** 2);
    // What is loose on her way out holds as ever against the way in.
    const slack = this.loose * smoothstep(-0.3, 0, x * out.x + z * out.z);
    const sliding = x * slopeX + z * slopeZ > 0 ? lerp(CLIMBING_DRAG, SLIDING_DRAG, slack) : SLIDING_DRAG;
    const drag = lerp(sliding, RESTING_DRAG, this._rest);
    // At rest she lies still on a gentle slope; loose, she is thrown back by banks alone.
    const slips = lerp(1, smoothstep(RESTING_SLOPE, 2 * RESTING_SLOPE, steepness), this._rest);
    const back = pressed * slips * lerp(1, smoothstep(0.8, 1.4, steepness), slack);
    push.set(-drag * x - back * slopeX, carried, -drag * z - back * slopeZ);
    body.pushAt(push, point);
  }
}
