// How boards join: what a wall or a deck shows of them. `u` runs along the part, `v` across it, in metres.

struct WoodSiding {
  // Number of the board.
  board: f32,
  // Factor on the colour.
  shade: f32,
  slope: vec2f,
}

fn woodIsWall(kind: i32) -> bool {
  return kind >= WOOD_lap && kind <= WOOD_tongueAndGroove;
}

// 1 while a module of boards is large on screen, 0 where it would flicker.
fn woodFade(a: f32, b: f32, width: f32) -> f32 {
  return 1.0 - smoothstep(a, b, width);
}

// 1 in the joint at the start of each module, 0 beyond it. Where a pixel is wider than the joint, it spreads
// and pales, so that it neither breaks up nor flickers. All in modules.
fn woodJoint(f: f32, width: f32, px: f32) -> f32 {
  let spread = max(width, px);
  return (1.0 - smoothstep(0.0, spread, f)) * width / spread;
}

// Both flanks of a groove.
fn woodGroove(f: f32, half: f32) -> f32 {
  return select(select(0.0, 0.6, f < 2.0 * half), -0.6, f < half);
}

// fw is the size of a pixel.
fn woodSiding(kind: i32, uv: vec2f, fw: vec2f) -> WoodSiding {
  var s = WoodSiding(0.0, 1.0, vec2f(0.0));
  switch (kind) {
    case WOOD_lap: {
      let at = uv.y / 0.2;
      let f = fract(at);
      s.board = floor(at);
      s.shade = mix(0.92, 1.03 - 0.58 * woodJoint(f, 0.09, fw.y / 0.2) - 0.07 * f, woodFade(0.02, 0.07, fw.y));
      s.slope.y = select(-0.14, -2.4, f < 0.07) * woodFade(0.01, 0.04, fw.y);
    }
    case WOOD_batten: {
      let at = uv.x / 0.42;
      let f = fract(at);
      s.board = floor(at);
      let shade = select(0.7 + 0.3 * smoothstep(0.12, 0.2, f), 1.06, f <= 0.12);
      s.shade = mix(0.95, shade, woodFade(0.03, 0.09, fw.x));
      s.slope.x = select(select(0.0, 2.0, abs(f - 0.112) < 0.012), -2.0, f < 0.015) * woodFade(0.004, 0.016, fw.x);
    }
    case WOOD_tongueAndGroove: {
      let at = uv.x / 0.14;
      let f = fract(at);
      s.board = floor(at);
      s.shade = mix(0.96, 1.0 - 0.4 * woodJoint(f, 0.06, fw.x / 0.14), woodFade(0.015, 0.05, fw.x));
      s.slope.x = woodGroove(f, 0.03) * woodFade(0.002, 0.01, fw.x);
    }
    case WOOD_louver: {
      let f = fract(uv.y / 0.07);
      let fade = woodFade(0.008, 0.03, fw.y);
      s.shade = mix(0.8, mix(0.42, 1.05, smoothstep(0.0, 0.8, f)), fade);
      s.slope.y = fade * select(-1.0, 1.2, f > 0.85);
    }
    case WOOD_planks: {
      let at = uv.y / 0.105;
      let f = fract(at);
      s.board = floor(at);
      s.shade = mix(0.95, 1.0 - 0.42 * woodJoint(f, 0.07, fw.y / 0.105), woodFade(0.012, 0.04, fw.y));
      s.slope.y = woodGroove(f, 0.035) * woodFade(0.002, 0.01, fw.y);
    }
    case WOOD_boards: {
      let at = uv.y / 0.16;
      s.board = floor(at);
      s.shade = mix(0.95, 1.0 - 0.5 * woodJoint(fract(at), 0.05, fw.y / 0.16), woodFade(0.015, 0.05, fw.y));
    }
    default: {}
  }
  return s;
}

// Nail heads of a deck board, and the rust that has bled from them along the grain.
fn woodNails(uv: vec2f, px: f32) -> vec2f {
  let u = 0.8 * (fract((uv.x - 0.1) / 0.8 + 0.5) - 0.5);
  let v = min(abs(uv.y - 0.045), abs(uv.y - 0.155));
  let head = (1.0 - smoothstep(0.0045, 0.0075, length(vec2f(u, v)))) * woodFade(0.0015, 0.004, px);
  return vec2f(head, 1.0 - smoothstep(0.0, 0.05, length(vec2f(0.3 * u, 1.4 * v))));
}
