/*
 * Turns the shared `env` into settings of the audio graph on each update: the listener's place and
 * direction, the panners of surf, boat and pier, then filters and gains for the water. The three
 * steps keep no state and don't read each other's results, so all of them rest on `env` being
 * current.
 */
import { clamp, lerp } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';
import { moveTo, steer } from './steer.ts';

const AIR_CUTOFF = 20000;
/** Cutoffs under water, at the surface and from this depth (m) on. */
const SHALLOW_CUTOFF = 520;
const DEEP_CUTOFF = 260;
export const DEEP = 12;

/** Places the ears, and what sounds around them, and fills them with water. */
export class Hearing implements MixStep {
  constructor(private readonly _kit: SoundKit) {}

  update() {
    this._turnHead();
    this._placeSources();
    this._muffle();
  }

  private _turnHead() {
    const { graph, env } = this._kit;
    const { context } = graph;
    const { listener } = context;
    const { position, forward, up } = env;
    moveTo(context, listener, position.x, position.y, position.z, 0.03);
    // Some browsers lack these audio parameters and take the orientation only through the older
    // call, which sets it at once.
    if (!listener.forwardX) {
      listener.setOrientation(forward.x, forward.y, forward.z, up.x, up.y, up.z);
      return;
    }
    steer(context, listener.forwardX, forward.x, 0.02);
    steer(context, listener.forwardY, forward.y, 0.02);
    steer(context, listener.forwardZ, forward.z, 0.02);
    steer(context, listener.upX, up.x, 0.02);
    steer(context, listener.upY, up.y, 0.02);
    steer(context, listener.upZ, up.z, 0.02);
  }

  private _placeSources() {
    const { graph, env } = this._kit;
    const { context, surfPan, boatPan, pierPan } = graph;
    const { position, shoreward, boat } = env;
    const { pier } = WorldLayout;
    // `shoreward` is flat: its y runs along the world's z.
    moveTo(context, surfPan, position.x + 40 * shoreward.x, position.y - 1.5, position.z + 40 * shoreward.y);
    moveTo(context, boatPan, boat.position.x, boat.position.y + 0.3, boat.position.z);
    // The pier sounds from its nearest point along z, but from no z below −40.
    moveTo(context, pierPan, pier.x, 0, clamp(position.z, Math.max(pier.zStart, -40), pier.zEnd));
    steer(context, graph.boatIn.gain, boat.inside ? 1 : 0, 0.1);
    steer(context, graph.boatOut.gain, boat.inside ? 0 : 1, 0.1);
  }

  private _muffle() {
    const { graph, env } = this._kit;
    const { context, muffle, aboveOut, under } = graph;
    const { underwater, depth } = env;
    const wet = lerp(SHALLOW_CUTOFF, DEEP_CUTOFF, clamp(depth / DEEP, 0, 1));
    // Blends by ratio, as pitch is heard: half under at the surface gives √(20000 · 520) ≈ 3225
    // Hz, where a plain mean would give 10260.
    const cutoff = AIR_CUTOFF ** (1 - underwater) * wet ** underwater;
    steer(context, muffle[0].frequency, cutoff, 0.04);
    steer(context, muffle[1].frequency, Math.min(AIR_CUTOFF, 1.4 * cutoff), 0.04);
    // Fully under, the world above keeps a gain of 0.4 at the surface and about 0.12 at 12 m.
    steer(context, aboveOut.gain, lerp(1, 0.4 / (1 + depth / 5), underwater), 0.05);
    steer(context, under.gain, underwater, 0.06);
  }
}
