import { lerp } from '../../math/numbers.ts';

// Models are one unit long, from the snout at z = 0.5 to the tip of the tail at z = −0.5, with the back toward +y.
// Along the body `u` runs from 0 at the snout to 1 at the base of the tail fin.

/** Rising places and the values there, by turns: [place, value, place, value, …]. */
export type Profile = readonly number[];

/** One run of rays of a dorsal or anal fin. */
export interface FinSegment {
  /** `u` of the first and of the last ray. */
  from: number;
  to: number;
  rays: number;
  spiny: boolean;
  /** Length of the rays, from the first at 0 to the last at 1. */
  height: Profile;
  /** How far the first and the last ray lean back (radians). */
  rake: readonly [first: number, last: number];
  /** How deep the edge dips between rays, as a share of their length. */
  notch: number;
}

/** What shows of a head: the skin shading draws eyes, gill covers and lips there. */
export interface FishHead {
  /** Share of the length that is body. */
  body: number;
  /** `u` of the gill cover's rear edge. */
  opercle: number;
  /** Corner of the mouth, and the height of its line at the snout. */
  mouth: { corner: number; y: number; tip: number };
  eye: { u: number; y: number; r: number };
}

export interface FishShape extends FishHead {
  /** Exponent of the cross-section: 2 is an ellipse, more is boxier. */
  sec: number;
  /** `protrude`: how far the lower jaw reaches ahead. */
  mouth: FishHead['mouth'] & { protrude: number };
  /** Heights over and under the midline, and half the width. */
  top: Profile;
  bot: Profile;
  wid: Profile;
  /** From the head to the tail. */
  dorsal: readonly FinSegment[];
  anal: readonly FinSegment[];
  /** `y`: middle of its base; `spread`: how far it stands off the body (radians). */
  pectoral: {
    u: number;
    y: number;
    len: number;
    base: number;
    rays: number;
    shape: 'pointed' | 'rounded' | 'falcate';
    spread: number;
  };
  pelvic: { u: number; len: number; rays: number };
  /** `span`: half its height at the tips; `fork`: length of the middle rays as a share of `len`. */
  caudal: {
    shape: 'forked' | 'lunate' | 'rounded' | 'truncate';
    len: number;
    span: number;
    fork: number;
    rays: number;
  };
  /** The row of small fins before a tuna's tail. */
  finlets?: { from: number; to: number; dorsal: number; ventral: number };
}

export function spinyFinSegment(
  from: number,
  to: number,
  rays: number,
  height: Profile,
  rake: FinSegment['rake'],
  notch = 0.16,
): FinSegment {
  return { from, to, rays, spiny: true, height, rake, notch };
}

export function softFinSegment(
  from: number,
  to: number,
  rays: number,
  height: Profile,
  rake: FinSegment['rake'],
  notch = 0.015,
): FinSegment {
  return { from, to, rays, spiny: false, height, rake, notch };
}

/** Between linear and smooth: slopes soften at the places given, without overshooting. */
export function sampleProfile(profile: Profile, at: number): number {
  if (at <= profile[0]) return profile[1];
  for (let k = 2; k < profile.length; k += 2) {
    if (profile[k] < at) continue;
    const a = (at - profile[k - 2]) / (profile[k] - profile[k - 2]);
    const smooth = a * a * (3 - 2 * a);
    return lerp(profile[k - 1], profile[k + 1], 0.5 * a + 0.5 * smooth);
  }
  return profile[profile.length - 1];
}
