// The reel's parts turn first, and then all bends with the blank. v.aux.w says which part: 1 rotor, 2 bail,
// 3 crank, 4 spool, 5 the braid on it, 6 the line.
let part = v.aux.w;
let reelAxis = vec3f(0.0, 0.0, REEL_AXIS_Z);
if (part > 1.5 && part < 2.5) {
  let pivot = vec3f(0.0, BAIL_PIVOT_Y, REEL_AXIS_Z);
  v.position = pivot + rodTurnX(v.position - pivot, -1.95 * mat.reelAnim.y);
  v.normal = rodTurnX(v.normal, -1.95 * mat.reelAnim.y);
}
if (part > 0.5 && part < 2.5) {
  v.position = reelAxis + rodTurnY(v.position - reelAxis, mat.reelAnim.x);
  v.normal = rodTurnY(v.normal, mat.reelAnim.x);
} else if (part > 2.5 && part < 3.5) {
  let pivot = vec3f(0.0, CRANK_AXIS_Y, REEL_AXIS_Z);
  v.position = pivot + rodTurnX(v.position - pivot, mat.reelAnim.z);
  v.normal = rodTurnX(v.normal, mat.reelAnim.z);
} else if (part > 3.5 && part < 5.5) {
  var p = v.position - reelAxis;
  if (part > 4.5) {
    // The braid shrinks toward the arbor as line goes out.
    let radius = length(p.xz);
    let shrunk = p.xz / max(radius, 1e-5) * mix(0.0205, radius, mat.reelAnim2.y);
    p = vec3f(shrunk.x, p.y, shrunk.y);
  }
  v.position = reelAxis + rodTurnY(p, mat.reelAnim.w) + vec3f(0.0, mat.reelAnim2.x, 0.0);
  v.normal = rodTurnY(v.normal, mat.reelAnim.w);
}
let above = v.position.y - BLANK_START;
let s = clamp(above / BLANK_LENGTH, 0.0, 1.0);
let bend = mat.rodBend.w * ROD_LENGTH;
let exponent = mat.rodShape.x;
let aside = bend * pow(s, exponent);
let slope = bend * exponent * pow(max(s, 0.0001), exponent - 1.0) / BLANK_LENGTH;
let bendDir = vec3f(mat.rodBend.x, 0.0, mat.rodBend.z);
v.position += bendDir * aside - vec3f(0.0, 0.5 * aside * aside / (max(above, 0.0) + 0.06), 0.0);
v.normal = normalize(v.normal - vec3f(0.0, slope * dot(v.normal, bendDir), 0.0));
if (part > 5.5) {
  // A pixel wide: thinner, it would break into dots.
  let away = distance(frame.cameraPos, (v.model * vec4f(v.position, 1.0)).xyz);
  let radius = 1.2 * away / (frame.proj[1][1] * frame.resolution.y);
  v.position += v.normal * max(radius - LINE_RADIUS, 0.0);
}
