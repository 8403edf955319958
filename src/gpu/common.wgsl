const PI: f32 = 3.141592653589793;
const TWO_PI: f32 = 6.283185307179586;
const INV_PI: f32 = 0.3183098861837907;
const EPS: f32 = 1e-5;

fn sat(x: f32) -> f32 {
  return clamp(x, 0.0, 1.0);
}

fn sat3(x: vec3f) -> vec3f {
  return clamp(x, vec3f(0.0), vec3f(1.0));
}

fn pow2(x: f32) -> f32 {
  return x * x;
}

fn pow4(x: f32) -> f32 {
  return pow2(x * x);
}

fn pow5(x: f32) -> f32 {
  return pow4(x) * x;
}

fn luminance(c: vec3f) -> f32 {
  return dot(c, vec3f(0.2126, 0.7152, 0.0722));
}

// From a..b to c..d, not clamped; a and b must differ.
fn remap(x: f32, a: f32, b: f32, c: f32, d: f32) -> f32 {
  return c + (x - a) * (d - c) / (b - a);
}

fn remapClamp(x: f32, a: f32, b: f32, c: f32, d: f32) -> f32 {
  return mix(c, d, sat((x - a) / (b - a)));
}

fn rotate2(v: vec2f, a: f32) -> vec2f {
  let c = cos(a);
  let s = sin(a);
  return vec2f(c * v.x - s * v.y, s * v.x + c * v.y);
}

// The vector turned by a unit quaternion.
fn rotateQ(q: vec4f, v: vec3f) -> vec3f {
  return v + 2.0 * cross(q.xyz, cross(q.xyz, v) + q.w * v);
}

// Depth is reversed: 1 at the near plane, 0 at infinity and where only sky was drawn.
// Texture coordinates run from 0 to 1 with y down.

// Metres along the view axis.
fn viewDepth(d: f32) -> f32 {
  let v = frame.invProj * vec4f(0.0, 0.0, d, 1.0);
  return -v.z / v.w;
}

fn ndcFromUv(uv: vec2f, d: f32) -> vec4f {
  return vec4f(2.0 * uv.x - 1.0, 1.0 - 2.0 * uv.y, d, 1.0);
}

fn worldFromDepth(uv: vec2f, d: f32) -> vec3f {
  let p = frame.invViewProj * ndcFromUv(uv, d);
  return p.xyz / p.w;
}

fn viewFromDepth(uv: vec2f, d: f32) -> vec3f {
  let p = frame.invProj * ndcFromUv(uv, d);
  return p.xyz / p.w;
}

fn viewRay(uv: vec2f) -> vec3f {
  return normalize(worldFromDepth(uv, 0.5) - frame.cameraPos);
}

// Texture coordinates and depth, without the frame's jitter.
fn projectToUv(P: vec3f) -> vec3f {
  let c = frame.viewProjNoJitter * vec4f(P, 1.0);
  let n = c.xyz / c.w;
  return vec3f(0.5 * n.x + 0.5, 0.5 - 0.5 * n.y, n.z);
}

fn isSky(d: f32) -> bool {
  return d <= 0.0;
}

// A coarse picture at full resolution, from those of the four texels around that lie as far away: their alpha is
// the distance in metres.
fn sampleAsFarAs(coarse: texture_2d<f32>, uv: vec2f, dist: f32) -> vec4f {
  let size = vec2i(textureDimensions(coarse));
  let p = uv * vec2f(size) - 0.5;
  let f = fract(p);
  var sum = vec4f(0.0);
  var weights = 1e-6;
  for (var i = 0; i < 4; i++) {
    let corner = vec2i(i & 1, i >> 1);
    let texel = textureLoad(coarse, clamp(vec2i(floor(p)) + corner, vec2i(0), size - 1), 0);
    let bilinear = select(1.0 - f, f, corner == vec2i(1));
    let apart = abs(texel.a - dist) / max(dist, 0.5);
    let weight = bilinear.x * bilinear.y / pow2(10.0 * apart + 1.0) + 1e-5;
    sum += weight * texel;
    weights += weight;
  }
  return sum / weights;
}

// Integer hashes: the same on every graphics card.

fn pcg(v: u32) -> u32 {
  let state = v * 747796405u + 2891336453u;
  let word = ((state >> ((state >> 28u) + 4u)) ^ state) * 277803737u;
  return (word >> 22u) ^ word;
}

fn pcg3(p: vec3u) -> vec3u {
  var v = p * 1664525u + 1013904223u;
  v.x += v.y * v.z;
  v.y += v.z * v.x;
  v.z += v.x * v.y;
  v ^= v >> vec3u(16u);
  v.x += v.y * v.z;
  v.y += v.z * v.x;
  v.z += v.x * v.y;
  return v;
}

// Between 0 and 1, never either. The largest hashes would round up to 1.
fn u32ToUnit(h: u32) -> f32 {
  return min(f32(h >> 8u) * (1.0 / 16777216.0) + 0.5 / 16777216.0, 0.99999994);
}

fn hash11(p: f32) -> f32 {
  return u32ToUnit(pcg(bitcast<u32>(p) ^ 0x9e3779b9u));
}

fn hash21(p: vec2f) -> f32 {
  return u32ToUnit(pcg(bitcast<u32>(p.x) ^ pcg(bitcast<u32>(p.y))));
}

fn hash31(p: vec3f) -> f32 {
  return u32ToUnit(pcg3(bitcast<vec3u>(p)).x);
}

fn hash22(p: vec2f) -> vec2f {
  let h = pcg3(vec3u(bitcast<vec2u>(p), 0x51ed270bu));
  return vec2f(u32ToUnit(h.x), u32ToUnit(h.y));
}

fn hash33(p: vec3f) -> vec3f {
  let h = pcg3(bitcast<vec3u>(p));
  return vec3f(u32ToUnit(h.x), u32ToUnit(h.y), u32ToUnit(h.z));
}

fn hashU(a: u32, b: u32) -> f32 {
  return u32ToUnit(pcg(a ^ pcg(b)));
}

// For a pattern's cell or a part's seed. Interpolation changes the last digits of what is constant on a part from
// pixel to pixel: they don't count.
fn cellHash(p: vec2f) -> f32 {
  let cell = bitcast<vec2u>(vec2i(round(1024.0 * p)));
  return hashU(cell.x, cell.y);
}

fn cellHash3(p: vec3f) -> f32 {
  return u32ToUnit(ihash3(vec3i(round(1024.0 * p))).x);
}

fn ihash3(p: vec3i) -> vec3u {
  return pcg3(bitcast<vec3u>(p));
}

fn interleavedGradientNoise(px: vec2f) -> f32 {
  return fract(52.9829189 * fract(dot(px, vec2f(0.06711056, 0.00583715))));
}

// Point i of n, evenly spread over the unit disc by the golden angle.
fn vogelDiskSample(i: i32, n: i32, phi: f32) -> vec2f {
  let radius = sqrt((f32(i) + 0.5) / f32(n));
  let angle = f32(i) * 2.399963229728653 + phi;
  return vec2f(cos(angle), sin(angle)) * radius;
}

// Gradient, cell and Worley noise with the hash, gradients and scales of the MaterialX library.

fn _mxRotl(x: u32, k: u32) -> u32 {
  return (x << k) | (x >> (32u - k));
}

fn _mxFinal(a0: u32, b0: u32, c0: u32) -> u32 {
  var a = a0;
  var b = b0;
  var c = c0;
  c = (c ^ b) - _mxRotl(b, 14u);
  a = (a ^ c) - _mxRotl(c, 11u);
  b = (b ^ a) - _mxRotl(a, 25u);
  c = (c ^ b) - _mxRotl(b, 16u);
  a = (a ^ c) - _mxRotl(c, 4u);
  b = (b ^ a) - _mxRotl(a, 14u);
  c = (c ^ b) - _mxRotl(b, 24u);
  return c;
}

fn mxHash2(x: i32, y: i32) -> u32 {
  let s = 0xdeadbf04u;
  return _mxFinal(s + u32(x), s + u32(y), s);
}

fn mxHash3(x: i32, y: i32, z: i32) -> u32 {
  let s = 0xdeadbf08u;
  return _mxFinal(s + u32(x), s + u32(y), s + u32(z));
}

fn _mxGrad2(hash: u32, x: f32, y: f32) -> f32 {
  let h = hash & 7u;
  let u = select(y, x, h < 4u);
  let v = 2.0 * select(x, y, h < 4u);
  return select(u, -u, (h & 1u) != 0u) + select(v, -v, (h & 2u) != 0u);
}

fn _gradDot3(h: u32, p: vec3f) -> f32 {
  let hh = h & 15u;
  let u = select(p.y, p.x, hh < 8u);
  let v = select(select(p.z, p.x, hh == 12u || hh == 14u), p.y, hh < 4u);
  return select(u, -u, (hh & 1u) != 0u) + select(v, -v, (hh & 2u) != 0u);
}

fn _fade3(t: vec3f) -> vec3f {
  return t * t * t * (t * (t * 6.0 - 15.0) + 10.0);
}

fn _h3(i: vec3i) -> u32 {
  return mxHash3(i.x, i.y, i.z);
}

fn perlin3(p: vec3f) -> f32 {
  let cell = floor(p);
  let i = vec3i(cell);
  let f = p - cell;
  let u = _fade3(f);
  let x00 = mix(_gradDot3(_h3(i), f), _gradDot3(_h3(i + vec3i(1, 0, 0)), f - vec3f(1.0, 0.0, 0.0)), u.x);
  let x10 = mix(
    _gradDot3(_h3(i + vec3i(0, 1, 0)), f - vec3f(0.0, 1.0, 0.0)),
    _gradDot3(_h3(i + vec3i(1, 1, 0)), f - vec3f(1.0, 1.0, 0.0)),
    u.x,
  );
  let x01 = mix(
    _gradDot3(_h3(i + vec3i(0, 0, 1)), f - vec3f(0.0, 0.0, 1.0)),
    _gradDot3(_h3(i + vec3i(1, 0, 1)), f - vec3f(1.0, 0.0, 1.0)),
    u.x,
  );
  let x11 = mix(
    _gradDot3(_h3(i + vec3i(0, 1, 1)), f - vec3f(0.0, 1.0, 1.0)),
    _gradDot3(_h3(i + vec3i(1, 1, 1)), f - vec3f(1.0, 1.0, 1.0)),
    u.x,
  );
  return mix(mix(x00, x10, u.y), mix(x01, x11, u.y), u.z) * 0.982;
}

fn perlin2(p: vec2f) -> f32 {
  let cell = floor(p);
  let i = vec2i(cell);
  let f = p - cell;
  let u = _fade3(vec3f(f, 0.0));
  let g00 = _mxGrad2(mxHash2(i.x, i.y), f.x, f.y);
  let g10 = _mxGrad2(mxHash2(i.x + 1, i.y), f.x - 1.0, f.y);
  let g01 = _mxGrad2(mxHash2(i.x, i.y + 1), f.x, f.y - 1.0);
  let g11 = _mxGrad2(mxHash2(i.x + 1, i.y + 1), f.x - 1.0, f.y - 1.0);
  return mix(mix(g00, g10, u.x), mix(g01, g11, u.x), u.y) * 0.6616;
}

fn mx_noise_float3(p: vec3f) -> f32 {
  return perlin3(p);
}

fn mx_noise_float2(p: vec2f) -> f32 {
  return perlin2(p);
}

fn _mxGrad3v(h: u32, p: vec3f) -> vec3f {
  return vec3f(
    _gradDot3(h & 0xffu, p),
    _gradDot3((h >> 8u) & 0xffu, p),
    _gradDot3((h >> 16u) & 0xffu, p),
  );
}

fn mx_noise_vec3(p: vec3f) -> vec3f {
  let cell = floor(p);
  let i = vec3i(cell);
  let f = p - cell;
  let u = _fade3(f);
  let x00 = mix(_mxGrad3v(_h3(i), f), _mxGrad3v(_h3(i + vec3i(1, 0, 0)), f - vec3f(1.0, 0.0, 0.0)), u.x);
  let x10 = mix(
    _mxGrad3v(_h3(i + vec3i(0, 1, 0)), f - vec3f(0.0, 1.0, 0.0)),
    _mxGrad3v(_h3(i + vec3i(1, 1, 0)), f - vec3f(1.0, 1.0, 0.0)),
    u.x,
  );
  let x01 = mix(
    _mxGrad3v(_h3(i + vec3i(0, 0, 1)), f - vec3f(0.0, 0.0, 1.0)),
    _mxGrad3v(_h3(i + vec3i(1, 0, 1)), f - vec3f(1.0, 0.0, 1.0)),
    u.x,
  );
  let x11 = mix(
    _mxGrad3v(_h3(i + vec3i(0, 1, 1)), f - vec3f(0.0, 1.0, 1.0)),
    _mxGrad3v(_h3(i + vec3i(1, 1, 1)), f - vec3f(1.0, 1.0, 1.0)),
    u.x,
  );
  return mix(mix(x00, x10, u.y), mix(x01, x11, u.y), u.z) * 0.982;
}

fn mx_fractal_noise_float3(p: vec3f, octaves: i32, lacunarity: f32, diminish: f32) -> f32 {
  var sum = 0.0;
  var amplitude = 1.0;
  var q = p;
  for (var i = 0; i < octaves; i++) {
    sum += amplitude * perlin3(q);
    amplitude *= diminish;
    q *= lacunarity;
  }
  return sum;
}

fn mx_cell_noise_float3(p: vec3f) -> f32 {
  return f32(_h3(vec3i(floor(p)))) / 4294967295.0;
}

fn mx_cell_noise_float2(p: vec2f) -> f32 {
  let i = vec2i(floor(p));
  return f32(mxHash2(i.x, i.y)) / 4294967295.0;
}

// Distances to the nearest and to the second-nearest feature point.
fn mx_worley_noise_vec2_3(p: vec3f, jitter: f32) -> vec2f {
  let cell = vec3i(floor(p));
  let f = fract(p);
  var d1 = 1e9;
  var d2 = 1e9;
  for (var z = -1; z <= 1; z++) {
    for (var y = -1; y <= 1; y++) {
      for (var x = -1; x <= 1; x++) {
        let c = vec3i(x, y, z);
        let h = ihash3(cell + c);
        let point = vec3f(u32ToUnit(h.x), u32ToUnit(h.y), u32ToUnit(h.z));
        let offset = vec3f(c) + (point - 0.5) * jitter + 0.5 - f;
        let d = dot(offset, offset);
        d2 = min(d2, max(d, d1));
        d1 = min(d1, d);
      }
    }
  }
  return sqrt(vec2f(d1, d2));
}

fn mx_worley_noise_vec2_2(p: vec2f, jitter: f32) -> vec2f {
  let cell = vec2i(floor(p));
  let f = fract(p);
  var d1 = 1e9;
  var d2 = 1e9;
  for (var y = -1; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      let c = vec2i(x, y);
      let h = ihash3(vec3i(cell + c, 0));
      let point = vec2f(u32ToUnit(h.x), u32ToUnit(h.y));
      let offset = vec2f(c) + (point - 0.5) * jitter + 0.5 - f;
      let d = dot(offset, offset);
      d2 = min(d2, max(d, d1));
      d1 = min(d1, d);
    }
  }
  return sqrt(vec2f(d1, d2));
}

// Orthonormal basis with n as its third column, without a branch.
fn basis(n: vec3f) -> mat3x3f {
  let s = select(-1.0, 1.0, n.z >= 0.0);
  let a = -1.0 / (s + n.z);
  let b = n.x * n.y * a;
  return mat3x3f(
    vec3f(1.0 + s * n.x * n.x * a, s * b, -s * n.x),
    vec3f(b, s + n.y * n.y * a, -n.y),
    n,
  );
}

// The normal helpers use screen derivatives: call them in uniform control flow.

// dhdx and dhdy are the screen derivatives of a height in metres.
fn perturbNormalByHeight(P: vec3f, N: vec3f, dhdx: f32, dhdy: f32, strength: f32) -> vec3f {
  let dPdx = dpdx(P);
  let dPdy = dpdy(P);
  let r1 = cross(dPdy, N);
  let r2 = cross(N, dPdx);
  let det = dot(dPdx, r1);
  let grad = sign(det) * (dhdx * r1 + dhdy * r2) * strength;
  // Where a surface has no area on the screen the small share of N is all that remains.
  return normalize((abs(det) + 1e-12) * N - grad);
}

fn perturbNormalByMap(P: vec3f, N: vec3f, uv: vec2f, mapN: vec3f) -> vec3f {
  let dp1 = dpdx(P);
  let dp2 = dpdy(P);
  let duv1 = dpdx(uv);
  let duv2 = dpdy(uv);
  let q2 = cross(dp2, N);
  let q1 = cross(N, dp1);
  // The screen's y runs down: without the sign the frame, and with it the relief, would be inverted.
  let handedness = sign(dot(dp1, q2));
  let T = handedness * (q2 * duv1.x + q1 * duv2.x);
  let B = handedness * (q2 * duv1.y + q1 * duv2.y);
  let scale = inverseSqrt(max(max(dot(T, T), dot(B, B)), 1e-20));
  return normalize((T * mapN.x + B * mapN.y) * scale + N * mapN.z);
}

fn srgbToLinear(c: vec3f) -> vec3f {
  return select(pow((c + 0.055) / 1.055, vec3f(2.4)), c / 12.92, c <= vec3f(0.04045));
}

fn linearToSrgb(c: vec3f) -> vec3f {
  return select(1.055 * pow(c, vec3f(1.0 / 2.4)) - 0.055, 12.92 * c, c <= vec3f(0.0031308));
}
