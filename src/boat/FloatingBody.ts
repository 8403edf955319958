import { Quaternion, Vector3 } from 'three';

const offset = new Vector3();
const moment = new Vector3();
const spin = new Quaternion();
const axis = new Vector3();
const inverse = new Quaternion();

/**
 * A rigid body that moves under the forces of one step. Its origin is a point of the boat; it turns about its centre
 * of mass. Forces and torques add up in world directions.
 */
export class FloatingBody {
  /** World place of the body's origin. */
  readonly position = new Vector3();
  readonly quaternion = new Quaternion();
  /** Of the centre of mass. */
  readonly velocity = new Vector3();
  readonly angular = new Vector3();
  readonly force = new Vector3();
  readonly torque = new Vector3();
  /** World place of the centre of mass in this step. */
  readonly center = new Vector3();

  constructor(
    readonly mass: number,
    readonly com: Vector3,
    /** About the body's own axes. */
    readonly inertia: Vector3,
  ) {}

  beginStep() {
    this.toWorld(this.com, this.center);
    this.force.set(0, 0, 0);
    this.torque.set(0, 0, 0);
  }

  toWorld(local: Vector3, out: Vector3): Vector3 {
    return out.copy(local).applyQuaternion(this.quaternion).add(this.position);
  }

  /** Turns a world vector into the body's directions. */
  toLocal(vector: Vector3, out: Vector3): Vector3 {
    return out.copy(vector).applyQuaternion(inverse.copy(this.quaternion).invert());
  }

  pushAt(force: Vector3, point: Vector3) {
    this.force.add(force);
    this.torque.add(moment.subVectors(point, this.center).cross(force));
  }

  velocityAt(point: Vector3, out: Vector3): Vector3 {
    return out.crossVectors(this.angular, offset.subVectors(point, this.center)).add(this.velocity);
  }

  /** Moves on by `dt`. The water that moves along adds its shares of mass and inertia, per axis of the body. */
  integrate(dt: number, addedMass: Vector3, addedInertia: Vector3) {
    const { quaternion, velocity, angular, center, mass, inertia } = this;
    const push = this.toLocal(this.force, this.force);
    push.set(
      push.x / (mass * (1 + addedMass.x)),
      push.y / (mass * (1 + addedMass.y)),
      push.z / (mass * (1 + addedMass.z)),
    );
    velocity.addScaledVector(push.applyQuaternion(quaternion), dt);
    const turn = this.toLocal(this.torque, this.torque);
    turn.set(
      turn.x / (inertia.x * (1 + addedInertia.x)),
      turn.y / (inertia.y * (1 + addedInertia.y)),
      turn.z / (inertia.z * (1 + addedInertia.z)),
    );
    angular.addScaledVector(turn.applyQuaternion(quaternion), dt);

    center.addScaledVector(velocity, dt);
    const angle = angular.length() * dt;
    if (angle > 1e-8) {
      spin.setFromAxisAngle(axis.copy(angular).normalize(), angle);
      quaternion.premultiply(spin).normalize();
    }
    this.position.copy(center).sub(offset.copy(this.com).applyQuaternion(quaternion));
  }
}
