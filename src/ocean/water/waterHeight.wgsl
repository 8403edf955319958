// Displacement of sea and surf at rest position xz over water of this depth. The boat's wake is left out: the
// boat would float on the waves that it makes itself.
fn waterQueryDispAt(xz: vec2f, depth: f32) -> vec3f {
  var sum = vec3f(0.0);
  for (var c = 0; c < OCEAN_CASCADES; c++) {
    // The finest ripples would only make floating things tremble.
    let level = select(0.0, 2.0, c == OCEAN_CASCADES - 1);
    let wave = textureSampleLevel(oceanDisplacement, smpLinearRepeat, xz / ocean.sizes[c].x, c, level);
    sum += waterSurfaceCascadeAttenuation(c, depth) * wave.xyz;
  }
  sum *= waterSurface.amplitude;
#if SHORE
  sum += shoreEvaluateNoNormal(xz, depth, terrainHeightAt(xz)).disp;
#endif
  return sum;
}

// Height of the water above a point of the map. The waves push their water sideways, so the rest position
// that ends up there is searched first.
fn waterQueryHeightAtXZ(p: vec2f) -> f32 {
#if TERRAIN
  let depth = frame.seaLevel - terrainHeightAt(p);
#else
  let depth = 500.0;
#endif
  var rest = p;
  for (var i = 0; i < 2; i++) {
    rest = p - waterQueryDispAt(rest, depth).xz;
  }
  return frame.seaLevel + waterQueryDispAt(rest, depth).y;
}
