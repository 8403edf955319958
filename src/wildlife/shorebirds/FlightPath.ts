import { CatmullRomCurve3, Vector3 } from 'three';
import type { ShoreScene } from './ShoreScene.ts';
import { findFront } from './waterline.ts';

const LEADER_SPEED = 12.5;

const behind = new Vector3();
const ahead = new Vector3();

/** The way of a flock that took fright, and its leader, whom nobody sees. */
export class FlightPath {
  readonly curve = new CatmullRomCurve3(
    Array.from({ length: 6 }, () => new Vector3()),
    false,
    'centripetal',
  );
  len = 0;
  /** How far along the leader is, and where, and its horizontal direction. */
  s = 0;
  readonly leader = new Vector3();
  hx = 1;
  hz = 0;

  /** Out over the surf and back to the sand, from one x along the beach to another. */
  lay(from: number, to: number, { rng, terrain }: ShoreScene) {
    const way = Math.sign(to - from) || 1;
    const front = findFront(terrain, from);
    const landing = findFront(terrain, to);
    const middle = (from + to) / 2;
    const [start, rise, out, back, sink, end] = this.curve.points;
    start.set(from, 0.6, front);
    rise.set(from + 10 * way, 2.2, front + 7);
    out.set(middle - 12 * way, 3 + 2 * rng(), front + 14 + 8 * rng());
    back.set(middle + 14 * way, 2.5 + 2 * rng(), landing + 12 + 8 * rng());
    sink.set(to - 12 * way, 1.4, landing + 4);
    end.set(to, 0.4, landing - 1.5);
    this.curve.updateArcLengths();
    this.len = this.curve.getLength();
    this.s = 0;
  }

  advance(dt: number) {
    const { curve, len } = this;
    this.s = Math.min(len, this.s + LEADER_SPEED * dt);
    curve.getPointAt(Math.max(0, (this.s - 0.2) / len), behind);
    curve.getPointAt(Math.min(1, (this.s + 0.2) / len), ahead);
    const dx = ahead.x - behind.x;
    const dz = ahead.z - behind.z;
    const length = Math.hypot(dx, dz) || 1;
    this.hx = dx / length;
    this.hz = dz / length;
    curve.getPointAt(this.s / len, this.leader);
  }
}
