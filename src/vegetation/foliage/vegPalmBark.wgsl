struct VegBark {
  bark: vec3f,
  // Relief in metres, outwards.
  hd: f32,
}

// Colour and relief ask for the same point in turn.
var<private> vegBarkMemoKey: vec4f = vec4f(3.0e38);
var<private> vegBarkMemoIv: f32 = 3.0e38;
var<private> vegBarkMemo: VegBark;

struct BarkRings {
  groove: f32,
  ridge: f32,
}

// Scars of fallen leaves: 8 to 11 a metre, denser towards the crown, uneven around the trunk.
fn _barkRings(y: f32, a: f32, H: f32, seed: f32, iv: f32) -> BarkRings {
  let angle = 6.2832 * a;
  let around = vec2f(cos(angle), sin(angle));
  let wobble = 0.7 * (vegNoise(1.3 * around + vec2f(0.35 * y, 9.0 * seed)) - 0.5)
    + 0.1 * sin(2.0 * angle + 1.1 * y + 5.0 * seed);
  let phase = y * mix(8.5, 11.0, iv) + pow(max(y / H, 0.0), 2.2) * 5.5 * H
    + 3.2 * vegNoise(vec2f(0.8 * y, 7.3 * seed)) + 0.9 * vegNoise(vec2f(3.1 * y, 2.9 * seed)) + wobble;
  let uneven = phase + 0.22 * (vegNoise(vec2f(38.0 * a, 2.3 * floor(phase) + 5.0 * seed)) - 0.5);
  let k = floor(uneven);
  let fr = uneven - k;
  let width = mix(0.05, 0.14, vegHash12(vec2f(k, 13.7 * seed)));
  let depth = mix(0.45, 1.0, vegHash12(vec2f(1.3 * k, 3.1 * seed)));
  let groove = (1.0 - smoothstep(0.0, width, fr) + smoothstep(1.0 - 0.6 * width, 1.0, fr)) * depth;
  let ridge = smoothstep(0.07, 0.15, fr) * (1.0 - smoothstep(0.16, 0.45, fr));
  // Some rings are worn away on one side.
  let worn = vegNoise(1.8 * around + vec2f(3.17 * k, 1.71 * k + 11.0 * seed));
  let amount = 0.25 + 0.75 * smoothstep(0.28, 0.6, worn);
  return BarkRings(groove * amount, ridge * amount);
}

// Vertical cracks in short pieces.
fn _barkCracks(y: f32, a: f32, seed: f32) -> f32 {
  let wide = vegNoise(vec2f(54.0 * a, 1.6 * y + 41.0 * seed));
  let fine = vegNoise(vec2f(110.0 * a, 3.4 * y + 29.0 * seed));
  let wideParts = smoothstep(0.45, 0.62, vegNoise(vec2f(30.0 * a, 4.5 * y + 9.0 * seed)));
  let fineParts = smoothstep(0.5, 0.66, vegNoise(vec2f(60.0 * a + 3.7, 9.0 * y + 21.0 * seed)));
  return max(
    (1.0 - smoothstep(0.0, 0.09, abs(wide - 0.5))) * wideParts,
    0.7 * (1.0 - smoothstep(0.0, 0.06, abs(fine - 0.5))) * fineParts,
  );
}

fn _vegPalmBark(y: f32, a: f32, H: f32, seed: f32, iv: f32) -> VegBark {
  let yn = y / H;
  let rings = _barkRings(y, a, H, seed, iv);
  let crack = _barkCracks(y, a, seed);
  let plate = vegNoise(vec2f(24.0 * a, 3.5 * y + 17.0 * seed));
  let blotch = vegNoise(vec2f(6.0 * a, 0.4 * y + 13.0 * seed));

  let silver = 0.55 * blotch + 0.25 * plate + 0.5 * (iv - 0.5) + 0.15 * yn;
  var bark = mix(BARK_greyBrown, BARK_silver, sat(silver));
  let warmth = sat(2.0 * (vegNoise(vec2f(4.0 * a, 0.25 * y + 31.0 * seed)) - 0.4)) * iv;
  bark = mix(bark, bark * vec3f(1.12, 1.0, 0.82), warmth);
  bark *= mix(1.0, 0.72, smoothstep(0.6, 0.8, vegNoise(vec2f(5.0 * a, 0.7 * y + 43.0 * seed))));
  let mottle = 0.6 * vegNoise(vec2f(90.0 * a, 80.0 * y + 7.0 * seed))
    + 0.4 * vegNoise(vec2f(35.0 * a, 30.0 * y + 3.0 * seed));
  bark *= (0.78 + 0.45 * mottle) * (0.88 + 0.25 * plate);
  let bleached = smoothstep(0.55, 0.75, vegNoise(vec2f(8.0 * a, 1.3 * y + 61.0 * seed)));
  bark = mix(bark, BARK_bleached, 0.35 * bleached * (1.0 - 0.5 * yn));
  bark *= mix(1.0, 0.7, rings.groove) * (1.0 + 0.1 * rings.ridge) * mix(1.0, 0.5, crack);

  let lichenNoise = vegNoise(vec2f(9.0 * a, 2.1 * y + 23.0 * seed))
    + 0.3 * (vegNoise(vec2f(31.0 * a, 7.0 * y)) - 0.5);
  let lichen = smoothstep(0.6, 0.72, lichenNoise) * (1.0 - smoothstep(0.2, 0.9, yn));
  bark = mix(bark, mix(BARK_lichen, BARK_lichenPale, plate), 0.5 * lichen);
  let streak = smoothstep(0.62, 0.8, vegNoise(vec2f(16.0 * a, 0.12 * y + 5.0 * seed)));
  bark *= 1.0 - 0.28 * streak * (1.0 - smoothstep(0.6, 1.0, yn));

  // A dark foot with roots, and below the crown a collar of old frond bases.
  let foot = 1.0 - smoothstep(0.2, 1.4, y + 0.8 * (blotch - 0.5));
  bark = mix(bark, bark * vec3f(0.62, 0.56, 0.48), foot);
  let rootNoise = vegNoise(vec2f(26.0 * a, 2.2 * y + 19.0 * seed));
  bark = mix(bark, mix(BARK_root, BARK_rootPale, rootNoise), 0.85 * (1.0 - smoothstep(0.0, 0.5, y)));
  let collar = smoothstep(H - 1.0, H - 0.35, y + 0.3 * (blotch - 0.5));
  let weave = 34.0 * 6.2832 * a;
  let fibre = 0.5 + 0.5 * sin(weave + 30.0 * y) * sin(weave - 30.0 * y);
  bark = mix(bark, mix(BARK_fibre, BARK_fibrePale, 0.6 * fibre + 0.4 * plate), collar);

  let roots = (1.0 - smoothstep(0.05, 0.42, y)) * smoothstep(0.35, 0.6, rootNoise);
  let relief = 0.004 * rings.ridge - 0.008 * rings.groove - 0.006 * crack + 0.004 * plate + 0.004 * mottle
    + 0.01 * roots;
  return VegBark(bark, mix(relief, 0.004 * fibre, collar));
}

// The bark of a palm y metres up and a (0..1) around its trunk of height H.
fn vegPalmBark(y: f32, a: f32, H: f32, seed: f32, iv: f32) -> VegBark {
  let key = vec4f(y, a, H, seed);
  if (any(key != vegBarkMemoKey) || iv != vegBarkMemoIv) {
    vegBarkMemo = _vegPalmBark(y, a, H, seed, iv);
    vegBarkMemoKey = key;
    vegBarkMemoIv = iv;
  }
  return vegBarkMemo;
}
