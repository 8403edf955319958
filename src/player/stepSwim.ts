/*
 * Moves a swimmer by one frame. Keys and view give a wished direction and decide whether the body
 * floats; velocity eases toward the wish, and the resulting position is corrected by the surface,
 * shapes, the hull and the sea floor in turn. Shallow water then ends the swim, and otherwise a
 * ladder in reach may be climbed. The climbing flag set at the end of one frame frees the next
 * from the pull of the surface, and `wish` is shared by steering and ladder code.
 */
import { Vector3 } from 'three';
import { readMoveKeys } from '../input/readMoveKeys.ts';
import { approach, lerp } from '../math/numbers.ts';
import type { ColliderBox } from '../terrain/Colliders.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { InteractionPrompt, PlayerController } from './PlayerController.ts';
import { floatingHeight, slideAlongShapes } from './playerBody.ts';

const SWIM_SPEED = 1.5;
const SPRINT_SPEED = 2.5;
const SWIM_HEIGHT = 1;
/** Looking further down than this, a swimmer at the surface dives. */
const DIVE_PITCH = 0.35;
/** Level water over the ground below which a swimmer stands up. */
const SWIM_END_DEPTH = 1.1;
const FLOOR_CLEARANCE = 0.25;
const STROKE = 1.3;
const LADDER_REACH = 1.1;
const CLIMB_SPEED = 1.6;
const CLIMB_PROMPT: InteractionPrompt = { key: 'Space', text: 'Climb ladder' };

const forward = new Vector3();
const right = new Vector3();
const wish = new Vector3();

/** Moves the player through the water, at the surface or below it. */
export function stepSwim(player: PlayerController, dt: number) {
  const { position, velocity, waterH } = player;
  readWish(player);
  player.sprinting = player.canSprint && (player.input.down('ShiftLeft') || player.input.down('ShiftRight'));
  // This scales `wish` in place; climbLadder later needs only the sign of its direction, which
  // scaling leaves alone.
  velocity.lerp(wish.multiplyScalar(player.sprinting ? SPRINT_SPEED : SWIM_SPEED), approach(3, dt));
  // The pull toward the surface would drag a climber back down the ladder, so it rests meanwhile.
  if (player.floating && !player.climbing) {
    position.y = lerp(position.y, floatingHeight(waterH), approach(5, dt));
    if (velocity.y > 0) velocity.y *= 0.5;
  }
  position.addScaledVector(velocity, dt);
  if (!player.climbing) keepInWater(player, waterH + 0.05);
  slideAlongShapes(player, SWIM_HEIGHT, 0);
  player.aboard?.keepOffHull(player, dt);

  const floor = player.groundAt(position.x, position.z, position.y + 0.3);
  position.y = Math.max(position.y, floor + FLOOR_CLEARANCE);
  soundStrokes(player, dt);
  // Walking turns to swimming only beyond 1.35, so the two modes do not flicker at the edge: in
  // level water of 1.2 a swimmer swims on and a walker walks on.
  if ((player.waterMean ?? waterH) - floor < SWIM_END_DEPTH) {
    player.mode = 'walk';
    player.climbing = false;
    position.y = floor;
    velocity.y = 0;
  } else {
    climbLadder(player, dt);
  }
}

function readWish(player: PlayerController) {
  const { input, yaw, pitch, position, waterH } = player;
  const level = Math.cos(pitch);
  // Unlike in walking, the pitch counts: looking down and pressing W leads downward.
  forward.set(-Math.sin(yaw) * level, Math.sin(pitch), -Math.cos(yaw) * level);
  right.set(Math.cos(yaw), 0, -Math.sin(yaw));
  readMoveKeys(input, forward, right, wish.set(0, 0, 0));
  const sinks = input.down('KeyC') || input.down('ControlLeft');
  if (input.down('Space')) wish.y += 1;
  if (sinks) wish.y -= 1;
  // Normalized after the vertical keys are added, so that combined keys give no extra speed.
  wish.normalize();

  // Whoever looks down a little stays at the surface.
  const atSurface = player.floating && position.y > waterH - 0.45;
  // The limit is -sin(0.35), about -0.34: W at a pitch of -0.3 wishes -0.30 and is levelled to 0,
  // while at -0.5 it wishes -0.48 and dives.
  if (atSurface && !sinks && wish.y > -Math.sin(DIVE_PITCH)) wish.y = Math.max(wish.y, 0);
  // Between the two conditions the flag keeps its value, so a diver who stops pressing keys stays
  // under until near the surface.
  if (sinks || (input.down('KeyW') && pitch < -DIVE_PITCH) || wish.y < -0.1) player.floating = false;
  else if (position.y > floatingHeight(waterH) - 0.15) player.floating = true;
}

/** The body never leaves the water upward; where a trough drops away from under it, the eyes follow smoothly. */
function keepInWater(player: PlayerController, ceiling: number) {
  // With the ceiling at 0.05 and the body at 0.20, the body drops to 0.05 and stepOff takes up the
  // 0.15.
  const excess = player.position.y - ceiling;
  if (excess <= 0) return;
  player.position.y = ceiling;
  player.stepOff += excess;
}

function soundStrokes(player: PlayerController, dt: number) {
  const { audio, camera, waterH } = player;
  player.stepDist += player.velocity.length() * dt;
  if (player.stepDist > STROKE) {
    player.stepDist = 0;
    audio?.swimStroke();
  }
  const under = camera.position.y < waterH - 0.05;
  // Sounds are made only when the camera crosses the surface, not on each frame below it.
  if (under === player.wasUnder) return;
  player.wasUnder = under;
  if (under) audio?.submerge();
  else audio?.emerge();
}

function climbLadder(player: PlayerController, dt: number) {
  const { position, input, colliders } = player;
  // Cleared on each call, so that letting go of the keys or leaving the ladder ends the climb.
  player.climbing = false;
  const ladder = findLadder(player);
  if (!ladder) return;
  player.prompt = CLIMB_PROMPT;
  const { x, z } = ladder.center;
  // Who swims past a ladder does not climb it.
  const towards = wish.x * (x - position.x) + wish.z * (z - position.z) > 0;
  if (!input.down('Space') && !(input.down('KeyW') && towards)) return;
  const top = colliders.groundHeightAt(x, z, 10);
  if (top <= position.y) return;

  player.climbing = true;
  position.y += CLIMB_SPEED * dt;
  // The last metre is skipped: with the top at 2, passing 1 puts the player on the pier.
  if (position.y <= top - 1) return;
  const { pier } = WorldLayout;
  // Lands 1.2 m from the ladder on the side of the pier's middle: a ladder at x 5 and a pier at x
  // 3 give 3.8.
  position.set(x - Math.sign(x - pier.x) * 1.2, pier.deckHeight, z);
  player.velocity.set(0, 0, 0);
  player.mode = 'walk';
  player.climbing = false;
}

function findLadder({ colliders, position }: PlayerController): ColliderBox | undefined {
  // Height is ignored, and the first ladder in list order within reach is taken, not the nearest.
  for (const box of colliders.boxes) {
    const { center, tag } = box;
    if (tag !== 'ladder') continue;
    if (Math.hypot(center.x - position.x, center.z - position.z) < LADDER_REACH) return box;
  }
  return undefined;
}
