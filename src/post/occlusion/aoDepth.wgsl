// The first texel of the four that this one stands for.
fn fragment(in: FSIn) -> vec4f {
  let p = min(2 * vec2i(in.pos.xy), vec2i(textureDimensions(aoFullDepth)) - 1);
  let depth = textureLoad(aoFullDepth, p, 0);
  let isCovered = textureLoad(aoFinalDepth, p, 0) > depth + 1e-7;
  return vec4f(select(depth, -depth, isCovered), 0.0, 0.0, 1.0);
}
