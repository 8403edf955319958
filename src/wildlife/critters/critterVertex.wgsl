let place = RECORD_0;
let q = RECORD_1;
let gait = RECORD_2;
let pose = RECORD_3;
let previous = RECORD_4;
let previousQ = RECORD_5;
let kind = u32(gait.x + 0.5);
let lift = gait.w;
let out = pose.x;

var local: vec3f;
var previousLocal: vec3f;
var normal: vec3f;
if (v.aLimb.x < 0.0) {
  let at = 2u * (CRITTER_BODY_VERTICES * kind + v.vertex);
  let body = critterBodies[at];
  let facing = critterBodies[at + 1u];
  local = body.xyz + vec3f(0.0, select(lift, 0.0, kind == CRITTER_BURROW), 0.0);
  previousLocal = local;
  normal = facing.xyz;
  o.vCritInfo = vec4f(f32(CRITTER_BODY), body.w, facing.w, 0.0);
} else {
  let limb = u32(v.aLimb.x + 0.5);
  let segment = u32(v.aLimb.y + 0.5);
  let J = critterJoints(kind, limb, gait.y, gait.z, lift, out, pose.y, pose.z);
  let previousJ = critterJoints(kind, limb, previous.w, gait.z, lift, out, pose.y, pose.z);
  var previousNormal: vec3f;
  local = critterLimbVertex(J, segment, v.aLimb.z, v.aLimb.w, v.aRing, &normal);
  previousLocal = critterLimbVertex(previousJ, segment, v.aLimb.z, v.aLimb.w, v.aRing, &previousNormal);
  let part = select(select(CRITTER_EYESTALK, CRITTER_CLAW, limb < 10u), CRITTER_LEG, limb < 8u);
  o.vCritInfo = vec4f(f32(part), v.aLimb.y + v.aLimb.z, v.aLimb.w, 0.0);
}
// Ghost crabs sink into their burrow.
let drop = vec3f(0.0, select(0.0, 1.3 * (1.0 - out), kind == CRITTER_GHOST), 0.0);
local -= drop;
previousLocal -= drop;
o.vCritLocal = local;
o.vCritInfo.w = f32(kind) + 0.9 * fract(pose.w);

v.useWorld = true;
v.worldPos = place.xyz + rotateQ(q, local * place.w);
v.worldNormal = rotateQ(q, normal);
v.prevWorldPos = previous.xyz + rotateQ(previousQ, previousLocal * place.w);
