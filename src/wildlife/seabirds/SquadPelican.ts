/*
 * Carries one pelican round the loop it shares with its squad. No steering is involved: the place
 * comes from `squad.s` and the slot, and speed, bank and climb angle are then worked out backwards
 * from the step it made. `Seabirds.live` updates the squad before the birds, so the line has moved
 * on by the time a slot reads it.
 */
import { Vector3 } from 'three';
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import { BirdAgent } from './BirdAgent.ts';
import type { BirdBay } from './BirdBay.ts';
import { type PelicanSquad, SQUAD_SPEED } from './PelicanSquad.ts';

const here = new Vector3();
const ahead = new Vector3();

/** Flies in the line, its place being `slot`. */
export class SquadPelican extends BirdAgent<'line'> {
  constructor(
    id: number,
    readonly slot: number,
    readonly squad: PelicanSquad,
    rng: () => number,
  ) {
    super('pelican', id, 'line', rng);
  }

  update(dt: number, bay: BirdBay) {
    const { f, slot, squad } = this;
    // Odd slots hang back a little more: slots 0 to 4 trail by 0, 3.3, 5.8, 9.9 and 11.6 m.
    const distance = squad.s - slot * (2.9 + 0.4 * (slot % 2));
    squad.path.at(distance, here);
    squad.path.at(distance + 1, ahead).sub(here);
    const yaw = Math.atan2(ahead.x, ahead.z);
    const aside = slot === 0 ? 0 : slot % 2 ? -0.9 : 0.9;
    here.x += aside * Math.cos(yaw);
    here.z -= aside * Math.sin(yaw);
    if (f.P.fresh) f.place(here.x, here.y, here.z, yaw);
    // The line rides over the crests, and does not sink into the troughs.
    const water = bay.water?.height(this, here.x, here.z) ?? 0;
    here.y += 0.8 * Math.max(water, 0) + 0.15 * Math.sin(0.7 * bay.time + slot);
    here.y += bay.riseOverBoat(here.x, here.z);
    // Keeps the divisions below finite when `dt` is 0.
    const step = Math.max(dt, 1e-4);
    f.vx = (here.x - f.x) / step;
    f.vy = clamp((here.y - f.y) / step, -3, 3);
    f.vz = (here.z - f.z) / step;
    f.x = here.x;
    f.y = here.y;
    f.z = here.z;

    // Needs the old `f.yaw`, so it must come before the new one is stored.
    const turning = angleDelta(yaw, f.yaw) / step;
    f.bank += (clamp((turning * SQUAD_SPEED) / GRAVITY, -0.5, 0.5) - f.bank) * approach(3, dt);
    f.yaw = yaw;
    f.gamma = Math.atan2(f.vy, SQUAD_SPEED);
    const since = squad.sinceBeat(bay.time, slot);
    f.flapWant = squad.isBeating(since) ? 0.8 : 0;
    if (since > 0 && since < 0.1) f.phase = 0;
    f.animate(dt);
  }
}
