import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import type { BoatController } from '../BoatController.ts';
import type { HullLines } from '../HullLines.ts';
import { firstAft, waterlineHalfBeam } from './hullOutline.ts';

const STRETCHES = 3;
/** Seconds over which the rate of immersion is taken. */
const SENSE_TIME = 0.03;

/** How a motion against the water throws spray; speeds in m/s. */
const sources = {
  /** The side pushes outward. */
  push: { threshold: 0.4, scale: 1.6, intensity: 1 },
  /** The hull plunges. */
  plunge: { threshold: 0.6, scale: 1.2, intensity: 3 },
} as const;

function responseOf({ threshold, scale }: (typeof sources)[keyof typeof sources], speed: number): number {
  return Math.min(30, Math.max(0, speed - threshold) * scale);
}

/** A stretch of the forward waterline, and how it meets the water. */
export class HullContact {
  readonly mid: Vector3;
  readonly length: number;
  /** Water above the middle (m), and how fast it rises (m/s). */
  depth = 0;
  rate = 0;
  /** From 0, in the air or far below, to 1 at the surface. */
  wet = 0;
  /** Of the middle, in the world. */
  readonly velocity = new Vector3();
  /** Away from the hull, level, in the world. */
  readonly outward = new Vector3();
  /** Height of the water here. */
  water = 0;
  /** Strength of the spray that each motion throws, and the demand for particles that follows. */
  push = 0;
  plunge = 0;
  pushDemand = 0;
  plungeDemand = 0;
  /** Parts of particles that are left over from earlier frames, by kind. */
  readonly carry = [0, 0, 0, 0, 0];

  private readonly _normal: Vector3;
  private _known = false;

  /** From `a`, the forward end, to `b`; `side` is 1 to port and −1 to starboard. */
  constructor(
    readonly side: 1 | -1,
    readonly a: Vector3,
    readonly b: Vector3,
    readonly isForemost: boolean,
  ) {
    this.mid = a.clone().lerp(b, 0.5);
    this.length = a.distanceTo(b);
    this._normal = new Vector3(-side * (b.z - a.z), 0, side * (b.x - a.x)).normalize();
  }

  get demand(): number {
    return this.pushDemand + this.plungeDemand;
  }

  /** `speed` is the boat's own, ahead. */
  sense(boat: BoatController, speed: number, dt: number) {
    const { velocity, outward } = this;
    boat.toWorld(this.mid, middle);
    this.water = boat.sampleWaterAt(middle);
    const depth = this.water - middle.y;
    const rate = this._known ? (depth - this.depth) / dt : 0;
    this.rate += (rate - this.rate) * Math.min(1, dt / SENSE_TIME);
    this.depth = depth;
    this._known = true;
    this.wet = smoothstep(-0.35, -0.08, depth) * (1 - smoothstep(0.7, 1.1, depth));

    velocity.crossVectors(boat.angular, middle.sub(boat.position)).add(boat.velocity);
    outward.copy(this._normal).applyQuaternion(boat.quaternion).setY(0).normalize();
    this.push = responseOf(sources.push, velocity.x * outward.x + velocity.z * outward.z);
    this.plunge = responseOf(sources.plunge, this.rate);
    const { length, wet } = this;
    this.pushDemand = length * this.push * sources.push.intensity * wet;
    // At rest she bobs without a splash.
    const moving = 0.15 + 0.85 * smoothstep(2, 6, speed);
    this.plungeDemand = length * this.plunge * sources.plunge.intensity * wet * moving;
  }
}

const middle = new Vector3();

/** Three stretches a side, shorter toward the bow. */
export function buildContacts(lines: HullLines): HullContact[] {
  const first = lines.wlEnd - 0.02;
  const wanted = 0.92 * waterlineHalfBeam(lines);
  const last = firstAft(first, lines.wlStart, z => lines.halfBeamAt(z), wanted);
  return ([1, -1] as const).flatMap(side => {
    const points = Array.from({ length: STRETCHES + 1 }, (_, i) => {
      const z = first + (last - first) * (i / STRETCHES) ** 1.3;
      return new Vector3(side * (lines.halfBeamAt(z) + 0.03), 0.05, z);
    });
    return points.slice(1).map((b, i) => new HullContact(side, points[i], b, i === 0));
  });
}
