import { Vector2, Vector3, type Vector3Like } from 'three';
import { clamp, smoothstep, wrapHour } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { AudioFrameState } from './AudioFrameState.ts';

/** The shore runs through x 0 and this z, at right angles to the swell. */
const SHORE_Z = -42;

/** What the listener has around him, as the last frame told it. What a frame leaves out is a calm day on the beach. */
export class Surroundings {
  readonly position = new Vector3(0, 1.7, 0);
  readonly forward = new Vector3(0, 0, -1);
  readonly up = new Vector3(0, 1, 0);
  /** 0 in the air, 1 under water. */
  underwater = 0;
  /** Metres below the surface. */
  depth = 0;
  surf = 0.5;
  shoreDistance = 60;
  /** Dry feet: neither in the water nor at the helm. */
  onLand = true;
  wind = 7;
  daylight = 1;
  nearPier = false;
  hour: number | undefined;
  /** Unit direction toward the shore: x, and z as y. */
  readonly shoreward = new Vector2(0, 1);
  readonly boat = { active: false, rpm: 0, speed: 0, position: new Vector3(), inside: false };

  read(frame: Partial<AudioFrameState>) {
    const { listener, boat } = frame;
    keepPoint(this.position, listener?.position);
    setDirection(this.forward, listener?.forward, 0, 0, -1);
    setDirection(this.up, listener?.up, 0, 1, 0);
    this.underwater = clamp(finite(frame.underwater, 0), 0, 1);
    this.depth = Math.max(0, finite(frame.depthBelowSurface, 0));
    this.surf = clamp(finite(frame.surfIntensity, 0.5), 0, 1);
    this.shoreDistance = Math.max(0, finite(frame.distanceToShore, 60));
    this.wind = clamp(finite(frame.windSpeed, 7), 0, 40);
    this.daylight = clamp(finite(frame.daylight, 1), 0, 1);
    this.nearPier = frame.nearPier ?? false;
    const hour = finite(frame.hour, Number.NaN);
    this.hour = Number.isNaN(hour) ? undefined : wrapHour(hour);

    this.boat.active = boat?.active ?? false;
    this.boat.rpm = clamp(finite(boat?.rpm, 0), 0, 1);
    this.boat.speed = Math.abs(finite(boat?.speed, 0));
    this.boat.inside = boat?.listenerInside ?? false;
    keepPoint(this.boat.position, boat?.position);
    this.onLand = finite(frame.coastDistance, -1) < 0 && this.underwater <= 0.01 && !this.boat.active;

    const { swellDir } = WorldLayout;
    const past = this.position.x * swellDir.x + (this.position.z - SHORE_Z) * swellDir.y > 0;
    this.shoreward.copy(swellDir).multiplyScalar(past ? -1 : 1);
  }

  /** What dunes, huts and trees take of the surf behind the beach, in dB. */
  get surfShade(): number {
    return this.onLand ? 6 * smoothstep(12, 40, this.shoreDistance) : 0;
  }

  distanceTo({ x, y, z }: Vector3Like): number {
    return Math.hypot(x - this.position.x, y - this.position.y, z - this.position.z);
  }
}

export function finite(value: number | undefined, otherwise: number): number {
  return value !== undefined && Number.isFinite(value) ? value : otherwise;
}

function keepPoint(point: Vector3, next: Vector3 | undefined) {
  point.set(finite(next?.x, point.x), finite(next?.y, point.y), finite(next?.z, point.z));
}

function setDirection(out: Vector3, next: Vector3 | undefined, x: number, y: number, z: number) {
  out.set(finite(next?.x, x), finite(next?.y, y), finite(next?.z, z)).normalize();
}
