fn waterIsNaN(v: vec3f) -> bool {
  let bits = bitcast<vec3u>(v) & vec3u(0x7fffffffu);
  return any(bits > vec3u(0x7f800000u));
}

// The view numbered `debugMode` for developers.
fn waterDebugView(color: vec3f, w: WaterPixel, in: FragInput, up: vec3f) -> vec3f {
  switch (mat.debugMode) {
    case 1: { return select(vec3f(50.0, 0.0, 0.0), color, in.front); }
    case 2: { return w.N * 0.5 + 0.5; }
    case 3: { return vec3f(w.foam); }
    case 4: {
      let broken = vec3<bool>(
        waterIsNaN(up), waterIsNaN(vec3f(w.lagXZ, 0.0)), length(w.surf.slopes) > 4.0,
      );
      return 0.05 + select(vec3f(0.0), vec3f(1.0), broken);
    }
    case 5: { return fract(vec3f(0.1 * w.lagXZ.x, w.waveH, 0.1 * w.lagXZ.y)); }
    case 6: { return vec3f(0.02 * waterTrace.path, 0.0, 0.0); }
    case 7: { return waterTrace.behind; }
    case 8: { return vec3f(0.0, 0.02 * w.depth, 0.0); }
    case 9: {
      let depth = _waterSceneDepthAt(w.uv);
      return vec3f(100.0 * depth, 0.02 * viewDepth(depth), -0.02 * w.posV.z);
    }
    case 10: { return vec3f(waterTrace.reflection); }
    case 11: { return vec3f(in.vs.vShoreFoam, w.simState.x, in.vs.vSurfMask.x); }
    case 12: { return select(vec3f(1.0, 0.0, 0.0), vec3f(0.0, 1.0, 0.0), waterTrace.refracted); }
    case 13: { return waterTrace.sampled; }
    default: { return color; }
  }
}
