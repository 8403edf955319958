// What all surfaces of the boat share. Lengths are metres in the boat's frame.

// Whether a part carries a pattern: its number has been interpolated.
fn boatIsPattern(number: f32, id: f32) -> f32 {
  return select(0.0, 1.0, abs(number - id) <= 0.5);
}

fn boatLstep(a: f32, b: f32, x: f32) -> f32 {
  return smoothstep(a, b, x);
}

fn boatInvstep(a: f32, b: f32, x: f32) -> f32 {
  return 1.0 - smoothstep(a, b, x);
}

fn boatFbm(p: vec3f, octaves: i32) -> f32 {
  return mx_fractal_noise_float3(p, octaves, 2.0, 0.5);
}

// The normal of a relief of this height. It takes derivatives.
fn boatBumpNormal(P: vec3f, N: vec3f, height: f32) -> vec3f {
  return perturbNormalByHeight(P, N, dpdx(height), dpdy(height), 1.0);
}

// The pebbles that are moulded into a deck, 0 to 1; flat where they are smaller than a pixel.
fn boatNonSkidHeight(uv: vec2f) -> f32 {
  let q = 55.0 * uv;
  let cell = floor(q);
  let jitter = (vec2f(cellHash(cell), cellHash(cell + 17.31)) - 0.5) * 0.3;
  let pebble = boatInvstep(0.16, 0.36, length(fract(q) - 0.5 - jitter));
  return pebble * boatInvstep(0.3, 0.8, fwidth(q.x));
}
