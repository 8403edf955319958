import { Vector3 } from 'three';
import { GRAVITY } from '../gpu/frameBlock.ts';
import { readMoveKeys } from '../input/readMoveKeys.ts';
import { approach, clamp, lerp, smoothstep } from '../math/numbers.ts';
import type { PlayerController } from './PlayerController.ts';
import { floatingHeight, PLAYER_HEIGHT, slideAlongShapes } from './playerBody.ts';

const WALK_SPEED = 3;
const SPRINT_SPEED = 6.2;
/** Metres between two footfalls: two of them a second, or three. More sound like a drum machine. */
const WALK_STRIDE = 1.5;
const SPRINT_STRIDE = 2.1;
/** Water over the feet that slows the legs most, and what it leaves of their speed. */
const HIP_DEPTH = 1.2;
const WADING_PACE = 0.42;
const JUMP_SPEED = 4.6;
const MAX_JUMP_DEPTH = 0.9;
/** Lower shapes are stepped over, and lower floors stepped onto. */
const STEP_OVER = 0.4;
const STEP_ONTO = 0.45;
/** Feet keep to ground that falls away by no more than this, as on a slope or on stairs. */
const STEP_DOWN = 0.3;
/** Feet this little above the ground still stand on it. */
const TOUCH = 0.06;
/** Level water over the feet at which walking turns to swimming. */
const SWIM_START_DEPTH = 1.35;

const forward = new Vector3();
const right = new Vector3();
const wish = new Vector3();
const before = new Vector3();

/** Moves the player on foot: over the island, and into the sea up to the chest. */
export function stepWalk(player: PlayerController, dt: number) {
  const depth = player.waterH - player.position.y;
  player.wade = clamp(depth / HIP_DEPTH, 0, 1);
  moveLegs(player, depth, dt);

  before.copy(player.position);
  const stood = player.grounded && player.velocity.y <= 0;
  player.position.addScaledVector(player.velocity, dt);
  player.aboard?.keepOffHull(player, dt);
  // After the hull: between her and a pile, it is the hull that gives way.
  slideAlongShapes(player, PLAYER_HEIGHT, STEP_OVER);
  findGround(player);

  if (player.grounded) {
    const { x, y, z } = player.position;
    const distance = Math.hypot(x - before.x, z - before.z);
    // The eyes go with a slope at once, however steep the hill; what is steep on a floor is a step.
    const rise = y - before.y;
    if (stood && (isOnFloor(player, before) || isOnFloor(player, player.position))) {
      player.stepOff -= rise * smoothstep(distance, 2 * distance + 0.001, Math.abs(rise));
    }
    tread(player, distance, depth);
  }
  if ((player.waterMean ?? player.waterH) - player.position.y > SWIM_START_DEPTH) startSwimming(player);
}

/** Whether something built or grown carries the feet, above the island's own ground. */
function isOnFloor({ terrain }: PlayerController, { x, y, z }: Vector3): boolean {
  return y > terrain.heightAt(x, z) + 0.01;
}

function moveLegs(player: PlayerController, depth: number, dt: number) {
  const { input, yaw, velocity } = player;
  forward.set(-Math.sin(yaw), 0, -Math.cos(yaw));
  right.set(Math.cos(yaw), 0, -Math.sin(yaw));
  readMoveKeys(input, forward, right, wish.set(0, 0, 0)).normalize();
  player.sprinting = player.canSprint && (input.down('ShiftLeft') || input.down('ShiftRight'));
  wish.multiplyScalar((player.sprinting ? SPRINT_SPEED : WALK_SPEED) * lerp(1, WADING_PACE, player.wade));

  const follow = approach(player.grounded ? 14 : 2.5, dt);
  velocity.x = lerp(velocity.x, wish.x, follow);
  velocity.z = lerp(velocity.z, wish.z, follow);
  if (player.grounded && input.hit('Space') && depth < MAX_JUMP_DEPTH) {
    velocity.y = JUMP_SPEED;
    player.grounded = false;
  }
  velocity.y -= GRAVITY * dt;
  if (depth > 0) velocity.multiplyScalar(Math.exp(-dt * depth * 0.8));
}

function findGround(player: PlayerController) {
  const { position, velocity } = player;
  const ground = player.groundAt(position.x, position.z, position.y + STEP_ONTO);
  const above = position.y - ground;
  const follows = player.grounded && velocity.y <= 0 && above <= STEP_DOWN;
  if (above <= 0 || follows) {
    position.y = ground;
    velocity.y = Math.max(velocity.y, 0);
    player.grounded = true;
  } else {
    player.grounded = above < TOUCH;
  }
}

function tread(player: PlayerController, distance: number, depth: number) {
  player.bob += 2.4 * distance;
  player.stepDist += distance;
  if (player.stepDist <= (player.sprinting ? SPRINT_STRIDE : WALK_STRIDE)) return;
  player.stepDist = 0;
  player.surface = player.surfaceType(depth);
  player.audio?.footstep(player.surface);
}

function startSwimming(player: PlayerController) {
  const { position, velocity } = player;
  player.mode = 'swim';
  if (player.grounded) {
    position.y = Math.max(position.y, floatingHeight(player.waterH));
    velocity.y = 0;
    player.audio?.splash(0.2);
  } else {
    velocity.y = Math.max(0.3 * velocity.y, -2.5);
    player.audio?.splash(0.5);
  }
}
