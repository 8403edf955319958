// The picture of the main view. One pixel of each block of 4 by 4 is traced at a time.

const CL_BLOCK = 4;

fn cloudsViewDir(uv: vec2f) -> vec3f {
  let n = vec2f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y) * layer.camTan;
  return normalize(layer.camFwd + layer.camRight * n.x + layer.camUp * n.y);
}

// Ray through the traced pixel of a block.
fn cloudsTracedDir(block: vec2u) -> vec3f {
  let pixel = vec2f(block * u32(CL_BLOCK)) + cloudsTrace.slot + 0.5 + cloudsTrace.subPixel;
  return cloudsViewDir(pixel / layer.viewSize);
}
