// The clouds' density. Places are relative to the camera horizontally, and heights above the sea below it.

// A place's height over the curved sea.
fn clAltitude(p: vec3f) -> f32 {
  return p.y + dot(p.xz, p.xz) / (2.0 * CL_EARTH_R);
}

fn clLayerHeight(altitude: f32) -> f32 {
  return (altitude - layer.bottom) / (layer.top - layer.bottom);
}

fn cloudsWeatherUV(pxz: vec2f) -> vec2f {
  return clTurn(pxz + layer.drifted, CL_WIND) / CL_TILE;
}

// How far inside a cell of cloud, and the top of its column as a share of the layer.
fn cloudsWeather(pxz: vec2f) -> vec2f {
  let w = textureSampleLevel(cloudsWeatherTex, smpLinearRepeat, cloudsWeatherUV(pxz), 0.0);
  // Towers keep away from the island.
  let far = smoothstep(2500.0, 9000.0, length(pxz + layer.camXZ));
  let cells = clCover(vec2f(w.r, w.a * far), layer.coverage);
  // Weak cells vanish altogether.
  let c = clamp((cells - 0.08) * 1.09, vec2f(0.0), vec2f(1.0));
  return vec2f(max(c.x, c.y), max(clSmallTop(c.x, w.g, w.b), clBigTop(c.y, w.b)));
}

// Metres around a place without any cloud.
fn cloudsSkip(p: vec3f) -> f32 {
  let size = vec3f(textureDimensions(cloudsSdfTex));
  let uvw = vec3f(fract(cloudsWeatherUV(p.xz)), sat(clLayerHeight(clAltitude(p))));
  let cell = min(vec3i(uvw * size), vec3i(size) - 1);
  let away = round(255.0 * textureLoad(cloudsSdfTex, cell, 0).r);
  return max(away - 1.0, 0.0) * min((layer.top - layer.bottom) / size.z, CL_TILE / size.x);
}

fn cloudsBase(p: vec3f, w: vec2f) -> vec4f {
  let altitude = clAltitude(p);
  let height = clLayerHeight(altitude);
  let at = p.xz + layer.drifted;
  let n = textureSampleLevel(
    cloudsShapeTex,
    smpLinearRepeat,
    vec3f(at.x, 1.4 * altitude, at.y) / CL_SHAPE_TILE,
    0.0,
  );
  // Flat, and slightly uneven.
  let base = 0.025 * n.g;
  let column = sat(3.5 * (w.y - height))
    * smoothstep(0.0, 0.45, w.x)
    * smoothstep(base, base + 0.012, height)
    * smoothstep(0.1, 0.2, w.y);
  return vec4f(n.r + column - 1.0, sat(height / max(w.y, 0.05)), n.gb);
}

// Three octaves, the largest of this size in metres; what is finer than the footprint becomes its mean.
fn cloudsOctaves(uvw: vec3f, size: f32, foot: f32) -> f32 {
  let d = textureSampleLevel(cloudsDetailTex, smpLinearRepeat, uvw, 0.0).rgb;
  let octaves = size * vec3f(1.0, 0.5, 0.25);
  let seen = 1.0 - smoothstep(0.09 * octaves, 0.24 * octaves, vec3f(foot));
  return dot(mix(vec3f(CL_D_MEAN), d, seen), vec3f(0.56, 0.32, 0.12));
}

// Density, and how far out on a lump: 0 in the creases.
fn cloudsErode(p: vec3f, b: vec4f, foot: f32) -> vec2f {
  let at = p.xz + layer.drifted;
  let swirl = (b.zw - 0.5) * 0.3 * (1.0 - 0.6 * b.y);
  let dp = vec3f(at.x, clAltitude(p), at.y) / 1000.0 + vec3f(swirl.x + 0.0015 * frame.time, 0.0, swirl.y);
  var coarse = CL_D_MEAN;
  var fine = CL_D_MEAN;
  if (foot < 60.0) {
    coarse = cloudsOctaves(dp, 250.0, foot);
    if (foot < 0.24 * 250.0 / 3.7) {
      fine = cloudsOctaves(3.7 * dp + 0.37, 250.0 / 3.7, foot);
    }
  }
  let crease = clCreaseOf(clErosionField(0.78 * coarse + 0.22 * fine, b));
  return vec2f(clEroded(b, crease), 1.0 - crease);
}

// Clouds lean downwind.
fn cloudsSheared(p: vec3f) -> vec3f {
  let lean = 0.12 * max(p.y - layer.bottom, 0.0) * layer.windN;
  return vec3f(p.x - lean.x, p.y, p.z - lean.y);
}

fn clMeanDensityAt(p: vec3f) -> f32 {
  let sheared = cloudsSheared(p);
  return clMeanDensity(cloudsBase(sheared, cloudsWeather(sheared.xz)));
}

// The sun sets later on high clouds, and at another time on distant ones.
fn cloudsEarthShadow(altitude: f32, pxz: vec2f) -> f32 {
  let height = frame.sunDir.y + dot(frame.sunDir.xz, pxz) / CL_EARTH_R;
  let dip = sqrt(2.0 * max(altitude, 0.0) / CL_EARTH_R);
  return select(smoothstep(-0.006, 0.006, height + dip), 1.0, cloudsMoonlit());
}
