// Looks the water above a point up in two maps around the camera, a sharp one and a wide one.

struct UwMapSample {
  // World heights of the surface with its waves, and of the mean level.
  height: f32,
  slope: vec2f,
  foam: f32,
  mean: f32,
  // How strongly the waves focus the light here.
  detailK: f32,
}

// Metres above the sea level from which on nothing is ever under water.
fn uwReach() -> f32 {
  return uwMapParams.reach;
}

fn _uwMapHolds(texel: vec2f) -> bool {
  return all(texel > vec2f(0.5)) && all(texel < vec2f(UW_MAP_SIZE - 0.5));
}

// The waves are read only where they are asked for.
fn _uwMapLookup(xz: vec2f, waves: bool) -> UwMapSample {
  var a = vec4f(0.0);
  // Far from the camera the sea is flat.
  var b = vec2f(0.0, 0.9);
  let near = (xz - uwMapParams.origin0) / UW_MAP_TEXEL0;
  let far = (xz - uwMapParams.origin1) / UW_MAP_TEXEL1;
  if (_uwMapHolds(near)) {
    b = textureSampleLevel(uwLevel0, smpLinearClamp, near / UW_MAP_SIZE, 0.0).rg;
    if (waves) {
      a = textureSampleLevel(uwWaves0, smpLinearClamp, near / UW_MAP_SIZE, 0.0);
    }
  } else if (_uwMapHolds(far)) {
    b = textureSampleLevel(uwLevel1, smpLinearClamp, far / UW_MAP_SIZE, 0.0).rg;
    if (waves) {
      a = textureSampleLevel(uwWaves1, smpLinearClamp, far / UW_MAP_SIZE, 0.0);
    }
  }
  return UwMapSample(frame.seaLevel + a.x, a.yz, a.w, frame.seaLevel + b.x, b.y);
}

// Several lights of one pixel ask for the same point.
var<private> _uwMapPoint = vec2f(3e38);
var<private> _uwMapHasWaves = false;
var<private> _uwMapSample: UwMapSample;

fn uwMapLookup(xz: vec2f, waves: bool) -> UwMapSample {
  if (any(xz != _uwMapPoint) || (waves && !_uwMapHasWaves)) {
    _uwMapSample = _uwMapLookup(xz, waves);
    _uwMapPoint = xz;
    _uwMapHasWaves = waves;
  }
  return _uwMapSample;
}
