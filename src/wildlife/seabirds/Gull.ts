/*
 * Flies a gull from goal to goal whenever the base class isn't busy with a perch. A goal ends by
 * arrival or timeout, and a random draw then picks a perch, a circle on the wind or another goal;
 * a circle ends in another goal. Resting, landing and taking off run in PerchingBird, which
 * returns here through flyOn or wanderOff. The timer t serves whichever state is current, so each
 * switch in this class sets it anew.
 */
import { Vector3 } from 'three';
import { FlapMode } from '../flight/BirdFlight.ts';
import type { BirdBay } from './BirdBay.ts';
import { aimAlongCircle, type Circle, createCircle } from './circling.ts';
import { PerchingBird } from './PerchingBird.ts';

/** Below this daylight gulls look for a place to sleep. */
const DUSK = 0.3;

/**
 * Scratch for all gulls, filled and read within one _circle call; nothing may be kept in it.
 */
const aim = new Vector3();

/** Perches, flies about, circles on the wind, and lands again. */
export class Gull extends PerchingBird<'fly' | 'circle'> {
  /**
   * Nerves depend on the id: 7 gives 0.15 + 0.07 * 2 = 0.29 s, so neighbours don't all leave at
   * once. keepOff must stay above shyness even on sand (7 * 1.6 = 11.2), or gulls would land where
   * they are scared off again.
   */
  readonly habits = {
    pitch: 0.24,
    stance: 1,
    headPitch: -0.12,
    headTurn: 1.2,
    neckUp: 0.03,
    neckOut: 0.01,
    sleeps: true,
    shyness: 7,
    nerves: 0.15 + 0.07 * (this.id % 5),
    keepOff: 17.5,
    approach: 16,
    approachHeight: 2.5,
    approachRadius: 5,
  };
  readonly goal = new Vector3();
  readonly circle: Circle = createCircle();

  constructor(id: number, rng: () => number) {
    super('gull', id, 'fly', rng);
  }

  /** Is in the air from the start. */
  roam(bay: BirdBay, x: number, y: number, z: number) {
    this.state = 'fly';
    this.goal.set(x, y, z);
    this.t = bay.between(10, 30);
    this.f.place(x, y, z, 2 * Math.PI * bay.rng());
  }

  protected live(dt: number, bay: BirdBay) {
    if (this.state === 'fly') this._fly(dt, bay);
    else this._circle(dt, bay);
  }

  protected flyOn(bay: BirdBay) {
    const { f, goal } = this;
    this.state = 'fly';
    // Straight ahead (yaw 0 is +z), so that it needn't turn after takeoff.
    goal.set(f.x + 60 * Math.sin(f.yaw), f.y + bay.between(8, 18), f.z + 60 * Math.cos(f.yaw));
    this.t = bay.between(12, 37);
  }

  private _fly(dt: number, bay: BirdBay) {
    const { f, goal } = this;
    this.t -= dt;
    bay.flyTo(this, dt, goal.x, goal.y, goal.z, f.cfg.speed, FlapMode.NORMAL);
    // Only the distance over ground counts; the goal's height need not be reached.
    if (this.t > 0 && Math.hypot(goal.x - f.x, goal.z - f.z) > 12) return;
    const mood = bay.rng();
    const isDusk = bay.daylight < DUSK;
    const perch = mood < 0.3 || isDusk ? bay.pickPerch(this, isDusk) : null;
    // On failure headFor has released the perch and left the state at 'fly', so the choice below
    // still holds.
    if (perch && this.headFor(perch, bay)) return;
    // Draws under 0.3 that got no perch circle too.
    if (mood < 0.6) {
      this._beginCircle(bay);
    } else {
      this.wanderOff(bay);
    }
  }

  private _beginCircle(bay: BirdBay) {
    const { f, circle } = this;
    this.state = 'circle';
    circle.x = f.x + bay.between(-15, 15);
    circle.y = f.y;
    circle.z = f.z + bay.between(-15, 15);
    circle.r = bay.between(14, 28);
    circle.dir = bay.side();
    this.t = bay.between(10, 30);
  }

  /** Rises on the wind, and drifts with it. */
  private _circle(dt: number, bay: BirdBay) {
    const { f, circle } = this;
    this.t -= dt;
    circle.x += 0.25 * bay.wind.x * dt;
    circle.z += 0.25 * bay.wind.y * dt;
    // In 10 to 30 s this gains 5 to 15 m; a circle begun above 45 m keeps its height.
    if (circle.y < 45) circle.y += 0.5 * dt;
    aimAlongCircle(circle, f, 0.6, aim);
    bay.flyTo(this, dt, aim.x, aim.y, aim.z, 0.9 * f.cfg.speed, FlapMode.GLIDE, 1.6);
    if (this.t <= 0) this.wanderOff(bay);
  }

  /** Somewhere near people, along the beach, or anywhere over the bay. */
  protected wanderOff(bay: BirdBay) {
    const { goal } = this;
    const { lastViewer: viewer } = bay;
    // A spoilt approach calls live right after this, so the state must already be one of the
    // gull's own.
    this.state = 'fly';
    this.t = bay.between(20, 40);
    const where = bay.rng();
    if (viewer && where < 0.35) {
      const x = viewer.x + bay.between(-35, 35);
      const y = bay.between(7, 19);
      goal.set(x, y, Math.max(-75, viewer.z + bay.between(-25, 25)));
    } else if (where < 0.6) {
      goal.set(bay.between(-120, 160), bay.between(4, 9), bay.between(-38, -26));
    } else {
      // Not over the headlands, which it could not climb in time.
      let tries = 8;
      // At most eight draws; the last one stands even if the ground there is too high.
      do goal.set(bay.between(-150, 230), bay.between(8, 38), bay.between(-70, 120));
      while (bay.skyline.floorAt(goal.x, goal.z) > 16 && --tries > 0);
    }
  }
}
