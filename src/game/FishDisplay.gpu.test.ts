/*
 * Checks on a real GPU device that the display brings out a single landed fish, swaps it for
 * another species and parks it again, while a fish on the stall keeps its place.
 */
import { Matrix4, Scene, Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../gpu/GPU.ts';
import { FishDisplay } from './FishDisplay.ts';
import { speciesKeys } from './species.ts';

beforeAll(() => GPU.init());

test('one landed fish at a time hangs from the line, and the others wait out of sight', () => {
  const scene = new Scene();
  const frame = new Matrix4().makeTranslation(1, 2, 3);
  const display = new FishDisplay({ scene, stall: [{ species: 'tuna', frame, L: 0.5 }] });
  const { pos } = display.props;
  // Each fish takes four numbers: x, y, z and length. Parked ones wait at a y of about -2000, so
  // -1000 tells them apart.
  const outside = () => speciesKeys.filter((_, k) => pos[4 * k + 1] > -1000);
  expect(scene.children.map(({ name }) => name)).toEqual(['GameFish']);
  // Stall fish are added after the species, hence the last four numbers.
  expect([...pos.slice(-4)]).toEqual([1, 2, 3, 0.5]);
  expect(outside()).toEqual([]);

  const hook = new Vector3(10, 5, 0);
  display.show('jack', 3, hook, 0, 0.1);
  display.show('jack', 3, hook, 0, 0.1);
  expect([display.t, outside()]).toEqual([0.2, ['jack']]);
  display.show('tarpon', 20, hook, 0, 0.1);
  // A change of species parks the jack and restarts the time.
  expect([display.t, display.shown, outside()]).toEqual([0.1, 'tarpon', ['tarpon']]);
  // Its middle hangs below its mouth.
  const [, y, , length] = pos.slice(4 * speciesKeys.indexOf('tarpon'));
  expect(y).toBeLessThan(5 - 0.3 * length);
  display.hide();
  expect([display.shown, outside()]).toEqual([null, []]);
});
