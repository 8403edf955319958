fn bilinearTap(source: texture_2d<f32>, uv: vec2f) -> vec4f {
  return textureSampleLevel(source, smpLinearClamp, uv, 0.0);
}

// A Catmull-Rom filter in five bilinear taps, without the corners: pictures stay sharp over many frames.
fn catmullRom(source: texture_2d<f32>, uv: vec2f) -> vec4f {
  let size = vec2f(textureDimensions(source));
  let p = uv * size;
  let center = floor(p - 0.5) + 0.5;
  let f = p - center;
  let w0 = f * (-0.5 + f * (1.0 - 0.5 * f));
  let w1 = 1.0 + f * f * (-2.5 + 1.5 * f);
  let w2 = f * (0.5 + f * (2.0 - 1.5 * f));
  let w3 = f * f * (-0.5 + 0.5 * f);
  let w12 = w1 + w2;
  let u0 = (center - 1.0) / size;
  let u12 = (center + w2 / w12) / size;
  let u3 = (center + 2.0) / size;
  let top = w12.x * w0.y;
  let left = w0.x * w12.y;
  let middle = w12.x * w12.y;
  let right = w3.x * w12.y;
  let bottom = w12.x * w3.y;
  let sum = bilinearTap(source, vec2f(u12.x, u0.y)) * top
    + bilinearTap(source, vec2f(u0.x, u12.y)) * left
    + bilinearTap(source, u12) * middle
    + bilinearTap(source, vec2f(u3.x, u12.y)) * right
    + bilinearTap(source, vec2f(u12.x, u3.y)) * bottom;
  return sum / (top + left + middle + right + bottom);
}
