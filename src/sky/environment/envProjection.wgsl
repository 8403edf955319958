const FACE_TEXELS = SIDE * SIDE;

// What the threads have found for one coefficient. Room for all nine at once would take software renderers
// seconds to compile.
var<workgroup> found: array<vec3f, WG_X>;

@compute @workgroup_size(WG_X)
fn main(@builtin(local_invocation_index) index: u32) {
  var own: array<vec3f, 9>;
  for (var i = index; i < 6u * FACE_TEXELS; i += WG_X) {
    let face = i / FACE_TEXELS;
    let at = vec2u(i % SIDE, i % FACE_TEXELS / SIDE);
    let p = envFacePlace(at, SIDE);
    let solidAngle = 4.0 / pow(1.0 + dot(p, p), 1.5) / f32(FACE_TEXELS);
    let light = textureLoad(srcCube, at, face, SOURCE_LEVEL).rgb * solidAngle;
    var harmonics = envHarmonics(envCubeDir(face, at, SIDE));
    for (var k = 0; k < 9; k++) {
      own[k] += light * harmonics[k];
    }
  }

  for (var k = 0u; k < 9u; k++) {
    found[index] = own[k];
    workgroupBarrier();
    if (index == k) {
      var sum = vec3f(0.0);
      for (var i = 0; i < WG_X; i++) {
        sum += found[i];
      }
      // Spreads the light over the hemisphere of a surface: irradiance divided by π.
      let spread = select(select(0.25, 2.0 / 3.0, k < 4u), 1.0, k == 0u);
      shOut[k] = vec4f(sum * spread, 0.0);
    }
    workgroupBarrier();
  }
}
