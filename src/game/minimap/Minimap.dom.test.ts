/*
 * Runs the minimap in a real page and checks canvas pixels, measured positions and class names.
 * One test follows painting, turning and zooming; the other follows what the fish finder and
 * plotter add. Simple height functions take the place of the island, so expected colours and
 * counts can be worked out by hand.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { testShell } from '../../testing/testShell.ts';
import { findPart } from '../../ui/elements.ts';
import type { UiShell } from '../../ui/UiShell.ts';
import { createTestGame } from '../testGame.ts';
import { Minimap } from './Minimap.ts';
import { plainMapTerrain } from './testTerrain.ts';

let ui: UiShell;
beforeEach(() => {
  ui = testShell();
});
afterEach(() => ui.dispose());

/** Middle of an element, from the middle of the map. */
function offset(selector: string): [x: number, y: number] {
  const middle = (name: string) => {
    const { x, y, width, height } = findPart(ui.root, name).getBoundingClientRect();
    return [x + width / 2, y + height / 2];
  };
  // Measuring from the map's middle makes results independent of where the map sits on the page;
  // negative y is up.
  const [x, y] = middle(selector);
  const [x0, y0] = middle('.gm-map-view');
  return [Math.round(x - x0), Math.round(y - y0)];
}

test('the map is painted after some frames, turns with the camera, and shows more from the boat', () => {
  const { game, player, boat } = createTestGame();
  const { camera } = game.world;
  // Land lies in the north.
  const minimap = new Minimap(
    ui.hud,
    game,
    plainMapTerrain((_x, z) => (z < -60 ? 2 : -6)),
  );
  const canvas = findPart<HTMLCanvasElement>(ui.root, '.gm-map canvas');
  const pixel = (x: number, y: number) => [...(canvas.getContext('2d')?.getImageData(x, y, 1, 1).data ?? [])];
  // Painting takes 14 updates, and the canvas stays transparent until the last, as the pixels are
  // put there in one go.
  for (let frame = 1; frame <= 13; frame++) minimap.update(0);
  expect(pixel(347, 400)).toEqual([0, 0, 0, 0]);
  minimap.update(0);
  // This pixel lies at x = 55, z = -19, on the pier, so it has the plank colour.
  expect(pixel(347, 400)).toEqual([0xd9, 0xc7, 0xa0, 255]);
  // Open water exactly 6 m deep, which gives the palette's `mid` unmixed.
  expect(pixel(100, 500)).toEqual([22, 104, 150, 255]);

  // The camera stands 30 m south of the boat and looks north, so the boat's mark is straight above
  // the middle.
  camera.position.set(boat.position.x, 2, boat.position.z + 30);
  minimap.update(0);
  const half = findPart(ui.root, '.gm-map-view').clientWidth / 2;
  expect(offset('.gm-map-n')).toEqual([0, -Math.round(half - 9)]);
  expect(offset('.gm-mk.is-boat')).toEqual([0, -Math.round((30 * half) / 110)]);
  // Now the camera looks east, which puts north on the left.
  camera.rotation.y = -Math.PI / 2;
  minimap.update(0);
  expect(offset('.gm-map-n')).toEqual([-Math.round(half - 9), 0]);

  expect(minimap.radiusM).toBe(110);
  player.mode = 'deck';
  // Five seconds in small steps let the eased radius come close to its target.
  for (let t = 0; t < 5; t += 0.1) minimap.update(0.1);
  expect(minimap.radiusM).toBeCloseTo(240, 0);
  expect(findPart(ui.root, '.gm-mk.is-boat').clientWidth).toBe(0);
});

test('the fish finder shows the best water, and the plotter how far the player has come', () => {
  const { game, state } = createTestGame();
  const minimap = new Minimap(
    ui.hud,
    game,
    plainMapTerrain(() => -8),
  );
  const shown = (selector: string) => ui.root.querySelectorAll(selector).length;
  minimap.update(0.1);
  expect([shown('.gm-map-fish.is-on'), shown('.gm-map-zone.is-on')]).toEqual([0, 0]);
  state.upgrades.fishFinder = 1;
  state.upgrades.plotter = 1;
  state.visit(-78, 58);
  minimap.update(0.1);
  expect(shown('.gm-map-fish.is-on')).toBe(2);
  // Four zones in all, each in exactly one of the three states.
  expect([
    shown('.gm-map-zone.is-unlocked'),
    shown('.gm-map-zone.is-visited'),
    shown('.gm-map-zone.is-locked'),
  ]).toEqual([1, 1, 2]);
});
