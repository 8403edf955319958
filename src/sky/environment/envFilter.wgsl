const SAMPLES = 96u;

// The sky as a surface of this roughness mirrors it, seen along its normal.
fn filteredSky(N: vec3f, roughness: f32) -> vec3f {
  let a2 = pow4(roughness);
  let frameOfN = basis(N);
  let sourceSize = f32(textureDimensions(srcCube).x);
  let texelAngle = 4.0 * PI / (6.0 * sourceSize * sourceSize);
  var sum = vec3f(0.0);
  var weight = 0.0;
  for (var i = 0u; i < SAMPLES; i++) {
    let azimuth = TWO_PI * f32(i) / f32(SAMPLES);
    let xi = f32(reverseBits(i)) * 2.3283064365386963e-10;
    let cosH = sqrt((1.0 - xi) / (1.0 + (a2 - 1.0) * xi));
    let sinH = sqrt(max(1.0 - cosH * cosH, 0.0));
    let H = frameOfN * vec3f(sinH * cos(azimuth), sinH * sin(azimuth), cosH);
    let L = 2.0 * dot(N, H) * H - N;
    let cosL = dot(N, L);
    if (cosL > 0.0) {
      // A sample reads the level whose texels are as wide as its share of the lobe.
      let density = a2 / (PI * pow2(cosH * cosH * (a2 - 1.0) + 1.0)) / 4.0;
      let sampleAngle = 1.0 / (f32(SAMPLES) * density + 1e-4);
      let lod = clamp(0.5 * log2(sampleAngle / texelAngle) + 1.0, 0.0, log2(sourceSize));
      sum += textureSampleLevel(srcCube, smpLinearClamp, L, lod).rgb * cosL;
      weight += cosL;
    }
  }
  return sum / max(weight, 1e-4);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(outCube).x;
  if (any(id.xy >= vec2u(size))) {
    return;
  }
  let N = envCubeDir(id.z, id.xy, size);
  var color: vec3f;
  if (envFilter.roughness > 0.0) {
    color = filteredSky(N, envFilter.roughness);
  } else {
    color = textureSampleLevel(srcCube, smpLinearClamp, N, 0.0).rgb;
  }
  textureStore(outCube, id.xy, id.z, vec4f(color, 1.0));
}
