// The water's surface as it matters to the light below it: the long waves, the surf and the foam.

struct UnderwaterLongWaves {
  // World height of the surface.
  height: f32,
  slope: vec2f,
  foam: f32,
}

// Beyond this depth no surf wave is felt.
const UW_SHORE_DEEP = 26.0;
// Dry land lies so far above the water, for nothing on it to count as submerged.
const UW_LAND_DROP = 10.0;

fn _uwSeaDepth(xz: vec2f) -> f32 {
#if TERRAIN
  return frame.seaLevel - terrainHeightAt(xz);
#else
  return 50.0;
#endif
}

// Waves shorter than a texel (in metres) are left out.
fn underwaterLongWaves(xz: vec2f, texel: f32) -> UnderwaterLongWaves {
  let depth = _uwSeaDepth(xz);
  if (depth <= -0.4) {
    return UnderwaterLongWaves(frame.seaLevel - UW_LAND_DROP, vec2f(0.0), 0.0);
  }
  var height = 0.0;
  var slope = vec2f(0.0);
  var foam = 0.0;
  for (var c = 0; c < min(3, OCEAN_CASCADES); c++) {
    let size = ocean.sizes[c].x;
    let level = max(log2(texel * OCEAN_FFT_SIZE / size), 2.0);
    let attenuation = waterSurfaceCascadeAttenuation(c, depth);
    height += attenuation * textureSampleLevel(oceanDisplacement, smpLinearRepeat, xz / size, c, level).y;
    if (c < 2) {
      slope += attenuation * textureSampleLevel(oceanDerivatives, smpLinearRepeat, xz / size, c, level).xy;
    }
  }
#if SHORE
  if (depth < UW_SHORE_DEEP) {
    let surf = shoreEvaluate(xz, depth, frame.seaLevel - depth);
    height += surf.disp.y;
    slope -= surf.nShore.xz / max(surf.nShore.y, 0.25);
    foam += surf.foam;
  }
#endif
#if SHORE_SIM
  foam += 0.8 * shoreSimSample(xz).x;
#endif
  let ashore = 1.0 - smoothstep(-0.4, 0.0, depth);
  height = height * smoothstep(0.0, 1.0, depth) - ashore * UW_LAND_DROP;
  return UnderwaterLongWaves(frame.seaLevel + height, slope, foam);
}

// World height of the water without all but the longest waves.
fn underwaterMeanLevel(xz: vec2f) -> f32 {
  var height = 0.0;
  for (var c = 0; c < min(2, OCEAN_CASCADES); c++) {
    height += textureSampleLevel(oceanDisplacement, smpLinearRepeat, xz / ocean.sizes[c].x, c, 3.0).y;
  }
  return frame.seaLevel + height * smoothstep(0.0, 3.0, _uwSeaDepth(xz));
}
