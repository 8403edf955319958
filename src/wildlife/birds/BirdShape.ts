import { lerp } from '../../math/numbers.ts';

// A bird at rest looks along +z, with +y up and its left wing toward +x. Metres and radians.

export type Point = readonly [x: number, y: number, z: number];

/** Rising places, each with its value. */
export type Profile = readonly (readonly [at: number, value: number])[];

/** A section of the body: half its width, and its heights over and under its centre. */
export type BodySection = readonly [z: number, y: number, halfWidth: number, up: number, low: number];

/** The measures of a bird, from which its mesh is built and its legs are posed. */
export interface BirdShape {
  name: string;
  /** From the tip of the bill to the tip of the tail. */
  length: number;
  /** From wingtip to wingtip, as one reads in books. */
  span: number;
  /** From the tail to the base of the bill. */
  body: readonly BodySection[];
  /** Where the head begins to take over from the body, and where it has. */
  neck: readonly [from: number, to: number];
  /** The head turns about it. */
  pivot: Point;
  bill: {
    /** Middle of its base. */
    z: number;
    y: number;
    len: number;
    /** Negative where it points down. */
    pitch: number;
    /** Half the width of the base, and its heights over and under the middle. */
    w: number;
    up: number;
    low: number;
    /** How far the tip drops. */
    hook: number;
    /** Height of the lower mandible's angle. */
    gonys: number;
    /** Depth of the throat pouch. */
    pouch: number;
  };
  tail: {
    /** Middle of its base. */
    z: number;
    y: number;
    /** Half the width of the base. */
    w: number;
    /** Lengths of the feathers, from the middle outward. */
    len: readonly [number, number, number, number];
    /** Angle between the outermost feather and the middle one. */
    spread: number;
  };
  wing: {
    root: Point;
    /** Length of one wing. Places along it are shares of this. */
    span: number;
    elbow: number;
    wrist: number;
    /** Thickness at the root, the wrist and the tip, as a share of the chord. */
    thick: readonly [root: number, wrist: number, tip: number];
    /** How far the leading edge lies ahead of the root. */
    le: Profile;
    chord: Profile;
  };
  /** The wing at rest on the flank. */
  fold: {
    /** `z` of its leading edge at the root and at the tip. */
    front: number;
    tip: number;
    /** Its upper edge over the middle of the body, and its height at the root. */
    top: number;
    h: number;
    /** The least distance from the plane between left and right. */
    minX: number;
  };
  legs: {
    hip: Point;
    tibia: number;
    tarsus: number;
    /** Radius. */
    r: number;
    toe: number;
    /** From 0 with free toes to 1 with a full web. */
    web: number;
  };
  eye: readonly [z: number, y: number, radius: number];
}

/** Between linear and smooth: slopes soften at the places given, without overshooting. */
export function profileAt(profile: Profile, at: number): number {
  if (at <= profile[0][0]) return profile[0][1];
  for (let k = 1; k < profile.length; k++) {
    const [to, value] = profile[k];
    if (to < at) continue;
    const [from, before] = profile[k - 1];
    const t = (at - from) / (to - from);
    return lerp(before, value, 0.4 * t + 0.6 * t * t * (3 - 2 * t));
  }
  return profile[profile.length - 1][1];
}
