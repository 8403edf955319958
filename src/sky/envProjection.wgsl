const FACE_TEXELS = SIDE * SIDE;

var<workgroup> sums: array<array<vec3f, 9>, WG_X>;

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) index: u32) {
  var own: array<vec3f, 9>;
  for (var i = index; i < 6u * FACE_TEXELS; i += WG_X) {
    let face = i / FACE_TEXELS;
    let at = vec2u(i % SIDE, i % FACE_TEXELS / SIDE);
    let p = envFacePlace(at, SIDE);
    let solidAngle = 4.0 / pow(1.0 + dot(p, p), 1.5) / f32(FACE_TEXELS);
    let light = textureLoad(srcCube, at, face, SOURCE_LEVEL).rgb * solidAngle;
    let harmonics = envHarmonics(envCubeDir(face, at, SIDE));
    for (var k = 0; k < 9; k++) {
      own[k] += light * harmonics[k];
    }
  }

  sums[index] = own;
  workgroupBarrier();
  for (var s = u32(WG_X) / 2u; s > 0u; s /= 2u) {
    if (index < s) {
      for (var k = 0; k < 9; k++) {
        sums[index][k] += sums[index + s][k];
      }
    }
    workgroupBarrier();
  }

  if (index == 0u) {
    // Spreads the light over the hemisphere of a surface: irradiance divided by π.
    let spread = array(1.0, 2.0 / 3.0, 2.0 / 3.0, 2.0 / 3.0, 0.25, 0.25, 0.25, 0.25, 0.25);
    for (var k = 0; k < 9; k++) {
      shOut[k] = vec4f(sums[0][k] * spread[k], 0.0);
    }
  }
}
