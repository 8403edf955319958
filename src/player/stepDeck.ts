/*
 * Advances a player on the boat's deck by one frame, working in the boat's own frame of reference.
 * Look and keys turn the head and set a velocity; the move it gives is then corrected by boxes,
 * hull and deck height, in that order, and only afterwards carried into the world. Prompts come
 * next, and the camera last, unless an action was taken. `before` holds the place ahead of the
 * move and is shared by the box and footstep code.
 */
import { Euler, Quaternion, Vector3 } from 'three';
import type { BoatCollider } from '../boat/boatColliders.ts';
import { wheelhouseDims } from '../boat/wheelhouse.ts';
import { GRAVITY } from '../gpu/frameBlock.ts';
import { readMoveKeys } from '../input/readMoveKeys.ts';
import { approach, clamp, lerp } from '../math/numbers.ts';
import { findLanding } from './findLanding.ts';
import type { PlayerAboard } from './PlayerAboard.ts';
import type { InteractionPrompt } from './PlayerController.ts';
import { LOOK_RATE, MAX_PITCH, PLAYER_EYE_HEIGHT, PLAYER_HEIGHT } from './playerBody.ts';

const BODY_RADIUS = 0.24;
/** Lower boxes are stepped over, or onto. */
const STEP = 0.36;
const WALK_SPEED = 1.6;
const HURRY_SPEED = 2.6;
const JUMP_SPEED = 3.2;
/** Metres between two footfalls: fewer than two of them a second, or three in a hurry. */
const STRIDE = 0.9;
const HEAD_BOB = 0.02;
/** Nobody walks further forward than here. */
const FOREMOST = 4;
const HELM_REACH = 0.75;
const EXIT_REACH = 1.3;
/** From a faster boat nobody steps ashore (m/s). */
const LANDING_SPEED = 2.5;
const LANDING_INTERVAL = 0.25;

/** Where one stands at the helm, across and along the deck. */
const HELM_SEAT = { x: wheelhouseDims.helmX, z: wheelhouseDims.seatZ };
const HELM_PROMPT: InteractionPrompt = { key: 'E', text: 'Take the helm' };
const ASHORE_PROMPT: InteractionPrompt = { key: 'E', text: 'Step ashore' };
const OVERBOARD_PROMPT: InteractionPrompt = { key: 'E', text: 'Jump overboard' };

const forward = new Vector3();
const right = new Vector3();
const wish = new Vector3();
const before = new Vector3();
const eye = new Vector3();
const base = new Quaternion();
const look = new Quaternion();
/**
 * Yaw is applied before pitch, which keeps the horizon level within the base orientation.
 */
const angles = new Euler(0, 0, 0, 'YXZ');

/** Walks the player about the deck. */
export function stepDeck(aboard: PlayerAboard, dt: number) {
  const { player, deckPos, deckVel } = aboard;
  turnHead(aboard);
  moveLegs(aboard, dt);
  before.copy(deckPos);
  deckPos.addScaledVector(deckVel, dt);
  // Leaving one box can press the body into another that was already checked, so the boxes are
  // gone through twice.
  for (let pass = 0; pass < 2; pass++) {
    for (const box of aboard.boat.model.colliders) pushOutOf(aboard, box);
  }
  // Runs after the boxes so that their push cannot leave the body outside the hull; the deck
  // height is then taken at the final x and z.
  keepInHull(aboard);
  findDeck(aboard);
  if (aboard.grounded) tread(aboard);
  aboard.deckToWorld();
  lookForLanding(aboard, dt);
  if (useSurroundings(aboard)) return;

  const { boat } = aboard;
  eye.copy(deckPos).y += PLAYER_EYE_HEIGHT + Math.sin(player.bob) * HEAD_BOB;
  boat.toWorld(eye, player.camera.position);
  player._camY = player.camera.position.y;
  look.setFromEuler(angles.set(player.pitch, aboard.deckYaw, 0));
  player.camera.quaternion.copy(aboard.viewBase(base)).multiply(look);
}

function turnHead(aboard: PlayerAboard) {
  const { player } = aboard;
  const { x, y } = player.input.consumeLook();
  aboard.deckYaw -= x * LOOK_RATE;
  player.pitch = clamp(player.pitch - y * LOOK_RATE, -MAX_PITCH, MAX_PITCH);
}

function moveLegs(aboard: PlayerAboard, dt: number) {
  const { player, deckVel, deckYaw } = aboard;
  const { input } = player;
  // At deckYaw 0 forward is +z, toward the bow, and right is -x.
  forward.set(Math.sin(deckYaw), 0, Math.cos(deckYaw));
  right.set(-Math.cos(deckYaw), 0, Math.sin(deckYaw));
  readMoveKeys(input, forward, right, wish.set(0, 0, 0)).normalize();
  wish.multiplyScalar(input.down('ShiftLeft') ? HURRY_SPEED : WALK_SPEED);
  // Only x and z follow the keys; y belongs to the jump and to gravity.
  const follow = approach(12, dt);
  deckVel.x = lerp(deckVel.x, wish.x, follow);
  deckVel.z = lerp(deckVel.z, wish.z, follow);
  if (aboard.grounded && input.hit('Space')) {
    deckVel.y = JUMP_SPEED;
    aboard.grounded = false;
  }
  deckVel.y -= GRAVITY * dt;
}

/** Out through the nearer side, and without the pace toward the box. */
function pushOutOf({ deckPos, deckVel }: PlayerAboard, { center, half, solid }: BoatCollider) {
  // With the feet at 0, a box topping out at 0.3 is left to findDeck, one at 0.5 blocks, and one
  // whose underside is at 1.75 or more passes overhead.
  if (!solid || center.y + half.y <= deckPos.y + STEP || center.y - half.y >= deckPos.y + PLAYER_HEIGHT)
    return;
  const dx = deckPos.x - center.x;
  const dz = deckPos.z - center.z;
  // The body counts as a square reaching 0.24 to each side: with half.x 0.5 and dx 0.6 it is 0.5 +
  // 0.24 - 0.6 = 0.14 deep in the box.
  const overlapX = half.x + BODY_RADIUS - Math.abs(dx);
  const overlapZ = half.z + BODY_RADIUS - Math.abs(dz);
  if (overlapX <= 0 || overlapZ <= 0) return;
  // The shallower overlap gives the shorter way out, and the pace along the other axis survives,
  // so the player slides along the box.
  if (overlapX < overlapZ) {
    deckPos.x += overlapX * sideOf(dx, before.x - center.x);
    deckVel.x = 0;
  } else {
    deckPos.z += overlapZ * sideOf(dz, before.z - center.z);
    deckVel.z = 0;
  }
}

function sideOf(offset: number, otherwise: number): number {
  // Math.sign gives 0 for a body exactly on the centre line; then the side it came from decides,
  // and failing that +1, so the push is never lost.
  return Math.sign(offset) || Math.sign(otherwise) || 1;
}

function keepInHull({ boat, deckPos }: PlayerAboard) {
  const { lines } = boat.model;
  deckPos.z = clamp(deckPos.z, lines.zAft + lines.shell + BODY_RADIUS, FOREMOST);
  // z must be clamped first, since the breadth is read at that z.
  const breadth = lines.halfBreadth(lines.tAtSheerZ(deckPos.z), Math.max(deckPos.y, lines.deckY));
  // Where the hull is narrower than the body needs, 0.15 keeps the two limits from crossing.
  const room = Math.max(0.15, breadth - lines.shell - BODY_RADIUS);
  deckPos.x = clamp(deckPos.x, -room, room);
}

function findDeck(aboard: PlayerAboard) {
  const { deckPos, deckVel } = aboard;
  // The same STEP as in pushOutOf: a walkable top up to 0.36 above the feet carries them instead
  // of blocking.
  const ground = deckGroundAt(aboard, deckPos.x, deckPos.z, deckPos.y + STEP);
  if (deckPos.y <= ground) {
    deckPos.y = ground;
    // Gravity is added even while standing, so the fall is cancelled here; upward pace is kept.
    deckVel.y = Math.max(deckVel.y, 0);
    aboard.grounded = true;
  } else {
    aboard.grounded = deckPos.y - ground < 0.04;
  }
}

/** Height of what one stands on at a point of the deck, no higher than `maxY`. */
function deckGroundAt({ boat }: PlayerAboard, x: number, z: number, maxY: number): number {
  const { colliders, lines } = boat.model;
  // The bare deck is the least height; a box can only raise it, and only when the middle of the
  // body is over it.
  let ground = lines.deckY;
  for (const { center, half, walkable } of colliders) {
    const top = center.y + half.y;
    if (!walkable || top > maxY || top <= ground) continue;
    if (Math.abs(x - center.x) <= half.x && Math.abs(z - center.z) <= half.z) ground = top;
  }
  return ground;
}

function tread({ player, deckPos }: PlayerAboard) {
  // Measured after the corrections, so pressing against a wall adds no footsteps.
  const distance = Math.hypot(deckPos.x - before.x, deckPos.z - before.z);
  player.bob += 2.4 * distance;
  player.stepDist += distance;
  if (player.stepDist <= STRIDE) return;
  player.stepDist = 0;
  player.audio?.footstep('wood');
}

function lookForLanding(aboard: PlayerAboard, dt: number) {
  aboard.landingDue -= dt;
  if (aboard.landingDue > 0) return;
  // Between searches the last landing stays on offer, so it can be about a quarter of a second
  // old.
  aboard.landingDue = LANDING_INTERVAL;
  aboard.landing = aboard.boat.speed < LANDING_SPEED ? findLanding(aboard) : null;
}

/** Offers what one can do here; true when the player has done it. */
function useSurroundings(aboard: PlayerAboard): boolean {
  const { player, deckPos, landing, boat } = aboard;
  if (player.busy) return false;
  const isNear = ({ x, z }: { x: number; z: number }, reach: number) =>
    Math.hypot(deckPos.x - x, deckPos.z - z) <= reach;
  const offer = (prompt: InteractionPrompt, act: () => void) => {
    player.prompt = prompt;
    if (!player.input.take('KeyE')) return false;
    act();
    return true;
  };
  // The first match returns even if E is not pressed, so helm, shore and overboard never compete
  // for the prompt.
  if (isNear(HELM_SEAT, HELM_REACH)) return offer(HELM_PROMPT, () => aboard.takeHelm());
  if (landing && isNear(landing.exit, EXIT_REACH))
    return offer(ASHORE_PROMPT, () => aboard.exitBoat(landing));
  // Its rail is within reach all over the after deck, where one fishes.
  if (player.holdsRod || !boat.model.exitPoints.some(exit => isNear(exit, EXIT_REACH))) return false;
  return offer(OVERBOARD_PROMPT, () => aboard.exitBoat(null, Math.sign(deckPos.x) || 1));
}
