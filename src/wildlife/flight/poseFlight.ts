/*
 * Turns the state of a flight into the pose that is drawn. It first keeps the old pose for motion
 * vectors, then advances the wingbeat, since wings and body height both read the new phase. Body
 * pitch and tail spread ease toward their goals and persist in the flight, whereas the wing angles
 * follow dive and flare at once.
 */
import { approach, clamp, lerp } from '../../math/numbers.ts';
import { BirdKind } from '../birds/BirdKind.ts';
import type { BirdFlight } from './BirdFlight.ts';
import { snapshotPose } from './BirdPose.ts';
import { setHeadPose, setYawPitchRoll } from './poseBody.ts';
import { poseFlightLegs } from './poseLegs.ts';
import { flapWingPose, type WingAngles } from './poseWings.ts';

/** At this phase of the wingbeat the wings rest. */
const REST = Math.PI / 2;
const TURN = 2 * Math.PI;

const wing: WingAngles = { elev: 0, sweep: 0, twist: 0, elbow: 0, wrist: 0, hand: 0 };

/** Holds body, wings, tail, head and legs as the flight asks for. */
export function poseFlight(f: BirdFlight, dt: number) {
  const { P: pose, cfg, dive, flare, hover } = f;
  snapshotPose(pose);
  beatWings(f, dt);

  const { glide } = cfg;
  wing.elev = lerp(glide.elev, 0.25, dive) + 0.45 * flare;
  wing.sweep = lerp(glide.sweep, 0.35, dive) - 0.3 * flare;
  wing.twist = glide.twist - 0.2 * flare;
  wing.elbow = lerp(glide.elbow, 1, dive);
  wing.wrist = lerp(glide.wrist, 1.4, dive) + 0.2 * flare;
  wing.hand = glide.hand + 0.25 * flare;
  flapWingPose(pose, wing, f.phase, cfg.amp * Math.min(f.flap, 1.25) * (1 - dive));
  pose.fold = f.fold;

  const pitch = 0.7 * f.gamma + 0.6 * flare + 0.45 * hover + f.extraPitch - 1.1 * dive;
  f.pitch += (pitch - f.pitch) * approach(4, dt);
  // A positive roll lifts the left side, but a positive bank turns left and must lower it, hence
  // the minus.
  setYawPitchRoll(pose.q, f.yaw, f.pitch, f.twirl - f.bank);
  // The body is lowest with the wings up.
  pose.pos.set(f.x, f.y - Math.cos(f.phase) * 0.012 * f.sp.length * f.flap, f.z);

  f.tailSpread += (tailSpread(f) - f.tailSpread) * approach(3, dt);
  // The dive narrows only the drawn tail, so the eased value stays unaffected.
  pose.tailSpread = f.tailSpread * (1 - 0.6 * dive);
  pose.tailPitch = 0.35 * flare + 0.3 * hover - 0.2 * f.gamma;
  setHeadPose(pose, f.headYaw, f.headPitch);
  poseFlightLegs(pose, f.legs);
}

function beatWings(f: BirdFlight, dt: number) {
  f.flap += (f.flapWant - f.flap) * approach(f.flapWant > f.flap ? 6 : 2.5, dt);
  const step = TURN * f.cfg.freq * f.freqMul * (0.85 + 0.3 * Math.min(f.flap, 1.25)) * dt;
  if (f.flap > 0.02) {
    f.phase = (f.phase + step) % TURN;
    return;
  }
  let way = REST - f.phase;
  // Takes the shorter way round to rest: from phase 6 the way is −4.43, which becomes 1.85 forward
  // through 0.
  if (way < -Math.PI) way += TURN;
  f.phase = (f.phase + clamp(way, -step, step) + TURN) % TURN;
}

/** Tails open in turns and to brake; a frigatebird's fork also opens and closes as it soars. */
function tailSpread({ species, bank, flare, hover, wander }: BirdFlight): number {
  const turning = Math.abs(bank);
  if (species !== BirdKind.FRIGATE) return 1 + 0.9 * turning + 0.9 * flare + 0.8 * hover;
  // `wander` grows by 0.35 a second, so the fork opens and closes about every 10.6 s, staying shut
  // for half of that.
  return 1 + 3.5 * turning + 0.8 * Math.max(0, Math.sin(1.7 * wander)) + 2 * flare;
}
