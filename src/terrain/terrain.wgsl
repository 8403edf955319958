// The island for any shader: heights, ground maps, the swell's arrival and the hills' shadow.

fn terrainUvOf(xz: vec2f) -> vec2f {
  return (xz - terrainParams.origin) / terrainParams.size;
}

// The same height as on the CPU; the deep sea floor outside.
fn terrainHeightAt(xz: vec2f) -> f32 {
  let last = terrainParams.res - 1.0;
  let f = terrainUvOf(xz) * terrainParams.res - 0.5;
  let inside = clamp(f, vec2f(0.0), vec2f(last - 0.001));
  let i = vec2i(inside);
  let t = fract(inside);
  let h00 = textureLoad(terrainHeightTex, i, 0).r;
  let h10 = textureLoad(terrainHeightTex, i + vec2i(1, 0), 0).r;
  let h01 = textureLoad(terrainHeightTex, i + vec2i(0, 1), 0).r;
  let h11 = textureLoad(terrainHeightTex, i + vec2i(1, 1), 0).r;
  let h = mix(mix(h00, h10, t.x), mix(h01, h11, t.x), t.y);
  return select(h, -90.0, any(f < vec2f(0.0)) || any(f > vec2f(last)));
}

fn _terrainUnpackNormal(texel: vec4f) -> vec4f {
  return vec4f(texel.rg * 2.0 - 1.0, texel.ba);
}

// Normal x and z, bare rock, openness to the sky. Fragment stage, uniform control flow.
fn terrainNormalRock(xz: vec2f) -> vec4f {
  return _terrainUnpackNormal(textureSample(terrainNormalTex, smpLinearClamp, terrainUvOf(xz)));
}

fn terrainNormalRockLevel(xz: vec2f, level: f32) -> vec4f {
  return _terrainUnpackNormal(textureSampleLevel(terrainNormalTex, smpLinearClamp, terrainUvOf(xz), level));
}

fn terrainNormalAt(xz: vec2f) -> vec3f {
  let n = terrainNormalRockLevel(xz, 0.0).xy;
  return normalize(vec3f(n.x, sqrt(max(1.0 - dot(n, n), 0.0025)), n.y));
}

// Sand; worn ground; gully or seagrass; rubble or beach scarp.
fn terrainSplat(xz: vec2f) -> vec4f {
  return textureSample(terrainSplatTex, smpLinearClamp, terrainUvOf(xz));
}

fn terrainSplatLevel(xz: vec2f, level: f32) -> vec4f {
  return textureSampleLevel(terrainSplatTex, smpLinearClamp, terrainUvOf(xz), level);
}

// Arrival time of the swell, its direction times exposure, and the arrival time without inland delay.
fn terrainShoreSample(xz: vec2f) -> vec4f {
  let last = terrainParams.shoreRes - 1.0;
  let f = clamp(terrainUvOf(xz) * terrainParams.shoreRes - 0.5, vec2f(0.0), vec2f(max(last - 0.001, 0.0)));
  let i = vec2i(f);
  let j = min(i + 1, vec2i(i32(last)));
  let t = fract(f);
  let s00 = textureLoad(terrainShoreTex, i, 0);
  let s10 = textureLoad(terrainShoreTex, vec2i(j.x, i.y), 0);
  let s01 = textureLoad(terrainShoreTex, vec2i(i.x, j.y), 0);
  let s11 = textureLoad(terrainShoreTex, j, 0);
  return mix(mix(s00, s10, t.x), mix(s01, s11, t.x), t.y);
}

// 0 in the shadow of the hills, 1 in the sun.
fn terrainSunShadowAt(P: vec3f) -> f32 {
  let side = f32(textureDimensions(terrainSunShadowTex).x);
  let s = clamp(terrainUvOf(P.xz) * side - 0.5, vec2f(0.0), vec2f(side - 1.001));
  let i = vec2i(s);
  let t = fract(s);
  let s00 = textureLoad(terrainSunShadowTex, i, 0).rg;
  let s10 = textureLoad(terrainSunShadowTex, i + vec2i(1, 0), 0).rg;
  let s01 = textureLoad(terrainSunShadowTex, i + vec2i(0, 1), 0).rg;
  let s11 = textureLoad(terrainSunShadowTex, i + vec2i(1, 1), 0).rg;
  let horizon = mix(mix(s00, s10, t.x), mix(s01, s11, t.x), t.y);
  // The penumbra widens with the way from the hill.
  let w = 0.35 + 0.012 * horizon.y;
  return mix(1.0, smoothstep(-w, w, P.y - horizon.x), terrainParams.sunBaked);
}
