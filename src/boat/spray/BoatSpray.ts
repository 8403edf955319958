/*
 * Turns the boat's motion through the water into particle requests, for the hull's sides and for
 * the propeller. An update senses the contacts along the hull, derives a slam from them, scales
 * their total demand to a particle budget, and then throws one side after the other and last the
 * wash. Amounts are fractions per frame, so remainders are carried over until they make whole
 * particles. The vectors `launch`, `from` and `to` are shared scratch: what `_aim` writes there
 * must be emitted before the next contact is aimed.
 */
import { Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { clamp, lerp, smoothstep } from '../../math/numbers.ts';
import type { SprayBodyShape, SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { SprayEmitOptions } from '../../shore/spray/SprayRequests.ts';
import { SprayKind } from '../../shore/spray/sprayKinds.ts';
import type { BoatController, FloatingModel } from '../BoatController.ts';
import type { BoatCollider } from '../boatColliders.ts';
import type { HullLines } from '../HullLines.ts';
import { buildContacts, type HullContact } from './HullContact.ts';
import { hullOutline, outlineHalfBreadth } from './hullOutline.ts';

const LONGEST_FRAME = 1 / 20;
/** Particles a second for a demand of 1, and the most in one frame. */
const PARTICLES = 300;
const BUDGET = 150;
/** Room for strands and clouds beside the drops. */
const HEADROOM = 1.3;
/** With more requests waiting than this the boat leaves the rest of them to others. */
const MAX_REQUESTS = 24;
const SLAM_PAUSE = 0.4;
/** Seconds in which the burst of a slam fades. */
const BURST_TIME = 0.15;
const WASH_PARTICLES = 45;

export interface BoatSprayOptions {
  boat: BoatController<
    FloatingModel & { readonly lines: HullLines; readonly colliders: readonly BoatCollider[] }
  >;
  spray: Pick<SprayParticles, 'emit' | 'nReq' | 'setBody' | 'setBodyShape'>;
}

const launch = new Vector3();
const slowLaunch = new Vector3();
const from = new Vector3();
const to = new Vector3();
/**
 * Holds `to` itself, so the point that `_aim` writes there reaches `emit` without being set again.
 */
const alongHull: SprayEmitOptions = { to, sizeJitter: 0.6 };
const behindPropeller: SprayEmitOptions = { spread: 0.8, jitter: 0.35, life: 0.8, sizeJitter: 0.5 };

/** The water that the hull throws up where it meets the sea, and the wash of the propeller. */
export class BoatSpray {
  readonly contacts: readonly HullContact[];
  readonly shape: SprayBodyShape;
  /** Strength of the last slam, fading. */
  burst = 0;

  private readonly _boat: BoatSprayOptions['boat'];
  private readonly _spray: BoatSprayOptions['spray'];
  private readonly _stern: Vector3;
  private _slamPause = 0;
  private _washCarry = 0;

  constructor({ boat, spray }: BoatSprayOptions) {
    const { lines, colliders } = boat.model;
    this._boat = boat;
    this._spray = spray;
    this.contacts = buildContacts(lines);
    this.shape = hullOutline(lines, colliders);
    this._stern = new Vector3(0, 0.05, lines.wlStart + 0.1);
    spray.setBodyShape(this.shape);
  }

  /** Once a frame, after the boat has moved. */
  update(dt: number) {
    const boat = this._boat;
    // Comes before the return below, so the particles get the hull's place even in frames that
    // throw no water.
    this._spray.setBody(boat.model.group.matrixWorld, boat.velocity);
    if (!(dt > 0) || !boat.water.known) return;
    const time = Math.min(dt, LONGEST_FRAME);
    const speed = Math.max(0, boat.forward(launch).dot(boat.velocity));
    for (const contact of this.contacts) contact.sense(boat, speed, time);
    // Comes before the gain, so that a slam strengthens the spray of its own frame.
    this._feelSlam(speed, time);

    const gain = 1 + 2.5 * this.burst;
    let demand = 0;
    for (const contact of this.contacts) demand += contact.demand;
    const wanted = demand * PARTICLES * time * gain;
    // For a demand of 10 in 1/60 s, `wanted` is 50 without a slam; 65 with headroom fits the
    // budget and nothing is cut. With a burst of 1 it is 175, or 227.5 with headroom, so the share
    // falls to 0.66 and about 115 drops remain.
    const share = Math.min(1, BUDGET / Math.max(1e-6, wanted * HEADROOM));
    const perDemand = PARTICLES * time * gain * share;
    this._throwSide(1, perDemand, speed);
    this._throwSide(-1, perDemand, speed);
    this._throwWash(time);
  }

  /** A bow that falls hard into the water while she runs. */
  private _feelSlam(speed: number, dt: number) {
    let slam = 0;
    for (const { isForemost, wet, rate } of this.contacts) {
      if (!isForemost || wet <= 0.3 || speed <= 2.5) continue;
      // A rate of 3 at speed 5 gives 1.2 · 0.4 + 0.1 = 0.58. Speed lowers the rate that is needed:
      // at 5 a slam begins above 1.55.
      slam = Math.max(slam, Math.min((rate - 1.8) * 0.4 + 0.02 * speed, 1));
    }
    this._slamPause = Math.max(0, this._slamPause - dt);
    // The pause holds back only the call; the burst below still follows a second slam.
    if (slam > 0 && this._slamPause === 0) {
      this._slamPause = SLAM_PAUSE;
      this._boat.onSlam?.(slam);
    }
    // Falls to 37 % in 0.15 s, whatever the frame rate, unless a new slam is stronger.
    this.burst = Math.max(this.burst * Math.exp(-dt / BURST_TIME), slam);
  }

  /** Drops fly along the whole side; all else from where it is busiest. */
  private _throwSide(side: 1 | -1, perDemand: number, speed: number) {
    let total = 0;
    let busiest: HullContact | undefined;
    for (const contact of this.contacts) {
      if (contact.side !== side || contact.demand <= 1e-4) continue;
      total += contact.demand * perDemand;
      if (!busiest || contact.demand > busiest.demand) busiest = contact;
    }
    // Needs a second pass, as the side's total and its busiest contact are known only now.
    for (const contact of this.contacts) {
      if (contact.side !== side || contact.demand <= 1e-4) continue;
      this._throw(contact, contact.demand * perDemand, contact === busiest ? total : 0, speed);
    }
  }

  /** `drops` from this stretch of the hull, and what goes with the `total` of its side. */
  private _throw(contact: HullContact, drops: number, total: number, speed: number) {
    const { burst } = this;
    // `_throwSide` leaves out contacts with next to no demand, which keeps this divisor above
    // zero.
    const plunging = contact.plungeDemand / contact.demand;
    const strength = lerp(contact.push, contact.plunge, plunging);
    const rise = 0.55 * contact.push * (1 - plunging) + 1.15 * contact.plunge * plunging + 2.5 * burst;
    this._aim(contact, 0.8 * strength + 0.4 + burst, rise);

    const spread = (0.3 * Math.hypot(0.65 * strength, rise) + 0.15) * (1 + burst);
    const life = lerp(0.8, 1.4, plunging);
    const fast = smoothstep(3, 6, speed);
    this._emit(contact, 0, SprayKind.DROPLET, drops, 0.005 + 0.0006 * strength, life, spread, 0.05);
    // Only the busiest contact gets a total above 0, so the kinds below leave each side from one
    // place.
    if (total <= 0) return;
    const sheets = total * 0.025 * fast * (1 - 0.5 * burst);
    this._emit(contact, 1, SprayKind.SHEET, sheets, 0.12 + 0.02 * strength, 0.45, 0.5 * spread, 0.06);
    const strands = total * 0.3 * smoothstep(1, 5, strength);
    this._emit(contact, 2, SprayKind.LIGAMENT, strands, 0.011 + 0.0012 * strength, life, spread, 0.05);
    const clouds = total * (0.06 * plunging * smoothstep(1.5, 5, contact.plunge) + 0.1 * burst) * fast;
    const cloudSize = 0.04 + 0.004 * strength + 0.03 * burst;
    this._emit(contact, 3, SprayKind.SPRAY, clouds, cloudSize, 0.6 + 0.4 * plunging, spread, 0.12);
    const mist = total * (0.04 * plunging + 0.15 * burst) * fast;
    this._emit(contact, 4, SprayKind.MIST, mist, 0.3 + 0.2 * burst, 2, 0.5 * spread, 0.15);
  }

  /** From where the water climbs the hull, outward and up, and some way along with her. */
  private _aim({ side, a, b, water, velocity, outward }: HullContact, out: number, up: number) {
    // Speed with which this stretch moves outward. It is taken out of the launch below, so that
    // `out` alone sets the flight away from the hull.
    const across = velocity.x * outward.x + velocity.z * outward.z;
    launch
      .copy(velocity)
      .addScaledVector(outward, -across)
      .multiplyScalar(0.6)
      .setY(0.3 * velocity.y);
    launch.addScaledVector(outward, out);
    launch.y += up;
    slowLaunch.copy(launch).multiplyScalar(0.6);
    // Half the height v²/2g that water thrown up at this speed would reach, and at most half a
    // metre.
    const climb = Math.min(0.5, across ** 2 / (4 * GRAVITY));
    this._placeAtHull(side, a.z, water + climb, from);
    this._placeAtHull(side, b.z, water + 0.6 * climb, to);
  }

  /** A point just outside the hull, at a height of the world. */
  private _placeAtHull(side: 1 | -1, z: number, height: number, point: Vector3) {
    // The height above the boat's origin picks the breadth of the hull. `toWorld` then tilts the
    // point with her, so the wanted world height is put back at the end.
    const y = clamp(height - this._boat.position.y, -0.3, 0.9);
    point.set(side * (outlineHalfBreadth(this.shape, z, y) + 0.05), y, z);
    this._boat.toWorld(point, point);
    point.y = height;
  }

  private _emit(
    { carry }: HullContact,
    channel: number,
    kind: SprayKind,
    count: number,
    size: number,
    life: number,
    spread: number,
    jitter: number,
  ) {
    // Each kind has its own channel. At 0.4 a frame nothing leaves twice, then 1.2 gives one
    // particle and keeps 0.2.
    carry[channel] += count;
    const whole = Math.floor(carry[channel]);
    // Taken off even when too many requests wait, so refused particles are lost and do not burst
    // out later.
    carry[channel] -= whole;
    if (whole === 0 || this._spray.nReq > MAX_REQUESTS) return;
    alongHull.life = life;
    alongHull.spread = spread;
    alongHull.jitter = jitter;
    this._spray.emit(from, kind === SprayKind.MIST ? slowLaunch : launch, whole, size, kind, alongHull);
  }

  private _throwWash(dt: number) {
    const boat = this._boat;
    const { driven, thrust, throttle, velocity } = boat;
    boat.toWorld(boat.model.propeller, from);
    const depth = boat.sampleWaterAt(from) - from.y;
    if (!driven || depth <= -0.2) return;
    // A thrust of 4000 at a depth of 0.45 gives 2 · 0.37 = 0.74, about 33 particles a second.
    const strength = Math.sqrt(Math.abs(thrust) / 1000) * Math.exp(-Math.max(depth, 0) / 0.45);
    boat.toWorld(this._stern, from);
    if (strength <= 0.05 || from.y - boat.sampleWaterAt(from) >= 0.3) return;
    this._washCarry += WASH_PARTICLES * strength * dt;
    const whole = Math.floor(this._washCarry);
    this._washCarry -= whole;
    if (whole === 0 || this._spray.nReq > MAX_REQUESTS) return;
    // The wash goes against the thrust. With strength 1 and the boat at 5 ahead, the drops get
    // -1.4 + 3 = 1.6 forward, so they fall behind her by 3.4 a second.
    const astern = (thrust || throttle) < 0 ? 1 : -1;
    boat
      .forward(launch)
      .multiplyScalar(astern * (0.8 + 0.6 * strength))
      .addScaledVector(velocity, 0.6)
      .setY(0.5 + 0.5 * strength);
    this._spray.emit(from, launch, whole, 0.005, SprayKind.DROPLET, behindPropeller);
  }
}
