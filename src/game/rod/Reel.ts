import { approach, clamp, lerp } from '../../math/numbers.ts';
import type { RodState } from '../GameWorld.ts';

const TURN = 2 * Math.PI;
const ROTOR_GEAR_RATIO = 5.2;
/** Metres of line for each turn of the crank. */
const LINE_PER_TURN = 0.8;
const SPOOL_RADIUS = 0.023;
/** Turns a second: a faster crank, or rotor, would be a blur. */
const FASTEST_CRANK = 1.6;
const FASTEST_ROTOR = 3.1;
/** Line out at which half the braid has left the spool (m). */
const HALF_SPOOL = 220;

const CRANKED: ReadonlySet<RodState> = new Set(['fighting', 'retrieving', 'landing']);
const OPEN: ReadonlySet<RodState> = new Set(['windup', 'flick', 'flying']);

/** The reel's moving parts. Angles are radians. */
export class Reel {
  rotor = 0;
  crank = 0;
  spool = 0;
  /** The spool's way in and out along its axis (m). */
  shift = 0;
  /** From 0, closed, to 1, open. */
  bail = 0;
  bailTarget = 0;
  /** Turns a second. */
  crankRate = 0;
  /** Share of the braid that is shown on the spool. */
  lineFill = 1;
  /** Metres a second that a fish takes against the drag. */
  drag = 0;

  /** `paidOut`: metres of line that went out since the last frame, negative when it came in. */
  update(dt: number, state: RodState, seconds: number, paidOut: number, lineOut: number) {
    this.bailTarget = OPEN.has(state) ? 1 : 0;
    const way = this.bailTarget - this.bail;
    this.bail += clamp(way, -16 * dt, 6 * dt);

    const isDragged = state === 'fighting' && paidOut > 0 && dt > 0;
    this.drag = isDragged ? paidOut / dt : 0;
    if (isDragged) this.spool -= Math.min(paidOut, 0.5) / SPOOL_RADIUS;
    this.crankRate = lerp(this.crankRate, this._wantedCrank(dt, state, seconds, paidOut), approach(10, dt));
    const turned = this.crankRate * TURN * dt;
    this.crank += turned;
    this.rotor += Math.min(turned * ROTOR_GEAR_RATIO, FASTEST_ROTOR * TURN * dt);
    this.shift = 0.0035 * Math.sin(this.crank / 2);
    this.lineFill = 1 - 0.5 * Math.min(1, lineOut / HALF_SPOOL);
  }

  private _wantedCrank(dt: number, state: RodState, seconds: number, paidOut: number): number {
    if (!CRANKED.has(state) || dt <= 0) return 0;
    if (state === 'landing') return seconds < 0.5 ? 1.2 : 0;
    return Math.min(FASTEST_CRANK, Math.max(0, -paidOut) / dt / LINE_PER_TURN);
  }
}
