/*
 * Plays casts, fights and landings on a real rod, over a flat sea at height 0 and flat ground. A
 * helper builds the rod with mock sounds and returns functions that step it frame by frame, so
 * states change through the same updates that move the bobber. The checks then read the rod's
 * public fields and the calls that the mocks took.
 */
import { PerspectiveCamera, Scene, Vector3 } from 'three';
import { expect, test, vi } from 'vitest';
import type { FishFight } from '../FishFight.ts';
import { FishingRod, type RodSounds } from './FishingRod.ts';
import { rodDeflection } from './rodShape.ts';

const EYES = 3.92;

function createRod({ ground = -10 } = {}) {
  const camera = new PerspectiveCamera();
  camera.position.y = EYES;
  // Slot 1 owns floats 4 to 7: the water's height, 0, comes first and the ground's last, so a
  // ground of -10 gives a depth of 10.
  const query = {
    cpu: Float32Array.of(0, 0, 0, 0, 0, 0, 0, ground),
    cpuValid: true,
    allocate: () => 1,
    setPoint() {},
  };
  const audio = {
    rodReady: vi.fn(),
    bail: vi.fn(),
    whoosh: vi.fn(),
    lineOut: vi.fn(),
    plop: vi.fn(),
    rodLoop: vi.fn(),
  } satisfies RodSounds;
  const terrain = { heightAt: () => ground };
  const rod = new FishingRod({ scene: new Scene(), camera, query, terrain, audio });
  const run = (seconds: number, fight: FishFight | null = null, dt = 1 / 60) => {
    // The small margin keeps rounding in the summed time from adding a frame: `run(1 / 60)` is one
    // update.
    for (let time = 0; time < seconds - 1e-6; time += dt) rod.update(dt, { visible: true, fight });
  };
  rod.equip(true);
  run(2);
  const cast = (hold: number) => {
    rod.startWindup();
    run(hold);
    rod.release();
    let flight = 0;
    while (rod.state === 'flick' || rod.state === 'flying') {
      run(1 / 60);
      if (rod.state === 'flying') flight += 1 / 60;
    }
    return { distance: Math.hypot(rod.bobber.x - rod.tip.x, rod.bobber.z - rod.tip.z), flight };
  };
  return { rod, audio, run, cast, camera };
}

// Power grows over 1.1 s: holding for 1.2 s gives all of it, 0.55 s half, and 0.02 s, which is two
// frames, about 0.03.
test.each([
  { hold: 1.2, reach: 22, distance: 22.3 },
  { hold: 0.55, reach: 22, distance: 16.5 },
  { hold: 0.02, reach: 22, distance: 7.7 },
  { hold: 1.2, reach: 45, distance: 39.9 },
])('held for $hold s, a rod of $reach m casts $distance m', ({ hold, reach, distance }) => {
  const { rod, cast } = createRod();
  rod.setGear({ castM: reach, reelSpeed: 1 });
  expect(cast(hold).distance / distance).toBeCloseTo(1, 1);
});

test('on the beach the bobber comes home over the sand, and each sound is heard once', () => {
  const { rod, audio, run, cast } = createRod({ ground: 1 });
  rod.onLand = vi.fn();
  cast(1.2);
  expect(rod.onLand).toHaveBeenCalledExactlyOnceWith('ground');
  run(6);
  expect(rod.state).toBe('idle');
  expect(audio.bail.mock.calls).toEqual([[true], [false]]);
  expect(audio.plop).not.toHaveBeenCalled();
  expect(audio.whoosh).toHaveBeenCalledOnce();
});

test('the rod bends toward its fish, and its spring holds at ten frames a second', () => {
  const { aside, drop } = rodDeflection(2.13, 0.4, 1.7);
  expect([aside, drop]).toEqual([expect.closeTo(0.852, 3), expect.closeTo(0.219, 3)]);
  const { rod, run, cast, camera } = createRod();
  cast(1.2);
  rod.hook();
  const fight = { distance: 20, tension: 0.8, surge: 0.5 } as FishFight;
  // The blank splits these long steps into shorter ones. The bend it seeks is 0.06 + 0.3 * 0.8 +
  // 0.05 * 0.5 = 0.325.
  run(20, fight, 0.1);
  expect(rod.blank.bend).toBeGreaterThan(0.2);
  expect(rod.blank.bend).toBeLessThan(0.5);
  const away = new Vector3().subVectors(rod.bobber, camera.position).setY(0).length();
  expect(away / 20).toBeCloseTo(1, 0);
  rod.land();
  run(1);
  expect(rod.bobber.distanceTo(camera.position)).toBeCloseTo(1.27, 1);
});

test('reel and line are silent while time stands still for a picture', () => {
  const { rod, audio, run, cast } = createRod();
  cast(1.2);
  rod.hook();
  const fight = { distance: 20, tension: 0.9, surge: 0 } as FishFight;
  run(0.5, fight);
  fight.distance = 19.9;
  // The first of these three frames takes in 0.1 m, which asks for the fastest crank; the other
  // two ask for none, so the rate is already falling when it is read.
  run(0.05, fight);
  const [crank, , tension] = audio.rodLoop.mock.lastCall ?? [];
  expect([crank > 0.01, tension]).toEqual([true, 0.9]);
  rod.update(0, { visible: true, fight });
  expect(audio.rodLoop).toHaveBeenLastCalledWith(0, 0, 0);
});
