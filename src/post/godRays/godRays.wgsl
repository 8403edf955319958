const TAPS = 8;

// Smears the light away from the sun. Each of the three passes fills the gaps that the one before has left.
fn fragment(in: FSIn) -> vec4f {
  let way = (hazeParams.sunUV - in.uv) * REACH / f32(TAPS);
  let jitter = fract(hazeNoise(in.pos.xy) + 0.37 * PASS) - 0.5;
  var sum = 0.0;
  var weights = 0.0;
  var weight = 1.0;
  for (var i = 0; i < TAPS; i++) {
    let uv = in.uv + way * (f32(i) + jitter);
    sum += weight * textureSampleLevel(raysSource, smpLinearClamp, uv, 0.0).r;
    weights += weight;
    weight *= DECAY;
  }
  return vec4f(sum / weights);
}
