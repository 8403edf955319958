import type { Vector3 } from 'three';
import { clamp } from '../../math/numbers.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import { FlightPath } from './FlightPath.ts';
import { flyWithFlock } from './flyWithFlock.ts';
import { goAround } from './goAround.ts';
import { Shorebird } from './Shorebird.ts';
import type { ShoreScene } from './ShoreScene.ts';
import { walkShore } from './walkShore.ts';
import { findFront } from './waterline.ts';

/** Closer than this somebody frightens the flock, and makes it walk away (m). */
const FLUSH_DISTANCE = 8;
const WARY_DISTANCE = 15;
/** Whoever is faster than this does so from farther away (m/s). */
const FAST = 3.5;
/** Free ground round a landing place (m). */
const LANDING_ROOM = 8;

export interface FlockPlace {
  /** Where along the beach it feeds at first. */
  x: number;
  /** The stretch of beach that it keeps to. */
  range: readonly [west: number, east: number];
  n: number;
}

/** Sanderlings that feed, take fright and fly together. */
export class ShorebirdFlock {
  /** The feeding centre along the beach. */
  x: number;
  readonly range: FlockPlace['range'];
  readonly n: number;
  readonly birds: Shorebird[] = [];
  state: 'feed' | 'fly' = 'feed';
  /** The way along the beach in which it wanders, 1 or −1, as is `away`, the way from whoever looks on. */
  drift: number;
  away = 1;
  /** Seconds of fright. */
  alarm = 0;
  /** Mean x of the birds. */
  cx: number;
  wary = false;

  readonly flight = new FlightPath();

  constructor({ x, range, n }: FlockPlace, firstIndex: number, { terrain, rng }: ShoreScene) {
    this.x = x;
    this.cx = x;
    this.range = range;
    this.n = n;
    this.drift = rng() < 0.5 ? -1 : 1;
    for (let i = 0; i < n; i++) {
      const bird = new Shorebird(this, firstIndex + i, rng);
      bird.z = findFront(terrain, bird.x) - 1 - 2 * rng();
      bird.y = terrain.heightAt(bird.x, bird.z);
      this.birds.push(bird);
    }
  }

  /** Whether the camera sees it or not. */
  measure() {
    let sum = 0;
    for (const bird of this.birds) sum += bird.state === 'fly' ? bird.f.x : bird.x;
    this.cx = sum / this.birds.length;
  }

  update(dt: number, viewer: WildlifeViewer | null, scene: ShoreScene) {
    this._watch(dt, viewer, scene);
    if (this.state === 'feed') this._wander(dt, scene);
    else this.flight.advance(dt);
    let isFlying = false;
    for (const bird of this.birds) {
      if (bird.state === 'fly') flyWithFlock(bird, dt, scene);
      else walkShore(bird, dt, scene);
      if (bird.state === 'fly') isFlying = true;
    }
    if (this.state === 'feed' || isFlying) return;
    this.state = 'feed';
    this.measure();
    this.x = this.cx;
  }

  private _watch(dt: number, viewer: WildlifeViewer | null, scene: ShoreScene) {
    let nearest = 1e9;
    let isFast = false;
    if (viewer && viewer.mode !== 'boat') {
      isFast = viewer.speed > FAST;
      for (const { state, x, z } of this.birds) {
        if (state !== 'fly') nearest = Math.min(nearest, Math.hypot(x - viewer.x, z - viewer.z));
      }
    }
    this.away = viewer ? Math.sign(this.cx - viewer.x) || 1 : this.drift;
    this.wary = nearest < WARY_DISTANCE * (isFast ? 1.4 : 1);
    const isThreatened = nearest < FLUSH_DISTANCE * (isFast ? 1.7 : 1);
    if (this.state === 'feed' && isThreatened) {
      this.alarm += dt;
      if (this.alarm > 0.15) this.flush(viewer, scene);
    } else {
      this.alarm = Math.max(0, this.alarm - dt);
    }
  }

  private _wander(dt: number, { rng }: ShoreScene) {
    if (rng() < dt / 25) this.drift = -this.drift;
    const speed = 0.25 * this.drift + (this.wary ? 1.4 * this.away : 0);
    const [west, east] = this.range;
    this.x = clamp(this.x + speed * dt, west + 8, east - 8);
  }

  /** All take off, fly out over the surf, and come down farther along the beach. */
  flush(viewer: WildlifeViewer | null, scene: ShoreScene) {
    this.measure();
    const to = this._chooseLanding(viewer, scene);
    this.flight.lay(this.cx, to, scene);
    this.state = 'fly';
    this.alarm = 0;
    const front = findFront(scene.terrain, to);
    for (const bird of this.birds) {
      takeOff(bird, this.flight.curve.points[1], scene);
      const spot = goAround(to + 0.8 * bird.offset, front - 0.5 - 2 * bird.margin, scene, 0.6);
      bird.lx = spot.x;
      bird.lz = spot.z;
    }
  }

  /** Away from the viewer, or past them where the beach ends; with no house close behind, if there is such a place. */
  private _chooseLanding(viewer: WildlifeViewer | null, scene: ShoreScene): number {
    const { away, cx } = this;
    const { rng, terrain } = scene;
    const west = this.range[0] + 10;
    const east = this.range[1] - 10;
    let to = cx;
    for (let tries = 0; tries < 6; tries++) {
      to = cx + away * (55 + 50 * rng());
      if (to < west || to > east) to = clamp((viewer?.x ?? cx) - away * (50 + 40 * rng()), west, east);
      const z = findFront(terrain, to) - 4;
      const free = goAround(to, z, scene, LANDING_ROOM);
      if (free.x === to && free.z === z) break;
    }
    return to;
  }
}

function takeOff(bird: Shorebird, toward: Readonly<Vector3>, { rng }: ShoreScene) {
  const { f } = bird;
  bird.state = 'fly';
  bird.t = -0.3 * rng();
  f.speed = 3;
  f.yaw = Math.atan2(toward.x - bird.x, toward.z - bird.z);
  f.vy = 1.5;
  f.flap = 0;
  f.bank = 0;
}
