/*
 * Runs a pelican's fishing round: it circles until its timer ends, then plunges, goes to a perch
 * or picks a new circle. After a plunge it floats, runs over the water to take off and circles
 * again further ahead. The movements at sea live in pelicanAtSea.ts, whose functions report when a
 * stage is over, while this class changes the state. Perching is left to the base class.
 */
import { Vector3 } from 'three';
import { approach, clamp } from '../../math/numbers.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import type { BirdBay } from './BirdBay.ts';
import { aimAlongCircle, type Circle, createCircle } from './circling.ts';
import { PerchingBird } from './PerchingBird.ts';
import { floatOnWater, plunge, runOverWater, startFromWater } from './pelicanAtSea.ts';

type PelicanState = 'forage' | 'dive' | 'float' | 'watertakeoff';

/** It plunges only into water that is deeper, all the way ahead. */
const DIVE_DEPTH = 0.8;
const DIVE_WAY = 12;

/** The bay, where there is fish: the wind would lead them inland, round by round. */
const GROUNDS = { x: [-80, 140], z: [15, 90] } as const;

const aim = new Vector3();

/** Fishes from wide circles, swallows afloat, and rests at the end of the pier. */
export class Pelican extends PerchingBird<PelicanState> {
  /**
   * As it doesn't sleep, its time on a perch runs down at full rate even in the dark, unlike a
   * gull's.
   */
  readonly habits = {
    pitch: 0.12,
    stance: 0.92,
    headPitch: 0.75,
    headTurn: 0.6,
    neckUp: -0.02,
    neckOut: -0.04,
    sleeps: false,
    shyness: 5.5,
    nerves: 0.3,
    keepOff: 12,
    approach: 22,
    approachHeight: 3,
    approachRadius: 6,
  };
  readonly center: Circle = createCircle();
  /** To which side it rolls as it plunges. */
  twist = 1;
  floatYaw = 0;

  constructor(id: number, rng: () => number) {
    super('pelican', id, 'forage', rng);
  }

  startForage(bay: BirdBay, x: number, z: number) {
    const { f, center } = this;
    this.state = 'forage';
    // Only the centre is held inside the grounds: at z = 15 with a radius of 45 the circle still
    // reaches z = -30.
    center.x = clamp(x, ...GROUNDS.x);
    center.z = clamp(z, ...GROUNDS.z);
    center.y = bay.between(11, 16);
    center.r = bay.between(25, 45);
    center.dir = -bay.side();
    this.t = bay.between(15, 40);
    // A bird already in the air keeps its place and gets only a new circle, or it would jump.
    if (f.P.fresh) f.place(x + center.r, center.y, z, 0);
  }

  protected live(dt: number, bay: BirdBay) {
    if (this.state === 'forage') this._forage(dt, bay);
    else if (this.state === 'dive') {
      // The four states of the base class don't get here, so the last branch below is
      // 'watertakeoff'.
      if (plunge(this, bay, dt)) this.state = 'float';
    } else if (this.state === 'float') {
      if (!floatOnWater(this, bay, dt)) return;
      this.state = 'watertakeoff';
      startFromWater(this, bay);
    } else if (runOverWater(this, bay, dt)) this._forageAhead(bay, 50);
  }

  protected flyOn(bay: BirdBay) {
    this._forageAhead(bay, 40);
  }

  protected wanderOff(bay: BirdBay) {
    this.startForage(bay, this.f.x, this.f.z);
  }

  private _forageAhead(bay: BirdBay, distance: number) {
    const { x, z, yaw } = this.f;
    // The new centre lies ahead, before clamping: from z = 20 at yaw 0, 50 m lead to z = 70.
    this.startForage(bay, x + distance * Math.sin(yaw), z + distance * Math.cos(yaw));
  }

  private _forage(dt: number, bay: BirdBay) {
    const { f } = this;
    this.t -= dt;
    f.headPitch += (0.35 - f.headPitch) * approach(2, dt);
    aimAlongCircle(this.center, f, 0.5, aim);
    bay.flyTo(this, dt, aim.x, aim.y, aim.z, 0.9 * f.cfg.speed, FlapMode.NORMAL, 1.2);
    if (this.t > 0) return;
    // The water is checked only after a draw under 0.6; if it is too shallow or blocked, a perch
    // is tried instead.
    if (bay.rng() < 0.6 && bay.isFreeWater(f, f.yaw, DIVE_WAY, DIVE_DEPTH)) {
      this.state = 'dive';
      this.t = 0;
      this.twist = bay.side();
      return;
    }
    const perch = bay.pickPerch(this);
    // If no way down is free, the state is still 'forage' and a new circle follows.
    if (perch && this.headFor(perch, bay)) return;
    // A z drawn between 10 and 80 is clamped, so values under 15 become 15.
    this.startForage(bay, bay.between(-60, 140), bay.between(10, 80));
  }
}
