// A thin veil of ice on a shell high above the clouds; perspective makes its fibres meet at the horizon.

const CIRRUS_COVER_TILE = 409600.0;
// The island begins under a fine veil, in place of a gap.
const CIRRUS_START = vec2f(0.25, 0.766);
const CIRRUS_TILE = 40000.0;

// A cubic B-spline in four bilinear taps: bilinear filtering alone would show the texels from below.
fn cloudsBspline(uv: vec2f, lod: f32) -> vec4f {
  let size = f32(textureDimensions(cloudsFibTex).x) / exp2(lod);
  let s = uv * size - 0.5;
  let i = floor(s);
  let f = s - i;
  let f2 = f * f;
  let f3 = f2 * f;
  let w0 = (1.0 - f3 + 3.0 * f2 - 3.0 * f) / 6.0;
  let w1 = (3.0 * f3 - 6.0 * f2 + 4.0) / 6.0;
  let w3 = f3 / 6.0;
  let g0 = w0 + w1;
  let g1 = 1.0 - g0;
  let p0 = (i - 0.5 + w1 / g0) / size;
  let p1 = (i + 1.5 + w3 / g1) / size;
  return textureSampleLevel(cloudsFibTex, smpLinearRepeat, p0, lod) * g0.x * g0.y
    + textureSampleLevel(cloudsFibTex, smpLinearRepeat, vec2f(p1.x, p0.y), lod) * g1.x * g0.y
    + textureSampleLevel(cloudsFibTex, smpLinearRepeat, vec2f(p0.x, p1.y), lod) * g0.x * g1.y
    + textureSampleLevel(cloudsFibTex, smpLinearRepeat, p1, lod) * g1.x * g1.y;
}

// For a pixel whose footprint on the sheet has the axes fA and fB, in metres.
fn cloudsFibres(q: vec2f, fA: vec2f, fB: vec2f, tile: f32, angle: f32) -> vec4f {
  let axis = vec2f(cos(angle), sin(angle));
  let uv = clTurn(clTurn(q, CL_HIGH_WIND), axis) / tile;
  let a = clTurn(clTurn(fA, CL_HIGH_WIND), axis) / tile;
  let b = clTurn(clTurn(fB, CL_HIGH_WIND), axis) / tile;
  let texels = vec2f(length(a), length(b)) * f32(textureDimensions(cloudsFibTex).x);
  let longest = max(texels.x, texels.y);
  let major = select(b, a, texels.x > texels.y);
  let lod = max(log2(max(min(texels.x, texels.y), longest / 3.0)), 0.0);
  var sum = vec4f(0.0);
  for (var j = -1; j <= 1; j++) {
    sum += cloudsBspline(uv + major * f32(j) / 3.0, lod);
  }
  return sum / 3.0;
}

// Radiance and transmittance of the veil for a pixel of this angle.
fn cloudsHigh(rd: vec3f, pxAngle: f32) -> vec4f {
  let t = cloudsShell(layer.camY, rd, layer.cirrusAlt);
  let pxz = rd.xz * t;
  let up = normalize(vec3f(pxz.x / CL_EARTH_R, 1.0, pxz.y / CL_EARTH_R));
  let mu = max(dot(rd, up), 0.02);
  let radial = normalize(rd.xz + vec2f(0.000001, 0.0));
  let fA = vec2f(-radial.y, radial.x) * t * pxAngle;
  let fB = radial * t * pxAngle / mu;
  let q = pxz + layer.highDrifted;

  let syn = textureSampleLevel(
    cloudsSynTex,
    smpLinearRepeat,
    clTurn(q, CL_HIGH_WIND) / CIRRUS_COVER_TILE + CIRRUS_START,
    0.0,
  );
  let cover = smoothstep(0.15, 0.85, syn.r) * smoothstep(0.4, 0.72, syn.b) * (0.4 * syn.g + 0.6);
  // Two scales hide that the texture repeats.
  let f1 = cloudsFibres(q, fA, fB, CIRRUS_TILE, 0.0);
  let f2 = cloudsFibres(q, fA, fB, 2.3 * CIRRUS_TILE, 0.5);
  let fibres = 0.6 * f1.r + 0.4 * f2.r;
  let veil = 0.5 * (f1.g + f2.g);
  let amount = layer.cirrus * (0.5 * layer.coverage + 0.78);
  let tau = 0.4 * amount * cover * (0.75 * fibres + 0.25) * (0.4 * veil + 0.8);
  let alpha = 1.0 - exp(-tau / max(mu, 0.25));

  let lightHeight = dot(frame.sunDir, up);
  let E = cloudsKeyLight(layer.cirrusAlt * 0.001, lightHeight) * cloudsEarthShadow(layer.cirrusAlt, pxz);
  let cosine = dot(rd, frame.sunDir);
  // Ice bends light into a ring of 22 degrees.
  let halo = 0.04 * exp(-pow2((acos(clamp(cosine, -1.0, 1.0)) - 0.384) / 0.02));
  let phase = 0.4 * cloudsHG(cosine, 0.85) + 0.35 * cloudsHG(cosine, 0.3) + 0.25 * cloudsHG(cosine, -0.15) + halo;
  let passed = exp(-0.5 * tau / max(lightHeight, 0.1));
  let L = (E * (phase * passed + 0.06 * (1.0 - passed)) + 0.9 * frame.skyIrradiance) * alpha;
  let seen = exp(-0.25 * t / CL_AIR);
  return vec4f(L * seen + cloudsAir(rd) * alpha * (1.0 - seen), 1.0 - alpha);
}
