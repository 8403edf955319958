// What a particle looks like within its quad.

struct SprayShape {
  cover: f32,
  // Thickness of the water, and what is left of a far sheet.
  dense: f32,
  far: f32,
}

// The compiler can't see that all of a particle is of one kind: a quad of pixels never parts at the branches on it.
@diagnostic(off, derivative_uniformity)
fn sprayPuffAt(uv: vec2f) -> f32 {
  return textureSample(sprayPuff, smpLinearRepeat, uv).r;
}

// A sheet that tears, and breaks up into a swarm of drops.
@diagnostic(off, derivative_uniformity)
fn sprayTorn(uv: vec2f, shift: vec2f, t: f32, far: f32) -> SprayShape {
  let r2 = dot(uv, uv);
  let inside = sat(1.0 - r2);
  let fibres = sprayPuffAt(vec2f(0.5, 0.26) * uv + shift);
  let fine = sprayPuffAt(vec2f(1.2, 0.6) * uv + 2.3 * shift);
  let field = 0.6 * fibres + 0.4 * fine + 0.75 * (inside - 0.55) - smoothstep(0.8, 1.0, r2);
  let erode = mix(0.26, 0.7, t) + 0.16 * far;
  let dense = sat(3.0 * (field - erode));
  let torn = smoothstep(erode - 0.04, erode + 0.2, field) * (0.45 * dense + 0.55);
  let dots = textureSample(sprayDots, smpLinearRepeat, uv * vec2f(0.5, 0.32) + 3.7 * shift).r;
  let swarm = dots * smoothstep(0.25, 0.55, fibres + 0.45 * inside - 0.2 * t) * (1.0 - 0.5 * t);
  return SprayShape(max(torn * (1.0 - smoothstep(0.15, 0.6, t)), swarm), dense, far);
}

fn sprayVeil(uv: vec2f, shift: vec2f, t: f32) -> f32 {
  let inside = sat(1.0 - dot(uv, uv));
  let clumps = 0.7 * sprayPuffAt(0.2 * uv + shift) + 0.3 * sprayPuffAt(0.55 * uv + 3.1 * shift);
  return smoothstep(0.28, 0.8, clumps + 0.3 * inside - 0.12) * sqrt(inside) * (1.0 - 0.4 * t);
}

fn sprayShape(kind: f32, uv: vec2f, f: f32, width: f32) -> SprayShape {
  let r2 = dot(uv, uv);
  let t = sat(fract(kind) / 0.45);
  let shift = vec2f(f, 1.7 * f);
  if (kind < 0.5) {
    return SprayShape(max(exp(-3.5 * r2) - 0.03, 0.0), 0.0, 0.0);
  }
  if (kind < 1.5) {
    return SprayShape(sprayVeil(uv, shift, t), 0.0, 0.0);
  }
  if (kind < 2.5) {
    let beads = 0.2 * sin(5.0 * uv.y + 40.0 * f) + 0.9;
    return SprayShape(max(exp(-4.5 * r2) * beads - 0.03, 0.0), 0.0, 0.0);
  }
  return sprayTorn(uv, shift, t, select(0.0, 1.0 - smoothstep(3.0, 14.0, width), kind < 3.5));
}

// Fades where the quad meets the scene or the water, instead of cutting it.
fn sprayContact(in: FragInput, waterHeight: f32, size: f32) -> f32 {
  let soft = 1.5 * size + 0.03;
  let texels = vec2f(textureDimensions(spraySceneDepth));
  let texel = vec2u(clamp(in.pixel * frame.invResolution, vec2f(0.0), vec2f(0.9999)) * texels);
  let sceneZ = -viewDepth(textureLoad(spraySceneDepth, texel, 0));
  let z = (frame.view * vec4f(in.P, 1.0)).z;
  return sat((z - sceneZ) / soft) * sat((in.P.y - waterHeight) / (0.6 * soft) + 0.15);
}

fn sprayLook(in: FragInput) -> vec4f {
  let kind = in.vs.vMisc.x;
  let shape = sprayShape(kind, in.vs.vUV, in.vs.vMisc.w, in.vs.vFwd.w);
  let contact = sprayContact(in, in.vs.vMisc.y, in.vs.vMisc.z);
  let alpha = in.vs.vCol.a * shape.cover * contact * (1.0 - 0.4 * shape.far);
  if (alpha < 0.002) {
    discard;
  }
  // Thick water shades itself, and lets less sunlight through.
  let isCloud = kind > 2.5 && kind < 3.5;
  let shade = 1.0 - select(0.0, 0.15, isCloud) * shape.dense;
  let glow = 1.0 - select(0.3, 0.6, isCloud) * shape.dense;
  return vec4f((in.vs.vCol.rgb * shade + in.vs.vFwd.rgb * glow) * alpha, alpha);
}
