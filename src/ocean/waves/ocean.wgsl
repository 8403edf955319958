// Displacement of the sea surface at rest position xz, each cascade weighted.
fn oceanSampleDisplacementWeighted(xz: vec2f, level: f32, weight: vec4f) -> vec3f {
  var sum = vec3f(0.0);
  for (var c = 0; c < OCEAN_CASCADES; c++) {
    let uv = xz / ocean.sizes[c].x;
    sum += weight[c] * textureSampleLevel(oceanDisplacement, smpLinearRepeat, uv, c, level).xyz;
  }
  return sum;
}

fn oceanSampleDisplacement(xz: vec2f, level: f32) -> vec3f {
  return oceanSampleDisplacementWeighted(xz, level, vec4f(1.0));
}
