import { clamp } from '../../math/numbers.ts';
import type { WhaleBrain } from './WhaleBrain.ts';
import type { WhaleKey } from './whaleSequence.ts';

/** Angles of a flipper at its root (radians), and how fast they change. */
export class WhaleFin {
  /** Forward. */
  sweep = 0;
  /** Upward. */
  lift = 0;
  twist = 0;
  vs = 0;
  vl = 0;
  vt = 0;
}

/** She lies at the surface, lifts a flipper and slaps the water with it. */
export interface WhaleSlap {
  /** 0 left, 1 right. */
  readonly side: 0 | 1;
  /** Seconds since it began. */
  t: number;
  /** The flipper has struck. */
  hit: boolean;
}

/** Seconds of a stroke of the flippers. */
const CYCLE = 11;
/** Seconds into a slap: the flipper comes down, strikes, and is at rest again. */
const DOWN = 3.5;
const STRIKE = 3.8;
const SLAP_END = 6;
const SLAP_DEPTH = 2.4;
/** Of critical damping. */
const DAMPING = 0.9;

/** Steers with the flippers, balances with them, and slaps the water now and then. */
export function stepFlippers(brain: WhaleBrain, dt: number, key: WhaleKey) {
  const depth = brain.water - brain.y;
  const isUp = brain.state === 'surface' && depth < 2.5;
  const near = Number(isUp);
  const turn = clamp(25 * brain.yawRate, -1, 1);
  const isFlying = key.breach === 'air';
  if (isUp && depth < 1.35 && !brain.slap && !isFlying) {
    brain.slapTimer -= dt;
    if (brain.slapTimer < 0) {
      brain.slap = { side: brain.rand() < 0.5 ? 0 : 1, t: 0, hit: false };
      brain.slapTimer = 18 + 25 * brain.rand();
    }
  }
  // A flipper strikes the water, never below it.
  if (brain.slap && !brain.slap.hit && depth > SLAP_DEPTH) brain.slap = undefined;
  const { slap } = brain;
  if (slap) slap.t += dt;
  for (let side = 0; side < 2; side++) {
    const s = side === 0 ? 1 : -1;
    const c = (2 * Math.PI * brain.time) / CYCLE + 0.35 * side;
    let sweep = 0.18 * Math.sin(c) + 0.1 + 0.12 * near + 0.25 * Math.max(0, s * turn);
    let lift = 0.1 * Math.sin(c + 0.8) - 0.45 * s * turn + 0.08 * near;
    let twist = 0.3 * Math.cos(c) + 0.6 * brain.pitch;
    let stiffness = 0.45;
    if (isFlying) {
      sweep = 0.45;
      lift = 0.7;
      twist = 0.3;
      stiffness = 2.5;
    } else if (slap?.side === side) {
      if (slap.t < DOWN) {
        sweep = 0.35;
        lift = 1.55;
        twist = -0.2;
        stiffness = 0.9;
      } else {
        lift = -0.45;
        twist = 0.35;
        stiffness = 9;
        if (slap.t > STRIKE && !slap.hit) {
          slap.hit = true;
          brain.slaps++;
        }
      }
    }
    const fin = brain.fin[side];
    const damping = 2 * DAMPING * Math.sqrt(stiffness);
    fin.vs += ((sweep - fin.sweep) * stiffness - fin.vs * damping) * dt;
    fin.vl += ((lift - fin.lift) * stiffness - fin.vl * damping) * dt;
    fin.vt += ((twist - fin.twist) * stiffness - fin.vt * damping) * dt;
    fin.sweep += fin.vs * dt;
    fin.lift += fin.vl * dt;
    fin.twist += fin.vt * dt;
  }
  if (slap && slap.t >= SLAP_END) brain.slap = undefined;
}
