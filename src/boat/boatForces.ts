import { Vector3 } from 'three';
import { GRAVITY } from '../gpu/frameBlock.ts';
import { clamp, lerp, smoothstep } from '../math/numbers.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { BoatController } from './BoatController.ts';
import { SEAWATER_DENSITY } from './boatHydro.ts';
import type { Grounding } from './Grounding.ts';

// The forces of one step of the boat, in newtons and newton metres. `wetness` says how much of the hull lies in
// water, 0 to 1.

/** Lateral stations along the hull: place, and the area that the water meets there (m²). */
const STATIONS = [
  [-3.4, 0.73],
  [-2.3, 0.78],
  [-1.2, 0.8],
  [-0.1, 0.77],
  [1, 0.62],
  [2.1, 0.33],
  [3.2, 0.14],
] as const;
const STATION_HEIGHT = 0.06;
/** How much of the sideways force works like a wing's. */
const HULL_LIFT = 0.5;
const RUDDER_LIFT = 2.8;
const RUDDER_AREA = 0.12;
/** Area of the propeller's stream that the rudder stands in (m²). */
const SLIPSTREAM_AREA = 0.14;
/** Astern, the propeller gives this share of its thrust. */
const REVERSE_FACTOR = 0.45;
const DEG = Math.PI / 180;

/** Where her sides may touch the pier and its piles. */
const OUTLINE = [
  [0, 0.3, 3.75],
  [0.85, 0.3, 2],
  [-0.85, 0.3, 2],
  [1.05, 0.3, -1],
  [-1.05, 0.3, -1],
  [0.85, 0.3, -3.45],
  [-0.85, 0.3, -3.45],
].map(([x, y, z]) => new Vector3(x, y, z));
/** Thick enough that no blow presses her middle past a thin rail. */
const FENDER_RADIUS = 0.6;
/** Her sides reach down this far below those places, and from there up to the roof of the wheelhouse. */
const BELOW_OUTLINE = 0.9;
const TOUCH_HEIGHT = 3.1;
const FENDER_STIFFNESS = 260_000;
/** They throw her back no faster than this (m/s), however deep a boulder has come into her side. */
const REBOUND = 2;
/** No boulder at the shore is this high (m): what she touches up here is the pier, which never lets her pass. */
const ABOVE_BOULDERS = 2.25;
/** Seconds in which a bump takes her way: a longer one lets her bow through the pier. */
const BUMP_TIME = 1 / 60;
/** What the fenders take of her way along the pier (N s/m). */
const SCRAPE = 2000;
/** Torque that rights her from any heel that waves or the pier have brought about (N m). */
const RIGHTING = 60_000;

const point = new Vector3();
const push = new Vector3();
const speed = new Vector3();
const pushed = new Vector3();
const local = new Vector3();
const spin = new Vector3();
const bow = new Vector3();
const sum = new Vector3();

/** What the hull feels of the water in one step. */
export interface Immersion {
  /** 0 in the air, 1 afloat. */
  wetness: number;
  /** Depth in the water as a share of the depth at rest. */
  ratio: number;
}

/** Buoyancy, and the damping of her rise and fall. */
export function float(boat: BoatController, out: Immersion) {
  const { body, samples, water } = boat;
  let total = 0;
  let wet = 0;
  let immersed = 0;
  for (let i = 0; i < samples.length; i++) {
    const { p, area } = samples[i];
    total += area;
    body.toWorld(p, point);
    const depth = water.hEff[i] - point.y;
    if (depth <= 0) continue;
    const working = Math.min(depth, 1.6);
    wet += area * Math.min(1, depth / 0.3);
    immersed += area * Math.min(working / Math.max(-p.y, 0.05), 1.5);
    const rise = body.velocityAt(point, speed).y - 0.6 * water.waterV[i];
    const damping = (1800 * rise + 900 * rise * Math.abs(rise)) * Math.min(1, working / 0.25);
    push.set(0, (SEAWATER_DENSITY * GRAVITY * working - damping) * area, 0);
    body.pushAt(push, point);
  }
  out.wetness = total ? Math.min(1, (1.6 * wet) / total) : 0;
  out.ratio = total ? clamp(immersed / total, 0, 1) : 0;
}

/** What the water takes of her way ahead, and what it holds against her way sideways. */
export function resist({ body, com }: BoatController, wetness: number) {
  body.toLocal(body.velocity, local);
  body.toLocal(body.angular, spin);
  const { x: sideways, z: ahead } = local;
  const way = Math.abs(ahead);
  const hump = 3000 * smoothstep(2.8, 5.4, way) + 55 * way * way * smoothstep(7, 11, way);
  const drag = (40 * way + 22 * way * way + hump) * wetness;
  body.toWorld(point.set(0, -0.2, com.z), point);
  body.pushAt(push.set(0, 0, -drag * Math.sign(ahead)).applyQuaternion(body.quaternion), point);
  body.force.addScaledVector(body.velocity, -3.3 * body.velocity.length());

  for (const [z, area] of STATIONS) {
    const drift = sideways + spin.y * (z - com.z) - spin.z * (STATION_HEIGHT - com.y);
    const lift = HULL_LIFT * way * drift + 1.1 * drift * Math.abs(drift);
    push.set(-0.5 * SEAWATER_DENSITY * area * lift * wetness, 0, 0).applyQuaternion(body.quaternion);
    body.pushAt(push, body.toWorld(point.set(0, STATION_HEIGHT, z), point));
  }
}

/** Thrust of the propeller in newtons, had it all the water that it wants. */
function thrustAt(
  { driven, hasFuel, throttle, rpm, maxThrust, pitchSpeed }: BoatController,
  ahead: number,
): number {
  if (!driven || !hasFuel || Math.abs(throttle) <= 0.02) return 0;
  const reach = pitchSpeed * Math.max(rpm, 0.2);
  const full = maxThrust * rpm * rpm;
  if (throttle > 0) return full * Math.max(0, 1 - Math.max(ahead, 0) / reach);
  return -REVERSE_FACTOR * full * Math.max(0, 1 - Math.max(-ahead, 0) / (0.6 * reach));
}

/** Propeller and rudder. Returns the thrust. */
export function drive(boat: BoatController): number {
  const { body, com, model, steer } = boat;
  const ahead = body.toLocal(body.velocity, local).z;
  const sideways = local.x;
  body.toWorld(model.propeller, point);
  const covered = clamp((boat.sampleWaterAt(point) - point.y) / 0.3 + 0.5, 0, 1);
  const thrust = thrustAt(boat, ahead) * covered;
  // Astern, the propeller walks her to one side.
  push.set(thrust < 0 ? -0.08 * thrust : 0, 0, thrust).applyQuaternion(body.quaternion);
  body.pushAt(push, point);

  const stream = (2 * Math.max(thrust, 0)) / (SEAWATER_DENSITY * SLIPSTREAM_AREA);
  const squared = ahead * Math.abs(ahead) + 0.9 * stream;
  const side = squared < 0 ? -1 : 1;
  const flow = Math.sqrt(Math.abs(squared));
  const drift = sideways + body.toLocal(body.angular, spin).y * (model.rudder.z - com.z);
  const slip = flow > 0.3 ? Math.atan2(drift, flow) * side : 0;
  const attack = clamp(0.6 * steer + slip, -0.7, 0.7);
  const lift =
    0.5 *
    SEAWATER_DENSITY *
    RUDDER_AREA *
    Math.abs(squared) *
    RUDDER_LIFT *
    Math.sin(attack) *
    Math.cos(attack) *
    covered *
    side;
  const drag = Math.abs(lift * Math.sin(attack)) * 0.8 * (ahead < 0 ? -1 : 1);
  body.toWorld(point.set(0, -0.15, model.rudder.z), point);
  body.pushAt(push.set(-lift, 0, -drag).applyQuaternion(body.quaternion), point);
  return thrust;
}

/** She squats as she climbs her own wave, and runs flatter and higher once over it. */
export function trim({ body, pitchStiffness }: BoatController, { ratio, wetness }: Immersion) {
  const ahead = body.toLocal(body.velocity, local).z;
  const degrees =
    2.8 * smoothstep(2.5, 4.8, ahead) -
    0.8 * smoothstep(4.8, 7.5, ahead) -
    0.4 * smoothstep(7.5, 10.5, ahead);
  push.set(-pitchStiffness * degrees * DEG * ratio, 0, 0).applyQuaternion(body.quaternion);
  body.torque.add(push);
  push.set(0, body.mass * GRAVITY * 0.15 * smoothstep(3.5, 9, ahead) * ratio, 0);
  body.force.add(push.applyQuaternion(body.quaternion));

  // Her house keeps her from lying on her side or on her head.
  push.set(0, 1, 0).applyQuaternion(body.quaternion);
  const lean = smoothstep(0.9, 0.5, push.y) / Math.max(Math.hypot(push.x, push.z), 1e-6);
  body.torque.add(push.set(-push.z, 0, push.x).multiplyScalar(RIGHTING * lean));

  const { x, y, z } = body.toLocal(body.angular, spin);
  push.set(-25_000 * x, -2000 * y, -(4500 + 900 * Math.abs(ahead)) * z);
  body.torque.add(push.multiplyScalar(0.2 + wetness).applyQuaternion(body.quaternion));
}

/** The lines that hold her at her place. */
export function moor({ body, mooring, getYaw }: BoatController) {
  const { anchor, heading } = mooring;
  const { position, velocity, force, torque, angular } = body;
  force.x += 5500 * (anchor.x - position.x) - 4200 * velocity.x;
  force.z += 5500 * (anchor.z - position.z) - 4200 * velocity.z;
  const error = heading - getYaw();
  torque.y += 60_000 * Math.atan2(Math.sin(error), Math.cos(error)) - 30_000 * angular.y;
}

/** Neither a bump nor her own engine tips her over at the pier. */
export function touchShapes(
  boat: BoatController,
  colliders: Pick<Colliders, 'resolveCapsule'>,
  ground: Grounding,
  dt: number,
) {
  const { body, model } = boat;
  const { center } = body;
  boat.forward(bow);
  sum.set(0, 0, 0);
  let strain = 0;
  for (const sidePoint of OUTLINE) {
    body.toWorld(sidePoint, point);
    pushed.set(point.x, point.y - BELOW_OUTLINE, point.z);
    if (!colliders.resolveCapsule(pushed, FENDER_RADIUS, TOUCH_HEIGHT, 0)) continue;
    body.velocityAt(point, speed).y = 0;
    push.set(pushed.x - point.x, 0, pushed.z - point.z);
    pushed.set(point.x, ABOVE_BOULDERS, point.z);
    const passage = colliders.resolveCapsule(pushed, FENDER_RADIUS, 0, 0) ? 0 : ground.passage;
    const depth = push.length();
    sum.add(push);
    strain += depth;
    push.divideScalar(depth || 1);

    // A push at her end turns her more than it moves her: there she is lighter.
    const lever = (point.z - center.z) * push.x - (point.x - center.x) * push.z;
    const weight = 1 / (1 / body.mass + lever ** 2 / body.inertia.y);
    const parting = speed.dot(push);
    const blow = Math.max(0, -parting) * (weight / BUMP_TIME) * (1 - passage);
    point.y = center.y;
    body.pushAt(speed.multiplyScalar(-SCRAPE).addScaledVector(push, blow), point);
    // What holds her bow against her engine works as low as the propeller, or she would climb the pier.
    point.y = lerp(center.y, body.position.y + model.propeller.y, push.dot(bow) ** 2);
    const spring = FENDER_STIFFNESS * clamp(1 - parting / REBOUND, 0, 1) * (1 - passage);
    body.pushAt(push.multiplyScalar(spring * depth), point);
  }
  ground.feelShapes(sum, strain, dt);
}
