import { type Camera, type Vector2, Vector3 } from 'three';
import { clamp } from '../../math/numbers.ts';

/** Metres a frame from which a camera counts as travelling, and how much more is full motion. */
const TRAVEL = { from: 0.002, span: 0.008 };
/** The same for the change of its viewing direction. */
const TURN = { from: 0.0005, span: 0.0015 };
/** Share of the way by which the motion calms down each frame. */
const CALMING = 0.15;
/** The sequence begins anew after so many frames. */
const LENGTH = 1024;

const position = new Vector3();
const axis = new Vector3();

/**
 * Moves the points at which the frames sample the scene, so that several frames together see more than one
 * can. In motion the surfaces wander over the pixels by themselves, and little is added.
 */
export class SubPixelJitter {
  /** Width of the pattern in drawn pixels, at rest. Less than a whole one breaks thin ropes into dashes. */
  scale = 1;
  /** The share of it that stays in full motion. */
  moving = 0.35;
  private _index = 0;
  private _motion = 0;
  private _lastPosition: Vector3 | undefined;
  private readonly _lastAxis = new Vector3();

  /** Writes this frame's offset from the pixel centres, with y down; the pattern has `phases` points. */
  aim(out: Vector2, phases: number, camera: Camera): Vector2 {
    const amplitude = this.scale * (1 + (this.moving - 1) * this._followCamera(camera));
    const point = (this._index % phases) + 1;
    return out.set(radicalInverse(point, 2) - 0.5, radicalInverse(point, 3) - 0.5).multiplyScalar(amplitude);
  }

  /** To the next frame. */
  advance() {
    this._index = (this._index + 1) % LENGTH;
  }

  /** 0 for a camera at rest, 1 in full motion: up at once, down gently. */
  private _followCamera(camera: Camera): number {
    position.setFromMatrixPosition(camera.matrixWorld);
    axis.setFromMatrixColumn(camera.matrixWorld, 2);
    let motion = 0;
    if (this._lastPosition) {
      const travel = (position.distanceTo(this._lastPosition) - TRAVEL.from) / TRAVEL.span;
      const turn = (axis.distanceTo(this._lastAxis) - TURN.from) / TURN.span;
      motion = clamp(Math.max(travel, turn), 0, 1);
    }
    this._lastPosition ??= new Vector3();
    this._lastPosition.copy(position);
    this._lastAxis.copy(axis);
    this._motion = Math.max(motion, this._motion + (motion - this._motion) * CALMING);
    return this._motion;
  }
}

/** The digits of `i` mirrored about the radix point: numbers that fill 0 to 1 ever more densely. */
function radicalInverse(i: number, base: number): number {
  let sum = 0;
  let digit = 1 / base;
  for (let rest = i; rest > 0; rest = Math.floor(rest / base)) {
    sum += (rest % base) * digit;
    digit /= base;
  }
  return sum;
}
