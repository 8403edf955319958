// Stephen Hill's fit of the ACES reference rendering and output transforms for an sRGB screen.

fn RRTAndODTFit(v: vec3f) -> vec3f {
  return (v * (v + 0.0245786) - 0.000090537) / (v * (0.983729 * v + 0.4329510) + 0.238081);
}

// The matrices are written by rows, hence the products from the left.
fn acesFilmicToneMapping(colorIn: vec3f, exposure: f32) -> vec3f {
  let input = mat3x3f(
    vec3f(0.59719, 0.35458, 0.04823),
    vec3f(0.07600, 0.90834, 0.01566),
    vec3f(0.02840, 0.13383, 0.83777),
  );
  let output = mat3x3f(
    vec3f(1.60475, -0.53108, -0.07367),
    vec3f(-0.10208, 1.10813, -0.00605),
    vec3f(-0.00327, -0.07276, 1.07602),
  );
  return saturate(RRTAndODTFit(colorIn * (exposure / 0.6) * input) * output);
}
