// The picture as the lens shows it: water dims and lights what lies behind it, and where its surface cuts the
// lens, it stands up along the glass and bends the view.

// Pixels up to which the waterline is looked for.
const UW_BAND = 16;

struct UnderwaterLine {
  // Pixels to the waterline, along the column.
  dist: f32,
  // 1 where it lies below, -1 above, 0 without one.
  side: f32,
}

fn _uwMed(pixel: vec2i, rows: i32) -> f32 {
  let last = vec2i(textureDimensions(underwaterMediumTex)) - 1;
  return textureLoad(underwaterMediumTex, clamp(pixel + vec2i(0, rows), vec2i(0), last), 0).r;
}

// The line runs in steps from pixel to pixel. How much of the columns on both sides belongs to this side of it
// tells by how much it really lies farther off.
fn _uwLineShift(pixel: vec2i, here: f32, rows: f32) -> f32 {
  let size = vec2f(textureDimensions(underwaterMediumTex));
  let edge = vec2f(pixel) + vec2f(0.5, 0.5 + rows);
  var sum = 0.0;
  for (var i = 0; i < 12; i++) {
    // Each sample is the mean of two rows and two columns.
    let columns = (f32(i / 3) - 1.5) * 2.0;
    let offset = vec2f(columns + 0.5 * sign(columns), 2.0 * f32(i % 3) - 2.0);
    sum += abs(textureSampleLevel(underwaterMediumTex, smpLinearClamp, (edge + offset) / size, 0.0).r - here);
  }
  return 6.0 * (0.5 - sum / 12.0);
}

fn _uwLineNear(pixel: vec2i, here: f32) -> UnderwaterLine {
  let none = UnderwaterLine(1e4, 0.0);
  if (abs(frame.cameraPos.y - waterQueryCameraState().x) >= UW_STRADDLE) {
    return none;
  }
  let probes = vec4f(_uwMed(pixel, -UW_BAND), _uwMed(pixel, -8), _uwMed(pixel, 8), _uwMed(pixel, UW_BAND));
  if (all(abs(probes - here) < vec4f(0.5))) {
    return none;
  }
  for (var i = 1; i <= UW_BAND; i++) {
    let above = abs(_uwMed(pixel, -i) - here) > 0.5;
    if (above || abs(_uwMed(pixel, i) - here) > 0.5) {
      let side = select(1.0, -1.0, above);
      let dist = f32(i) - 0.5;
      return UnderwaterLine(max(dist + _uwLineShift(pixel, here, side * dist), 0.0), side);
    }
  }
  return none;
}

// Light from above that is scattered into a ray of length dist, for water of extinction sigmaT. m is the cosine
// at which the light comes down, zc the camera's depth, dirY the ray's rise. Both exponentials stay: with the
// first taken out of the bracket, rays that look up from the deep would leave the range of numbers.
fn _uwLit(m: f32, sigmaT: vec3f, zc: f32, dirY: f32, dist: f32) -> vec3f {
  let a = sigmaT * zc / m;
  let k = sigmaT * (1.0 - dirY / m);
  let e0 = exp(-a);
  let e1 = exp(-max(a + k * dist, vec3f(0.0)));
  let isEven = abs(k) < vec3f(1e-4);
  return select((e0 - e1) / select(k, vec3f(1.0), isEven), e0 * dist, isEven);
}

// The eye of a diver sees white where the light is blue, as far as there is red left: what is near keeps its colours.
fn _uwWhiteBalance(ray: UnderwaterRay, depth: f32, extinct: vec3f) -> vec3f {
  // Moonlight and a white lamp ask for nothing but the way to the eye.
  let isDaylit = (1.0 - frame.night) * (1.0 - localLights.flashOn);
  let down = 1.2 * max(depth - ray.dir.y * ray.dist, 0.0) * isDaylit;
  let way = 28.0 * (1.0 - exp(-(down + ray.dist) / 28.0));
  let white = exp(-extinct * way);
  return pow(luminance(white) / white, vec3f(0.85 * underwaterParams.whiteBalance));
}

fn _uwThroughWater(uv: vec2f, behind: vec3f) -> vec3f {
  let ray = underwaterRay(uv);
  let depth = max(waterQueryCameraState().x - frame.cameraPos.y, 0.0);
  let absorb = frame.waterAbsorption;
  let scatter = frame.waterScattering;
  let extinct = absorb + scatter;
  // Light that is scattered again and again, until it comes from everywhere.
  let back = 0.035 * scatter;
  let glow = 1.3 * back / (absorb + back) * extinct * INV_PI;

  let phase = underwaterPhase(dot(ray.dir, underwaterSunDir()));
  let sun = underwaterSunlight() * (scatter * phase + glow)
    * _uwLit(underwaterSunDescent(), extinct, depth, ray.dir.y, ray.dist);
  let sky = 0.9 * PI * frame.skyIrradiance * (scatter / (4.0 * PI) + glow)
    * _uwLit(0.8, extinct, depth, ray.dir.y, ray.dist);
  let seen = behind * _uwWhiteBalance(ray, depth, extinct);
  var color = seen * exp(-extinct * ray.dist) + sun + sky;
  if (underwaterParams.hasShafts > 0.5) {
    color += sampleAsFarAs(underwaterShaftTex, uv, ray.dist).rgb;
  }
  return color;
}

fn underwaterComposite(uv: vec2f, pixel: vec2f) -> vec4f {
  let size = vec2f(textureDimensions(underwaterMediumTex));
  let texel = vec2i(clamp(floor(uv * size), vec2f(0.0), size - 1.0));
  let here = _uwMed(texel, 0);
  let line = _uwLineNear(texel, here);

  // The meniscus: the view bends away from the line on both of its sides.
  let band = underwaterParams.band;
  let t = min(line.dist / band, 1.0);
  let bend = 0.8 * band * t * sqrt(1.0 - t * t);
  var color = postSceneSample(uv - vec2f(0.0, line.side * bend / size.y));
  if (here > 0.5 && underwaterParams.enabled > 0.5) {
    color = _uwThroughWater(uv, color);
  }
  let contact = 1.0 - smoothstep(0.0, 2.0, line.dist);
  let rim = (1.0 - smoothstep(0.4 * band, band, line.dist)) * smoothstep(0.5, 2.5, line.dist);
  let gleam = 0.15 * (2.5 * frame.skyIrradiance + 0.02 * frame.sunColor);
  return vec4f(color * (1.0 - 0.55 * contact) + rim * gleam, 1.0);
}
