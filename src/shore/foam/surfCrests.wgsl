// Looks out to sea from every station of the beach, notes the crests of the breaking waves and lets them throw spray.

const CREST_STEP = 2.0;

// What the open sea adds at rest position p. Its longest waves are gone here.
fn breakersSeaAt(p: vec2f, depth: f32) -> vec3f {
  var sum = vec3f(0.0);
  for (var c = 1; c < OCEAN_CASCADES; c++) {
    let size = ocean.sizes[c].x;
    let level = max(log2(0.35 * OCEAN_FFT_SIZE / size) + 0.7, 0.0);
    let wave = textureSampleLevel(oceanDisplacement, smpLinearRepeat, p / size, c, level).xyz;
    sum += waterSurfaceCascadeAttenuation(c, depth) * wave;
  }
  return sum * breakersP.amplitude;
}

fn breakersMeet(station: u32, m: f32, at: vec2f) {
  let ph = shorePhaseAt(at);
  let depth = frame.seaLevel - terrainHeightAt(at);
  let A = shoreWaveAmp(m, ph.along);
  let even = shoreBreakParams(A, depth);
  let env = shoreEnvelope(depth, ph.exposure);
  if (even.b <= -0.6 || env <= 0.3 || depth <= 0.12) {
    return;
  }
  let lam = shoreWavelength(depth);
  let P = shoreRagged(even, ph.along, m);
  let top = shoreShape(0.0, lam, P);
  let behind = shoreShape(0.4 / lam, lam, P);
  let forward = vec3f(ph.dir.x, 0.0, ph.dir.y);
  let sea = breakersSeaAt(at, depth);
  let base = vec3f(at.x, frame.seaLevel, at.y) + sea;
  let root = base + forward * top.x * env + vec3f(0.0, top.y * env, 0.0);
  let back = base + forward * (behind.x * env - 0.4) + vec3f(0.0, behind.y * env, 0.0);
  let H = P.H * env;
  let trough = frame.seaLevel + P.ytB * env + sea.y;

  // Wave numbers may be negative.
  let slot = u32(m - 2.0 * floor(m / 2.0));
  let id = m - 1024.0 * floor(m / 1024.0) + 1.0;
  let record = 6u * station + 3u * slot;
  breakersCrestW[record] = vec4f(root, P.b);
  breakersCrestW[record + 1u] = vec4f(back, H);
  breakersCrestW[record + 2u] = vec4f(ph.dir, trough, id);
#if SPRAY
  breakersEmit(station, slot, root, ph.dir, P.b, H, trough, lam / shoreP.period, m, depth, shoreBore(P));
#endif
}

@compute @workgroup_size(WG_X)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let station = id.x;
  if (station >= arrayLength(&breakersStations)) {
    return;
  }
  let place = breakersStations[station];
  breakersCrestW[6u * station + 2u] = vec4f(0.0);
  breakersCrestW[6u * station + 5u] = vec4f(0.0);

  var last = shorePhaseAt(place.xy).s;
  for (var k = 1; k < 64; k++) {
    let distance = CREST_STEP * f32(k);
    let s = shorePhaseAt(place.xy + place.zw * distance).s;
    let m = floor(s);
    if (m > floor(last)) {
      // The crest stands where the phase is m.
      var near = vec2f(distance - CREST_STEP, last);
      var far = vec2f(distance, s);
      var x = near.x + (m - near.y) / max(far.y - near.y, 0.00001) * CREST_STEP;
      for (var i = 0; i < 2; i++) {
        let found = vec2f(x, shorePhaseAt(place.xy + place.zw * x).s);
        if (found.y < m) {
          near = found;
        } else {
          far = found;
        }
        x = near.x + (m - near.y) / max(far.y - near.y, 0.00001) * (far.x - near.x);
      }
      breakersMeet(station, m, place.xy + place.zw * x);
    }
    last = s;
  }
}
