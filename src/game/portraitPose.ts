import { clamp } from '../math/numbers.ts';

/** How a fish is held up to the camera: turned in radians, moved in lengths of the fish. */
export interface PortraitPose {
  x: number;
  y: number;
  yaw: number;
  pitch: number;
  roll: number;
  curl: number;
  jaw: number;
}

/** Seconds until the fish has swung in; shortly before, it begins to swing out again a little. */
const ARRIVAL = 0.7;
const OVERSHOOT_FROM = 0.55;

/** The pose `t` seconds after the landing: the fish swings in from the left, flaps, and calms down. */
export function posePortrait(pose: PortraitPose, t: number) {
  const missing = (1 - clamp(t / ARRIVAL, 0, 1)) ** 3;
  const late = Math.max(0, t - OVERSHOOT_FROM);
  pose.x = -1.6 * missing + 0.05 * Math.exp(-4 * late) * Math.sin(9 * late);
  pose.y = 0.25 * missing;
  pose.yaw = -0.9 * missing + 0.2 * (1 - missing) * Math.sin(0.55 * t);
  pose.pitch = -0.3 * missing + 0.03 * Math.sin(0.7 * t);
  pose.roll = 0.5 * missing + 0.05 * Math.sin(0.4 * t + 1);
  pose.curl = 0.9 * Math.sin(13 * t) * Math.exp(-1.6 * t) * Math.min(1, 10 * t);
  pose.jaw = 0.12 + 0.12 * Math.max(0, Math.sin(5 * t)) * Math.exp(-0.5 * t);
}
