/*
 * Checks which lamps `LocalLights` packs into the shared uniform block, and with what strength,
 * place and axis. Tests add sources, aim a camera, call `update` and read the slots back. The
 * block and the hour in `sharedUniforms.night` outlive a test; the lights and the camera's pose
 * are renewed.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { LocalLights } from './LocalLights.ts';
import { addVillageLights } from './lampPlaces.ts';
import { FLASH, localLightParams } from './localLightParams.ts';

const WHITE = { r: 1, g: 1, b: 1 };
const { count, pos, col, dir } = localLightParams.fields;
const camera = new PerspectiveCamera();
let lights: LocalLights;

beforeEach(() => {
  lights = new LocalLights();
  camera.position.set(0, 0, 0);
  camera.rotation.set(0, 0, 0);
});

function addRow(length: number, update?: () => void) {
  for (let i = 1; i <= length; i++) {
    lights.add({ position: new Vector3(0, 0, -i), color: WHITE, intensity: 1, range: 10, update });
  }
}

test('by day only the flashlight shines, and no lamp is asked', () => {
  sharedUniforms.night.value = 0;
  const update = vi.fn();
  addRow(3, update);
  lights.update(camera, 0.1);
  expect(count.value).toBe(0);
  lights.toggleFlashlight();
  lights.update(camera, 0.1);
  expect([count.value, FLASH.on.value]).toEqual([1, 1]);
  const { r, g, b } = FLASH.col.value;
  // By day the beam keeps 0.08 of its intensity: 55 × 0.08 = 4.4, times the colour (1, 0.71,
  // 0.49).
  expect([r, g, b].map(value => Number(value.toFixed(3)))).toEqual([4.4, 3.124, 2.156]);
  expect(pos.value[0].toArray()).toEqual([0.2, -0.22, -0.15, 900].map(value => expect.closeTo(value, 5)));
  expect(update).not.toHaveBeenCalled();
});

test('at night the nearest lamps find a place, and the last of them fades before it loses it', () => {
  sharedUniforms.night.value = 0.15;
  addRow(20);
  lights.toggleFlashlight();
  lights.update(camera, 0.1);
  expect(count.value).toBeLessThanOrEqual(8);
  // Slot 0 is the flashlight's, so the nearest lamp is in slot 1; night 0.15 is halfway to 0.3,
  // which gives half strength.
  expect([pos.value[1].z, col.value[1].x]).toEqual([-1, expect.closeTo(0.5)]);
  expect(dir.value[1].toArray()).toEqual([0, -1, 0, -2]);

  const strengthOf = (z: number) => {
    // Slots from `count` on keep old values, so they are cut off before the search.
    const slot = pos.value.slice(0, count.value).findIndex(place => place.z === z);
    return slot < 0 ? 0 : col.value[slot].x;
  };
  let last = strengthOf(-7);
  let steepest = 0;
  for (let step = 0; step < 400; step++) {
    // The camera swings between z = 4 and -4, moving less than 0.07 a step, so the lamp's fade
    // must change gradually too.
    camera.position.z = 4 * Math.sin(step / 60);
    lights.update(camera, 0.01);
    steepest = Math.max(steepest, Math.abs(strengthOf(-7) - last));
    last = strengthOf(-7);
  }
  expect(steepest).toBeLessThan(0.06);
});

test('the beam follows the eyes with a lag, but starts where they look', () => {
  camera.rotation.y = Math.PI / 2;
  lights.toggleFlashlight();
  lights.update(camera, 0.016);
  expect(FLASH.dir.value.x).toBeCloseTo(-1);
  camera.rotation.y = 0;
  lights.update(camera, 0.06);
  // A step as long as the lag blends 1 - 1/e = 0.63 of the way, about (-0.50, 0, -0.86) once
  // normalized.
  expect(FLASH.dir.value.z).toBeLessThan(-0.5);
  expect(FLASH.dir.value.x).toBeLessThan(-0.2);
});

test('a lit window shines away from its house, a lantern follows its swing', () => {
  const position = new Vector3(12, 3, 0);
  const record = { position, color: WHITE, intensity: 1 };
  addVillageLights(lights, {
    getLightSources: () => [{ ...record, kind: 'window' }, record],
    buildings: [
      { x: 40, z: 0 },
      { x: 10, z: 0 },
    ],
  });
  const [window, lantern] = lights.sources;
  // The house at x = 10 is nearer than the one at 40, so the window faces +x and its lamp moves
  // 0.35 that way.
  expect(window).toMatchObject({ intensity: 0.8, range: 6, dir: { x: 1, y: 0, z: 0 } });
  expect(window.position.x).toBeCloseTo(12.35);
  expect(lantern).toMatchObject({ intensity: 1.5, range: 11, kind: 'lantern' });
  // The same object, not a copy, so whatever swings the lantern moves its light.
  expect(lantern.position).toBe(position);
});
