
// Between 0 and 1 for the sharpening, which would overshoot on bright light.
fn tm(c: vec3f) -> vec3f {
  return c / (max(c.r, max(c.g, c.b)) + 1.0);
}

fn loadResolved(p: vec2i) -> vec3f {
  return textureLoad(postResolved, p, 0).rgb;
}

fn isSkyAt(uv: vec2f) -> bool {
  let size = vec2i(textureDimensions(postDepth));
  let texel = clamp(vec2i(floor(uv * vec2f(size))), vec2i(0), size - 1);
  return textureLoad(postDepth, texel, 0) < 1e-7;
}

// Robust contrast-adaptive sharpening: as strong as it can be without a neighbour leaving 0 to 1.
fn rcas(uv: vec2f) -> vec3f {
  let size = vec2i(textureDimensions(postResolved));
  let p = clamp(vec2i(floor(uv * vec2f(size))), min(vec2i(1), size - 1), max(size - 2, vec2i(0)));
  let e = tm(loadResolved(p));
  let b = tm(loadResolved(p + vec2i(0, -1)));
  let d = tm(loadResolved(p + vec2i(-1, 0)));
  let f = tm(loadResolved(p + vec2i(1, 0)));
  let h = tm(loadResolved(p + vec2i(0, 1)));
  let lowest = min(min(b, d), min(f, h));
  let highest = max(max(b, d), max(f, h));
  let hitMin = min(lowest, e) / (4.0 * highest + 0.00001);
  let hitMax = (1.0 - max(highest, e)) / (4.0 * lowest - 4.0);
  let lobes = max(-hitMin, hitMax);
  let strongest = max(-0.1875, min(max(lobes.r, max(lobes.g, lobes.b)), 0.0));
  // Clouds have soft edges, and they keep them.
  let lobe = strongest * post.sharpen * select(1.0, 0.3, isSkyAt(uv));
  let r = max(((b + d + f + h) * lobe + e) / (4.0 * lobe + 1.0), vec3f(0.0));
  return r / max(1.0 - max(r.r, max(r.g, r.b)), 0.001);
}

fn bloomAt(uv: vec2f) -> vec3f {
  return textureSampleLevel(postBloom, smpLinearClamp, uv, 0.0).rgb * post.bloom;
}

// What a clean lens lets through.
fn lensSharp(uv: vec2f) -> vec3f {
  var c = mbApply(rcas(uv), uv) + bloomAt(uv);
#if FLARE
  c += flareLight(uv);
#endif
  return c;
}

// What a drop on the lens lets through.
fn lensBlurred(uv: vec2f) -> vec3f {
  return textureSampleLevel(postHalf, smpLinearClamp, uv, 0.0).rgb + bloomAt(uv);
}

fn postHash(p: vec2u, f: u32) -> f32 {
  var x = p.x * 1664525u + p.y * 1013904223u + f * 2654435761u;
  x = (x ^ (x >> 16u)) * 0x7feb352du;
  x = (x ^ (x >> 15u)) * 0x846ca68bu;
  x ^= x >> 16u;
  return f32(x >> 8u) / 16777216.0;
}

// Between -1 and 1, mostly near 0.
fn triangularNoise(a: vec2u, b: vec2u) -> f32 {
  return postHash(a, frame.frameIndex) + postHash(b, frame.frameIndex) - 1.0;
}

// The film's curve presses all that is darker than this into black, where eyes still tell a wood from its hill.
const DEEP_SHADE = 0.04;

// By day; the water stays deep.
fn openShadows(c: vec3f) -> vec3f {
  let amount = post.shadows * (1.0 - frame.night) * (1.0 - frame.cameraUnderwater);
  return c * (1.0 + amount * exp(-luminance(c) / DEEP_SHADE));
}

// At night the eye sees with its rods what is darker than this, and they know no colour but a shade of blue.
const ROD_LIGHT = 0.04;
const ROD_TINT = vec3f(0.66, 1.02, 1.82);

// Eyes open to the night place by place: beside a lamp they still tell the path from the wood.
fn nightSight(c: vec3f) -> vec3f {
  let light = max(luminance(c), 1e-6);
  let byRods = ROD_LIGHT / (light + ROD_LIGHT);
  let seen = mix(c, light * ROD_TINT, byRods) * pow(1.0 + ROD_LIGHT / light, 0.75);
  return mix(c, seen, frame.night * (1.0 - frame.cameraUnderwater));
}

fn grade(light: vec3f, uv: vec2f) -> vec3f {
  var c = light * vec3f(1.0 + post.warmth, 1.0, 1.0 - post.warmth);
  c = mix(vec3f(luminance(c)), c, post.saturation);
  c = pow(max(c, vec3f(0.0)) / 0.18, vec3f(post.contrast)) * 0.18;
  c = nightSight(openShadows(c));
  let fromCentre = length((uv - 0.5) * vec2f(1.0, 0.8));
  return c * (1.0 - smoothstep(0.25, 0.75, fromCentre) * post.vignette);
}

fn fragment(in: FSIn) -> vec4f {
  let pixel = vec2u(in.pos.xy);
  var c = grade(lensDroplets(in.uv) * postExposure[0], in.uv);
  c *= 1.0 + triangularNoise(pixel, pixel + vec2u(7919u, 104729u)) * 0.5 * post.grain;
  // Less than a step of the screen, so that a clear sky shows no bands.
  let dither = triangularNoise(pixel + vec2u(31337u, 271u), pixel + vec2u(1013u, 65537u)) / 255.0;
  return vec4f(linearToSrgb(acesFilmicToneMapping(c, frame.exposure)) + dither, 1.0);
}
