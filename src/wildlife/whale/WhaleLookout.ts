import { Vector3 } from 'three';
import type { BoatController } from '../../boat/BoatController.ts';
import { approach } from '../../math/numbers.ts';
import type { PlayerController } from '../../player/PlayerController.ts';
import type { WhaleRoute } from './WhaleRoute.ts';

/** Whom she may meet on her way. */
export interface WhaleCompany {
  boat?: Pick<BoatController, 'position' | 'velocity'>;
  player?: Pick<PlayerController, 'position' | 'mode'>;
}

/** Seconds that she looks ahead for the boat, and stays down after it has passed. */
const FORESIGHT = 8;
const PATIENCE = 3;
/** From her spine to the middle of the boat: half a hull, a flipper, and room (m). */
const BERTH = 11;
/** Her head and her tail, from her middle. */
const HEAD = 6;
const TAIL = -9;
/** Free water for a leap, round where she comes down, and seconds until the boat could be there. */
const LEAP_ROOM = 25;
const LEAP_TIME = 5;
const LEAP_WAY = 8;
/** So far from a swimmer lies the way that she takes, and from so far ahead she turns to it (m). */
const ASIDE = 8.5;
const SIGHT = 36;
/** Per second: how fast she makes up her mind, and how fast she changes over. Faster, she would wag beside a swimmer. */
const RESOLVE_RATE = 0.4;
const SIDE_RATE = 0.3;

const way = new Vector3();

/** Keeps her off others: she passes under the boat, and beside a swimmer. */
export class WhaleLookout {
  /** Metres to the left of her route, and how fast that changes. */
  aside = 0;
  drift = 0;
  /** The boat comes over her: she must keep deep. */
  staysDown = false;

  private _wanted = 0;
  private _downFor = 0;

  constructor(
    private readonly _route: WhaleRoute,
    private readonly _company: WhaleCompany,
  ) {}

  /** From her place on the route, at her speed. */
  update(dt: number, u: number, speed: number) {
    this._downFor = this._meetsBoat(u, speed) ? PATIENCE : this._downFor - dt;
    this.staysDown = this._downFor > 0;
    this._wanted += (this._sideFor(u) - this._wanted) * approach(RESOLVE_RATE, dt);
    this.drift += ((this._wanted - this.aside) * SIDE_RATE - 2 * this.drift) * SIDE_RATE * dt;
    this.aside += this.drift * dt;
  }

  /** Nobody is where she would leap, nor could the boat get there. */
  hasRoomToLeap(u: number): boolean {
    const { boat, player } = this._company;
    this._route.routeAt(u + LEAP_WAY, way);
    if (boat && distance(boat.position, way) < LEAP_ROOM + LEAP_TIME * boat.velocity.length()) return false;
    return player?.mode !== 'swim' || distance(player.position, way) > LEAP_ROOM;
  }

  private _meetsBoat(u: number, speed: number): boolean {
    const { boat } = this._company;
    if (!boat) return false;
    const { position, velocity } = boat;
    for (let t = 0; t <= FORESIGHT; t += 0.5) {
      const at = u + speed * t;
      this._route.routeAt(at, way);
      const yaw = this._route.routeYaw(at);
      const x = position.x + velocity.x * t - way.x - this.aside * Math.cos(yaw);
      const z = position.z + velocity.z * t - way.z + this.aside * Math.sin(yaw);
      const ahead = x * Math.sin(yaw) + z * Math.cos(yaw);
      const beyond = ahead - Math.min(Math.max(ahead, TAIL), HEAD);
      if (Math.hypot(x * Math.cos(yaw) - z * Math.sin(yaw), beyond) < BERTH) return true;
    }
    return false;
  }

  /** How far left of her route she should swim. */
  private _sideFor(u: number): number {
    const { player } = this._company;
    if (player?.mode !== 'swim') return 0;
    const { position } = player;
    // Its place beside the nearest point of the route.
    let nearest = SIGHT;
    let side = 0;
    for (let ahead = TAIL; ahead <= SIGHT; ahead += 3) {
      this._route.routeAt(u + ahead, way);
      const gap = distance(position, way);
      if (gap >= nearest) continue;
      nearest = gap;
      const yaw = this._route.routeYaw(u + ahead);
      side = (position.x - way.x) * Math.cos(yaw) - (position.z - way.z) * Math.sin(yaw);
    }
    if (nearest > ASIDE) return 0;
    return this.aside < side ? Math.min(0, side - ASIDE) : Math.max(0, side + ASIDE);
  }
}

function distance(a: { x: number; z: number }, b: { x: number; z: number }): number {
  return Math.hypot(a.x - b.x, a.z - b.z);
}
