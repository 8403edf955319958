/*
 * Places the joints of the figure's skeleton at its landmarks, as a flat list in which each joint
 * names its parent. `jointsOf` lays out the trunk and head first, then the face, arm and leg
 * joints of one side after the other. Some places have no landmark of their own and are worked out
 * from others: the brow from the eye, the joint of the outer fingers from two fingers.
 */
import { Vector3 } from 'three';
import { SIDES } from '../anatomy/Physique.ts';
import type { Figure, Landmark, Side } from '../Figure.ts';

type LimbJoint =
  | 'lid'
  | 'eye'
  | 'brow'
  | 'smile'
  | 'collar'
  | 'arm'
  | 'forearm'
  | 'hand'
  | 'thumb'
  | 'thumbTip'
  | 'index'
  | 'indexTip'
  | 'fingers'
  | 'fingersTip'
  | 'thigh'
  | 'shin'
  | 'foot';

export type JointName = 'hips' | 'spine' | 'chest' | 'neck' | 'head' | 'jaw' | `${LimbJoint}${Side}`;

export interface Joint {
  name: JointName;
  parent?: JointName;
  /** Metres, in the figure's own frame: at rest no joint is turned. */
  place: Vector3;
}

/**
 * Builds a new vector at each call, so callers may change the result in place, as `among` and
 * `browOf` do, without moving the landmark.
 */
export function landmarkOf(figure: Figure, name: Landmark): Vector3 {
  return new Vector3(...figure.landmarks[name]);
}

/** All joints, parents before their children. */
export function jointsOf(figure: Figure): Joint[] {
  const at = (name: Landmark) => landmarkOf(figure, name);
  const joints: Joint[] = [
    { name: 'hips', place: at('hips') },
    { name: 'spine', parent: 'hips', place: at('spine') },
    { name: 'chest', parent: 'spine', place: at('chest') },
    { name: 'neck', parent: 'chest', place: at('neck') },
    { name: 'head', parent: 'neck', place: at('head') },
    { name: 'jaw', parent: 'head', place: at('jaw') },
  ];
  for (const side of SIDES) {
    // Eye and lid share this one vector: changing the place of one would move the other.
    const eye = at(`eye${side}`);
    // One joint carries the middle, ring and little fingers, so it sits halfway between the outer
    // two of them.
    const among = (joint: 'Base' | 'Middle') =>
      at(`middle${joint}${side}`).lerp(at(`little${joint}${side}`), 0.5);
    joints.push(
      { name: `eye${side}`, parent: 'head', place: eye },
      { name: `lid${side}`, parent: 'head', place: eye },
      { name: `brow${side}`, parent: 'head', place: browOf(figure, side) },
      { name: `smile${side}`, parent: 'head', place: at(`mouth${side}`) },
      { name: `collar${side}`, parent: 'chest', place: at(`collar${side}`) },
      { name: `arm${side}`, parent: `collar${side}`, place: at(`shoulder${side}`) },
      { name: `forearm${side}`, parent: `arm${side}`, place: at(`elbow${side}`) },
      { name: `hand${side}`, parent: `forearm${side}`, place: at(`wrist${side}`) },
      { name: `thumb${side}`, parent: `hand${side}`, place: at(`thumbBase${side}`) },
      { name: `thumbTip${side}`, parent: `thumb${side}`, place: at(`thumbMiddle${side}`) },
      { name: `index${side}`, parent: `hand${side}`, place: at(`indexBase${side}`) },
      { name: `indexTip${side}`, parent: `index${side}`, place: at(`indexMiddle${side}`) },
      { name: `fingers${side}`, parent: `hand${side}`, place: among('Base') },
      { name: `fingersTip${side}`, parent: `fingers${side}`, place: among('Middle') },
      { name: `thigh${side}`, parent: 'hips', place: at(`thigh${side}`) },
      { name: `shin${side}`, parent: `thigh${side}`, place: at(`knee${side}`) },
      { name: `foot${side}`, parent: `shin${side}`, place: at(`ankle${side}`) },
    );
  }
  return joints;
}

/** The middle of an eyebrow, as far above the eye as faces have it. */
export function browOf(figure: Figure, side: Side): Vector3 {
  const { eyeRadius } = figure;
  // With an eye radius of 0.01 m this lies 0.016 m above the eye's centre and 0.006 m in front of
  // it.
  return landmarkOf(figure, `eye${side}`).add(new Vector3(0, 1.6 * eyeRadius, 0.6 * eyeRadius));
}
