// The moving net of sunlight below the waves, as a factor on the sun's light: 1 changes nothing. P is the lit
// point, depth the water above it in metres; slope and foam are those of the surface there. detailK says how
// strongly the light is focused; below 0 it is looked up.

// By the sea's gusts and slicks.
fn causticsDetailK(xz: vec2f) -> f32 {
#if DETAIL
  let detail = seaDetailSample(xz);
  return mix(0.55, 1.25, detail.gust) * (1.0 - 0.6 * detail.slick);
#else
  return 1.0;
#endif
}

struct CausticsBlur {
  // As a mip level of the maps.
  level: f32,
  // Whether the pixel's size on the ground blurs, too: these are the ground's screen derivatives.
  hasFootprint: bool,
  gdx: vec2f,
  gdy: vec2f,
}

fn _causticsStretch(gradient: vec2f, shortest: f32) -> vec2f {
  return gradient * max(shortest / max(length(gradient), 1e-9), 1.0);
}

// The light at both focal depths of a map, for a ray that enters the water at `entry`.
fn _causticsFetch(map: texture_2d<f32>, tile: f32, entry: vec2f, blur: CausticsBlur) -> vec2f {
  let uv = entry / tile;
  if (!blur.hasFootprint) {
    return textureSampleLevel(map, smpAnisoRepeat, uv, blur.level).rg;
  }
  let shortest = exp2(blur.level) / f32(textureDimensions(map).x);
  let dx = _causticsStretch(blur.gdx / tile, shortest);
  let dy = _causticsStretch(blur.gdy / tile, shortest);
  return textureSampleGrad(map, smpAnisoRepeat, uv, dx, dy).rg;
}

// Between the focal depths of the fine map.
fn _causticsFine(entry: vec2f, depth: f32, blur: CausticsBlur) -> f32 {
  let light = _causticsFetch(causticsFineTex, CAUSTICS_FINE_TILE, entry, blur);
  let near = CAUSTICS_FINE_DEPTHS.x;
  return mix(light.x, light.y, sat((depth - near) / (CAUSTICS_FINE_DEPTHS.y - near)));
}

fn _causticsSample(
  P: vec3f, depth: f32, slope: vec2f, foam: f32, blur: CausticsBlur, dispersion: bool, detailK: f32,
) -> vec3f {
  let ray = waterSunRay(normalize(vec3f(-slope.x, 1.0, -slope.y)));
  let entry = P.xz - ray.xz * depth / max(-ray.y, 0.15);

  var light = vec3f(_causticsFine(entry, depth, blur));
  if (dispersion) {
    // Water bends blue light more than red.
    let apart = normalize(ray.xz + vec2f(1e-4, 0.0)) * depth * 0.0035;
    light.r = _causticsFine(entry + apart, depth, blur);
    light.b = _causticsFine(entry - apart, depth, blur);
  }
  var soft = blur;
  soft.level = 1.5;
  let broad = _causticsFetch(causticsBroadTex, CAUSTICS_BROAD_TILE, entry, soft);
  light *= mix(1.0, mix(broad.x, broad.y, sat(depth / CAUSTICS_BROAD_DEPTHS.y)), 0.6);

  var strength = smoothstep(0.03, 0.5, depth) * exp(-0.06 * depth) * caustics.strength;
  if (detailK < 0.0) {
    strength *= causticsDetailK(entry);
  } else {
    strength *= detailK;
  }
  let cover = sat(foam);
  return mix(vec3f(1.0), light, strength * (1.0 - cover)) * (1.0 - 0.6 * cover);
}

// The net is sharp in the shallows and washes out with depth.
fn _causticsBlurAt(depth: f32, gdx: vec2f, gdy: vec2f) -> CausticsBlur {
  return CausticsBlur(clamp(0.4 * depth - 0.2, 0.0, 3.0), true, gdx, gdy);
}

fn causticsSampleBaked(
  P: vec3f, depth: f32, slope: vec2f, foam: f32, gdx: vec2f, gdy: vec2f, detailK: f32,
) -> vec3f {
  return _causticsSample(P, depth, slope, foam, _causticsBlurAt(depth, gdx, gdy), true, detailK);
}

// Without the coloured fringes, for a third of the price.
fn causticsSampleBakedMono(
  P: vec3f, depth: f32, slope: vec2f, foam: f32, gdx: vec2f, gdy: vec2f, detailK: f32,
) -> vec3f {
  return _causticsSample(P, depth, slope, foam, _causticsBlurAt(depth, gdx, gdy), false, detailK);
}

// In the open water under an even surface.
fn causticsSampleShaft(P: vec3f, depth: f32, level: f32, detailK: f32) -> vec3f {
  let blur = CausticsBlur(level, false, vec2f(0.0), vec2f(0.0));
  return _causticsSample(P, depth, vec2f(0.0), 0.0, blur, false, detailK);
}
