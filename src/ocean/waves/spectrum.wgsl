// Initial amplitudes of every wave, drawn once per sea state. One invocation per texel and cascade.

fn dispersion(k: f32, depth: f32) -> f32 {
  return sqrt(FFT_G * k * tanh(min(k * depth, 20.0)));
}

fn dispersionDerivative(k: f32, depth: f32) -> f32 {
  let kd = min(k * depth, 20.0);
  let c = cosh(kd);
  return 0.5 * FFT_G * (depth * k / (c * c) + tanh(kd)) / dispersion(k, depth);
}

// Normalisation of the cos-2s spreading function, as a polynomial fit over s.
fn normalisationFactor(s: f32) -> f32 {
  if (s < 5.0) {
    return (((-0.000564 * s + 0.00776) * s - 0.044) * s + 0.192) * s + 0.163;
  }
  return (((-4.80e-08 * s + 1.07e-05) * s - 9.53e-04) * s + 5.90e-02) * s + 3.93e-01;
}

// Share of a system's energy in waves of this unit wavevector, against which their crests run.
fn directionSpectrum(toward: vec2f, omega: f32, system: i32) -> f32 {
  let angle = ocean.sysA[system].y;
  let spreadBlend = ocean.sysA[system].z;
  let swell = ocean.sysA[system].w;
  let rho = omega / ocean.sysB[system].y;
  let s0 = select(6.97 * pow(rho, 5.0), 9.77 * pow(rho, -2.5), rho > 1.0);
  let s = s0 + 16.0 * tanh(min(rho, 20.0)) * swell * swell;
  // The cosine from a dot product: some adapters' cos is too coarse for the high power of its half angle.
  let c = clamp(dot(toward, normalize(vec2f(cos(angle), sin(angle)))), -1.0, 1.0);
  let cos2s = normalisationFactor(s) * pow(0.5 + 0.5 * c, s);
  let ahead = max(c, 0.0);
  return mix(ahead * ahead * 2.0 * INV_PI, cos2s, spreadBlend);
}

// Kitaigorodskii's correction for water of finite depth.
fn tmaCorrection(omega: f32, depth: f32) -> f32 {
  let w = omega * sqrt(depth / FFT_G);
  if (w <= 1.0) {
    return 0.5 * w * w;
  }
  if (w < 2.0) {
    return 1.0 - 0.5 * (2.0 - w) * (2.0 - w);
  }
  return 1.0;
}

fn jonswap(omega: f32, system: i32) -> f32 {
  let alpha = ocean.sysB[system].x;
  let peak = ocean.sysB[system].y;
  let sigma = select(0.09, 0.07, omega <= peak);
  let d = (omega - peak) / (sigma * peak);
  let r = exp(-0.5 * d * d);
  let ratio = peak / omega;
  return ocean.sysA[system].x * tmaCorrection(omega, ocean.depth) * alpha * FFT_G * FFT_G
    * pow(omega, -5.0) * exp(-1.25 * ratio * ratio * ratio * ratio)
    * pow(abs(ocean.sysB[system].z), r);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let texel = (id.z * FFT_N + id.y) * FFT_N + id.x;
  let dk = TWO_PI / ocean.sizes[id.z].x;
  let kv = (vec2f(id.xy) - f32(FFT_HALF)) * dk;
  let k = length(kv);

  waveData[texel] = vec4f(kv, 0.0, 0.0);
  h0[texel] = vec4f(0.0);
  let band = ocean.cuts[id.z].xy;
  if (k < band.x || k > band.y) {
    return;
  }

  let omega = dispersion(k, ocean.depth);
  var density = 0.0;
  for (var s = 0; s < 2; s++) {
    let fade = ocean.sysB[s].w * k;
    density += jonswap(omega, s) * directionSpectrum(kv / k, omega, s) * exp(-fade * fade);
  }
  let slope = abs(dispersionDerivative(k, ocean.depth));
  let amplitude = 0.5 * sqrt(max(density, 0.0) * slope / k * dk * dk);

  // The draw depends on texel and seed alone: another wind reshapes the same sea.
  let seed = texel * 4u + ocean.seed * 7919u;
  let radius = sqrt(-2.0 * log(u32ToUnit(pcg(seed))));
  let angle = TWO_PI * u32ToUnit(pcg(seed + 1u));
  h0[texel] = vec4f(radius * cos(angle) * amplitude, radius * sin(angle) * amplitude, 0.0, 0.0);
  waveData[texel] = vec4f(kv, 1.0 / k, omega);
}
