import { Quaternion, Vector3 } from 'three';
import { clamp, lerp } from '../../math/numbers.ts';
import { WhaleBrain, type WhaleBrainOptions } from './WhaleBrain.ts';
import type { WhaleManifest } from './WhaleManifest.ts';

const JOINTS = 40;
/** The spine begins before the snout, and ends behind the flukes (m). */
const BEFORE_SNOUT = 0.15;
const BEHIND_NOTCH = 1.2;
const AXIS_X = new Vector3(1, 0, 0);

/** A point of the spine at rest. */
export interface SpinePoint {
  readonly z: number;
  readonly y: number;
}

const bend = new Quaternion();
const between = new Quaternion();
const offset = new Vector3();
const nextPlace = new Vector3();

/** The whale without her looks: a spine that follows what her brain does. */
export class WhaleBody {
  readonly brain: WhaleBrain;
  /** z of the first joint at rest, and the distance between joints. */
  zHead = 0;
  dz = 1;
  /** From head to tail; empty until she is loaded. */
  rest: readonly SpinePoint[] = [];
  /** The joint nearest to her middle. */
  rootIndex = 0;
  /** Where each joint is in the world, and how it is turned. */
  pos: readonly Vector3[] = [];
  rot: readonly Quaternion[] = [];
  /** Where her breath leaves her, and the roots of the left and the right flipper, at rest. */
  readonly blowLocal = new Vector3();
  readonly pecRoot = [new Vector3(), new Vector3()] as const;
  /** Joints as the shader reads them: place with height at rest, and turn; this frame's, then the last one's. */
  readonly whalePos = new Float32Array(8 * JOINTS);
  readonly whaleRot = new Float32Array(8 * JOINTS);
  /** Axis and angle of the left and the right flipper, again for two frames. */
  readonly whaleFlip = new Float32Array([1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0]);

  private _manifest: WhaleManifest | undefined;
  private _hasPose = false;

  constructor(options: WhaleBrainOptions) {
    this.brain = new WhaleBrain(options);
  }

  get manifest(): WhaleManifest {
    if (!this._manifest) throw new Error('Whale: her files are not loaded yet');
    return this._manifest;
  }

  /** Where a point of the body at rest is now. Along the body it only chooses the joint. */
  toWorld(local: Vector3, out: Vector3): Vector3 {
    const { x, y, z } = local;
    const at = clamp((this.zHead - z) / this.dz, 0, JOINTS - 1.001);
    const i = Math.floor(at);
    const t = at - i;
    const { pos, rot, rest } = this;
    between.copy(rot[i]).slerp(rot[i + 1], t);
    nextPlace.lerpVectors(pos[i], pos[i + 1], t);
    return out
      .set(x, y - lerp(rest[i].y, rest[i + 1].y, t), 0)
      .applyQuaternion(between)
      .add(nextPlace);
  }

  protected _setupRig(manifest: WhaleManifest) {
    this._manifest = manifest;
    this.zHead = manifest.snoutZ + BEFORE_SNOUT;
    this.dz = (this.zHead - (manifest.notchZ - BEHIND_NOTCH)) / (JOINTS - 1);
    this.rootIndex = Math.round(this.zHead / this.dz);
    this.rest = Array.from({ length: JOINTS }, (_, k) => {
      const z = this.zHead - k * this.dz;
      return { z, y: heightAt(manifest.centerline, z) };
    });
    this.blowLocal.fromArray(manifest.blowhole);
    this.pecRoot[0].fromArray(manifest.pectoral.left.origin);
    this.pecRoot[1].fromArray(manifest.pectoral.right.origin);
    this.pos = this.rest.map(() => new Vector3());
    this.rot = this.rest.map(() => new Quaternion());
  }

  /** Bends the body as the brain has it, once a frame. */
  protected _pose() {
    const { whalePos, whaleRot, whaleFlip, pos, rot, rest } = this;
    whalePos.copyWithin(4 * JOINTS, 0, 4 * JOINTS);
    whaleRot.copyWithin(4 * JOINTS, 0, 4 * JOINTS);
    whaleFlip.copyWithin(8, 0, 8);
    for (let k = 0; k < JOINTS; k++) this._turnJoint(rest[k].z, rot[k]);
    this._placeJoints();
    for (let k = 0; k < JOINTS; k++) {
      const at = 4 * k;
      pos[k].toArray(whalePos, at);
      whalePos[at + 3] = rest[k].y;
      rot[k].toArray(whaleRot, at);
      // The shader blends neighbours linearly, so they must not lie on opposite sides.
      if (k > 0 && dot4(whaleRot, at, at - 4) < 0) for (let i = at; i < at + 4; i++) whaleRot[i] *= -1;
    }
    this._turnFlipper(0);
    this._turnFlipper(1);
    if (this._hasPose) return;
    this._hasPose = true;
    whalePos.copyWithin(4 * JOINTS, 0, 4 * JOINTS);
    whaleRot.copyWithin(4 * JOINTS, 0, 4 * JOINTS);
    whaleFlip.copyWithin(8, 0, 8);
  }

  /** The head holds still against the stroke; a wave runs down the tail, which follows the head's way. */
  private _turnJoint(z: number, out: Quaternion) {
    const { quaternion, strokeAmp, strokePhase, headPitch, follow, arch } = this.brain;
    if (z >= 0) {
      const nod = -0.1 * strokeAmp * Math.sin(strokePhase + 0.6) * Math.min(1, z / 5);
      turnAboutX(out.copy(quaternion), nod + headPitch * Math.min(1, z / 4));
      return;
    }
    const back = -z;
    this.brain.pathRotation(back, between);
    out.copy(quaternion).slerp(between, follow);
    const n = Math.min(back / 9.6, 1.15);
    const wave = strokePhase - 0.52 * back;
    let beat = strokeAmp * (1.1 * n ** 2 + 0.05 * n) * (Math.sin(wave) + 0.22 * Math.sin(2 * wave));
    if (back > 7.6) beat += 2 * strokeAmp * Math.sin(wave + 1.35) * Math.min(1, (back - 7.6) / 1.2);
    turnAboutX(out, beat + 3 * arch * Math.min(back / 6, 1));
  }

  /** From the middle to both ends, each joint at its distance from the last. */
  private _placeJoints() {
    const { pos, rot, rest, rootIndex, brain } = this;
    const { y, z } = rest[rootIndex];
    pos[rootIndex].set(0, y, z).applyQuaternion(rot[rootIndex]).add(brain.position);
    for (let k = rootIndex - 1; k >= 0; k--) this._placeBeside(k, k + 1);
    for (let k = rootIndex + 1; k < rest.length; k++) this._placeBeside(k, k - 1);
  }

  private _placeBeside(k: number, neighbour: number) {
    const { pos, rot, rest } = this;
    between.copy(rot[neighbour]).slerp(rot[k], 0.5);
    offset.set(0, rest[k].y - rest[neighbour].y, rest[k].z - rest[neighbour].z).applyQuaternion(between);
    pos[k].addVectors(pos[neighbour], offset);
  }

  private _turnFlipper(side: 0 | 1) {
    const { x, y, z, w } = this.brain.flipperRotation(side, between);
    const angle = 2 * Math.acos(Math.min(1, Math.abs(w)));
    const length = Math.sqrt(Math.max(1e-12, 1 - w ** 2)) * (w < 0 ? -1 : 1);
    const at = 4 * side;
    const turns = angle >= 1e-5;
    this.whaleFlip[at] = turns ? x / length : 1;
    this.whaleFlip[at + 1] = turns ? y / length : 0;
    this.whaleFlip[at + 2] = turns ? z / length : 0;
    this.whaleFlip[at + 3] = turns ? angle : 0;
  }
}

function turnAboutX(turn: Quaternion, angle: number) {
  turn.multiply(bend.setFromAxisAngle(AXIS_X, angle));
}

function dot4(list: Float32Array, a: number, b: number): number {
  return (
    list[a] * list[b] + list[a + 1] * list[b + 1] + list[a + 2] * list[b + 2] + list[a + 3] * list[b + 3]
  );
}

/** Between the two stations round `z`, which run from head to tail; beyond them that of the nearest. */
function heightAt({ z: stations, y }: WhaleManifest['centerline'], z: number): number {
  const next = stations.findIndex(station => station <= z);
  if (next === 0) return y[0];
  if (next < 0) return y[y.length - 1];
  const t = (stations[next - 1] - z) / (stations[next - 1] - stations[next]);
  return lerp(y[next - 1], y[next], t);
}
