const DIRECTIONS = 64;
const STEPS = 20;

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let place = vec2f(id.xy) / (MULTISCAT_LUT_SIZE - 1.0);
  let cosSun = 2.0 * place.x - 1.0;
  let sun = normalize(vec3f(0.0, cosSun, -sqrt(max(1.0 - cosSun * cosSun, 0.0))));
  let start = vec3f(0.0, ATMO_RG + clamp(place.y, 0.001, 0.999) * (ATMO_RT - ATMO_RG), 0.0);

  // Light scattered once toward this point, and the share of a uniform light that one scattering returns.
  var light = vec3f(0.0);
  var transfer = vec3f(0.0);
  for (var k = 0; k < DIRECTIONS; k++) {
    let azimuth = TWO_PI * (f32(k % 8) + 0.5) / 8.0;
    let cosZenith = 1.0 - 2.0 * (f32(k / 8) + 0.5) / 8.0;
    let sinZenith = sqrt(1.0 - cosZenith * cosZenith);
    let dir = vec3f(cos(azimuth) * sinZenith, cosZenith, sin(azimuth) * sinZenith);
    let ray = airRay(start, dir);
    let dt = ray.length / f32(STEPS);
    var throughput = vec3f(1.0);
    for (var i = 0; i < STEPS; i++) {
      let p = start + dir * (f32(i) + 0.3) * dt;
      let medium = atmosphereMedium(length(p) - ATMO_RG);
      let passed = exp(-medium.extinction * dt);
      let source = sunlightAt(p, sun) * medium.scattering / (4.0 * PI);
      light += throughput * stepLight(source, medium.extinction, passed);
      transfer += throughput * stepLight(medium.scattering, medium.extinction, passed);
      throughput *= passed;
    }
    if (ray.meetsGround) {
      let cosGround = dot(normalize(start + dir * ray.length), sun);
      let sunlight = atmosphereSampleTransmittance(ATMO_RG, cosGround) * max(cosGround, 0.0);
      light += sunlight * throughput * atmosphereParams.groundAlbedo / PI;
    }
  }
  // Every further scattering returns the same share: a geometric series.
  let result = light / f32(DIRECTIONS) / (1.0 - transfer / f32(DIRECTIONS));
  textureStore(outLUT, id.xy, vec4f(result, 1.0));
}
