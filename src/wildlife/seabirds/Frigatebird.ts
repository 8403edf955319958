import { Vector3 } from 'three';
import { approach } from '../../math/numbers.ts';
import { FlapMode } from '../flight/BirdFlight.ts';
import { BirdAgent } from './BirdAgent.ts';
import type { BirdBay } from './BirdBay.ts';
import { aimAlongCircle, type Circle } from './circling.ts';

/** Beyond this (m/s) they lean into the wind, or it would take them to the mountains. */
const STRONG_WIND = 7;

const aim = new Vector3();

/** Soars for ever, high over its part of the island. */
export class Frigatebird extends BirdAgent<'soar'> {
  readonly circle: Circle;
  /** Seconds that it has soared. */
  clock: number;

  constructor(
    id: number,
    readonly home: { readonly x: number; readonly z: number; readonly y: number },
    bay: BirdBay,
  ) {
    super('frigate', id, 'soar', bay.rng);
    const { x, y, z } = home;
    this.circle = { x, y, z, r: bay.between(35, 70), dir: bay.side() };
    this.clock = 100 * bay.rng();
    const angle = 2 * Math.PI * bay.rng();
    this.f.place(x + 40 * Math.cos(angle), y, z + 40 * Math.sin(angle), angle);
  }

  update(dt: number, bay: BirdBay) {
    const { f, circle, home } = this;
    this.clock += dt;
    // The wind takes the circle along, the home holds it back.
    const calm = Math.min(1, STRONG_WIND / Math.max(bay.wind.length(), 1e-6));
    f.windK = 0.6 * calm;
    const drift = this._isUnderHills(bay) ? 0 : 0.3 * calm;
    circle.x += (drift * bay.wind.x + 0.01 * (home.x - circle.x)) * dt;
    circle.z += (drift * bay.wind.y + 0.01 * (home.z - circle.z)) * dt;
    const height = circle.y + 20 * Math.sin(0.05 * this.clock);
    f.headYaw += (0.25 * circle.dir - f.headYaw) * approach(1, dt);
    aimAlongCircle(circle, f, 0.45, aim);
    const mode = f.y < height - 25 ? FlapMode.NORMAL : FlapMode.GLIDE;
    bay.flyTo(this, dt, aim.x, height, aim.z, f.cfg.speed, mode, 1.4);
  }

  /** Whether the mountains downwind reach up to where it circles. */
  private _isUnderHills({ wind, skyline }: BirdBay): boolean {
    const { x, y, z, r } = this.circle;
    const ahead = (r + 40) / Math.max(wind.length(), 1e-6);
    return skyline.floorAt(x + ahead * wind.x, z + ahead * wind.y) > y - 30;
  }
}
