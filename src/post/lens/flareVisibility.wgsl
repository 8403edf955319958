const TAPS = 24;

fn isOpenSky(p: vec2f) -> bool {
  let size = vec2i(textureDimensions(flareDepth));
  return textureLoad(flareDepth, clamp(vec2i(p), vec2i(0), size - 1), 0) < 1e-7;
}

// How much of the sun's disk is seen, eased over time.
@compute @workgroup_size(WG_X)
fn main() {
  let centre = flareParams.sunUV * vec2f(textureDimensions(flareDepth));
  var open = 0.0;
  for (var i = 0; i < TAPS; i++) {
    if (isOpenSky(centre + vogelDiskSample(i, TAPS, 0.0) * flareParams.discPx)) {
      open += 1.0;
    }
  }
  var seen = open / f32(TAPS);
#if CLOUDS
  seen *= cloudsSunTransmittance(cloudsSampleView(flareParams.sunDir).a);
#endif
  seen *= smoothstep(-0.02, 0.04, flareParams.sunDir.y) * flareParams.inView * flareParams.aboveWater;
  flareVisRW[0] = mix(flareVisRW[0], seen, 1.0 - exp(-14.0 * flareParams.dt));
}
