import { Vector3 } from 'three';
import { standHeight } from '../birds/standHeight.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import { BirdAgent } from './BirdAgent.ts';
import type { BirdBay } from './BirdBay.ts';
import type { BirdPerch } from './BirdPerch.ts';
import { beginLanding, comeDown, findApproach, type Landing, planApproach } from './landing.ts';
import type { PerchingHabits } from './PerchingHabits.ts';
import { posePerched } from './posePerched.ts';
import { climbAway, takeOff } from './takeOff.ts';

type PerchingState = 'perched' | 'takeoff' | 'approach' | 'land';

/** Seconds after which a bird gives up a perch that it can't reach. */
const PATIENCE = 60;
/** On the open sand people may come less near. */
const SAND_SHYNESS = 1.6;
/** A boat that makes way throws its birds off (m/s). */
const UNDER_WAY = 0.8;

const at = new Vector3();

/** A seabird that also rests on rails, roofs or sand; what else it does are its own states. */
export abstract class PerchingBird<Own extends string = string> extends BirdAgent<PerchingState | Own> {
  abstract readonly habits: PerchingHabits;

  /** Where the head turns, where it is to turn, and when it looks elsewhere. */
  hy = 0;
  hp = 0;
  hyT = 0;
  hpT = 0;
  headT = 0;

  /** Where it sits, or is about to. */
  perch: BirdPerch | null = null;
  /** Its heading there; on the boat, from the bow. */
  perchYaw = 0;
  /** Seconds left of a few steps round, and of stretching the wings. */
  shuffle = 0;
  stretch = 0;
  fold = 0;
  /** Seconds for which it has felt threatened. */
  alarm = 0;
  /** How far the body still has to turn after it jumped off, and where it flies. */
  launchTurn = 0;
  launchYaw = 0;
  /** From which side it comes in, as a turn from straight against the wind. */
  approachTurn = 0;
  readonly land: Landing = { x0: 0, y0: 0, z0: 0, vx: 0, vy: 0, vz: 0, T: 1 };

  /** Height of its body over the perch, at scale 1. */
  get standing(): number {
    return standHeight(this.f.sp) * this.habits.stance;
  }

  /** On the perch, in the world. */
  heading({ boat }: BirdBay): number {
    return this.perch?.kind === 'boat' && boat ? this.perchYaw + boat.getYaw() : this.perchYaw;
  }

  /** Sits on a perch from the start. */
  settle(perch: BirdPerch, bay: BirdBay) {
    this._reserve(perch);
    this.state = 'perched';
    this.t = bay.between(20, 140);
    this.fold = 1;
    this.perchYaw = bay.windYaw + perch.yawJitter;
    this.f.pitch = this.habits.pitch;
  }

  update(dt: number, bay: BirdBay) {
    const { state } = this;
    if (state === 'perched') this._rest(dt, bay);
    else if (state === 'approach') this._approach(dt, bay);
    else if (state === 'takeoff') {
      if (climbAway(this, bay, dt)) this.flyOn(bay);
    } else if (state === 'land') {
      if (comeDown(this, bay, dt)) this.state = 'perched';
    } else this.live(dt, bay);
  }

  /** A frame of its other states. */
  protected abstract live(dt: number, bay: BirdBay): void;
  /** Has just taken off. */
  protected abstract flyOn(bay: BirdBay): void;
  /** Flies somewhere else. */
  protected abstract wanderOff(bay: BirdBay): void;

  /** Sets out for a perch; false if there is no free way down to it. */
  protected headFor(perch: BirdPerch, bay: BirdBay): boolean {
    this._reserve(perch);
    if (!planApproach(this, bay)) {
      this.unperch();
      return false;
    }
    this.state = 'approach';
    this.t = PATIENCE;
    return true;
  }

  unperch() {
    if (this.perch) this.perch.bird = null;
    this.perch = null;
  }

  private _reserve(perch: BirdPerch) {
    perch.bird = this;
    this.perch = perch;
  }

  private _rest(dt: number, bay: BirdBay) {
    const { f, perch, habits } = this;
    if (!perch) return;
    posePerched(this, bay, dt);
    this.t -= habits.sleeps ? bay.daylight * dt : dt;
    const shyness = habits.shyness * (perch.kind === 'sand' ? SAND_SHYNESS : 1);
    const inDanger = bay.threat(f.x, f.y, f.z) < shyness || bay.isUnderWay(perch, UNDER_WAY);
    this.alarm = inDanger ? this.alarm + dt : 0;
    if (this.alarm > habits.nerves) {
      const viewer = bay.lastViewer;
      takeOff(this, bay, viewer ? f.x - viewer.x : 0, viewer ? f.z - viewer.z : -1);
    } else if (!inDanger && this.t <= 0) {
      const heading = this.heading(bay);
      takeOff(this, bay, Math.sin(heading), Math.cos(heading));
    } else return;
    this.state = 'takeoff';
  }

  /** Flies to where the way down begins, and begins it as soon as it can. */
  private _approach(dt: number, bay: BirdBay) {
    const { f, habits, perch } = this;
    if (!perch) return;
    this.t -= dt;
    const place = bay.perchPosition(perch, at);
    const isSpoilt =
      bay.threat(place.x, place.y, place.z) < habits.keepOff ||
      bay.isUnderWay(perch, Number.POSITIVE_INFINITY);
    if (isSpoilt || this.t < 0) {
      this.unperch();
      this.wanderOff(bay);
      this.live(dt, bay);
      return;
    }
    const { x, y, z } = findApproach(this, bay, at);
    bay.flyTo(this, dt, x, y, z, 0.85 * f.cfg.speed, FlapMode.NORMAL);
    if (Math.hypot(x - f.x, z - f.z) < habits.approachRadius && beginLanding(this, bay)) this.state = 'land';
  }
}
