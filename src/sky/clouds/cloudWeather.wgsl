// Noise that repeats after `period` cells.

fn scGradient(cell: vec3i, period: i32, offset: vec3f) -> f32 {
  let wrapped = ((cell % period) + period) % period;
  return _gradDot3(ihash3(wrapped).x >> 24u, offset);
}

fn scPerlin(p: vec3f, period: i32) -> f32 {
  let cell = floor(p);
  let i = vec3i(cell);
  let f = p - cell;
  let w = _fade3(f);
  var rows: array<f32, 4>;
  for (var row = 0; row < 4; row++) {
    let corner = vec3i(0, row & 1, row >> 1u);
    let next = corner + vec3i(1, 0, 0);
    rows[row] = mix(
      scGradient(i + corner, period, f - vec3f(corner)),
      scGradient(i + next, period, f - vec3f(next)),
      w.x,
    );
  }
  return mix(mix(rows[0], rows[1], w.y), mix(rows[2], rows[3], w.y), w.z);
}

// Profile: first frequency, octaves, and a layer that picks another noise.
fn scFbm(uv: vec2f, profile: vec4f) -> f32 {
  var frequency = max(1.0, round(profile.x));
  var weight = 0.5;
  var sum = 0.0;
  var total = 0.0;
  for (var octave = 0; octave < i32(profile.y); octave++) {
    sum += weight * scPerlin(vec3f(uv, profile.z * 13.37 + 0.5) * frequency, i32(frequency));
    total += weight;
    weight *= 0.5;
    frequency *= 2.0;
  }
  return 0.5 + 0.5 * sum / max(total, 0.001);
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(scOut);
  if (any(id.xy >= size)) {
    return;
  }
  let uv = vec2f(id.xy) / vec2f(size);
  let mass = sat((scFbm(uv, scs.weatherMass) - 0.5) * scs.weatherMass.w + 0.5);
  let detail = (2.0 * scFbm(uv, scs.weatherDetail) - 1.0) * scs.weatherDetail.w;
  textureStore(scOut, id.xy, vec4f(sat(mass + detail + scs.weather.x - 0.5), 0.0, 0.0, 1.0));
}
