/*
 * Handles one frame at the helm: keys become throttle and steering for the boat, and mouse and
 * wheel move one of two cameras. Leaving the helm ends the frame at once, before any steering.
 * Otherwise the player is seated first and the camera placed last, either at the helm or on an
 * orbit whose yaw, pitch, distance and eased position are kept on the PlayerAboard between frames.
 */
import { Euler, Quaternion, Vector3 } from 'three';
import { approach, clamp } from '../math/numbers.ts';
import type { PlayerAboard } from './PlayerAboard.ts';
import type { InteractionPrompt, PlayerController } from './PlayerController.ts';
import { LOOK_RATE } from './playerBody.ts';

const ORBIT_RATE = 0.003;
/** Faster than this the camera swings behind the stern (m/s). */
const FOLLOW_SPEED = 2;
/** The camera stays this far above the water. */
const CLEARANCE = 0.7;
const HELM_PROMPT: InteractionPrompt = { key: 'E', text: 'Leave helm   ·   V  camera' };

const wanted = new Vector3();
const middle = new Vector3();
const base = new Quaternion();
const turned = new Quaternion();
const angles = new Euler(0, 0, 0, 'YXZ');

/** The player steers the boat, and sees the bay from the helm or the boat from outside. */
export function stepHelm(aboard: PlayerAboard, dt: number) {
  const { player, boat } = aboard;
  const { input } = player;
  const look = input.consumeLook();
  const wheel = input.consumeWheel();
  if (input.hit('KeyV')) player.camMode = player.camMode === 'first' ? 'third' : 'first';
  if (input.take('KeyE')) {
    aboard.leaveHelm();
    return;
  }
  boat.setInput(readThrottle(input), Number(input.down('KeyA')) - Number(input.down('KeyD')), dt);
  player.prompt = HELM_PROMPT;
  aboard.sitAtHelm();
  if (player.camMode === 'first') lookFromHelm(aboard, look);
  else circleBoat(aboard, look, wheel, dt);
  player._camY = null;
}

function readThrottle(input: PlayerController['input']): number {
  // S wins over W, and Shift counts only together with W.
  if (input.down('KeyS')) return -0.6;
  if (!input.down('KeyW')) return 0;
  return input.down('ShiftLeft') ? 1 : 0.7;
}

function lookFromHelm(aboard: PlayerAboard, { x, y }: { x: number; y: number }) {
  const { player, boat } = aboard;
  // The head turns at most about 126 degrees to either side.
  aboard.helmYaw = clamp(aboard.helmYaw - x * LOOK_RATE, -2.2, 2.2);
  aboard.helmPitch = clamp(aboard.helmPitch - y * LOOK_RATE, -1.2, 1);
  boat.toWorld(boat.model.helmEye, player.camera.position);
  turned.setFromEuler(angles.set(aboard.helmPitch, aboard.helmYaw, 0));
  player.camera.quaternion.copy(aboard.viewBase(base)).multiply(turned);
}

function circleBoat(aboard: PlayerAboard, look: { x: number; y: number }, wheel: number, dt: number) {
  const { player, boat } = aboard;
  aboard.orbitYaw -= look.x * ORBIT_RATE;
  aboard.orbitPitch = clamp(aboard.orbitPitch + look.y * ORBIT_RATE, -0.05, 1.2);
  // Zoom is proportional: from 10 m a wheel value of 1 leads to 10.8 m.
  aboard.orbitDist = clamp(aboard.orbitDist * (1 + wheel * 0.08), 6, 40);
  // Moving the mouse sideways suspends the swing, so the player can look round under way.
  if (boat.speed > FOLLOW_SPEED && Math.abs(look.x) < 0.5) {
    const behind = boat.getYaw() + Math.PI - aboard.orbitYaw;
    // Sine and cosine wrap the angle to the shorter way round: 270 degrees becomes -90.
    aboard.orbitYaw += Math.atan2(Math.sin(behind), Math.cos(behind)) * approach(0.8, dt);
  }
  const { orbitYaw, orbitPitch, orbitDist } = aboard;
  boat.toWorld(middle.set(0, 1.4, 0), middle);
  wanted
    .set(
      Math.sin(orbitYaw) * Math.cos(orbitPitch),
      Math.sin(orbitPitch),
      Math.cos(orbitYaw) * Math.cos(orbitPitch),
    )
    .multiplyScalar(orbitDist)
    .add(middle);
  wanted.y = Math.max(wanted.y, player.waterH + CLEARANCE);
  // With no camera position kept yet, it starts at the target instead of sweeping in; the copy is
  // needed because `wanted` is rewritten on each call.
  aboard.orbitCamera ??= wanted.clone();
  player.camera.position.copy(aboard.orbitCamera.lerp(wanted, approach(6, dt)));
  // lookAt reads the camera's position, so it comes after the move.
  player.camera.lookAt(middle);
}
