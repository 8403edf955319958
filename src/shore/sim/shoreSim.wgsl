// What the water remembers around the beach. The state holds the foam on the water, the sand's wetness, the foam
// stranded on it, and the flow along the waves' way in m/s. It is read by loads, so that any shader can.

fn shoreSimUvOf(xz: vec2f) -> vec2f {
  return (xz - shoreSimP.min) / shoreSimP.size;
}

// Fades out over the border of the square.
fn shoreSimInside(uv: vec2f) -> f32 {
  let near = smoothstep(vec2f(0.0), vec2f(0.02), uv);
  let far = 1.0 - smoothstep(vec2f(0.98), vec2f(1.0), uv);
  return near.x * far.x * near.y * far.y;
}

fn shoreSimStateAt(uv: vec2f) -> vec4f {
  let f = clamp(uv * SHORE_SIM_RES - 0.5, vec2f(0.0), vec2f(SHORE_SIM_RES - 1.001));
  let i = vec2i(f);
  let t = fract(f);
  let s00 = textureLoad(shoreSimStateTex, i, 0);
  let s10 = textureLoad(shoreSimStateTex, i + vec2i(1, 0), 0);
  let s01 = textureLoad(shoreSimStateTex, i + vec2i(0, 1), 0);
  let s11 = textureLoad(shoreSimStateTex, i + vec2i(1, 1), 0);
  return mix(mix(s00, s10, t.x), mix(s01, s11, t.x), t.y);
}

fn shoreSimState(xz: vec2f) -> vec4f {
  let uv = shoreSimUvOf(xz);
  if (any(uv <= vec2f(0.0)) || any(uv >= vec2f(1.0))) {
    return vec4f(0.0);
  }
  return shoreSimStateAt(uv) * shoreSimInside(uv);
}

fn shoreSimSample(xz: vec2f) -> vec4f {
  return shoreSimState(xz);
}

// The foam's lace at q metres.
fn shoreSimLaceLoad(q: vec2f) -> vec4f {
  let f = q / SHORE_SIM_LACE_TILE * SHORE_SIM_LACE_RES - 0.5;
  let cell = floor(f);
  let t = f - cell;
  let last = i32(SHORE_SIM_LACE_RES) - 1;
  let i = vec2i(cell) & vec2i(last);
  let j = (i + 1) & vec2i(last);
  let l00 = textureLoad(shoreSimLaceNearest, i, 0);
  let l10 = textureLoad(shoreSimLaceNearest, vec2i(j.x, i.y), 0);
  let l01 = textureLoad(shoreSimLaceNearest, vec2i(i.x, j.y), 0);
  let l11 = textureLoad(shoreSimLaceNearest, j, 0);
  return mix(mix(l00, l10, t.x), mix(l01, l11, t.x), t.y);
}

// Lines and dots of bubbles on the sand, which pop one by one as it dries. `s` is the state there,
// `pixel` the size of a pixel in metres.
fn shoreSimSandFoam(xz: vec2f, s: vec4f, pixel: f32) -> f32 {
  let footprint = pixel / SHORE_SIM_LACE_TILE * SHORE_SIM_LACE_RES;
  let residue = s.z;
  if (residue <= 0.01) {
    return 0.0;
  }
  let lace = shoreSimLaceLoad(xz + 11.3);
  let keep = smoothstep(0.55 * lace.w, 0.55 * lace.w + 0.08, residue);
  let width = 0.1 * residue + 0.06;
  let strand = (1.0 - smoothstep(width, width + 0.07, lace.x)) * (0.5 * lace.z + 0.6);
  let lines = max(strand * smoothstep(0.02, 0.25, residue) * keep, 0.8 * lace.y * keep);
  let near = 1.0 - smoothstep(1.2, 3.0, footprint);
  return 0.85 * mix(0.12 * smoothstep(0.08, 0.6, residue), lines, near);
}
