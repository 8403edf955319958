fn taauInside(uv: vec2f) -> bool {
  return all(uv >= vec2f(0.0)) && all(uv <= vec2f(1.0));
}

// Depths of the resolve run from 0 at the near plane to 1 at the far one.
fn taauDepthAt(texel: vec2i) -> f32 {
  let last = vec2i(textureDimensions(taauDepth)) - 1;
  return 1.0 - textureLoad(taauDepth, clamp(texel, vec2i(0), last), 0);
}

// What stood at uv a frame ago, at the depth that it would have for the camera now.
fn taauPreviousDepth(uv: vec2f) -> f32 {
  let size = vec2i(textureDimensions(taauPrevDepth));
  let texel = clamp(vec2i(floor(uv * vec2f(size))), vec2i(0), size - 1);
  let point = taau.prevInvViewProj * ndcFromUv(uv, textureLoad(taauPrevDepth, texel, 0));
  let z = (frame.view * vec4f(point.xyz / point.w, 1.0)).z;
  let near = taau.cameraNearFar.x;
  let far = taau.cameraNearFar.y;
  return (near + z) * far / ((far - near) * z);
}

fn taauVelocityAt(texel: vec2i) -> vec2f {
  let last = vec2i(textureDimensions(taauVelocity)) - 1;
  return textureLoad(taauVelocity, clamp(texel, vec2i(0), last), 0).xy;
}

// How far the thing at a texel has moved over the picture by itself, and not just because the camera did.
fn taauOwnMotion(texel: vec2i, pixels: vec2f) -> f32 {
  let size = vec2f(textureDimensions(taauDepth));
  let point = frame.invViewProj * ndcFromUv((vec2f(texel) + 0.5) / size, 1.0 - taauDepthAt(texel));
  let now = frame.viewProjNoJitter * point;
  let before = frame.prevViewProjNoJitter * point;
  let byCamera = (now.xy / now.w - before.xy / before.w) * vec2f(0.5, -0.5);
  let velocity = taauVelocityAt(texel);
  return min(length(velocity * pixels), length((velocity - byCamera) * pixels));
}

// Whether the middle one of 3 by 3 lumas belongs to something one pixel thin: it stands out, and no block of
// four around it is alike.
fn taauIsThin(lumas: ptr<function, array<f32, 9>>) -> bool {
  let centre = (*lumas)[4];
  var alike = 1u << 4u;
  var lowest = 3.4e38;
  var highest = 0.0;
  for (var i = 0u; i < 9u; i++) {
    if (i == 4u) {
      continue;
    }
    let luma = (*lumas)[i];
    if (max(luma, centre) < min(luma, centre) * taau.lockThreshold) {
      alike |= 1u << i;
    } else {
      lowest = min(lowest, luma);
      highest = max(highest, luma);
    }
  }
  let standsOut = centre > highest || centre < lowest;
  let blocks = vec4u(0x1bu, 0x36u, 0xd8u, 0x1b0u);
  return standsOut && !any((vec4u(alike) & blocks) == blocks);
}

// Lumas of the last frames are kept in this measure, from 0 to 1.
fn taauStoredLuma(luma: f32) -> f32 {
  return luma / (1.0 + max(0.0, luma));
}

// 1 where the luma swings back to what it was before, in a neighbourhood of contrast.
fn taauInstability(luma: f32, past: vec4f, deviation: f32) -> f32 {
  let change = luma - past.x;
  if (abs(change) < 1.0 / 255.0 || past.w == 0.0) {
    return 0.0;
  }
  var least = abs(change);
  for (var i = 1; i < 4; i++) {
    let older = luma - past[i];
    if (sign(older) == sign(change)) {
      least = min(least, abs(older));
    }
  }
  let hasContrast = pow(sat(deviation / 0.1), 6.0) > 1.0 / 255.0;
  return select(0.0, taau.instability, least != abs(change) && hasContrast);
}

// Near 1 for a still pixel whose luma returns to one of its last: that is the jitter, not the world. But what the
// history holds has to lie among them, or a drop that fell past would hang in the sky.
fn taauStillKeep(luma: f32, past: vec4f, held: f32) -> f32 {
  let changes = abs(vec4f(luma) - past);
  let least = min(min(changes.x, changes.y), min(changes.z, changes.w));
  let lowest = min(min(past.x, past.y), min(past.z, past.w));
  let highest = max(max(past.x, past.y), max(past.z, past.w));
  let beyond = max(held - highest, lowest - held) - (highest - lowest);
  let isKnown = 1.0 - smoothstep(0.004, 0.016, beyond);
  return select(taau.staticKeep * isKnown * sat(1.0 - (least - 0.01) / 0.03), 0.0, past.w == 0.0);
}
