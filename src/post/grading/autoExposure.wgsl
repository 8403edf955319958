const DARKEST: f32 = 0.0001;
// Larger sources are metered on their upper part alone.
const TEXELS_EACH: u32 = 160u;

var<workgroup> lightSums: array<f32, WG_X>;
var<workgroup> weightSums: array<f32, WG_X>;

// The middle of the picture counts most.
fn meterWeight(texel: vec2u, size: vec2u) -> f32 {
  let fromCentre = (vec2f(texel) + 0.5) / vec2f(size) - 0.5;
  return max(1.0 - 1.2 * length(fromCentre * vec2f(1.0, 1.4)), 0.15);
}

// The highest exposure, which falls evenly in stops as dusk turns into night.
fn highestExposure() -> f32 {
  let air = vec2f(ae.max, 2.0);
  let water = vec2f(ae.maxInWater, 8.0);
  let stops = log2(mix(air, water, frame.cameraUnderwater));
  return exp2(mix(stops.x, stops.y, frame.night));
}

// The exposure that a mean luminance asks for: dark pictures are brightened less than bright ones are darkened.
fn exposureFor(mean: f32) -> f32 {
  let ratio = ae.refLum / mean;
  return clamp(select(ratio, pow(ratio, mix(0.8, 0.9, frame.cameraUnderwater)), ratio > 1.0), ae.min, highestExposure());
}

fn adapted(current: f32, wanted: f32) -> f32 {
  let rate = select(ae.down, ae.up, wanted > current);
  let stops = mix(log2(max(current, 0.001)), log2(wanted), 1.0 - exp(-frame.dt * rate));
  return exp2(stops);
}

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) t: u32) {
  let size = textureDimensions(aeTex);
  var light = 0.0;
  var weights = 0.0;
  for (var i = 0u; i < TEXELS_EACH; i++) {
    let index = t + WG_X * i;
    if (index >= size.x * size.y) {
      break;
    }
    let texel = vec2u(index % size.x, index / size.x);
    let weight = meterWeight(texel, size);
    light += weight * log2(max(luminance(textureLoad(aeTex, texel, 0).rgb), DARKEST));
    weights += weight;
  }
  lightSums[t] = light;
  weightSums[t] = weights;
  workgroupBarrier();
  for (var stride = WG_X / 2u; stride > 0u; stride /= 2u) {
    if (t < stride) {
      lightSums[t] += lightSums[t + stride];
      weightSums[t] += weightSums[t + stride];
    }
    workgroupBarrier();
  }
  if (t == 0u) {
    let mean = exp2(lightSums[0] / max(weightSums[0], 0.0001));
    aeExposure[0] = select(1.0, adapted(aeExposure[0], exposureFor(mean)), ae.enabled > 0.5);
  }
}
