/*
 * Plays scenes between a player and a test boat, with the real deck, helm and hull code at work.
 * One helper builds both and moves them in step while keys are held; the checks then read mode,
 * prompt, position and sounds. The water stands at height 0 and the ground has one height all
 * over, so that height decides between open sea, wading and a shore. Boarding overwrites the deck
 * yaw, so a scene that boards by a direct call sets its yaw afterwards.
 */
import { Vector3 } from 'three';
import { expect, test } from 'vitest';
import type { BoatController, FloatingModel } from '../boat/BoatController.ts';
import { boatColliders } from '../boat/boatColliders.ts';
import { createTestBoat } from '../boat/testBoat.ts';
import { findLanding } from './findLanding.ts';
import { type DeckPlan, PlayerAboard } from './PlayerAboard.ts';
import { createTestPlayer } from './testPlayer.ts';

/** A boat at the pier, and a player beside her. */
function createScene({ shore = -10 } = {}) {
  const { boat, run } = createTestBoat();
  const { lines } = boat.model;
  const plan = {
    boardPoint: new Vector3(0, lines.deckY, -1.75),
    helmEye: new Vector3(-0.55, 1.85, 0.3),
    exitPoints: [1, -1].map(side => new Vector3(1.381 * side, 1.055, -2)),
    colliders: boatColliders(lines),
  };
  // Boarding point, helm and colliders are read from the boat's model, so they must be on it
  // before anybody boards.
  Object.assign(boat.model, plan);
  const tester = createTestPlayer({ ground: () => shore, water: () => 0 });
  const aboard = new PlayerAboard(tester.player, boat as unknown as BoatController<FloatingModel & DeckPlan>);
  tester.player.aboard = aboard;
  run(1);
  // Each frame of the player moves the boat on by 1/60 s too, or she would stand still under one
  // who walks on her.
  const hold = (keys: string, seconds: number) => tester.hold(keys, seconds, () => run(1 / 60));
  return { ...tester, boat, aboard, hold };
}

test('one boards her, takes the helm, drives, and gets up beside the seat', () => {
  const { player, boat, aboard, hold, sounds, camera } = createScene();
  // Two metres aside is well within the boarding reach of 4.2 m. Boarding takes her heading and
  // half a turn off the yaw, and the deck adds them again, so the look stays at 0.3.
  player.position.copy(boat.position).add(new Vector3(2, 0, -1.75));
  player.yaw = 0.3;
  hold('KeyE', 0.1);
  expect(player.mode).toBe('deck');
  expect(player.yaw).toBeCloseTo(0.3, 2);

  // Toward the bow, a little to starboard.
  aboard.deckYaw = -0.2;
  hold('KeyW', 1.2);
  expect(player.prompt?.text).toBe('Take the helm');
  hold('KeyE', 0.1);
  expect([player.mode, boat.driven, boat.moored]).toEqual(['boat', true, false]);
  hold('KeyW ShiftLeft', 12);
  expect(boat.speed).toBeGreaterThan(8);
  expect(camera.position.distanceTo(boat.position)).toBeLessThan(20);

  // She still runs at more than 8 m/s. Letting go zeroes the throttle, not her speed.
  hold('KeyE', 0.2);
  expect([player.mode, boat.driven, boat.throttle]).toEqual(['deck', false, 0]);
  // Beside the seat, not in it.
  expect(Math.abs(aboard.deckPos.x + 0.55)).toBeGreaterThanOrEqual(0.47 - 1e-6);
  hold('KeyS', 0.5);
  expect(aboard.deckPos.z).toBeLessThan(-0.3);
  expect(sounds).toContain('engineStart');
  expect(sounds).toContain('engineStop');
});

test.each([
  { shore: -10, text: 'Jump overboard', mode: 'swim' },
  { shore: 0.8, text: 'Step ashore', mode: 'walk' },
])('at the rail one may $text', ({ shore, text, mode }) => {
  const { player, boat, aboard, hold } = createScene({ shore });
  aboard.boardBoat();
  // Her bow looks along +z, and port is to the left of it.
  aboard.deckYaw = Math.PI / 2;
  hold('KeyW', 1.5);
  expect(player.prompt?.text).toBe(text);
  hold('KeyE', 1 / 60);
  expect(player.mode).toBe(mode);
  // A jump puts the body 2.2 m from her middle, which leaves some room above this bound.
  expect(player.position.x).toBeGreaterThan(boat.position.x + 1.5);
  expect(boat.moored).toBe(true);
});

test('a swimmer meets her side, and passes under her keel', () => {
  const { player, boat, hold } = createScene();
  player.mode = 'swim';
  const start = new Vector3(-3, 0, 0).add(boat.position);
  player.position.copy(start);
  player.yaw = -Math.PI / 2;
  player.pitch = 0;
  hold('KeyW', 4);
  expect(player.position.x - boat.position.x).toBeLessThan(-1.4);

  // From 1.5 m deeper the hull check finds the body clear of the keel and leaves it alone.
  // Floating must be off, as it holds a swimmer at the surface.
  player.position.copy(start);
  player.position.y -= 1.5;
  player.floating = false;
  hold('KeyW', 4);
  expect(player.position.x - boat.position.x).toBeGreaterThan(2);
});

test.each([
  { where: 'against her side', from: -3, feet: -1, reaches: [-1.9, -1.6] },
  {
    where: 'out of her hull, which has come over him',
    from: -0.4,
    feet: -1,
    yaw: Math.PI,
    reaches: [-1.9, -1.6],
  },
  { where: 'over the pier above her', from: -3, feet: 2.3, reaches: [2, 20] },
])('one walks $where', ({ from, feet, yaw = -Math.PI / 2, reaches: [least, most] }) => {
  const { player, boat, hold } = createScene({ shore: feet });
  player.position.set(boat.position.x + from, feet, boat.position.z - 1);
  player.yaw = yaw;
  // At 3 m/s, 4 s on the pier lead from −3 to about 9, well past her far side.
  hold('KeyW', feet < 0 ? 1.5 : 4);
  const offset = player.position.x - boat.position.x;
  expect(player.mode).toBe('walk');
  // The push out of the hull is flattened for a wader, so the feet keep the ground's height.
  expect(player.position.y).toBeCloseTo(feet, 5);
  expect(offset).toBeGreaterThan(least);
  expect(offset).toBeLessThan(most);
});

test('at the pier one steps onto its planks, not onto the rungs of its ladder', () => {
  const { player, boat, aboard } = createScene();
  const side = boat.toWorld(new Vector3(2.3, 0, -2), new Vector3());
  const add = (x: number, top: number, half: number, tag?: string) =>
    player.colliders.addBox(new Vector3(x, top - 0.1, side.z), new Vector3(half, 0.1, 1), 0, {
      walkable: true,
      tag,
    });
  add(side.x, 1.1, 0.3, 'ladder');
  // The planks start at side.x + 0.3, just where the rungs end. Both are walkable, and the rungs
  // lie nearer to her.
  add(side.x + 1.3, 1.45, 1);
  aboard.boardBoat();
  expect(findLanding(aboard)?.ground).toBeCloseTo(1.45);
});

test('while the line is out nobody leaves the deck', () => {
  const { player, aboard, hold } = createScene();
  aboard.boardBoat();
  player.busy = true;
  aboard.deckYaw = Math.PI / 2;
  hold('KeyW KeyE', 1.5);
  expect([player.mode, player.prompt]).toEqual(['deck', null]);
});

test('one who fishes from the deck does not leap into the sea, but may take the helm', () => {
  const { player, aboard, hold } = createScene();
  aboard.boardBoat();
  player.holdsRod = true;
  aboard.deckYaw = Math.PI / 2;
  hold('KeyW KeyE', 1.5);
  expect([player.mode, player.prompt]).toEqual(['deck', null]);
  aboard.deckPos.set(-0.5, aboard.deckPos.y, -0.1);
  // The prompt is cleared and worked out anew in each update, so the new place counts only after a
  // frame.
  hold('', 0.1);
  expect(player.prompt?.text).toBe('Take the helm');
});

test('nobody jumps from the bench through the windshield', () => {
  const { boat, aboard, hold } = createScene();
  const { lines } = boat.model;
  aboard.boardBoat();
  // Set just once: each yaw goes on from where the jumps before it ended.
  aboard.deckPos.set(0.86, lines.deckY + 0.47, 0.4);
  for (const yaw of [-0.6, -0.2, 0, 0.3]) {
    aboard.deckYaw = yaw;
    for (let jump = 0; jump < 4; jump++) hold('KeyW Space ShiftLeft', 0.7);
    expect(aboard.deckPos.z).toBeLessThan(lines.houseFront - 0.2);
  }
});
