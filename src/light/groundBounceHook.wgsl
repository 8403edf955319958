fn _groundBounceAt(xz: vec2f) -> vec4f {
  let st = clamp(terrainUvOf(xz) * BOUNCE_RES - 0.5, vec2f(0.0), vec2f(BOUNCE_RES - 1.001));
  let i = vec2i(st);
  let t = fract(st);
  let s00 = textureLoad(groundBounceMap, i, 0);
  let s10 = textureLoad(groundBounceMap, i + vec2i(1, 0), 0);
  let s01 = textureLoad(groundBounceMap, i + vec2i(0, 1), 0);
  let s11 = textureLoad(groundBounceMap, i + vec2i(1, 1), 0);
  return mix(mix(s00, s10, t.x), mix(s01, s11, t.x), t.y);
}

// Light from the ground: irradiance divided by π.
fn hookBounce(P: vec3f, N: vec3f) -> vec3f {
#if IS_WATER
  return vec3f(0.0);
#else
  let view = sat(0.5 - 0.5 * N.y);
  let params = groundBounceParams;
  if (view <= 0.03 || P.y <= frame.seaLevel - 0.3 || params.strength <= 0.0 || params.ready <= 0.0) {
    return vec3f(0.0);
  }
  let ground = _groundBounceAt(P.xz);
  let above = P.y - ground.a;
  let fade = smoothstep(-0.3, 0.3, above) * mix(0.4, 1.0, 1.0 - smoothstep(4.0, 30.0, above));
  // Before a side that looks away from a low sun the ground lies in the thing's own shadow.
  let away = frame.sunDir.xz / max(length(frame.sunDir.xz), 0.001);
  let selfShade = 1.0 - sat(-dot(N.xz, away)) * sat(1.0 - frame.sunDir.y) * 0.6;
  return ground.rgb * frame.sunColor
    * (CLOUD_SHADOW * view * fade * selfShade * params.strength * BOUNCE_GAIN * INV_PI);
#endif
}
