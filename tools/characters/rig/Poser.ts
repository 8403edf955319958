/*
 * Works out joint turns and places for a stance, on the proportions of one figure. The constructor
 * measures limbs and hands once at rest, and pose then goes outward from the hips: first the
 * trunk, then face, leg and arm of each side. Trunk, face and fingers are turned relative to their
 * parents, while limbs are solved as two bones toward a target and set in the body's frame. A
 * parent has to be turned before its children, since Pose derives a child's turn from what its
 * parent has at that moment.
 */
import { MathUtils, Quaternion, Vector3 } from 'three';
import { SIDES, signOf } from '../anatomy/Physique.ts';
import type { Figure, Side } from '../Figure.ts';
import { type Joint, type JointName, jointsOf, landmarkOf } from './joints.ts';
import { Pose } from './Pose.ts';
import type { ArmStance, Stance, Triple } from './Stance.ts';
import { bendLimb, type Limb, lengthOf } from './twoBones.ts';

/** Turning the lid by so much closes an eye (radians). */
const CLOSED_LID = 0.8;
/** The forearm takes this share of the hand's turn, as its two bones do. */
const FOREARM_SHARE = 0.55;

/**
 * Parents come before children. Pose takes a joint not yet turned for unturned, so in another
 * order a child would miss its parent's turn.
 */
const TRUNK = ['hips', 'spine', 'chest', 'neck', 'head'] as const;
const X = new Vector3(1, 0, 0);
const Y = new Vector3(0, 1, 0);
const Z = new Vector3(0, 0, 1);
const { clamp, degToRad } = MathUtils;

/**
 * Unit vectors in the rest pose; the first three are perpendicular to each other.
 */
interface Hand {
  /** At rest: to the fingers, toward the thumb, and out of the palm. */
  along: Vector3;
  across: Vector3;
  palm: Vector3;
  /**
   * A positive turn about it closes the thumb.
   */
  thumbAxis: Vector3;
}

/** Turns stances into poses of one figure: hands reach their places, and feet stay planted. */
export class Poser {
  private readonly _joints: readonly Joint[];
  private readonly _rest: ReadonlyMap<JointName, Vector3>;
  private readonly _arms: Record<Side, Limb>;
  private readonly _legs: Record<Side, Limb>;
  private readonly _hands: Record<Side, Hand>;
  private readonly _faceUnit: number;

  constructor(figure: Figure) {
    this._joints = jointsOf(figure);
    // Has to be filled before the limbs below, which look their joints up in it.
    this._rest = new Map(this._joints.map(({ name, place }) => [name, place]));
    const arm = (side: Side): Limb => ({
      root: this._placeOf(`arm${side}`),
      middle: this._placeOf(`forearm${side}`),
      end: this._placeOf(`hand${side}`),
      pole: new Vector3(0, 0, -1),
    });
    const leg = (side: Side): Limb => ({
      root: this._placeOf(`thigh${side}`),
      middle: this._placeOf(`shin${side}`),
      end: this._placeOf(`foot${side}`),
      pole: new Vector3(0, 0, 1),
    });
    this._arms = { Left: arm('Left'), Right: arm('Right') };
    this._legs = { Left: leg('Left'), Right: leg('Right') };
    this._hands = { Left: handOf(figure, 'Left'), Right: handOf(figure, 'Right') };
    this._faceUnit = figure.eyeRadius;
  }

  pose(stance: Stance): Pose {
    const pose = new Pose(this._joints);
    const hips = this._standOn(stance);
    pose.places.set('hips', hips);
    for (const name of TRUNK) pose.turn(name, turnBy(stance[name]));
    pose.turn('jaw', new Quaternion().setFromAxisAngle(X, degToRad(stance.jaw)));

    // The add on the next line changes this vector in place, so afterwards spine and chest are the
    // same vector, at the chest.
    const spine = hips.clone().add(this._between('hips', 'spine').applyQuaternion(pose.turnOf('hips')));
    const chest = spine.add(this._between('spine', 'chest').applyQuaternion(pose.turnOf('spine')));
    for (const side of SIDES) {
      this._poseFace(pose, side, stance);
      this._poseLeg(pose, side, hips);
      this._poseArm(pose, side, stance.arms[side], chest);
    }
    return pose;
  }

  /**
   * Hands out the stored vector itself, which the limbs share too, so callers clone it before
   * changing anything.
   */
  private _placeOf(name: JointName): Vector3 {
    const place = this._rest.get(name);
    if (!place) throw new Error(`Poser: no joint ${name}`);
    return place;
  }

  private _between(from: JointName, to: JointName): Vector3 {
    return this._placeOf(to).clone().sub(this._placeOf(from));
  }

  /** Where the hips are: as high as both legs allow. */
  private _standOn({ sway, hips: tilt }: Stance): Vector3 {
    const hips = this._placeOf('hips')
      .clone()
      .add(new Vector3(...sway));
    const turn = turnBy(tilt);
    let drop = 0;
    for (const side of SIDES) {
      const leg = this._legs[side];
      const from = hips.clone().add(this._between('hips', `thigh${side}`).applyQuaternion(turn));
      // How far the top of the thigh is from the foot on the level. The leg is the long side of a
      // right triangle, so the root below is the greatest height it allows, and level must stay
      // below reach.
      const level = Math.hypot(from.x - leg.end.x, from.z - leg.end.z);
      // A little less than the full length, so the knee never locks straight. With a reach of 0.9
      // and a level of 0.1 the height is 0.894; a thigh 0.92 above the foot then lowers the hips
      // by 0.026. The larger drop of both legs counts, and the hips are never raised.
      const reach = 0.998 * lengthOf(leg);
      drop = Math.max(drop, from.y - leg.end.y - Math.sqrt(reach * reach - level * level));
    }
    hips.y -= drop;
    return hips;
  }

  private _poseFace(pose: Pose, side: Side, { blink, gaze, smile, brows }: Stance) {
    const [down, left] = gaze;
    pose.turn(`eye${side}`, turnBy([down, left, 0]));
    // Lids follow the look.
    const lid = CLOSED_LID * blink + degToRad(0.7 * down) * (1 - blink);
    pose.turn(`lid${side}`, new Quaternion().setFromAxisAngle(X, lid));
    const unit = this._faceUnit;
    const s = signOf(side);
    // A place replaces the joint's offset from its parent, so the offset at rest has to be
    // included. Shifts count in eye radii: with a radius of 0.02, a full smile lifts the corner by
    // 0.004.
    const shift = (name: JointName, x: number, y: number, z: number) =>
      pose.places.set(name, this._between('head', name).add(new Vector3(s * x, y, z).multiplyScalar(unit)));
    shift(`smile${side}`, 0.16 * smile, 0.2 * smile, -0.12 * smile);
    shift(`brow${side}`, 0, 0.2 * brows, 0);
  }

  private _poseLeg(pose: Pose, side: Side, hips: Vector3) {
    const leg = this._legs[side];
    const root = hips.clone().add(this._between('hips', `thigh${side}`).applyQuaternion(pose.turnOf('hips')));
    // The foot's place at rest is the target, whatever the hips do, and the knee points forward
    // and slightly outward.
    const { upper, lower } = bendLimb(leg, root, leg.end, new Vector3(0.15 * signOf(side), 0, 1));
    pose.turnTo(`thigh${side}`, upper);
    pose.turnTo(`shin${side}`, lower);
    // No turn in the body's frame keeps the foot as it was at rest, however the shin is tilted.
    pose.turnTo(`foot${side}`, new Quaternion());
  }

  private _poseArm(
    pose: Pose,
    side: Side,
    { reach, elbow, palm, wrist, curl, shoulder }: ArmStance,
    chest: Vector3,
  ) {
    const s = signOf(side);
    const limb = this._arms[side];
    const body = pose.turnOf('chest');
    // Mirrors outward for the second side and carries the direction along with the chest.
    const directed = ([out, up, forward]: Triple) => new Vector3(s * out, up, forward).applyQuaternion(body);
    const [lift, forward] = shoulder;
    pose.turn(`collar${side}`, turnBy([0, -s * forward, s * lift]));

    // The shoulder joint moves with the collar, so the collar must be turned before this.
    const root = chest
      .clone()
      .add(this._between('chest', `collar${side}`).applyQuaternion(body))
      .add(this._between(`collar${side}`, `arm${side}`).applyQuaternion(pose.turnOf(`collar${side}`)));
    // For an arm 0.5 long, a reach of [0.17, -0.95, 0.1] puts the wrist 0.085 outward, 0.475 below
    // and 0.05 ahead of the shoulder, as the chest sees it.
    const target = directed(reach).multiplyScalar(lengthOf(limb)).add(root);
    const { upper, lower, direction } = bendLimb(limb, root, target, directed(elbow));
    pose.turnTo(`arm${side}`, upper);

    const hand = this._hands[side];
    // bendLimb leaves the roll of the forearm open to correction: this is the angle that brings
    // the palm from there to where the stance wants it.
    const twist = angleAbout(direction, hand.palm.clone().applyQuaternion(lower), directed(palm));
    // The turn is limited to 2.2 radians either way. Both shares count from the untwisted forearm,
    // so a twist of 1 gives the forearm 0.55 and the hand 1, with 0.45 left for the wrist.
    const twisted = (share: number) =>
      new Quaternion().setFromAxisAngle(direction, share * clamp(twist, -2.2, 2.2)).multiply(lower);
    pose.turnTo(`forearm${side}`, twisted(FOREARM_SHARE));
    const [bend, tilt] = wrist;
    // Turning about this axis carries the fingers toward the palm, and about the next one toward
    // the thumb. Both are axes of the resting hand, so they are multiplied in from the right.
    const bendAxis = hand.along.clone().cross(hand.palm);
    const tiltAxis = hand.along.clone().cross(hand.across);
    pose.turnTo(
      `hand${side}`,
      twisted(1)
        .multiply(new Quaternion().setFromAxisAngle(bendAxis, degToRad(bend)))
        .multiply(new Quaternion().setFromAxisAngle(tiltAxis, degToRad(tilt))),
    );

    const [index, others, thumb] = curl;
    const curled = (axis: Vector3, degrees: number) =>
      new Quaternion().setFromAxisAngle(axis, degToRad(degrees));
    pose.turn(`index${side}`, curled(bendAxis, index));
    pose.turn(`indexTip${side}`, curled(bendAxis, 1.2 * index));
    pose.turn(`fingers${side}`, curled(bendAxis, others));
    pose.turn(`fingersTip${side}`, curled(bendAxis, 1.2 * others));
    pose.turn(`thumb${side}`, curled(hand.thumbAxis, thumb));
    pose.turn(`thumbTip${side}`, curled(hand.thumbAxis, 0.8 * thumb));
  }
}

function handOf(figure: Figure, side: Side): Hand {
  const at = (name: Parameters<typeof landmarkOf>[1]) => landmarkOf(figure, name);
  const along = at(`middleBase${side}`)
    .sub(at(`wrist${side}`))
    .normalize();
  const across = at(`indexBase${side}`).sub(at(`littleBase${side}`));
  // Takes out the part that runs along the hand, which makes the two perpendicular.
  across.addScaledVector(along, -across.dot(along)).normalize();
  // A cross product changes sides between mirrored hands; the sign makes it point out of the palm
  // on both.
  const palm = along.clone().cross(across).multiplyScalar(signOf(side));
  const thumb = at(`thumbTip${side}`)
    .sub(at(`thumbBase${side}`))
    .normalize();
  // The thumb closes over the palm.
  const thumbAxis = thumb
    .clone()
    .cross(palm.clone().multiplyScalar(0.6).addScaledVector(across, -0.8))
    .normalize();
  return { along, across, palm, thumbAxis };
}

function turnBy([x, y, z]: Triple): Quaternion {
  // Applied to a vector, the lean comes first, then the nod, then the turn to the left.
  return new Quaternion()
    .setFromAxisAngle(Y, degToRad(y))
    .multiply(new Quaternion().setFromAxisAngle(X, degToRad(x)))
    .multiply(new Quaternion().setFromAxisAngle(Z, degToRad(z)));
}

/** From one direction to the other, round an axis. */
function angleAbout(axis: Vector3, from: Vector3, to: Vector3): number {
  // A turn about the axis cannot change what lies along it, so only the parts across it are
  // compared.
  const a = from.clone().projectOnPlane(axis);
  const b = to.clone().projectOnPlane(axis);
  // Sine and cosine carry the same factor of both lengths, which cancels out. The axis itself has
  // to be of unit length.
  return Math.atan2(a.clone().cross(b).dot(axis), a.dot(b));
}
