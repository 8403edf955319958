const STEPS = 44;

// Draws the seeds out along the flow.
@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = vec2f(textureDimensions(outTex));
  let p = (vec2f(id.xy) + 0.5) / size;
  var along = p;
  var hooked = p;
  var fibre = 0.0;
  var hook = 0.0;
  for (var k = 0; k < STEPS; k++) {
    let a = textureSampleLevel(flowTex, smpLinearRepeat, along, 0.0);
    fibre += a.r * sin((f32(k) + 0.5) * PI / f32(STEPS));
    along -= vec2f(cos(a.g), sin(a.g)) / size;
    let b = textureSampleLevel(flowTex, smpLinearRepeat, hooked, 0.0);
    hook += b.b * exp(-f32(k) / 12.0);
    hooked -= normalize(vec2f(cos(b.g), sin(b.g) + 1.2 * b.a)) / size;
  }
  let breakup = sat(1.6 * clGfbm(p, vec2i(24), 0.71) - 0.25);
  let wisps = (1.0 - exp(-0.8 * fibre)) * breakup;
  let hooks = 1.0 - exp(-0.5 * hook);
  let veil = clGfbm(p, vec2i(4), 0.33);
  textureStore(outTex, id.xy, vec4f(sat(max(wisps, hooks)), sat(veil), 0.0, 1.0));
}
