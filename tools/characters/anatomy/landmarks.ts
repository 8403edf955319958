/*
 * Turns a physique and a set of features into named joint positions. Points on the middle line are
 * listed first, then those of both sides follow. Points of the face start in head space and those
 * of the fingers in hand space, and both are carried into body space before they join the list.
 * Everything keeps the unit of the physique until a single scaling at the very end.
 */
import type { Finger, Landmark, Point, Side } from '../Figure.ts';
import { mix, scale, toBody } from '../kit/Frame.ts';
import { DIGITS } from './hand.ts';
import { eyeCentre, type Features, mouthFront, mouthHeight } from './head.ts';
import { handFrame, headFrame, mirror, type Physique, SIDES, signOf } from './Physique.ts';

const METRES = 0.01;

/** Where a body has its joints, in metres. */
export function landmarksOf(physique: Physique, features: Features): Record<Landmark, Point> {
  const face = headFrame(physique);
  const onFace = (x: number, y: number, z: number) => toBody(face, [x, y, z]);
  const { shoulder, hips } = physique;
  const neck: Point = [0, shoulder[1] + 6, -2.5];
  // At x = 0 the mouth lies at [0, -6.75, 9.42] in head space, whatever the smile, which lifts
  // only places beside the middle.
  const places: [Landmark, Point][] = [
    ['hips', hips.centre],
    ['spine', [0, hips.centre[1] + 10, -1]],
    ['chest', [0, hips.centre[1] + 25, -2]],
    ['neck', neck],
    ['head', onFace(0, -6.5, -1.5)],
    ['jaw', onFace(0, -2.2, -0.3)],
    ['mouth', onFace(0, mouthHeight(features, 0), mouthFront(0))],
  ];
  for (const side of SIDES) places.push(...landmarksOfSide(physique, features, side));
  // The cast vouches that the list is complete, so a new Landmark needs its own entry above; the
  // compiler will not ask for it.
  return Object.fromEntries(places.map(([name, at]) => [name, scale(at, METRES)])) as Record<Landmark, Point>;
}

function landmarksOfSide(physique: Physique, features: Features, side: Side): [Landmark, Point][] {
  const face = headFrame(physique);
  const s = signOf(side);
  const [eyeAside, eyeHeight, eyeDepth] = eyeCentre(features);
  const { shoulder, elbow, wrist, thigh, knee, ankle } = physique;
  const joints: [Landmark, Point][] = [
    [`eye${side}`, toBody(face, [s * eyeAside, eyeHeight, eyeDepth])],
    [
      `mouth${side}`,
      toBody(face, [
        s * features.mouthWidth,
        mouthHeight(features, features.mouthWidth),
        mouthFront(features.mouthWidth),
      ]),
    ],
    [`collar${side}`, mirror([3, shoulder[1], -1], side)],
    [`shoulder${side}`, mirror(shoulder, side)],
    [`elbow${side}`, mirror(elbow, side)],
    [`wrist${side}`, mirror(wrist, side)],
    [`thigh${side}`, mirror(thigh, side)],
    [`knee${side}`, mirror(knee, side)],
    [`ankle${side}`, mirror(ankle, side)],
  ];
  const palm = handFrame(physique, side);
  for (const [finger, { joints: bones }] of Object.entries(DIGITS) as [
    Finger,
    { joints: readonly Point[] },
  ][]) {
    const [knuckle, middle, last, tip] = bones;
    // For the index finger, whose middle bone is 2.5 long, the bend lies 0.375 beyond the middle
    // joint.
    joints.push(
      [`${finger}Base${side}`, toBody(palm, knuckle)],
      // One joint bends for the last two of a finger.
      [`${finger}Middle${side}`, toBody(palm, mix(middle, last, 0.15))],
      [`${finger}Tip${side}`, toBody(palm, tip)],
    );
  }
  return joints;
}
