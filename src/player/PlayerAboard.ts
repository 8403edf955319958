import { Quaternion, Vector3 } from 'three';
import type { BoatController, FloatingModel } from '../boat/BoatController.ts';
import type { BoatCollider } from '../boat/boatColliders.ts';
import { wheelhouseDims } from '../boat/wheelhouse.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { findLanding, type Landing } from './findLanding.ts';
import type { Aboard, PlayerController } from './PlayerController.ts';
import { PLAYER_EYE_HEIGHT, PLAYER_HEIGHT, PLAYER_RADIUS } from './playerBody.ts';
import { stepDeck } from './stepDeck.ts';
import { stepHelm } from './stepHelm.ts';

/** How much of her pitch and roll the view on board leaves out. */
const LEVELLING = 0.55;
/** She is made fast when one leaves her this close to her place, and this slow. */
const MOORING_REACH = 14;
const MOORING_SPEED = 1.5;
/** One who jumps lands this far from her middle. */
const JUMP_REACH = 2.2;
/** Bodies give way to the hull no faster than this (m/s), so that nobody leaps out from under her. */
const YIELD_SPEED = 8;

/** What one who walks on board needs to know of the boat. */
export interface DeckPlan {
  readonly boardPoint: Vector3;
  readonly helmEye: Vector3;
  readonly exitPoints: readonly Vector3[];
  readonly colliders: readonly BoatCollider[];
  readonly lines: {
    readonly deckY: number;
    readonly zAft: number;
    readonly zBow: number;
    readonly shell: number;
    halfBreadth(t: number, y: number): number;
    tAtSheerZ(z: number): number;
    keelY(t: number): number;
    sheerY(t: number): number;
  };
}

const heading = new Quaternion();
const about = new Quaternion();
const UP = new Vector3(0, 1, 0);
const point = new Vector3();

/**
 * The player's life on the boat. On deck the body walks in the boat's own frame, so it goes where she goes without
 * any physics between them.
 */
export class PlayerAboard implements Aboard {
  /** The feet, in the boat's frame. */
  readonly deckPos = new Vector3();
  readonly deckVel = new Vector3();
  /** Look yaw on deck relative to the bow. */
  deckYaw = 0;
  grounded = true;
  helmYaw = 0;
  helmPitch = -0.05;
  orbitYaw = 0;
  orbitPitch = 0.22;
  orbitDist = 13;
  /** Where the camera that circles her is; unset until it has been placed. */
  orbitCamera: Vector3 | undefined;
  /** Where one could step ashore, and the seconds until it is looked up again. */
  landing: Landing | null = null;
  landingDue = 0;

  constructor(
    readonly player: PlayerController,
    readonly boat: BoatController<FloatingModel & DeckPlan>,
  ) {}

  boardPoint(out: Vector3): Vector3 {
    return this.boat.toWorld(this.boat.model.boardPoint, out);
  }

  boardBoat() {
    const { player, boat } = this;
    player.mode = 'deck';
    this.deckYaw = player.yaw - (boat.getYaw() + Math.PI);
    this._standAt(boat.model.boardPoint);
    this.landing = null;
    this.landingDue = 0;
    player.velocity.set(0, 0, 0);
  }

  takeHelm() {
    const { player, boat } = this;
    player.mode = 'boat';
    boat.driven = true;
    boat.moored = false;
    this.helmYaw = 0;
    this.helmPitch = -0.05;
    this.orbitYaw = boat.getYaw() + Math.PI;
    this.orbitCamera = undefined;
    player.audio?.engineStart();
  }

  enterBoat() {
    this.boardBoat();
    this.takeHelm();
  }

  /** Stands up beside the seat, looking where one looked. The boat drifts on. */
  leaveHelm() {
    const { player, boat } = this;
    this._letGo();
    player.mode = 'deck';
    player.pitch = this.helmPitch;
    this.deckYaw = this.helmYaw;
    this._standAt(point.set(wheelhouseDims.helmX + 0.45, boat.model.lines.deckY, wheelhouseDims.seatZ - 0.1));
  }

  /** Steps ashore at a landing, or jumps into the sea; `side` 1 is port. */
  exitBoat(target: Landing | null = null, side = 0) {
    const { player, boat } = this;
    const landing = target ?? (side ? null : findLanding(this));
    this._letGo();
    this._moorAtPier();
    if (landing) {
      player.mode = 'walk';
      player.position.set(landing.point.x, landing.ground, landing.point.z);
    } else {
      player.mode = 'swim';
      boat.toWorld(point.set(JUMP_REACH * (side || 1), 0, 0), player.position);
      player.position.y = boat.position.y - 0.2;
      player.waterH = boat.position.y;
      player.waterMean = boat.position.y;
      player.audio?.splash(0.8);
    }
    player.velocity.set(0, 0, 0);
    player.yaw = boat.getYaw() + Math.PI;
    player._camY = null;
  }

  /** Moves a swimmer out of the hull aside, astern or under her, and a wader aside or astern, whichever is nearest. */
  keepOffHull({ position, mode }: PlayerController, dt: number) {
    const { boat } = this;
    const { lines } = boat.model;
    const { x, y, z } = boat.body.toLocal(point.subVectors(position, boat.position), point);
    const t = lines.tAtSheerZ(z);
    const wades = mode === 'walk';
    // From the pier one looks down on her.
    if (wades && y > lines.sheerY(t)) return;
    const widest = wades ? y + PLAYER_HEIGHT : Math.max(0, y);
    const aside = lines.halfBreadth(t, widest) + PLAYER_RADIUS - Math.abs(x);
    const under = wades ? Number.POSITIVE_INFINITY : y + PLAYER_RADIUS - lines.keelY(t);
    const astern = z - (lines.zAft - PLAYER_RADIUS);
    if (Math.min(aside, under, astern, lines.zBow + PLAYER_RADIUS - z) <= 0) return;
    if (aside <= under && aside <= astern) point.x += x < 0 ? -aside : aside;
    else if (under <= astern) point.y -= under;
    else point.z -= astern;
    boat
      .toWorld(point, point)
      .sub(position)
      .clampLength(0, YIELD_SPEED * dt);
    // The ground carries a wader, however she leans.
    if (wades) point.y = 0;
    position.add(point);
  }

  update(dt: number) {
    if (this.player.mode === 'boat') stepHelm(this, dt);
    else stepDeck(this, dt);
  }

  /** The view's level on board: it follows her heading fully, and her pitch and roll in part. */
  viewBase(out: Quaternion): Quaternion {
    const { boat } = this;
    out.copy(boat.quaternion).multiply(about.setFromAxisAngle(UP, Math.PI));
    return out.slerp(heading.setFromAxisAngle(UP, boat.getYaw() + Math.PI), LEVELLING);
  }

  /** Takes the body along with the boat. */
  deckToWorld() {
    const { player, boat } = this;
    boat.toWorld(this.deckPos, player.position);
    player.yaw = boat.getYaw() + Math.PI + this.deckYaw;
  }

  /** Puts the seated body under the eyes at the helm. */
  sitAtHelm() {
    const { player, boat } = this;
    boat.toWorld(boat.model.helmEye, player.position).y -= PLAYER_EYE_HEIGHT;
  }

  private _standAt(deckPoint: Vector3) {
    this.deckPos.copy(deckPoint);
    this.deckVel.set(0, 0, 0);
    this.grounded = true;
    this.player._camY = null;
    this.deckToWorld();
  }

  private _letGo() {
    const { boat, player } = this;
    if (boat.driven) player.audio?.engineStop();
    boat.driven = false;
    boat.throttle = 0;
  }

  private _moorAtPier() {
    const { boat } = this;
    const { position: dock } = WorldLayout.boatDock;
    const { x, z } = boat.position;
    if (Math.hypot(x - dock.x, z - dock.z) >= MOORING_REACH || boat.speed >= MOORING_SPEED) return;
    boat.moored = true;
    boat.mooring.anchor.set(x, 0, z);
    boat.mooring.heading = boat.getYaw();
  }
}
