import { type Camera, Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { approach, lerp, smoothstep } from '../../math/numbers.ts';
import type { FishFight } from '../FishFight.ts';

/** The bobber lies on what stands this much out of the water (m). */
const GROUNDED = 0.05;
/** The basic rod's reach, to which the throw's speed belongs (m). */
const BASIC_REACH = 22;
/** Reeled in this close to the tip, the bobber hangs on the rod. */
const HOME = 2.2;

const view = new Vector3();
const target = new Vector3();
const heading = new Vector3();

/** What lies under the bobber: heights of the water and of the ground. */
export interface BobberGround {
  water: number;
  ground: number;
}

/** The bobber on its way through the air, on the water, behind a fish, and home. */
export class Bobber {
  readonly position = new Vector3();
  readonly velocity = new Vector3();
  /** Where a hooked fish swims, on the surface. */
  readonly fish = new Vector3();
  private readonly _liftedFrom = new Vector3();
  private _wander = 0;

  /** Throws it from the tip toward where the player looks, `power` of the way. */
  launch(tip: Vector3, camera: Camera, power: number, castM: number) {
    camera.getWorldDirection(view);
    const level = Math.max(0.001, Math.hypot(view.x, view.z));
    const reach = (castM * (0.35 + 0.65 * power)) / level;
    target.copy(camera.position).addScaledVector(view, reach);
    heading.subVectors(target, tip).setY(0).normalize();
    this.velocity
      .set(heading.x * level, Math.max(view.y, -0.2) + 0.35, heading.z * level)
      .normalize()
      .multiplyScalar(7 + 13 * power * Math.sqrt(castM / BASIC_REACH));
    this.position.copy(tip);
  }

  /** Flies on; returns what it has come down on, if it has. */
  fly(dt: number, tip: Vector3, castM: number, { water, ground }: BobberGround): 'water' | 'ground' | null {
    const { position, velocity } = this;
    velocity.y -= GRAVITY * dt;
    velocity.multiplyScalar(Math.exp(-0.25 * dt));
    position.addScaledVector(velocity, dt);
    if (Math.hypot(position.x - tip.x, position.z - tip.z) > castM) {
      // The line runs out.
      velocity.x *= 0.5;
      velocity.z *= 0.5;
    }
    const surface = Math.max(water, ground);
    if (position.y > surface) return null;
    position.y = surface;
    velocity.set(0, 0, 0);
    return water > ground + GROUNDED ? 'water' : 'ground';
  }

  float(dt: number, water: number, dip: number, seconds: number) {
    const height = water + 0.012 + 0.008 * Math.sin(2.1 * seconds) - 0.09 * dip;
    this.position.y = lerp(this.position.y, height, approach(12, dt));
  }

  follow(dt: number, tip: Vector3, water: number, { distance, surge }: FishFight) {
    this._wander += dt * (0.4 + 1.5 * surge);
    heading.subVectors(this.fish, tip).setY(0).normalize();
    const aside = Math.sin(this._wander) * 0.9 * dt * (1 + surge);
    this.fish.copy(tip).addScaledVector(heading, Math.max(1, distance));
    this.fish.x -= heading.z * aside;
    this.fish.z += heading.x * aside;
    this.fish.y = water;
    const { position } = this;
    position.x = lerp(position.x, this.fish.x, approach(6, dt));
    position.z = lerp(position.z, this.fish.z, approach(6, dt));
    position.y = lerp(position.y, water - 0.05 - 0.2 * surge, approach(8, dt));
  }

  startLift() {
    this._liftedFrom.copy(this.position);
  }

  /** Out of the water in an arc, and into the player's view. */
  lift(camera: Camera, seconds: number) {
    camera.getWorldDirection(view).setY(0).normalize();
    const s = smoothstep(0, 0.6, seconds);
    target.copy(camera.position).addScaledVector(view, 1.25);
    target.x -= view.z * 0.15;
    target.z += view.x * 0.15;
    target.y += 0.12;
    this.position.lerpVectors(this._liftedFrom, target, s);
    this.position.y += 0.8 * Math.sin(Math.PI * s);
  }

  /** Comes in over water and sand; true once it is home. */
  comeHome(dt: number, tip: Vector3, reelSpeed: number, { water, ground }: BobberGround): boolean {
    const { position } = this;
    heading.subVectors(tip, position).setY(0);
    const distance = heading.length();
    heading.normalize();
    position.addScaledVector(heading, Math.min(distance, (3 + 3 * reelSpeed) * dt));
    position.y = lerp(position.y, Math.max(water + 0.02, ground), approach(10, dt));
    return Math.hypot(tip.x - position.x, tip.z - position.z) < HOME;
  }
}
