// The picture holds transmittance. It is coarser than the screen: the filter keeps the clouds' edges crisp.
fn cloudsReadView(uv: vec2f) -> vec4f {
  let c = max(catmullRom(cloudsView, uv), vec4f(0.0));
  return vec4f(c.rgb, min(c.a, 1.0));
}

