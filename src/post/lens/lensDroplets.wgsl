// Places are in heights of the picture, with y down.

struct LensAcc {
  // From the middle of the drop that covers the pixel, 1 at its edge.
  n2: vec2f,
  cover: f32,
  trail: f32,
}

struct LensLayer {
  cell: f32,
  rMin: f32,
  rMax: f32,
  // Share of the cells that hold a drop.
  density: f32,
  slide: bool,
}

// How far a drop has run down that held on for so many seconds.
fn lensFall(delay: f32, r: f32) -> f32 {
  return pow2(max(lensParams.age - delay, 0.0)) * 3.5 * r;
}

// How much of the wet trail above a drop that has run down by `fall` covers p, seen from the drop.
fn lensTrail(p: vec2f, r: f32, fall: f32) -> f32 {
  let across = 1.0 - smoothstep(0.0, 0.45 * r, abs(p.x));
  return across * smoothstep(0.0, 0.01, -p.y) * (1.0 - smoothstep(0.0, fall + 0.01, -p.y));
}

fn lensDrop(p: vec2f, c: vec2f, layer: LensLayer, acc: ptr<function, LensAcc>) {
  let h = hash22(c + lensParams.seed);
  if (h.x >= layer.density) {
    return;
  }
  let h2 = hash22(c + lensParams.seed + 17.3);
  // The drops become fewer as the lens dries; each shrinks before it is gone.
  let life = min(sat(1.6 * lensParams.wet - 0.6 * h2.y), sat(8.0 - 8.0 * h.x / layer.density));
  if (life <= 0.0) {
    return;
  }
  let r = mix(layer.rMin, layer.rMax, h.y * h.y) * sqrt(life);
  var d = p - (c + 0.2 + 0.6 * h2) * layer.cell;
  if (layer.slide) {
    let fall = lensFall(0.4 + 3.0 * h2.x, r);
    d.y -= fall;
    (*acc).trail = max((*acc).trail, lensTrail(d, r, fall) * life);
    d.y *= 0.8;
  }
  if (length(d) >= max(1.18 * r, 1e-4)) {
    return;
  }
  let angle = atan2(d.y, d.x);
  let wobble = 1.0 + 0.12 * sin(3.0 * angle + 40.0 * h.x) + 0.06 * sin(5.0 * angle + 30.0 * h2.y);
  let q = d / max(r * wobble, 1e-4);
  let cover = 1.0 - smoothstep(0.7, 1.0, dot(q, q));
  if (cover > (*acc).cover) {
    (*acc).n2 = q;
    (*acc).cover = cover;
  }
}

fn lensLayer(p: vec2f, layer: LensLayer, acc: ptr<function, LensAcc>) {
  let cell = floor(p / layer.cell);
  // Drops may have run down from cells far above.
  let fallen = select(0.0, min(lensFall(0.4, layer.rMax), 1.0), layer.slide);
  let top = -1 - i32(ceil(fallen / layer.cell));
  for (var y = top; y <= 1; y++) {
    for (var x = -1; x <= 1; x++) {
      lensDrop(p, cell + vec2f(f32(x), f32(y)), layer, acc);
    }
  }
}

// A drop is a small lens of its own: it shows the scene blurred and upside down.
fn lensThroughDrop(uv: vec2f, n2: vec2f) -> vec3f {
  let r2 = min(dot(n2, n2), 1.0);
  let offset = -0.05 * n2 * (1.0 - 0.5 * sqrt(1.0 - r2));
  let inside = lensBlurred(uv + offset / vec2f(lensParams.aspect, 1.0));
  let glint = 0.35 * (1.0 - smoothstep(0.0, 0.3, length(n2 - vec2f(-0.3, -0.4))));
  return inside * (mix(1.04, 0.7, smoothstep(0.45, 1.0, r2)) + glint);
}

fn lensDroplets(uv: vec2f) -> vec3f {
  var color = lensSharp(uv);
  let wet = lensParams.wet;
  if (wet <= 0.001) {
    return color;
  }
  let p = vec2f(uv.x * lensParams.aspect, uv.y);
  var acc = LensAcc(vec2f(0.0), 0.0, 0.0);
  lensLayer(p, LensLayer(0.05, 0.003, 0.011, 0.5 * wet, false), &acc);
  lensLayer(p, LensLayer(0.13, 0.01, 0.026, 0.22 * wet, true), &acc);
  if (acc.cover > 0.001) {
    color = mix(color, lensThroughDrop(uv, acc.n2), acc.cover);
  }
  return mix(color, 0.9 * lensBlurred(uv), 0.6 * acc.trail);
}
