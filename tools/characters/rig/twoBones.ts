import { Matrix4, Quaternion, type Vector3 } from 'three';

/** An arm or a leg at rest: three places, and where its middle joint points. */
export interface Limb {
  root: Vector3;
  middle: Vector3;
  end: Vector3;
  pole: Vector3;
}

/** Both bones' turns from their rest, and the hinge between them. */
export interface BentLimb {
  upper: Quaternion;
  lower: Quaternion;
  /** From the middle joint to the end. */
  direction: Vector3;
}

/** Even a straight limb keeps a little bend, or its middle joint would snap over. */
const STRAIGHTEST = 0.9985;

export function lengthOf({ root, middle, end }: Limb): number {
  return root.distanceTo(middle) + middle.distanceTo(end);
}

/** Bends a limb so that it leads from `root` to `target` with its middle joint toward `pole`. */
export function bendLimb(limb: Limb, root: Vector3, target: Vector3, pole: Vector3): BentLimb {
  const upperLength = limb.root.distanceTo(limb.middle);
  const lowerLength = limb.middle.distanceTo(limb.end);
  const way = target.clone().sub(root);
  const reach = Math.min(way.length(), STRAIGHTEST * (upperLength + lowerLength));
  way.normalize();
  const side = pole.clone().addScaledVector(way, -pole.dot(way)).normalize();
  const along = (upperLength ** 2 - lowerLength ** 2 + reach ** 2) / (2 * reach);
  const aside = Math.sqrt(Math.max(upperLength ** 2 - along ** 2, 0));
  const upper = way.clone().multiplyScalar(along).addScaledVector(side, aside);
  const lower = way.clone().multiplyScalar(reach).sub(upper);
  const hinge = side.clone().cross(way);
  return {
    upper: turnBetween(limb.middle.clone().sub(limb.root), limb.pole, upper, hinge),
    lower: turnBetween(limb.end.clone().sub(limb.middle), limb.pole, lower, hinge),
    direction: lower.normalize(),
  };
}

/** Turns a bone at rest, whose hinge its pole tells, to a new direction and hinge. */
function turnBetween(rest: Vector3, pole: Vector3, bone: Vector3, hinge: Vector3): Quaternion {
  const from = frameOf(rest, pole.clone().cross(rest));
  const to = frameOf(bone, hinge);
  return to.multiply(from.invert());
}

/** Of a bone's direction and something across it. */
function frameOf(bone: Vector3, across: Vector3): Quaternion {
  const x = bone.clone().normalize();
  const y = across.clone().addScaledVector(x, -across.dot(x)).normalize();
  return new Quaternion().setFromRotationMatrix(new Matrix4().makeBasis(x, y, x.clone().cross(y)));
}
