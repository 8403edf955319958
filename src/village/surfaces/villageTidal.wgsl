struct VlmTidal {
  col: vec3f,
  rough: f32,
  wet: f32,
}

// Nothing above this height is ever wetted (m).
const VLM_DRY: f32 = 1.65;

// Wet, overgrown and crusted with barnacles where the sea reaches.
fn vlmTidal(P: vec3f, color: vec3f, roughness: f32) -> VlmTidal {
  if (P.y >= VLM_DRY) {
    return VlmTidal(color, roughness, 0.0);
  }
  let q = vec2f(P.x + 0.7 * P.z, P.y);
  let dx = vec2f(vlmDPdx.x + 0.7 * vlmDPdx.z, vlmDPdx.y);
  let dy = vec2f(vlmDPdy.x + 0.7 * vlmDPdy.z, vlmDPdy.y);
  let scale = vec2f(0.6, 1.2);
  let broad = textureSampleGrad(vlgGrime, smpAnisoRepeat, q * scale, dx * scale, dy * scale);
  let fine = textureSampleGrad(vlgGrime, smpAnisoRepeat, 3.1 * q, 3.1 * dx, 3.1 * dy);

  let y = P.y + 0.3 * (broad.a - 0.5);
  let wet = 1.0 - smoothstep(0.3, 0.75, y);
  let damp = 0.4 * (1.0 - smoothstep(0.7, 1.5, y));
  let algae = mix(vec3f(0.028, 0.042, 0.02), vec3f(0.11, 0.105, 0.05), 0.6 * broad.a + 0.4 * broad.r);
  let barnacles = fine.b * smoothstep(-1.6, -0.35, y) * (1.0 - smoothstep(0.25, 0.6, y));
  let col = mix(mix(color * (1.0 - damp), algae, wet), vec3f(0.52, 0.5, 0.44), 0.9 * barnacles);
  let rough = mix(mix(mix(roughness, 0.3, 0.9 * wet), 0.55, damp), 0.9, barnacles);
  return VlmTidal(col, rough, wet);
}
