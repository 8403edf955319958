/*
 * Drives a BoatController on the CPU over a sea given as a function. The boat writes its points
 * into `inputs`, `answer` queues a copy of them, and once a copy is old enough its results go into
 * `query`, where the next update can read them. Each frame of `run` keeps the order update, queue,
 * answer, clock.
 */
import { Object3D, Vector3 } from 'three';
import type { Colliders } from '../terrain/Colliders.ts';
import { BoatController } from './BoatController.ts';
import { boatColliders } from './boatColliders.ts';
import { measureHydro } from './boatHydro.ts';
import { HullLines } from './HullLines.ts';

const SLOTS = 33;

/** A sea for tests: its height at a point and a time, and the slopes of it. */
export type TestSea = (
  x: number,
  z: number,
  time: number,
) => readonly [height: number, dx: number, dz: number];

const calm: TestSea = () => [0, 0, 0];
const deep = () => -100;

/** The boat on calm, deep water, unless told otherwise. Answers about the sea come `delay` frames late, as from the GPU. */
export function createTestBoat({ sea = calm, delay = 1, ground = deep, colliders }: TestBoatOptions = {}) {
  const lines = new HullLines();
  const noop = () => {};
  const model = {
    group: new Object3D(),
    hydro: measureHydro(lines),
    hullSamples: lines.buildHullSamples(8),
    propeller: new Vector3(0, -0.53, -3.3),
    rudder: new Vector3(0, -0.52, -3.58),
    setThrottle: noop,
    setSteering: noop,
    setPropellerRPM: noop,
  };
  const inputs = new Float32Array(SLOTS * 4);
  const query = {
    cpu: new Float32Array(SLOTS * 4),
    cpuValid: false,
    version: 0,
    resultTime: 0,
    resultInputs: new Float32Array(SLOTS * 4),
    latency: delay / 60,
    allocate: () => 1,
    // Fills two of the slot's four floats; a slot of 33 or more falls outside the array and is
    // dropped silently.
    setPoint(slot: number, x: number, z: number) {
      inputs[slot * 4] = x;
      inputs[slot * 4 + 1] = z;
    },
  };
  const boat = new BoatController({
    model: { ...model, lines, colliders: boatColliders(lines) },
    query,
    terrain: { heightAt: ground },
    colliders,
  });
  const asked: { time: number; inputs: Float32Array }[] = [];
  let time = 0;

  function answer() {
    // The copy is needed because the next frame overwrites `inputs`, while this question may still
    // be waiting.
    asked.push({ time, inputs: inputs.slice() });
    // With a delay of 3, frames 1 and 2 get nothing and frame 3 answers frame 1, which the boat
    // reads in frame 4. Delays of 0 and 1 act alike.
    const question = asked.length >= delay ? asked.shift() : undefined;
    if (!question) return;
    for (let i = 0; i < SLOTS; i++) {
      const [height, dx, dz] = sea(question.inputs[i * 4], question.inputs[i * 4 + 1], question.time);
      // Scales (−dx, 1, −dz) to a unit normal: a slope of 0.75 along x gives a length of 1.25 and
      // a normal x of −0.6.
      const length = Math.hypot(dx, 1, dz);
      query.cpu.set([height, -dx / length, -dz / length, -100], i * 4);
    }
    query.resultInputs.set(question.inputs);
    query.resultTime = question.time;
    query.cpuValid = true;
    query.version++;
  }

  return {
    boat,
    query,
    now: () => time,
    /** Lets seconds pass; `each` sees every frame. */
    run(seconds: number, each?: () => void, dt = 1 / 60) {
      // Rounding keeps 0.3 s at a step of 0.1 at three frames, though the division falls just
      // below 3.
      for (let frame = Math.round(seconds / dt); frame > 0; frame--) {
        boat.update(dt);
        boat.queueQueries();
        answer();
        time += dt;
        each?.();
      }
    },
  };
}

interface TestBoatOptions {
  sea?: TestSea;
  delay?: number;
  ground?: (x: number, z: number) => number;
  colliders?: Pick<Colliders, 'resolveCapsule'>;
}
