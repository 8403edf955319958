import { Quaternion, type Vector3 } from 'three';
import type { Joint, JointName } from './joints.ts';

/** What a clip stores of a moment, as it is put together from the hips outward. */
export class Pose {
  /** Of each joint, measured from its parent. */
  readonly turns = new Map<JointName, Quaternion>();
  /** Of the joints that also slide, measured from their parents. */
  readonly places = new Map<JointName, Vector3>();
  private readonly _parents: ReadonlyMap<JointName, JointName | undefined>;
  private readonly _inBody = new Map<JointName, Quaternion>();

  constructor(joints: readonly Joint[]) {
    this._parents = new Map(joints.map(({ name, parent }) => [name, parent]));
  }

  /** How a joint is turned in the body's frame. */
  turnOf(name: JointName | undefined): Quaternion {
    return (name && this._inBody.get(name)) ?? new Quaternion();
  }

  /** Turns a joint along with its parent, and by so much more. */
  turn(name: JointName, by: Quaternion) {
    this.turns.set(name, by);
    this._inBody.set(name, this.turnOf(this._parents.get(name)).clone().multiply(by));
  }

  /** Turns a joint in the body's frame, wherever its parent looks. */
  turnTo(name: JointName, turn: Quaternion) {
    this._inBody.set(name, turn);
    this.turns.set(name, this.turnOf(this._parents.get(name)).clone().invert().multiply(turn));
  }
}
