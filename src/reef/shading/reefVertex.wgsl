// Of the record: place and scale; turn; two colours, range and seed, surface; scales along the axes and flex.
let seed = fract(look.z);
let fadeEnd = min(floor(look.z), reefView.range);
let grow = 1.0 - smoothstep(0.75 * fadeEnd, 0.95 * fadeEnd, distance(place.xyz, reefView.position));
let scale = form.xyz * place.w;
var p = v.position * scale;
o.vReefLocal = p;
o.vReefData = v.aData;
o.vReefColors = vec2u(look.xy);
o.vReefInfo = vec3f(seed, look.w, place.w);

let flex = form.w;
if (flex < 0.0) { p += reefWarp(v.position, seed, v.aData.x) * -flex * place.w; }
v.useWorld = true;
v.worldNormal = normalize(rotateQ(turn, v.normal / scale));
v.worldPos = rotateQ(turn, p * grow) + place.xyz;
v.prevWorldPos = v.worldPos;
if (flex > 0.0) {
  let height = max(v.worldPos.y - place.y, 0.0);
  // Higher parts meet the swell at another phase.
  let xz = place.xz - REEF_SWELL_DIR * 4.0 * height;
  let phase = 1.7 * frame.time + 40.0 * seed + 12.0 * v.aData.w;
  let bend = flex * v.aData.x * v.aData.x * grow;
  let now = reefBend(reefSurge(xz, frame.time), phase, bend, height);
  let before = reefBend(reefSurge(xz, frame.time - frame.dt), phase - 1.7 * frame.dt, bend, height);
  v.prevWorldPos = v.worldPos + before;
  v.worldPos += now;
}
