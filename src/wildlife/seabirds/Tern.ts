/*
 * Runs a tern through a cycle of four states, with one handler called per frame. Patrol leads to
 * hovering, and hovering either to a dive or back to patrol; a dive ends under water, from where
 * the bird returns to patrol. Whichever handler ends a state also sets `t` for the next one. `t`
 * counts down the seconds left, except in a dive, which ends by height and counts up.
 */
import { GRAVITY } from '../../gpu/frameBlock.ts';
import { approach, lerp } from '../../math/numbers.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import { BirdAgent } from './BirdAgent.ts';
import type { BirdBay } from './BirdBay.ts';
import { splash } from './splash.ts';

type TernState = 'patrol' | 'hover' | 'dive' | 'under';

/** It plunges only into water that is deeper. */
const DIVE_DEPTH = 0.5;

/** Flies up and down its lane over the bay, hovers where it sees a fish, and plunges. */
export class Tern extends BirdAgent<TernState> {
  readonly lane: { x0: number; x1: number; z: number; y: number };
  dir = 1;

  /** Four of them share the bay: `place` counts them from 0. */
  constructor(id: number, place: number, { rng }: BirdBay) {
    super('tern', id, 'patrol', rng);
    // Lanes start 18 m apart with up to 10 m of chance, so their middles stay at least 8 m apart:
    // place 0 gets z from -10 to 0, place 1 from 8 to 18.
    const z = -10 + 18 * place + 10 * rng();
    this.lane = { x0: -150 + 30 * place, x1: 120 + 25 * place, z, y: 8 + 4 * rng() };
    const x = lerp(this.lane.x0, this.lane.x1, rng());
    this.f.place(x, this.lane.y, z, rng() < 0.5 ? Math.PI / 2 : -Math.PI / 2);
    this.t = 4 + 8 * rng();
  }

  update(dt: number, bay: BirdBay) {
    const water = bay.waterHeight(this);
    if (this.state === 'patrol') this._patrol(dt, bay);
    else if (this.state === 'hover') this._hover(dt, bay);
    else if (this.state === 'dive') this._dive(dt, bay, water);
    else this._hunt(dt, bay, water);
  }

  private _patrol(dt: number, bay: BirdBay) {
    const { f, lane, id } = this;
    const { time } = bay;
    this.t -= dt;
    // `dir` changes only beyond an end of the lane and holds in between. The target stays 40 m
    // ahead of the bird, so it is never reached.
    if (f.x > lane.x1) this.dir = -1;
    else if (f.x < lane.x0) this.dir = 1;
    f.headPitch += (0.7 - f.headPitch) * approach(3, dt);
    // `id` shifts both waves, so that the terns don't rise and sway in step.
    const y = lane.y + 1.5 * Math.sin(0.4 * time + id);
    const z = lane.z + 12 * Math.sin(0.13 * time + 2 * id);
    bay.flyTo(this, dt, f.x + 40 * this.dir, y, z, f.cfg.speed, FlapMode.NORMAL, 0.8);
    if (this.t > 0) return;
    this.state = 'hover';
    this.t = bay.between(1.5, 4);
  }

  /** Stands in the air against the wind. */
  private _hover(dt: number, bay: BirdBay) {
    const { f } = this;
    const { wind } = bay;
    this.t -= dt;
    f.hover += (1 - f.hover) * approach(4, dt);
    f.windK = lerp(0.35, 1, f.hover);
    const { x, z } = f;
    const upwind = bay.windYaw;
    const speed = 0.95 * Math.max(wind.length(), 3);
    f.steer(dt, x + 10 * Math.sin(upwind), f.y, z + 10 * Math.cos(upwind), speed, FlapMode.NORMAL, 1.5, wind);
    // It comes to a stand, and isn't nailed to the air at once.
    f.x = lerp(f.x, x, 0.85 * f.hover);
    // At full hover only 15 % of the frame's movement is left.
    f.z = lerp(f.z, z, 0.85 * f.hover);
    f.flapWant = 0.7;
    f.headPitch += (1.1 - f.headPitch) * approach(5, dt);
    f.animate(dt);
    if (this.t > 0) return;
    f.windK = 0.35;
    // Even a willing bird needs free water over the 6 m ahead, or it goes back to patrol.
    if (bay.rng() < 0.45 && bay.isFreeWater(f, f.yaw, 6, DIVE_DEPTH)) {
      this.state = 'dive';
      this.t = 0;
    } else {
      this.state = 'patrol';
      this.t = bay.between(5, 15);
      f.hover = 0;
      f.speed = 0.5 * f.cfg.minSpeed;
    }
  }

  private _dive(dt: number, bay: BirdBay, water: number) {
    const { f } = this;
    this.t += dt;
    f.hover = Math.max(0, f.hover - 4 * dt);
    f.dive += (1 - f.dive) * approach(6, dt);
    f.flapWant = 0;
    f.speed = Math.min(14, f.speed + 15 * dt);
    // Falls at twice gravity, but sinks no faster than 0.85 of its speed: 11.9 m/s at the top
    // speed of 14.
    f.vy = Math.max(-0.85 * f.speed, f.vy - 2 * GRAVITY * dt);
    f.gamma = -1.1;
    const ahead = 0.3 * f.speed * f.dive;
    f.vx = ahead * Math.sin(f.yaw);
    f.vz = ahead * Math.cos(f.yaw);
    f.x += f.vx * dt;
    f.y += f.vy * dt;
    f.z += f.vz * dt;
    f.animate(dt);
    if (f.y >= water + 0.05) return;
    splash(bay, f.x, water, f.z, 0.35);
    this.state = 'under';
    this.t = bay.between(0.35, 0.65);
    // `Seabirds.update` skips the bird while this is false, but its state goes on.
    this.visible = false;
  }

  /** Under water, and up again where it went in. */
  private _hunt(dt: number, bay: BirdBay, water: number) {
    const { f } = this;
    this.t -= dt;
    f.y = water - 0.3;
    if (this.t > 0) return;
    this.visible = true;
    this.state = 'patrol';
    this.t = bay.between(6, 16);
    f.dive = 0;
    f.hover = 0;
    // The pose was not animated under water, so all this is set before `animate`, in the frame in
    // which the bird is drawn again.
    f.y = water + 0.05;
    f.speed = 4;
    f.vy = 2.5;
    f.pitch = 0.6;
    f.flap = 1.2;
    f.animate(dt);
    splash(bay, f.x, water, f.z, 0.15);
  }
}
