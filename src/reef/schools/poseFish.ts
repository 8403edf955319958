import { Vector3 } from 'three';
import { approach, clamp } from '../../math/numbers.ts';
import { Leap, type SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';

/** The phase wraps after whole turns, so that the motion of the pectoral fins, at 0.7 of it, hardly jumps. */
const PHASE_TURNS = 64;

const heading = new Vector3();

/** How quickly a fish turns its body, banks and bends in this frame. */
export interface PosePace {
  dt: number;
  turn: number;
  bank: number;
}

export function setPosePace(pace: PosePace, dt: number) {
  pace.dt = dt;
  pace.turn = approach(6, dt);
  pace.bank = approach(3, dt);
}

/** Lets a fish look where it swims, and beat its tail. Returns how far the beat went on (radians). */
export function poseFish(
  fish: SchoolFish,
  { species, rest }: SchoolGroup,
  k: number,
  pace: PosePace,
): number {
  const { vel, head, roll, bend, phase } = fish;
  const { mode, model, freq } = species;
  const { dt } = pace;
  const at = 3 * k;
  const length = fish.size[k];
  const speed = speedOf(fish, k) + 1e-6;
  const flies = fish.leap[k] === Leap.FLYING;
  const isRay = model === 'stingray' || model === 'eagleRay';
  const isTurtle = mode === 'turtle';

  const turn = flies ? 1 : pace.turn * Math.min(1, speed / (0.5 * length) + 0.15);
  const oldX = head[at];
  const oldZ = head[at + 2];
  const steepest = flies ? 1.2 : isRay || isTurtle ? 0.3 : 0.45;
  heading.set(
    oldX + (vel[at] / speed - oldX) * turn,
    clamp(head[at + 1] + (vel[at + 1] / speed - head[at + 1]) * turn, -steepest, steepest),
    oldZ + (vel[at + 2] / speed - oldZ) * turn,
  );
  if (heading.lengthSq() > 0) {
    heading.normalize();
    head[at] = heading.x;
    head[at + 1] = heading.y;
    head[at + 2] = heading.z;
  }

  const rate = (oldZ * head[at] - oldX * head[at + 2]) / dt;
  const banking = isRay ? 0.45 : isTurtle ? 0.35 : 0.12;
  roll[k] += (clamp(banking * rate, -0.5, 0.5) - roll[k]) * pace.bank;
  bend[k] += (clamp(0.06 * rate, -0.25, 0.25) - bend[k]) * pace.bank;

  const beat = rest > 0 ? 0.15 : Math.min(10, freq[0] + (freq[1] * speed) / length) * (flies ? 2.5 : 1);
  const step = 2 * Math.PI * beat * dt;
  phase[k] = (phase[k] + step) % (2 * Math.PI * PHASE_TURNS);
  return step;
}

/** Amplitude of the tail beat: wider in a hurry and in panic. */
export function beatWidth(fish: SchoolFish, { species, rest }: SchoolGroup, k: number): number {
  const { amp, cruise } = species;
  if (rest > 0) return 0.2 * amp;
  const speed = speedOf(fish, k) / fish.size[k];
  return amp * (0.55 + 0.45 * Math.min(2.5, speed / Math.max(0.2, cruise)) + 0.5 * fish.panic[k]);
}

function speedOf({ vel }: SchoolFish, k: number): number {
  const x = vel[3 * k];
  const y = vel[3 * k + 1];
  const z = vel[3 * k + 2];
  return Math.sqrt(x * x + y * y + z * z);
}
